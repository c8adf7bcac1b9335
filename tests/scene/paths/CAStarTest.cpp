#include "scene/paths/CAStar.h"

#include <gtest/gtest.h>

#include "scene/paths/GridMap.h"

namespace {

struct AStar : testing::Test {
  AStar() {
    finder.m_passable = [this](int x, int y) { return map.isPassable({x, y}); };
    finder.m_step = 2;
    finder.m_destSearchLimit = 60;
  }
  Route route(GridPoint from, GridPoint to) {
    finder.FindPath(from.x, from.y, to.x, to.y);
    return finder.m_path;
  }

  GridMap map{12, 8};
  CAStar finder;
};

TEST_F(AStar, TakesLongStepsAndSingleOnesAtTheEnd) {
  EXPECT_EQ(route({1, 1}, {8, 4}), (Route{{1, 1}, {3, 1}, {5, 3}, {6, 3}, {7, 4}, {8, 4}}));
  EXPECT_EQ(route({1, 1}, {2, 1}), (Route{{1, 1}, {2, 1}}));
}

TEST_F(AStar, GoesRoundAWallAndStopsBeforeABlockedDestination) {
  map.addWall(5, 2, 5);
  EXPECT_EQ(route({2, 3}, {9, 3}), (Route{{2, 3}, {4, 1}, {6, 1}, {8, 3}, {9, 3}}));
  EXPECT_EQ(route({2, 3}, {5, 3}), (Route{{2, 3}, {4, 3}}));
}

TEST_F(AStar, EndsAtTheNearestCellWhenThereIsNoWay) {
  map.addWall(5, 0, 7);
  EXPECT_EQ(route({1, 3}, {9, 3}).back().x, 4) << "a long step may not jump the wall";
}

TEST_F(AStar, GivesTheStartAloneOrNothingWhenItCannotMove) {
  map = {1, 1};
  finder.gbGetNewPoint = false;
  EXPECT_EQ(route({0, 0}, {5, 0}), (Route{{0, 0}}));
  finder.gbGetNewPoint = true;
  EXPECT_EQ(route({3, 3}, {3, 3}), Route{});
}

TEST_F(AStar, PullsAFarBlockedDestinationWithinTheLimit) {
  map = {90, 1};
  GridPoint destination{100, 0};
  ASSERT_TRUE(finder.GetNewDstPoint({0, 0}, destination));
  EXPECT_EQ(destination, (GridPoint{59, 0})) << "the first cell before the pulled one";
}

TEST_F(AStar, SmoothingKeepsEveryThirdPointOfAStraightRun) {
  map = {12, 1};
  finder.m_smoothing = true;
  finder.m_step = 3;
  EXPECT_EQ(route({0, 0}, {7, 0}), (Route{{0, 0}, {3, 0}, {6, 0}, {7, 0}}));
}

}  // namespace
