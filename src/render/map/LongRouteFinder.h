#pragma once
// A* search over a whole map. Only blocked cells count; every step, straight or diagonal, costs 1.
#include <cstddef>
#include <cstdint>
#include <utility>
#include <vector>

struct MapFile;

class LongRouteFinder {
 public:
  using Path = std::vector<std::pair<int, int>>;  // cells (x, y)

  // The path holds start and target. A blocked target is replaced by a free cell up to 16 cells away.
  // False, with an empty path: no route, start equals target, or the map has more than 2048 x 2048 cells.
  bool find(const MapFile&, int sx, int sy, int tx, int ty, Path& path);

 private:
  void beginSearch(size_t cells);
  bool search(const MapFile&, int sx, int sy, int tx, int ty);

  // One entry per cell, kept between searches. An entry counts only if it carries the current stamp.
  std::vector<uint16_t> _routeStamps, _routeCosts;
  std::vector<uint8_t> _routeDirs;
  uint16_t _routeStamp = 0;
};
