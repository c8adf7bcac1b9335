// A map file, and a route from corner to corner of what was read.
#include <cstdlib>

#include "render/map/LongRouteFinder.h"
#include "render/map/MapFile.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  const auto map = MapFile::parse({data, size});
  if (!map) return 0;
  if (map->tileItems.size() != static_cast<size_t>(map->width) * map->height) std::abort();
  LongRouteFinder::Path path;
  LongRouteFinder().find(*map, 0, 0, map->width - 1, map->height - 1, path);
  for (size_t i = 1; i < path.size(); ++i)
    if (!map->isPassable(path[i].first, path[i].second)) std::abort();
  return 0;
}
