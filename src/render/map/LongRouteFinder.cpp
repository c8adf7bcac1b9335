#include "render/map/LongRouteFinder.h"

#include <algorithm>
#include <array>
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

// Whether a step can improve a route that came by `last`. The cell before has reached its own neighbors at a
// lower cost already, which leaves three steps after a straight one and five after a diagonal one.
constexpr bool leadsOn(uint8_t last, uint8_t step) {
  return last == kStart || kSteps[last].dx * kSteps[step].dx > 0 || kSteps[last].dy * kSteps[step].dy > 0;
}
constexpr auto kOnwardSteps = [] {  // by the last step: a bit for each step that leads on
  std::array<uint8_t, kStart + 1> bits{};
  for (uint8_t last = 0; last <= kStart; ++last)
    for (uint8_t step = 0; step < kStart; ++step) bits[last] |= leadsOn(last, step) << step;
  return bits;
}();

unsigned stepsWithin(const MapFile& map, int x, int y) {  // a bit for each step that stays on the map
  unsigned bits = 0;
  for (uint8_t step = 0; step < kStart; ++step)
    if (map.contains(x + kSteps[step].dx, y + kSteps[step].dy)) bits |= 1u << step;
  return bits;
}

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

struct Cell {
  uint16_t x, y;
};

// Hands out cells by estimated total length, then by distance left, then by the distance from the straight
// line, then row by row. A step raises the estimate by two at most, so three lists hold all cells, and only
// the first needs to be in order.
class OpenCells {
 public:
  OpenCells(int sx, int sy, int tx, int ty)
      : _startX(sx), _startY(sy), _lineX(tx - sx), _lineY(ty - sy), _total(distance(sx, sy, tx, ty)) {
    _now.push_back(entryOf(_total, sx, sy));
  }

  void add(uint16_t cost, uint32_t left, int x, int y) {
    const uint64_t entry = entryOf(left, x, y);
    if (cost + left > _total) return _later[cost + left - _total - 1].push_back(entry);
    // A cell with the same estimate is nearer than the one just taken, so its place is close to the end.
    _now.push_back(entry);
    for (size_t i = _now.size() - 1; i > 0 && _now[i - 1] < entry; --i) std::swap(_now[i - 1], _now[i]);
  }

  std::optional<Cell> takeBest(const auto& isClosed) {
    while (_now.empty()) {
      if (_later[0].empty() && _later[1].empty()) return std::nullopt;
      ++_total;
      _now.swap(_later[0]);
      _later[0].swap(_later[1]);
      std::erase_if(_now, [&](uint64_t entry) { return isClosed(cellOf(entry)); });
      std::ranges::stable_sort(_now, std::greater());  // merging is the faster way with these long runs
    }
    const Cell cell = cellOf(_now.back());
    _now.pop_back();
    return cell;
  }

 private:
  uint64_t entryOf(uint32_t left, int x, int y) const {
    const int aside = std::abs((x - _startX) * _lineY - (y - _startY) * _lineX);
    return uint64_t{left} << 48 | static_cast<uint64_t>(std::min(aside, 0xFFFF)) << 32 |
           static_cast<uint32_t>(y << 16 | x);
  }
  static Cell cellOf(uint64_t entry) {
    return {static_cast<uint16_t>(entry), static_cast<uint16_t>(entry >> 16)};
  }

  int _startX, _startY, _lineX, _lineY;
  uint32_t _total;                  // the estimate of the cells in `_now`
  std::vector<uint64_t> _now;       // the best one last
  std::vector<uint64_t> _later[2];  // estimates of `_total` + 1 and + 2
};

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
  // Local copies, which the compiler need not load again after each write.
  const int width = map.width, height = map.height;
  const stMapTileItem* const items = map.tileItems.data();
  uint16_t* const stamps = _routeStamps.data();
  uint16_t* const costs = _routeCosts.data();
  uint8_t* const dirs = _routeDirs.data();
  const auto indexOf = [=](int x, int y) { return static_cast<size_t>(y) * width + x; };
  const auto isClosed = [=](Cell cell) { return stamps[indexOf(cell.x, cell.y)] == closed; };
  OpenCells open(sx, sy, tx, ty);
  const auto mark = [=](size_t cell, uint16_t cost, uint8_t step) {
    stamps[cell] = opened;
    costs[cell] = cost;
    dirs[cell] = step;
  };
  mark(indexOf(sx, sy), 0, kStart);

  const size_t target = map.indexOf(tx, ty), limit = std::min(map.tileItems.size() + 16, kMaxExpansions);
  size_t expansions = 0;
  while (const auto best = open.takeBest(isClosed)) {
    if (isClosed(*best)) continue;
    const int x = best->x, y = best->y;
    const size_t cell = indexOf(x, y);
    stamps[cell] = closed;
    if (cell == target) return true;
    if (++expansions > limit) return false;

    const auto cost = static_cast<uint16_t>(costs[cell] + 1);
    unsigned steps = kOnwardSteps[dirs[cell]];
    if (x == 0 || y == 0 || x == width - 1 || y == height - 1) steps &= stepsWithin(map, x, y);
#pragma GCC unroll 8
    for (uint8_t step = 0; step < kStart; ++step) {
      if (!(steps >> step & 1)) continue;
      const int nextX = x + kSteps[step].dx, nextY = y + kSteps[step].dy;
      const size_t next = indexOf(nextX, nextY);
      if (stamps[next] == closed || (stamps[next] == opened && costs[next] <= cost)) continue;
      if (items[next].flags & stMapTileItem::kBlocked) continue;
      mark(next, cost, step);
      open.add(cost, distance(nextX, nextY, tx, ty), nextX, nextY);
    }
  }
  return false;
}
