#pragma once
#include <climits>

#include "older/world/map/Cells.h"
#include "older/world/map/MapGeometry.h"

// Asks `find` about the cells around one and returns the nearest of what it finds; 0: nothing. Cells of
// regions that aren't loaded are skipped.
template <class Find, class Distance>
int searchCells(const CellPlace& middle, int radius, Find find, Distance distanceTo) {
  const int cells = radius / map::kCell;
  int nearest = 0, shortest = INT_MAX;
  for (int i = 0; i < cells; ++i) {
    for (int k = 0; k < cells && i * i + k * k <= cells * cells; ++k) {
      const int places[][2] = {{i, k}, {-i, k}, {-i, -k}, {i, -k}};
      for (const auto& [dx, dy] : places) {
        CellPlace cell{middle.region, middle.x + dx, middle.y + dy};
        if (!carryCell(cell)) continue;
        const int found = find(cell);
        const int distance = found ? distanceTo(found) : INT_MAX;
        if (distance >= shortest) continue;
        nearest = found;
        shortest = distance;
      }
    }
  }
  return nearest;
}
