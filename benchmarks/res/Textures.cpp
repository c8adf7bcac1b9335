/*
 * Times the manager's lookup of a texture by its location against a hash map with string keys. A
 * thousand tiny textures are added under the first path that the manager gives for their location,
 * and each is fetched once before the timing, so that the rounds measure repeated lookups.
 */
#include <string>
#include <unordered_map>
#include <vector>

#include "Bench.h"
#include "engine/picture/Picture.h"
#include "engine/test/TestApp.h"
#include "res/sprites/ZELPakManager.h"

namespace {

constexpr size_t kTextures = 1000, kRounds = 100;

double measure() {
  const TestApp test;
  ZELPakManager manager;
  std::vector<stResourceLocation> locations;
  std::vector<std::string> keys;  // as short as a location can be written
  std::unordered_map<std::string, Texture*> map;
  for (int i = 0; i < int{kTextures}; ++i) {
    // Number 234 becomes the location "interfaces", 2, 34 and the key "interfaces|2|34".
    const stResourceLocation& location = locations.emplace_back("interfaces", i / 100, i % 100);
    const std::string decoded = ZELPakManager::getPossiblePaths(location)[0] + textf("_%d", i % 100);
    keys.push_back(textf("interfaces|%d|%d", i / 100, i % 100));
    map[keys.back()] = app().pictures.add(decoded, engine::Pixels{1, 1, 32, true, {0, 0, 0, 255}});
    // A location that leads to another texture ends the run with a ratio far above the limit of
    // 10.
    if (manager.getTexture(location) != map[keys.back()]) return 1e9;
  }
  size_t ours = 0, theirs = 0;
  const double ratio = bench::ratio(
      [&] {
        // Counting the results keeps the compiler from dropping the lookups, and lets both sides
        // be compared at the end.
        for (size_t round = 0; round < kRounds; ++round)
          for (const auto& location : locations) ours += manager.getTexture(location) != nullptr;
      },
      [&] {
        for (size_t round = 0; round < kRounds; ++round)
          for (const auto& key : keys) theirs += map.find(key)->second != nullptr;
      });
  return ours && ours == theirs ? ratio : 1e9;
}

const bench::Row row{"finding a known texture by its location", 10, measure};

}  // namespace
