#pragma once
#include "older/world/map/Cells.h"
#include "older/world/map/MapGeometry.h"

// Asks `find` about the cells around one, from the middle outwards, until it returns something. Cells of
// regions that aren't loaded are skipped.
template <class Find>
int searchCells(const CellPlace& middle, int radius, Find find) {
  const int cells = radius / map::kCell;
  for (int i = 0; i < cells; ++i) {
    for (int k = 0; k < cells && i * i + k * k <= cells * cells; ++k) {
      const int places[][2] = {{i, k}, {-i, k}, {-i, -k}, {i, -k}};
      for (const auto& [dx, dy] : places) {
        CellPlace cell{middle.region, middle.x + dx, middle.y + dy};
        if (!carryCell(cell)) continue;
        if (const int found = find(cell)) return found;
      }
    }
  }
  return 0;
}
