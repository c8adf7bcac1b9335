/*
 * Checks the reading of map files, the file names allowed for them, the list of graphic packs, and
 * the search for long routes. parse() builds a map file in memory from a version, a size and
 * sections, so each test can spoil just one detail. The routes run on blank maps with walls put
 * in, and route() also checks that the finder's result agrees with the path it leaves.
 * plainRoute() is a slow and simple search that serves as the model for the finder's exact choice
 * among equal routes.
 */
#include "render/map/MapFile.h"

#include <gtest/gtest.h>

#include <map>
#include <random>
#include <set>

#include "render/map/GraphicPacks.h"
#include "render/map/LongRouteFinder.h"
#include "sandbox/data/Writing.h"

namespace {

using ByteList = std::vector<uint8_t>;
using Path = LongRouteFinder::Path;

struct Section {
  std::string_view tag;
  ByteList body;
  size_t missing = 0;  // bytes that its header counts and the file lacks
};

std::optional<MapFile> parse(uint32_t version, uint32_t width, uint32_t height,
                             const std::vector<Section>& sections = {}) {
  // The header is a tag and three numbers of four bytes. Each section follows as a tag, a length
  // of four bytes and its body.
  ByteList file{'X', 'M', 'A', 'P'};
  writing::putEach(file, 4, version, width, height);
  for (const Section& section : sections) {
    writing::append(file, section.tag);
    writing::put(file, section.body.size() + section.missing, 4);
    writing::append(file, section.body);
  }
  return MapFile::parse(file);
}

MapFile mapWithWalls(int width, int height, const Path& walls) {
  MapFile map = MapFile::blank(width, height);
  for (const auto& [x, y] : walls) map.tileItems[map.indexOf(x, y)].flags = stMapTileItem::kBlocked;
  return map;
}

Path route(const MapFile& map, int sx, int sy, int tx, int ty) {
  // Starts with a cell that no route contains, so the test notices a finder that does not clear or
  // replace the old path.
  Path path{{-1, -1}};
  const bool found = LongRouteFinder().find(map, sx, sy, tx, ty, path);
  EXPECT_EQ(found, !path.empty());
  return path;
}

// A* without any shortcut: cells are taken by estimate, by distance left, by distance from the straight line,
// and row by row.
Path plainRoute(const MapFile& map, Path::value_type start, Path::value_type target) {
  constexpr int kSteps[][2] = {{1, 0}, {-1, 0}, {0, 1}, {0, -1}, {1, 1}, {1, -1}, {-1, 1}, {-1, -1}};
  std::map<Path::value_type, Path> best{{start, {start}}};
  const auto aside = [&](int x, int y) {
    return std::abs((x - start.first) * (target.second - start.second) -
                    (y - start.second) * (target.first - start.first));
  };
  // Arrays compare from left to right, so begin() is the cell to take next. The zeros of the start
  // do not matter, since it is alone in the set.
  std::set<std::array<int, 5>> open{{0, 0, 0, start.second, start.first}};
  while (!open.empty()) {
    const auto [estimate, distance, away, y, x] = open.extract(open.begin()).value();
    Path here = best[{x, y}];
    if (here.back() == target) return here;
    for (const auto& [dx, dy] : kSteps) {
      Path& next = best[{x + dx, y + dy}];
      // An empty path means that the cell has not been reached. A cell that gets a shorter path is
      // entered again.
      if (!map.isPassable(x + dx, y + dy) || (!next.empty() && next.size() <= here.size() + 1)) continue;
      next = here;
      next.emplace_back(x + dx, y + dy);
      const int left = std::max(std::abs(x + dx - target.first), std::abs(y + dy - target.second));
      // here.size() counts the start cell too, which makes it the number of steps to this
      // neighbor.
      open.insert({static_cast<int>(here.size()) + left, left, aside(x + dx, y + dy), y + dy, x + dx});
    }
  }
  return {};
}

}  // namespace

TEST(MapFile, RefusesWrongHeadersAndHugeSizes) {
  EXPECT_FALSE(MapFile::parse(ByteList{'X', 'M', 'A', 'P', 10, 0, 0, 0}));
  // Version 4 is refused, although 3 and 5 are read.
  EXPECT_FALSE(parse(4, 1, 1));
  EXPECT_FALSE(parse(10, 65536, 65536));  // the 32-bit product is 0
  EXPECT_FALSE(parse(10, 0xFFFFFFFF, 0));
}

TEST(MapFile, RoundsTheCoarseGridsUp) {
  const auto map = parse(10, 3, 5);
  ASSERT_TRUE(map);
  EXPECT_EQ(map->terrainTiles.size(), 4u);
  EXPECT_EQ(map->smTerrainTiles.size(), 9u);
}

TEST(MapFile, ReadsTheCellsOfEveryVersion) {
  struct Case {
    uint32_t version;
    ByteList cell;
    int zone;
  } const cases[] = {{3, {0x34, 0x12, 2, 1, 1, 7, 9, 9}, 255},
                     {5, {0x34, 0x12, 2, 1, 7}, 255},
                     {6, {0x34, 0x12, 2, 1, 7, 4}, 4},
                     {10, {0x34, 0x12, 2, 1, 7, 4}, 4}};
  for (const Case& c : cases) {
    SCOPED_TRACE(c.version);
    // The unknown section in front must be stepped over by its length, or the cell would not be
    // found.
    const auto map = parse(c.version, 1, 1, {{"WHAT", {1, 2, 3}}, {"TILE", c.cell}});
    const stMapTileItem cell = map->tileItems[0];
    EXPECT_EQ(int{cell.image}, 0x1234);
    EXPECT_EQ(cell.packId, 2);
    EXPECT_FALSE(map->isPassable(0, 0));
    EXPECT_EQ(cell.groundType, 7);
    // The cells of versions 3 and 5 hold no zone, which reads as 255.
    EXPECT_EQ(cell.zoneId, c.zone);
  }
}

TEST(MapFile, WidensTheEmptyValueOnlyForSmoothTerrain) {
  const auto map = parse(5, 1, 1, {{"TERR", {0xFF, 0xFF}}, {"STER", {0xFF, 0xFF}}});
  // Version 5 stores images in two bytes. Their empty value 0xFFFF stays as it is for terrain but
  // becomes the four-byte empty value for smooth terrain.
  EXPECT_EQ(uint32_t{map->terrainTiles[0].image}, 0xFFFFu);
  EXPECT_EQ(uint32_t{map->smTerrainTiles[0].image}, 0xFFFFFFFFu);
  EXPECT_EQ(uint32_t{parse(7, 1, 1, {{"STER", {1, 0, 1, 0}}})->smTerrainTiles[0].image}, 0x10001u);
}

TEST(MapFile, SkipsGridsOfTheWrongSizeAndAllAfterTheEnd) {
  const ByteList blocked{0, 0, 0, 1, 0, 0};
  // One byte less than the six of a version 6 cell, so the whole grid is ignored, even the blocked
  // flag that it does hold.
  EXPECT_TRUE(parse(6, 1, 1, {{"TILE", {0, 0, 0, 1, 0}}})->isPassable(0, 0));
  EXPECT_TRUE(parse(6, 1, 1, {{" END", {}}, {"TILE", blocked}})->isPassable(0, 0));
}

TEST(MapFile, KeepsWhatACutOffGridHolds) {
  const auto current = parse(10, 4, 1, {{"TERR", {5, 0, 0, 0}, 4}});
  EXPECT_EQ(uint32_t{current->terrainTiles[0].image}, 5u);
  // The tile that was cut off has no image in version 10, but image 0 in version 6.
  EXPECT_EQ(uint32_t{current->terrainTiles[1].image}, kNoImage32);
  EXPECT_EQ(uint32_t{parse(6, 4, 1, {{"TERR", {5, 0}, 2}})->terrainTiles[1].image}, 0u);
  // A huge length with no data behind it gives no objects.
  EXPECT_TRUE(parse(10, 1, 1, {{"OTHE", {}, 0xFFFFFFF0}})->other2Tiles.empty());
}

TEST(MapFile, ReadsPlacedObjectsOfBothSizes) {
  ByteList records{1, 0, 2, 0, 3, 4, 0, 5, 0, 6, 0, 7, 0};
  // These bytes hold two old records but only one current record, whose effect is four bytes wide:
  // 5 0 6 0 is read as 0x60005, and the mask comes after it.
  records.resize(27);
  const auto old = parse(7, 1, 1, {{"OTHE", records}});
  ASSERT_EQ(old->other2Tiles.size(), 2u);
  EXPECT_EQ(uint32_t{old->other2Tiles[0].effect}, 5u);
  EXPECT_EQ(int{old->other2Tiles[0].mask}, 6);
  const auto current = parse(10, 1, 1, {{"OTHE", records}});
  ASSERT_EQ(current->other2Tiles.size(), 1u);
  EXPECT_EQ(uint32_t{current->other2Tiles[0].effect}, 0x60005u);
  EXPECT_EQ(int{current->other2Tiles[0].mask}, 7);
}

TEST(MapFile, ANameStaysInsideTheMapFolder) {
  // Slashes, the case of the folder and the extension may vary, and a missing folder or extension
  // is added.
  for (const char* name : {"DongJiao", "data\\map\\DongJiao.map", "Data/Map/DongJiao", "DongJiao.MAP"})
    EXPECT_EQ(MapFile::pathOf(name), "data\\map\\DongJiao.map") << name;
  for (const char* name : {"../x", "a\\..\\..\\x", "/etc/x", "\\x", "c:x"})
    EXPECT_FALSE(MapFile::pathOf(name)) << name;
}

TEST(GraphicPacks, ABrokenFileResetsOnlyTerrainAndObjects) {
  GraphicPacks packs;
  packs.parseXml(R"(<graphics><map terrain="t" alpha="a"><object id="1" name="x"/><object id="1" name="y"/>
                    <object id="two" name="z"/><object id="3"/></map></graphics>)");
  // The later name for an id wins. An id that is not a number and an object without a name are
  // dropped.
  EXPECT_EQ(packs.objectPacks, (std::unordered_map<int, std::string>{{1, "y"}}));
  EXPECT_EQ(packs.terrainPack, "t");
  packs.parseXml("<graphics>");
  EXPECT_EQ(packs.terrainPack, "terrain");
  // The alpha pack keeps its value from the file before.
  EXPECT_EQ(packs.alphaPack, "a");
  EXPECT_TRUE(packs.objectPacks.empty());
}

TEST(LongRoute, IsTheStraightestOfEqualRoutes) {
  EXPECT_EQ(route(MapFile::blank(12, 8), 1, 1, 8, 4),
            (Path{{1, 1}, {2, 1}, {3, 2}, {4, 2}, {5, 3}, {6, 3}, {7, 4}, {8, 4}}));
}

TEST(LongRoute, IsTheRouteOfAPlainSearch) {
  constexpr int kSide = 20;
  // The generator has its default seed, so every run tests the same maps.
  std::minstd_rand random;
  const auto anyCell = [&] { return Path::value_type{random() % kSide, random() % kSide}; };
  for (int walls = 0; walls < 400; walls += 4) {
    const auto start = anyCell(), target = anyCell();
    if (start == target) continue;
    Path blocked(walls);
    std::ranges::generate(blocked, anyCell);
    // The finder would replace a blocked target with a free cell nearby, which plainRoute() does
    // not do.
    std::erase(blocked, target);
    const MapFile map = mapWithWalls(kSide, kSide, blocked);
    EXPECT_EQ(route(map, start.first, start.second, target.first, target.second),
              plainRoute(map, start, target));
  }
}

TEST(LongRoute, EndsBesideABlockedTarget) {
  const MapFile map = mapWithWalls(12, 8, {{5, 2}, {5, 3}, {5, 4}, {5, 5}});
  EXPECT_EQ(route(map, 2, 3, 5, 4), (Path{{2, 3}, {3, 3}, {4, 3}}));
  EXPECT_TRUE(route(map, 4, 3, 5, 4).empty());  // the replacement is the start
}

TEST(LongRoute, SlipsDiagonallyBetweenTwoWalls) {
  EXPECT_EQ(route(mapWithWalls(2, 2, {{1, 0}, {0, 1}}), 0, 0, 1, 1).size(), 2u);
}

TEST(LongRoute, FailsWithoutAWay) {
  EXPECT_TRUE(route(mapWithWalls(3, 1, {{1, 0}}), 0, 0, 2, 0).empty());
  EXPECT_TRUE(route(MapFile::blank(3, 1), 0, 0, 3, 0).empty());
  // Start and target are neighbors here, so only the size of the map can make this fail.
  EXPECT_TRUE(route(MapFile::blank(2049, 2048), 0, 0, 1, 0).empty());
  Path wall;
  for (int x = 2; x < 19; ++x) wall.emplace_back(x, 0);
  EXPECT_TRUE(route(mapWithWalls(19, 1, wall), 0, 0, 18, 0).empty());  // 17 cells from the nearest free one
  // The nearest free cell is x = 1, 16 cells from this target, which is still close enough to
  // replace it.
  EXPECT_FALSE(route(mapWithWalls(19, 1, wall), 0, 0, 17, 0).empty());
}

TEST(LongRoute, OldSearchesDoNotComeBackWhenTheStampWraps) {
  const MapFile map = MapFile::blank(8, 1);
  LongRouteFinder finder;
  Path path;
  ASSERT_TRUE(finder.find(map, 0, 0, 7, 0, path));
  // Short searches touch few cells, so the marks of the first search stay on the far ones. If its
  // stamp came round again with those marks in place, the last search would take these cells for
  // visited.
  for (int i = 0; i < 32766; ++i) finder.find(map, 0, 0, 1, 0, path);
  EXPECT_TRUE(finder.find(map, 0, 0, 7, 0, path));
  EXPECT_EQ(path.size(), 8u);
}
