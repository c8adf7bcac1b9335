#include "render/map/LongRouteFinder.h"

#include <algorithm>
#include <climits>
#include <cstdlib>
#include <functional>
#include <optional>

#include "render/map/MapFile.h"

namespace {

constexpr size_t kMaxCells = 2048 * 2048, kMaxExpansions = 1'200'000;
constexpr int kMaxTargetShift = 16;
constexpr uint16_t kClosed = 0x8000;  // added to the stamp

// Their order decides between routes of equal length.
constexpr struct {
  int dx, dy;
} kSteps[] = {{1, 0}, {-1, 0}, {0, 1}, {0, -1}, {1, 1}, {1, -1}, {-1, 1}, {-1, -1}};
constexpr uint8_t kStart = 8;  // in place of a step's index

int distance(int x0, int y0, int x1, int y1) { return std::max(std::abs(x0 - x1), std::abs(y0 - y1)); }

// On the smallest ring around the target that has a free cell: the one nearest to the start.
std::optional<std::pair<int, int>> freeCellNear(const MapFile& map, int tx, int ty, int sx, int sy) {
  for (int ring = 0; ring <= kMaxTargetShift; ++ring) {
    std::optional<std::pair<int, int>> best;
    int least = INT_MAX;
    for (int y = ty - ring; y <= ty + ring; ++y) {
      const int step = std::abs(y - ty) == ring ? 1 : 2 * ring;
      for (int x = tx - ring; x <= tx + ring; x += step) {
        if (!map.isPassable(x, y) || distance(x, y, sx, sy) >= least) continue;
        least = distance(x, y, sx, sy);
        best = {x, y};
      }
    }
    if (best) return best;
  }
  return std::nullopt;
}

// Sorts by estimated total length, then by distance left, then by cell index.
uint64_t openEntry(uint32_t cost, uint32_t left, size_t cell) {
  return uint64_t{(cost + left) << 16 | left} << 32 | cell;
}

}  // namespace

bool LongRouteFinder::find(const MapFile& map, int sx, int sy, int tx, int ty, Path& path) {
  path.clear();
  const size_t cells = map.tileItems.size();
  if (cells > kMaxCells || !map.contains(sx, sy) || !map.contains(tx, ty)) return false;
  const auto target = freeCellNear(map, tx, ty, sx, sy);
  if (!target || *target == std::pair{sx, sy}) return false;

  beginSearch(cells);
  auto [x, y] = *target;
  if (!search(map, sx, sy, x, y)) return false;
  while (path.size() <= cells) {
    path.emplace_back(x, y);
    const uint8_t step = _routeDirs[map.indexOf(x, y)];
    if (step == kStart) break;
    x -= kSteps[step].dx;
    y -= kSteps[step].dy;
  }
  std::ranges::reverse(path);
  return true;
}

void LongRouteFinder::beginSearch(size_t cells) {
  if (_routeStamps.size() == cells && ++_routeStamp < kClosed) return;
  _routeStamps.assign(cells, 0);
  _routeCosts.resize(cells);
  _routeDirs.resize(cells);
  _routeStamp = 1;
}

bool LongRouteFinder::search(const MapFile& map, int sx, int sy, int tx, int ty) {
  const uint16_t opened = _routeStamp, closed = _routeStamp | kClosed;
  std::vector<uint64_t> open;
  open.reserve(4096);
  const auto push = [&](int x, int y, size_t cell, uint16_t cost, uint8_t step) {
    _routeStamps[cell] = opened;
    _routeCosts[cell] = cost;
    _routeDirs[cell] = step;
    open.push_back(openEntry(cost, distance(x, y, tx, ty), cell));
    std::ranges::push_heap(open, std::greater());
  };
  push(sx, sy, map.indexOf(sx, sy), 0, kStart);

  const size_t target = map.indexOf(tx, ty), limit = std::min(map.tileItems.size() + 16, kMaxExpansions);
  for (size_t expansions = 0; !open.empty();) {
    std::ranges::pop_heap(open, std::greater());
    const auto cell = static_cast<uint32_t>(open.back());
    open.pop_back();
    if (_routeStamps[cell] == closed) continue;
    _routeStamps[cell] = closed;
    if (cell == target) return true;
    if (++expansions > limit) return false;

    const int x = static_cast<int>(cell) % map.width, y = static_cast<int>(cell) / map.width;
    const auto cost = static_cast<uint16_t>(_routeCosts[cell] + 1);
    for (uint8_t step = 0; step < kStart; ++step) {
      const int nextX = x + kSteps[step].dx, nextY = y + kSteps[step].dy;
      if (!map.isPassable(nextX, nextY)) continue;
      const size_t next = map.indexOf(nextX, nextY);
      if (_routeStamps[next] == closed || (_routeStamps[next] == opened && _routeCosts[next] <= cost))
        continue;
      push(nextX, nextY, next, cost, step);
    }
  }
  return false;
}
