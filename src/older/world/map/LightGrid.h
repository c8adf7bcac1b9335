#pragma once
// Which buildings around the player are in the way of light, in cells of 32 x 32 map units. Positions count
// from the upper left corner of the three by three regions that it covers. Nothing uses it.
#include <cstdint>
#include <vector>

#include "older/world/map/KIpoTree.h"
#include "older/world/map/MapGeometry.h"

class LightGrid {
 public:
  static constexpr int kColumns = 3 * map::kColumns, kRows = 3 * map::kRows;

  void fill(const KIpoTree&, POINT origin);  // with the buildings that throw shadows
  void FillLineObstacle(int x1, int y1, int x2, int y2, uint32_t number);
  bool CanLighting(int x1, int y1, int x2, int y2) const;  // from the first point to the second
  uint32_t obstacleAt(int column, int row) const;          // the number of what stands there; 0: nothing

 private:
  void ObjectsCallback(const KIpotBuildinObj&, POINT origin, uint32_t number);
  struct Cell {
    uint32_t number = 0;
    float runX = 0, runY = 0;  // of the line that stands there
  };
  static size_t indexOf(int column, int row) {
    return static_cast<size_t>(row) * kColumns + static_cast<size_t>(column);
  }
  Cell& cell(int column, int row) { return m_cells[indexOf(column, row)]; }

  std::vector<Cell> m_cells;  // row by row; empty until it is filled
};
