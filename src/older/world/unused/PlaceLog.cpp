// Logs places on the maps, to look for mistakes in scripts that name them.
#include <algorithm>

#include "core/files/DataFile.h"
#include "core/files/KFile.h"
#include "engine/base/Text.h"
#include "older/world/map/KRegion.h"
#include "older/world/map/KScenePlaceRegionC.h"

namespace {

const char* orEmpty(const char* text) { return text ? text : ""; }

// Entries only: the heading's line break is taken off, so a new log counts 0.
auto linesOf(const std::string& log) { return std::count(log.begin(), log.end(), '\n') - 1; }

}  // namespace

void KRegion::GetFliePath(const char* map, const char* path, int limit) {
  constexpr const char* kLog = "\\regvqpath.log";
  std::string log = readDataFile(kLog).value_or("map\tpath\n");
  log += std::string(orEmpty(map)) + '\t' + orEmpty(path) + '\n';
  const size_t heading = log.find('\n') + 1;
  // Drops the oldest entries, those right below the heading, until `limit` are left. The floor of
  // 1 keeps the entry just added even when `limit` is 0 or negative.
  for (auto lines = linesOf(log); lines > std::max(limit, 1); --lines)
    log.erase(heading, log.find('\n', heading) + 1 - heading);
  saveWhole(kLog, log);
}

void KScenePlaceRegionC::GetFliePath(const char* map, const char* place, int limit) {
  constexpr const char* kLog = "\\vqpath.log";
  constexpr const char* kHeading = "地图\t坐标\t来源脚本\n";  // map, position, script
  std::string log = readDataFile(kLog).value_or(kHeading);
  // A full log isn't trimmed but restarted: with a limit of 3, the fourth call finds three
  // entries, drops them all and leaves only its own below the heading.
  if (linesOf(log) >= limit) log = kHeading;
  saveWhole(kLog, log + engine::textf("--地图%s:(%s)--\n", orEmpty(map), orEmpty(place)));
}
