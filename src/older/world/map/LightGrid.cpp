// Nothing calls these functions: the map is drawn without light.
#include "older/world/map/LightGrid.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float kCell = map::kCell;

// Rounds down instead of towards 0: position -1 is in cell -1, not in cell 0, so points left of or
// above the grid stay outside.
int cellOf(float position) { return static_cast<int>(std::floor(position / kCell)); }

// Lines end one cell before the grid's edge, since they also mark a neighbor of each cell.
bool isInside(int column, int row) {
  return column >= 1 && column < LightGrid::kColumns - 1 && row >= 1 && row < LightGrid::kRows - 1;
}

// The cells of a line, one in each column if it is flat, else one in each row.
struct Walk {
  // The longer direction advances by a whole cell, the other one in proportion. From (0, 0) to
  // (128, 64) the line is flat: 4 steps of 32 in x and 16 in y. A steep line has a `runY` above 0,
  // and `std::max` covers a line without length, so neither division is by 0.
  Walk(int x1, int y1, int x2, int y2)
      : x(static_cast<float>(x1)),
        y(static_cast<float>(y1)),
        runX(static_cast<float>(std::abs(x2 - x1))),
        runY(static_cast<float>(std::abs(y2 - y1))) {
    const int columns = std::abs(cellOf(static_cast<float>(x2)) - cellOf(x));
    const int rows = std::abs(cellOf(static_cast<float>(y2)) - cellOf(y));
    const bool isFlat = runY <= runX;
    steps = isFlat ? columns : rows;
    stepX = (x2 < x1 ? -kCell : kCell) * (isFlat ? 1 : runX / runY);
    stepY = (y1 < y2 ? kCell : -kCell) * (isFlat ? runY / std::max(runX, 1.0F) : 1);
  }
  void next() {
    x += stepX;
    y += stepY;
  }

  float x, y, runX, runY, stepX, stepY;
  int steps;
};

}  // namespace

void LightGrid::FillLineObstacle(int x1, int y1, int x2, int y2, uint32_t number) {
  // Keeps the cells that are already marked, and makes the grid usable if `fill` hasn't run.
  m_cells.resize(size_t{kColumns} * kRows);
  Walk walk(x1, y1, x2, y2);
  // Only lines from left to right are marked, which also keeps `runX` above 0 for the slope. A
  // line that stays within one column, or one row if it is steep, marks nothing.
  if (x1 >= x2 || walk.steps == 0) return;
  const Cell obstacle{number, walk.runX, walk.runY};
  const float slope = walk.runY / walk.runX;
  const int aside = y1 < y2 ? 1 : -1;
  for (int step = 0; step <= walk.steps; ++step, walk.next()) {
    const int column = cellOf(walk.x), row = cellOf(walk.y);
    // The walk goes on, since a line that starts outside may still enter the grid.
    if (!isInside(column, row)) continue;
    cell(column, row) = obstacle;
    if (step == walk.steps) break;
    const float down = static_cast<float>(row + aside) * kCell - walk.y;
    // Above 0, because `cellOf` rounds down; the division below relies on it.
    const float right = static_cast<float>(column + 1) * kCell - walk.x;
    if (std::abs(down / right) <= slope)
      cell(column + 1, row) = obstacle;
    else
      cell(column, row + aside) = obstacle;
  }
}

void LightGrid::fill(const KIpoTree& tree, POINT origin) {
  m_cells.assign(size_t{kColumns} * kRows, {});
  uint32_t number = 0;
  tree.EnumerateObjects([&](const KIpotRuntimeObj& object, bool) {
    // The number goes up before its use, so the first building gets 1 and 0 stays free for empty
    // cells. Buildings without a shadow use up a number too.
    if (object.kind == KIpotRuntimeObj::Kind::Building)
      ObjectsCallback(static_cast<const KIpotBuildinObj&>(object), origin, ++number);
  });
}

void LightGrid::ObjectsCallback(const KIpotBuildinObj& building, POINT origin, uint32_t number) {
  const auto x = static_cast<int>(building.point.x - origin.x),
             y = static_cast<int>(building.point.y - origin.y);
  if (building.building->shadow == KBuildinObj::Shadow::Line)
    FillLineObstacle(x, y, static_cast<int>(building.end.x - origin.x),
                     static_cast<int>(building.end.y - origin.y), number);
  const int column = cellOf(static_cast<float>(x)), row = cellOf(static_cast<float>(y));
  // The runs stay 0, by which `CanLighting` tells a point from a wall.
  if (building.building->shadow == KBuildinObj::Shadow::Point && isInside(column, row))
    cell(column, row) = {number};
}

uint32_t LightGrid::obstacleAt(int column, int row) const {
  const bool isKnown = !m_cells.empty() && column >= 0 && column < kColumns && row >= 0 && row < kRows;
  return isKnown ? m_cells[indexOf(column, row)].number : 0;
}

bool LightGrid::CanLighting(int x1, int y1, int x2, int y2) const {
  Walk walk(x1, y1, x2, y2);
  const int column = cellOf(walk.x), row = cellOf(walk.y);
  const uint32_t own = obstacleAt(column, row);
  // The first and the last cell aren't tested, and further cells of the building at the start
  // don't block.
  for (int step = 1; step < walk.steps; ++step) {
    walk.next();
    const uint32_t between = obstacleAt(cellOf(walk.x), cellOf(walk.y));
    if (between && between != own) return false;
  }
  if (!own || walk.steps == 0) return true;
  // Within bounds, since `own` isn't 0 only for a cell inside a filled grid.
  const Cell& wall = m_cells[indexOf(column, row)];
  if (wall.runX == 0 || wall.runY == 0) return true;
  // With runs of 64 and 32, a second point 100 straight below the first gives 64 * -100 = -6400,
  // thus true; one straight above gives false.
  return wall.runX * static_cast<float>(y1 - y2) - wall.runY * static_cast<float>(x1 - x2) < 0;
}
