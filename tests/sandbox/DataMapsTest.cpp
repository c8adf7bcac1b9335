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
