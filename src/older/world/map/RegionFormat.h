#pragma once
// The records of "Region_C.dat", as they are stored. RegionData.h explains their contents. Positions are map
// units; names end at their first zero.
#include <cstdint>

#include "older/world/looks/KRUImage.h"

#pragma pack(push, 1)
struct StoredPart {         // the file begins with their number, then has a list of them
  uint32_t offset, length;  // the offset counts from the end of the table of parts
};
struct StoredTraps {
  uint32_t count;
  uint8_t unused[8];
};
struct StoredTrap {
  uint8_t column, row, length, unused;
  uint32_t value;
};
struct StoredGround {
  uint32_t tiles, covers, coverOffset;
};
struct StoredTile {
  uint16_t column, row, frame, nameLength;
};
struct StoredCover {
  int32_t x, y;
  char image[128];
  uint16_t width, height, frame;
  uint8_t owner, layer;
  int16_t order;
};
struct StoredBuildings {
  uint32_t count;
  uint16_t branches, lines, points, aboveHead, reserved, lights;
};
struct StoredBuilding {
  uint8_t light, flags, unused[2];
  MapPoint3 corners[4];
  int16_t width, height;
  char image[128];
  uint32_t changed;
  int16_t frame, frameCount;
  uint16_t interval;
  int16_t nodeOrder;
  MapPoint3 base;
  int32_t baseEndX, baseEndY, unused2;
  float slope, offset;
};
#pragma pack(pop)
static_assert(sizeof(StoredCover) == 146 && sizeof(StoredBuildings) == 16 && sizeof(StoredBuilding) == 228);
