/*
 * Checks how a stick's angle becomes a sector, how a blocked step slides to a cell beside it, and
 * which cell a follower walks to. Obstacles go in as a function on cells, so no map is built. The
 * stick's y points up while the grid's y grows downwards.
 */
#include "scene/paths/SteeringRules.h"

#include <gtest/gtest.h>

#include <numbers>

#include "scene/paths/GridMap.h"

namespace {

CellTest blocking(const Route& cells) {
  return [cells](GridPoint cell) { return std::ranges::count(cells, cell) > 0; };
}

TEST(SteeringRules, TheSectorInForceHoldsBeyondItsBorder) {
  // The plain border between sectors 0 and 1 lies between 22 and 23 degrees. With sector 0 in
  // force and power 0 it moves to between 28 and 29, while at power 1 an angle of 27 is already
  // outside.
  const struct {
    float degrees, power;
    int inForce, sector;
  } cases[] = {{22, 0, -1, 0}, {23, 0, -1, 1}, {28, 0, 0, 0},   {29, 0, 0, 1},
               {27, 1, 0, 1},  {335, 1, 0, 0}, {350, 0, -1, 0}, {180, 0, 0, 4}};
  for (const auto& c : cases) {
    const float angle = c.degrees * std::numbers::pi_v<float> / 180;
    EXPECT_EQ(stickSector({std::cos(angle), std::sin(angle)}, c.power, c.inForce), c.sector) << c.degrees;
  }
  EXPECT_EQ(facingOfSector(3), 7);
  EXPECT_EQ(stepOfSector(3), (GridPoint{-1, -1}));
}

TEST(SteeringRules, SlidesToTheSideThatTheStickLeansTo) {
  const GridPoint at{10, 10}, up{0, -1};
  EXPECT_EQ(slideAlongObstacle(at, up, {-0.01f, 1}, blocking({})), (GridPoint{9, 9}));
  EXPECT_EQ(slideAlongObstacle(at, up, {-0.01f, 1}, blocking({{9, 9}})), (GridPoint{11, 9}));
  EXPECT_EQ(slideAlongObstacle(at, {1, -1}, {0.6f, 0.8f}, blocking({})), (GridPoint{10, 9}));
  EXPECT_EQ(slideAlongObstacle(at, up, {0, 1}, [](GridPoint) { return true; }), std::nullopt);
}

TEST(SteeringRules, AFollowerHeadsForTheNearestFreeNeighbor) {
  EXPECT_EQ(followDestination({0, 5}, {5, 5}, blocking({})), (GridPoint{4, 5}));
  EXPECT_EQ(followDestination({0, 5}, {5, 5}, blocking({{4, 5}})), (GridPoint{4, 4}));
  // With every neighbor blocked, the result is the followed cell itself.
  EXPECT_EQ(followDestination({0, 5}, {5, 5}, [](GridPoint) { return true; }), (GridPoint{5, 5}));
}

}  // namespace
