#include <gtest/gtest.h>

#include <algorithm>

#include "core/StorageFolder.h"
#include "engine/test/TestApp.h"
#include "older/world/map/RegionLoader.h"
#include "older/world/map/SampleRegions.h"

namespace {

// A player who walks on asks for other regions before the last ones are there, or just when they are.
TEST(RegionLoader, ReadsAllThatWasAskedForLast) {
  const TestApp test;
  const StorageFolder folder;
  for (int column = 0; column < 4; ++column)
    folder.write(engine::textf("maps/town/v_000/%03d_Region_C.dat", column), regionFileOf({obstacles(3, 5)}));
  for (int round = 0; round < 100; ++round) {
    RegionLoader loader("\\maps\\town");
    std::vector<int> read;
    const auto take = [&] {
      for (const RegionLoader::Loaded& loaded : loader.take())
        if (loaded.data) read.push_back(loaded.place.column);
    };
    loader.load({{0, 0}, {1, 0}});
    if (round % 2 == 0) loader.wait(10'000);
    take();
    loader.load({{2, 0}, {3, 0}});
    while (loader.wait(10'000)) take();
    EXPECT_TRUE(loader.isIdle());
    EXPECT_TRUE(std::ranges::count(read, 2) == 1 && std::ranges::count(read, 3) == 1) << round;
    loader.load({{0, 0}, {1, 0}});  // still reading when the map is closed
  }
}

}  // namespace
