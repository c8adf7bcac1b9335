#pragma once
#include <functional>

#include "engine/scene/Node.h"

namespace engine {

// A field with a golden edge between lines of ink, drawn without pictures.
struct Board {
  // The shape's corners, counterclockwise, inset by so many points.
  using Outline = std::function<std::vector<Vec2>(float inset)>;
  Outline outline;
  Size size;
  float gold;  // how wide the edge is; a line of ink lies on each side of it
  Color4B top, bottom;

  Node* draw() const;
};

Board::Outline cutCorners(Size, float radius);  // a rectangle without a quarter of a disc at each corner
Board::Outline pointedEnds(Size, float length);

}  // namespace engine
