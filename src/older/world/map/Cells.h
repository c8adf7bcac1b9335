#pragma once
// Cells of the regions around the local player. They are numbered in their region; a step out of it leads
// into the neighbor.

namespace Neighbor {  // places of the direct neighbors in the lists of them, see map::kNeighbors
inline constexpr int kBelow = 0, kLeft = 2, kAbove = 4, kRight = 6;
}

struct CellPlace {
  int region = -1;               // its slot
  int x = 0, y = 0;              // cell
  int offsetX = 0, offsetY = 0;  // in the cell, 1/1024 map units
};

// Bring cell and offset back into their ranges. False: that region isn't loaded; then nothing changes.
bool carryCell(CellPlace&);
bool carryOffset(CellPlace&);

// The first living character in the cell whose relation to `launcher` is in the mask; 0: none.
int targetInCell(const CellPlace&, int launcher, int relationMask);
