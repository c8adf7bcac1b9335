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
