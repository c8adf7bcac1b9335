// The sample maps can be walked as they are meant to be.
#include <gtest/gtest.h>

#include "render/map/LongRouteFinder.h"
#include "sandbox/data/MapLayout.h"

TEST(SampleMaps, EverySpotAndExitCanBeReachedFromTheStart) {
  const std::filesystem::path folder = "../sandbox/data/maps";
  for (const SampleMap& source : readSampleMaps(folder)) {
    const MapFile map = layOutMap(source, readPieceKinds(folder));
    std::map<std::string, SampleMap::Cell> goals = source.spots;
    const SampleMap::Cell start = goals.extract("start").mapped();
    for (const SampleMap::Exit& exit : source.exits) goals[exit.name] = exit.area.center();
    for (const auto& [name, cell] : goals) {
      if (cell.x == start.x && cell.y == start.y) continue;
      LongRouteFinder::Path path;
      ASSERT_TRUE(LongRouteFinder().find(map, start.x, start.y, cell.x, cell.y, path))
          << source.name << ": " << name;
      EXPECT_EQ(path.back(), std::pair(cell.x, cell.y)) << source.name << ": " << name;
    }
  }
}

// A move covers two cells on foot and three on horseback. With a gate nearer than this, ways from here often
// have a move that ends on it, which leads back at once.
TEST(SampleMaps, PlayersArriveFiveCellsFromAnyGate) {
  constexpr int kNear = 4;
  std::map<std::string, SampleMap> maps;
  for (const SampleMap& map : readSampleMaps("../sandbox/data/maps")) maps[map.name] = map;
  for (const auto& [name, from] : maps)
    for (const SampleMap::Exit& way : from.exits) {
      const SampleMap::Cell cell = maps.at(way.toMap).spots.at(way.toSpot);
      for (const SampleMap::Exit& gate : maps.at(way.toMap).exits) {
        const auto [x, y, width, height] = gate.area;
        const SampleMap::Area nearby{x - kNear, y - kNear, width + 2 * kNear, height + 2 * kNear};
        EXPECT_FALSE(nearby.contains(cell.x, cell.y)) << way.toMap << ": " << way.toSpot;
      }
    }
}
