/*
 * Draws a line into the light grid as an obstacle, then checks which cells it marked and between
 * which points light still passes.
 */
#include "older/world/map/LightGrid.h"

#include <gtest/gtest.h>

namespace {

TEST(LightGridTest, LinesMarkTheirCellsAndStopLight) {
  LightGrid grid;
  grid.FillLineObstacle(40, 40, 100, 40, 7);
  std::string marked;
  for (int row = 0; row < 3; ++row)
    for (int column = 0; column < 5; ++column) marked += grid.obstacleAt(column, row) ? '#' : '.';
  EXPECT_EQ(marked,
            ".##.."
            ".###."
            ".....");
  grid.FillLineObstacle(300, 40, 200, 40, 8);  // from right to left: nothing
  EXPECT_EQ(grid.obstacleAt(7, 1), 0u);

  // The wall runs at y 40 from x 40 to 100. The second ray crosses that height near x 75 and is
  // stopped.
  struct Case {
    int x1, y1, x2, y2;
    bool isLit;
  } const cases[] = {{50, 200, 50, 210, true},    // one cell
                     {50, 200, 80, 10, false},    // through the wall
                     {300, 200, 300, 10, true},   // beside it
                     {10, 200, 400, 200, true}};  // along it
  for (const auto& c : cases)
    EXPECT_EQ(grid.CanLighting(c.x1, c.y1, c.x2, c.y2), c.isLit) << c.x1 << ',' << c.y1;
}

}  // namespace
