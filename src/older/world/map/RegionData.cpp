/*
 * Reads a region either from one combined file or from four separate ones, with the same readers
 * for both. `RegionParts` cuts the combined file into views, and each reader copies records out of
 * its view with `take`, which checks the length first. An empty part is a valid one without
 * content. Damage is logged once for a file, and what could be read is kept.
 */
#include "older/world/map/RegionData.h"

#include <algorithm>
#include <cstring>
#include <functional>

#include "core/files/DataFile.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "older/world/map/RegionFormat.h"

namespace {

// Copies instead of casting, since records may lie at any address. On failure `rest` stays
// unchanged, which is why callers can ask afterwards whether the part was empty.
template <class T>
bool take(std::string_view& rest, T& record) {
  if (rest.size() < sizeof record) return false;
  std::memcpy(&record, rest.data(), sizeof record);
  rest.remove_prefix(sizeof record);
  return true;
}

// Without a zero `find` gives `npos`, and the whole text is kept; so a name may fill its array
// completely.
std::string_view untilZero(std::string_view text) { return text.substr(0, text.find('\0')); }
template <size_t N>
std::string_view untilZero(const char (&text)[N]) {
  return untilZero(std::string_view(text, N));
}

// No map is as large, and the product of three distances between such coordinates fits into 64 bits.
int32_t limited(int32_t coordinate) {
  // The cross product of three points in a square with sides of 2,000,000 is at most 4 * 10^12.
  // Times another distance of 2,000,000 that is 8 * 10^18, just below the limit of about 9.2 *
  // 10^18.
  constexpr int32_t kFarthest = 1'000'000;
  return std::clamp(coordinate, -kFarthest, kFarthest);
}
MapPoint3 limited(const MapPoint3& point) { return {limited(point.x), limited(point.y), limited(point.z)}; }

KBuildinObj buildingOf(const StoredBuilding& stored) {
  KBuildinObj building;
  // Bits 4 and 5 hold the kind of shadow: 0x10 gives a line, 0x20 a point, and 0 or 3 in these
  // bits none.
  const int light = stored.light >> 4 & 3;
  if (light == 1) building.shadow = KBuildinObj::Shadow::Line;
  if (light == 2) building.shadow = KBuildinObj::Shadow::Point;
  // The two lowest bits are the corner mode, the third one the highlight: 6 means mode 2 and
  // highlighted.
  building.cornerMode = stored.flags & 3;
  building.isHighlighted = stored.flags & 4;
  for (size_t i = 0; i < building.corners.size(); ++i) building.corners[i] = limited(stored.corners[i]);
  building.width = stored.width;
  building.height = stored.height;
  building.image = untilZero(stored.image);
  building.frame = stored.frame;
  building.frameCount = stored.frameCount;
  building.interval = stored.interval;
  building.nodeOrder = stored.nodeOrder;
  building.base = limited(stored.base);
  building.baseEnd = {limited(stored.baseEndX), limited(stored.baseEndY), 0};
  building.slope = stored.slope;
  building.offset = stored.offset;
  return building;
}

}  // namespace

// The parts are views into `file`, which must outlive this object. A table with fewer than six
// entries is still whole; the parts it lacks are empty.
RegionParts::RegionParts(std::string_view file) {
  uint32_t count = 0;
  std::string_view rest = file;
  // Dividing the size, rather than multiplying the count, can't overflow with a huge count.
  if (!take(rest, count) || count > rest.size() / sizeof(StoredPart)) return;
  m_isWhole = true;
  // Offsets count from the end of the whole table, even if it has more entries than are read here.
  const std::string_view data = rest.substr(count * sizeof(StoredPart));
  for (size_t i = 0; i < std::min<size_t>(count, m_parts.size()); ++i) {
    StoredPart part{};
    take(rest, part);
    // The length is compared with what is left after the offset, because the sum of both could
    // wrap around.
    const bool fits = part.offset <= data.size() && part.length <= data.size() - part.offset;
    if (fits) m_parts[i] = data.substr(part.offset, part.length);
    m_isWhole &= fits;
  }
}

bool LoadObstacle(RegionData& region, std::string_view part) {
  region.obstacles = {};
  // A part that is too short leaves all cells free. Bytes after the table are ignored.
  if (part.size() < sizeof region.obstacles) return part.empty();
  std::memcpy(region.obstacles.data(), part.data(), sizeof region.obstacles);
  return true;
}

bool LoadTrap(RegionData& region, std::string_view part) {
  region.traps = {};
  StoredTraps head{};
  if (!take(part, head)) return part.empty();
  StoredTrap trap{};
  // Each record is a run of cells in one row. Column 2 with length 3 in row 5 sets the indexes 69,
  // 101 and 133, since cells are stored column by column. A later run overwrites an earlier one.
  for (uint32_t i = 0; i < head.count; ++i) {
    if (!take(part, trap)) return false;
    // This check keeps the index below inside the array.
    if (trap.row >= map::kRows || trap.column + trap.length > map::kColumns) continue;
    for (int column = trap.column; column < trap.column + trap.length; ++column)
      region.traps[static_cast<size_t>(column) * map::kRows + trap.row] = trap.value;
  }
  return true;
}

bool LoadGroundLayer(RegionData& region, std::string_view part) {
  StoredGround head{};
  std::string_view rest = part;
  if (!take(rest, head)) return part.empty();
  const bool hasCovers =
      head.covers > 0 && head.coverOffset >= sizeof head && head.coverOffset <= part.size();
  // Tiles must end where the covers begin, so a wrong tile count can't read covers as tiles.
  if (hasCovers) rest = part.substr(sizeof head, head.coverOffset - sizeof head);
  StoredTile tile{};
  // A tile's name follows its record and has its own length, so after one that doesn't fit the
  // next can't be found, and the loop ends.
  for (uint32_t i = 0; i < head.tiles && take(rest, tile) && tile.nameLength <= rest.size(); ++i) {
    region.tiles.push_back({untilZero(rest.substr(0, tile.nameLength)), static_cast<int16_t>(tile.column),
                            static_cast<int16_t>(tile.row), static_cast<int16_t>(tile.frame)});
    rest.remove_prefix(tile.nameLength);
  }
  const bool hasTiles = region.tiles.size() == head.tiles;
  // If covers are announced but their offset is impossible, the tiles are kept and the result is
  // false.
  if (!hasCovers) return hasTiles && head.covers == 0;
  rest = part.substr(head.coverOffset);
  StoredCover cover{};
  for (uint32_t i = 0; i < head.covers && take(rest, cover); ++i)
    region.covers.push_back({.x = limited(cover.x),
                             .y = limited(cover.y),
                             .image = untilZero(cover.image),
                             .width = cover.width,
                             .height = cover.height,
                             .frame = static_cast<int16_t>(cover.frame),
                             .layer = cover.layer,
                             .order = cover.order});
  return hasTiles && region.covers.size() == head.covers;
}

bool LoadAboveGroundObjects(RegionData& region, std::string_view part) {
  StoredBuildings head{};
  if (!take(part, head)) return part.empty();
  // Checked before anything is stored: a wrong count can't reserve memory for more than the part
  // holds, and on failure the region has no buildings.
  const size_t size = size_t{head.count} * sizeof(StoredBuilding) + head.lights * sizeof(KBuildInLightInfo);
  if (part.size() < size || uint32_t{head.points} + head.lines + head.branches + head.aboveHead > head.count)
    return false;
  region.points = head.points;
  region.lines = head.lines;
  region.branches = head.branches;
  region.aboveHead = head.aboveHead;
  region.buildings.reserve(head.count);
  StoredBuilding building{};
  while (region.buildings.size() < head.count && take(part, building))
    region.buildings.push_back(buildingOf(building));
  // The last group exists in full, because the checks above made sure that all buildings are there
  // and that the groups don't exceed them. These pictures need no base line, and an animated one
  // takes its speed from the picture.
  for (auto above = region.buildings.end() - head.aboveHead; above != region.buildings.end(); ++above) {
    above->baseEnd = {};
    if (above->interval != 0) above->interval = 1;
  }
  region.lights.resize(head.lights);
  for (KBuildInLightInfo& light : region.lights) take(part, light);
  return true;
}

// The row names the folder and the column the file: row 5, column 12 gives
// "v_005\012_Region_C.dat" below the map's folder.
std::string regionFile(std::string_view mapFolder, map::Region place, std::string_view ending) {
  return engine::textf("%s\\v_%03d\\%03d_%s", std::string(mapFolder).c_str(), place.row, place.column,
                       std::string(ending).c_str());
}

// The result is never null. Once the combined file is found, the separate ones aren't tried, even
// if it is damaged.
std::unique_ptr<RegionData> LoadRe(std::string_view mapFolder, map::Region place) {
  auto region = std::make_unique<RegionData>();
  const auto check = [](const std::string& name, bool isWhole) {
    if (!isWhole) engine::logLine(engine::LogLevel::Error, "map", name + " is damaged");
  };
  const std::string name = regionFile(mapFolder, place);
  if (const auto file = readDataFile(name.c_str())) {
    const RegionParts parts(*file);
    // An array runs every reader in this order; joined with `&&`, the first damaged part would
    // keep the later ones from loading.
    const bool loaded[] = {parts.isWhole(), LoadGroundLayer(*region, parts[RegionParts::Ground]),
                           LoadAboveGroundObjects(*region, parts[RegionParts::Buildings]),
                           LoadObstacle(*region, parts[RegionParts::Obstacles]),
                           LoadTrap(*region, parts[RegionParts::Traps])};
    check(name, std::ranges::all_of(loaded, std::identity{}));
    return region;
  }
  using Reader = bool (*)(RegionData&, std::string_view);
  constexpr std::pair<const char*, Reader> kFiles[] = {{"Ground.dat", LoadGroundLayer},
                                                       {"BuildinObj.Dat", LoadAboveGroundObjects},
                                                       {"OBSTACLE.DAT", LoadObstacle},
                                                       {"Trap.dat", LoadTrap}};
  // Each of these files may be missing, which leaves its part of the region empty and isn't
  // logged.
  for (const auto& [ending, read] : kFiles)
    if (const auto file = readDataFile(regionFile(mapFolder, place, ending).c_str()))
      check(regionFile(mapFolder, place, ending), read(*region, *file));
  return region;
}
