#include <string>
#include <unordered_map>
#include <vector>

#include "Bench.h"
#include "engine/test/TestApp.h"
#include "res/ZELPakManager.h"

namespace {

volatile size_t seen = 0;

const bench::Row row{"finding a known texture by its location", 10, [] {
                       const TestApp test;
                       ZELPakManager manager;
                       std::vector<stResourceLocation> locations;
                       std::vector<std::string> names;
                       std::unordered_map<std::string, Texture*> map;
                       for (int i = 0; i < 1000; ++i) {
                         const stResourceLocation location("interfaces", i / 100, i % 100);
                         const std::string name =
                             ZELPakManager::getPossiblePaths(location)[0] + textf("_%d", i % 100);
                         app().pictures.add(name, Pixels{1, 1, 32, true, {0, 0, 0, 255}});
                         locations.push_back(location);
                         names.push_back(name);
                         map[name] = manager.getTexture(location);
                       }
                       return bench::ratio(
                           [&] {
                             size_t found = 0;
                             for (int round = 0; round < 100; ++round)
                               for (const auto& location : locations)
                                 found += manager.getTexture(location) != nullptr;
                             seen = found;
                           },
                           [&] {
                             size_t found = 0;
                             for (int round = 0; round < 100; ++round)
                               for (const auto& name : names) found += map.find(name)->second != nullptr;
                             seen = found;
                           });
                     }};

}  // namespace
