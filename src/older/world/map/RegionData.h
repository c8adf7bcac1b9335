#pragma once
// What a region's file holds: ground, buildings, obstacles and traps. Positions are map units.
#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "core/text/SharedText.h"
#include "older/world/looks/KRUImage.h"
#include "older/world/map/MapGeometry.h"

struct GroundTile {  // 32 x 64
  SharedText image;
  int16_t column = 0, row = 0, frame = 0;
};

// A picture that lies on the ground, such as a path. It may reach into the neighboring regions, which get a
// copy of it.
struct KSPRCoverGroundObj {
  static constexpr int8_t kOwn = 4;

  int x = 0, y = 0;
  SharedText image;
  int width = 0, height = 0;  // pixels; one covers two units of y
  int16_t frame = 0;
  int8_t owner = kOwn;  // otherwise 3 * dx + dy + 4, where the region that it comes from lies
  uint8_t layer = 0;    // drawn in the order of layer, order, y and owner
  int16_t order = 0;
};

// A building, a tree or another picture that stands on the ground. Figures go behind and in front of its base
// line, or of its base point if it has no line.
struct KBuildinObj {
  enum class Shadow : uint8_t { None, Line, Point };

  Shadow shadow = Shadow::None;  // what of it is in the way of light
  uint8_t cornerMode = 0;        // not 0: the picture is placed by four corners
  bool isHighlighted = false;
  std::array<MapPoint3, 4> corners;  // clockwise from the upper left
  int16_t width = 0, height = 0;     // pixels
  SharedText image;
  int16_t frame = 0, frameCount = 1;
  uint16_t interval = 0;  // ms a frame; 0: a still picture, 1: to be taken from the picture
  uint32_t changed = 0;   // when the frame changed last
  int16_t nodeOrder = 0;
  MapPoint3 base, baseEnd;      // an animated picture stands on `base`
  float slope = 0, offset = 0;  // of the base line
};

using KBuildInLightInfo = std::array<uint8_t, 28>;  // nothing reads them

struct RegionData {
  std::vector<GroundTile> tiles;
  std::vector<KSPRCoverGroundObj> covers;
  // First those with a base point, then those with a short base line, then those whose lines divide the
  // ground, and at last the pictures that are above all heads.
  std::vector<KBuildinObj> buildings;
  int points = 0, lines = 0, branches = 0, aboveHead = 0;
  std::vector<KBuildInLightInfo> lights;
  std::array<int32_t, map::kCells> obstacles{};  // column by column
  std::array<uint32_t, map::kCells> traps{};
};

// The parts of a combined region file. Missing ones, and those that reach beyond the file, are empty.
class RegionParts {
 public:
  enum Part { Obstacles = 0, Traps = 1, Objects = 3, Ground = 4, Buildings = 5 };
  explicit RegionParts(std::string_view file);
  std::string_view operator[](Part part) const { return m_parts[part]; }
  bool isWhole() const { return m_isWhole; }

 private:
  std::array<std::string_view, 6> m_parts;
  bool m_isWhole = false;
};

// Each leaves out what doesn't fit together. False: there was such a thing.
bool LoadGroundLayer(RegionData&, std::string_view part);
bool LoadAboveGroundObjects(RegionData&, std::string_view part);
bool LoadObstacle(RegionData&, std::string_view part);
bool LoadTrap(RegionData&, std::string_view part);

std::string regionFile(std::string_view mapFolder, map::Region, std::string_view ending = "Region_C.dat");
// Any thread. Without files the region is empty.
std::unique_ptr<RegionData> LoadRe(std::string_view mapFolder, map::Region);
