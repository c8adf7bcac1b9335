#pragma once
// Where the cells of the text maps lie on the maps of the older runtime, in map units.
#include "sandbox/data/SampleMap.h"

struct OlderMapPlace {
  static constexpr int kColumn = 100, kRow = 100;  // the first region of every map
  static constexpr int kLeft = kColumn * 512, kTop = kRow * 1024;
  static constexpr int kCell = 64;  // both ways, around its point

  int x = 0, y = 0;
  static OlderMapPlace of(SampleMap::Cell cell) { return {kLeft + cell.x * kCell, kTop + cell.y * kCell}; }
};

// What the older runtime stores for a cell of 32 x 32 map units, counted from the map's upper left; 0: free.
// At the corners of water, only the half of the cell that lies in it is blocked.
int olderObstacle(const SampleMap&, int column, int row);
bool isAtCornerOfWater(const SampleMap&, const OlderMapPlace&);  // in the free half of such a cell
