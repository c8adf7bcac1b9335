#pragma once
// What the world wants to see on the screen: small records that it fills while a frame is drawn and hands to
// the game layer. Positions are map units, or points with y down if the caller says that they are local.
#include <array>
#include <cstdint>

#include "core/text/SharedText.h"

struct MapPoint3 {
  int x = 0, y = 0, z = 0;  // z: height above the ground
  bool operator==(const MapPoint3&) const = default;
};

// The layouts that `getIniDataForGame` takes, by its `kind`.
enum class DrawKind : uint32_t {
  Points = 0,
  Lines = 1,
  Boxes = 2,
  Images = 3,
  OffsetImages = 4,
  ClippedImages = 5
};

struct KRepresentUnit {  // a line
  MapPoint3 oPosition, oEndPos;
  std::array<uint8_t, 4> Color{};  // the last one is the alpha
};

struct KRUImage : KRepresentUnit {
  static constexpr int16_t kPicture = 0, kSprite = 1;          // nType
  static constexpr uint8_t kTrail = 6;                         // bRenderStyle
  static constexpr uint8_t kCentered = 1, kWithoutOffset = 2;  // bits of bRenderFlag

  uint8_t bRenderStyle = 0;
  uint8_t bRenderFlag = 0;
  int16_t nType = kSprite;
  SharedText szImage;  // a data path; "" draws nothing
  int16_t nISPosition = -1;
  int16_t nFrame = 0;
};

struct KRUImagePart : KRUImage {  // for ground and buildings: only this part of the frame is drawn
  int nLeft = 0, nTop = 0;        // from the frame's own upper left corner
  int nVisibleWidth = 0, nVisibleHeight = 0;  // 0: up to its edge
};
