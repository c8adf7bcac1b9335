#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Text.h"

namespace engine {

// A sheet: one picture file that holds many, as its property list says (formats 0 to 3).
struct Atlas {
  struct Piece {
    std::string name;
    Rect pixels;  // from the sheet's top left; width and height are those of the upright picture
    Vec2 offset;  // of the trimmed center from the whole's center
    Size whole;
    bool turned = false;  // lies in the sheet turned clockwise by 90°
  };
  std::string picture;  // the image's file name; "": that of the list, with ".png"
  std::vector<Piece> pieces;
};

std::optional<Atlas> readAtlas(Bytes propertyList);

}  // namespace engine
