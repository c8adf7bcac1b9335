#include "scene/paths/RoutePlanner.h"

#include <gtest/gtest.h>

#include <ranges>

#include "scene/paths/GridMap.h"

namespace {

TEST(RoutePlanner, ANearGoalNeedsNoLongRoute) {
  const GridMap map(40, 40);
  const HopPath hop = RoutePlanner().findPathHop(map, {5, 5}, {14, 5}, 3);
  ASSERT_EQ(hop.nodes.size(), 3u);
  EXPECT_EQ(hop.nodes.back(), (GridPoint{14, 5}));
  EXPECT_TRUE(hop.whole);
  EXPECT_EQ(map.longSearches, 0);
}

TEST(RoutePlanner, HopsLeadRoundAWallThatIsLongerThanTheSearchWindow) {
  GridMap map(24, 110);
  map.addWall(12, 0, 100);
  const GridPoint start{8, 2}, goal{16, 2};
  RoutePlanner planner;
  const HopPath first = planner.findPathHop(map, start, goal, 2);
  ASSERT_FALSE(first.nodes.empty());
  EXPECT_EQ(start.stepsTo(first.nodes.back()), 45);

  const Route preview = planner.buildGoalPreviewPath(map, first, start, goal, 2);
  EXPECT_EQ(preview.front(), start);
  EXPECT_LE(preview.back().stepsTo(goal), 1);
  for (size_t i = 1; i < preview.size(); ++i) {
    EXPECT_LE(preview[i - 1].stepsTo(preview[i]), 2);
    EXPECT_TRUE(map.isPassable(preview[i]));
  }
  EXPECT_EQ(map.longSearches, 1);
}

struct MapWithExit : GridMap {
  using GridMap::GridMap;
  std::vector<GridPoint> exits() const override { return {exit}; }
  GridPoint exit{10, 20};
};

TEST(RoutePlanner, OnlyAWayToAnExitLeadsThroughIt) {
  const MapWithExit map(40, 40);
  const struct {
    GridPoint start, goal;
    int distance;  // from the exit, at the nearest node
  } ways[] = {{{10, 2}, {10, 38}, 6}, {{12, 20}, {12, 38}, 2}, {{10, 2}, {10, 20}, 0}};
  for (const auto& way : ways) {
    const Route nodes = RoutePlanner().findPathHop(map, way.start, way.goal, 2).nodes;
    ASSERT_FALSE(nodes.empty());
    EXPECT_EQ(nodes.back(), way.goal);
    const auto distance = [&](GridPoint node) { return node.stepsTo(map.exit); };
    EXPECT_EQ(std::ranges::min(nodes | std::views::transform(distance)), way.distance);
  }
}

TEST(RoutePlanner, AWayThatBeginsBesideAWideExitLeadsAwayFromIt) {
  MapWithExit map(40, 40);
  map.entities = {{12, 16}, {12, 17}};
  const auto isAtExit = [&](GridPoint node) { return node.x == map.exit.x && node.stepsTo(map.exit) <= 5; };
  for (const GridPoint start : {GridPoint{12, 18}, {12, 20}, {11, 23}})
    for (const GridPoint goal : {GridPoint{12, 2}, {12, 38}, {2, 20}}) {
      const Route nodes = RoutePlanner().findPathHop(map, start, goal, 2).nodes;
      ASSERT_FALSE(nodes.empty());
      EXPECT_EQ(nodes.back(), goal);
      EXPECT_TRUE(std::ranges::none_of(nodes, isAtExit)) << start.y << " to " << goal.x << " " << goal.y;
    }
}

TEST(RoutePlanner, ALongWayIsNotDividedAtAnExit) {
  MapWithExit map(40, 130);
  map.exit = {10, 47};
  const Route nodes = RoutePlanner().findPathHop(map, {10, 2}, {10, 120}, 2).nodes;
  ASSERT_FALSE(nodes.empty());
  EXPECT_GT(nodes.back().stepsTo(map.exit), 5);
}

// Hop by hop, until the goal or a dead end.
Route wholeWay(const RouteMap& map, GridPoint start, GridPoint goal) {
  RoutePlanner planner;
  return planner.buildGoalPreviewPath(map, planner.findPathHop(map, start, goal, 2), start, goal, 2);
}

TEST(RoutePlanner, ANarrowRoadIsTakenThoughAnExitLiesBesideIt) {
  MapWithExit map(6, 40);
  map.exit = {3, 20};
  map.entities = {{3, 8}, {3, 30}};
  const GridPoint goal{3, 38};
  const Route way = wholeWay(map, {3, 2}, goal);
  EXPECT_EQ(way.back(), goal);
  for (const GridPoint node : way) EXPECT_FALSE(map.isMoveObstacle(node)) << node.y;
}

TEST(RoutePlanner, OnANarrowRoadAWayKeepsAsFarFromAnExitAsItCan) {
  for (const auto& [width, exitX, distance] : {std::tuple(2, 1, 1), {4, 0, 3}, {6, 5, 5}}) {
    MapWithExit map(width, 40);
    map.exit = {exitX, 20};
    const GridPoint goal{exitX, 38};
    const Route way = wholeWay(map, {exitX, 2}, goal);
    EXPECT_EQ(way.back(), goal) << width;
    for (const GridPoint node : way) EXPECT_GE(node.stepsTo(map.exit), distance) << width;
  }
}

TEST(RoutePlanner, AWayRoundACornerPassesAnExitInTheSideOfTheRoad) {
  MapWithExit map(71, 31);
  map.exit = {40, 9};
  for (int x = 0; x < map.width; ++x) map.addWall(x, 0, x >= 38 && x <= 42 ? 8 : 9);
  for (int x = 0; x < 66; ++x) map.addWall(x, 14, 25);
  const GridPoint goal{20, 28};
  for (const GridPoint start : {GridPoint{15, 12}, {25, 11}, {37, 12}, {38, 13}, {44, 12}}) {
    const Route way = wholeWay(map, start, goal);
    EXPECT_LE(way.back().stepsTo(goal), 1) << start.x;
    EXPECT_EQ(std::ranges::count(way, map.exit.y, &GridPoint::y), 0) << start.x;
  }
}

TEST(RoutePlanner, AFarGoalBeyondAnExitInTheSideOfANarrowRoadIsReached) {
  const GridPoint goal{30, 5};
  for (const int width : {2, 5}) {
    MapWithExit map(60, 160);
    map.exit = {width, 110};
    for (int x = width; x < map.width; ++x) map.addWall(x, 9, x >= 28 && x <= 32 ? 99 : 129);  // a dead end
    for (const GridPoint start : {GridPoint{30, 150}, {50, 135}, {3, 155}})
      EXPECT_LE(wholeWay(map, start, goal).back().stepsTo(goal), 1) << width << " from " << start.x;
  }
}

TEST(RoutePlanner, WalksThroughEntitiesThatCloseTheOnlyWay) {
  GridMap map(10, 1);
  map.entities = {{1, 0}};
  const HopPath hop = RoutePlanner().findPathHop(map, {0, 0}, {3, 0}, 2);
  EXPECT_EQ(hop.nodes, (Route{{1, 0}, {2, 0}, {3, 0}}));
}

TEST(RoutePlanner, RepeatsAFailedLongSearchOnlyNineCellsAway) {
  GridMap map(40, 4);
  map.addWall(30, 0, 3);
  RoutePlanner planner;
  EXPECT_FALSE(planner.ensureLongRoute(map, {0, 0}, {35, 0}));
  EXPECT_FALSE(planner.ensureLongRoute(map, {8, 0}, {35, 0}));
  EXPECT_EQ(map.longSearches, 1);
  EXPECT_FALSE(planner.ensureLongRoute(map, {9, 0}, {35, 0}));
  EXPECT_EQ(map.longSearches, 2);
}

TEST(RoutePlanner, SearchesAgainWhenThePlayerHasLeftTheLongRoute) {
  const GridMap map(80, 30);
  RoutePlanner planner;
  EXPECT_EQ(planner.pickLongRouteWaypoint(map, {0, 0}, {79, 0}, 45), (GridPoint{45, 0}));
  EXPECT_TRUE(planner.pickLongRouteWaypoint(map, {0, 24}, {79, 0}, 45));
  EXPECT_EQ(map.longSearches, 1);
  EXPECT_TRUE(planner.pickLongRouteWaypoint(map, {0, 25}, {79, 0}, 45));
  EXPECT_EQ(map.longSearches, 2);
}

}  // namespace
