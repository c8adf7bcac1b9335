#include <vector>

#include "Bench.h"
#include "render/map/LongRouteFinder.h"
#include "render/map/MapFile.h"

namespace {

constexpr int kSide = 1000;

// Walls across the map, open at alternate ends: a route between opposite corners passes through all of it.
MapFile windingMap() {
  constexpr int kWallSpacing = 100, kGap = 10;
  MapFile map = MapFile::blank(kSide, kSide);
  for (int y = kWallSpacing; y < kSide; y += kWallSpacing) {
    const int firstX = y / kWallSpacing % 2 ? 0 : kGap;
    for (int x = firstX; x < firstX + kSide - kGap; ++x)
      map.tileItems[map.indexOf(x, y)].flags = stMapTileItem::kBlocked;
  }
  return map;
}

// Breadth first from the cell (0, 0), in eight directions. Returns the steps to each cell, -1 for none.
std::vector<int> flood(const MapFile& map) {
  std::vector<int> steps(map.tileItems.size(), -1), queue{0};
  queue.reserve(steps.size());
  steps[0] = 0;
  for (size_t i = 0; i < queue.size(); ++i) {
    const int cell = queue[i], x = cell % map.width, y = cell / map.width;
    for (int nextY = y - 1; nextY <= y + 1; ++nextY)
      for (int nextX = x - 1; nextX <= x + 1; ++nextX) {
        if (!map.isPassable(nextX, nextY)) continue;
        const size_t next = map.indexOf(nextX, nextY);
        if (steps[next] >= 0) continue;
        steps[next] = steps[cell] + 1;
        queue.push_back(static_cast<int>(next));
      }
  }
  return steps;
}

double routeAgainstFlood() {
  const MapFile map = windingMap();
  LongRouteFinder finder;
  LongRouteFinder::Path path;
  std::vector<int> steps;
  const double result =
      bench::ratio([&] { finder.find(map, 0, 0, 0, kSide - 1, path); }, [&] { steps = flood(map); });
  const bool shortest = std::ssize(path) == steps[map.indexOf(0, kSide - 1)] + 1;
  return shortest ? result : -1;
}

const bench::Row route{"the longest route on 1,000 x 1,000 cells, against a flood of them", 1.5,
                       routeAgainstFlood};

}  // namespace
