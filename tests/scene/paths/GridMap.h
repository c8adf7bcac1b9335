#pragma once
#include <deque>
#include <map>
#include <ostream>
#include <set>

#include "scene/paths/RoutePlanner.h"

inline void PrintTo(GridPoint cell, std::ostream* out) { *out << '(' << cell.x << ',' << cell.y << ')'; }

using Route = std::vector<GridPoint>;

// A map of open ground with walls and standing entities.
struct GridMap : RouteMap {
  GridMap(int columns, int rows) : width(columns), height(rows) {}

  void addWall(int x, int firstY, int lastY) {
    for (int y = firstY; y <= lastY; ++y) walls.insert({x, y});
  }
  std::string name() const override { return "grid"; }
  bool isPassable(GridPoint c) const override {
    return c.x >= 0 && c.y >= 0 && c.x < width && c.y < height && !walls.contains({c.x, c.y});
  }
  bool isMoveObstacle(GridPoint c) const override { return !isPassable(c) || entities.contains({c.x, c.y}); }

  Route findLongPath(GridPoint start, GridPoint goal) const override {
    ++longSearches;
    std::map<std::pair<int, int>, GridPoint> next{{{goal.x, goal.y}, goal}};
    for (std::deque<GridPoint> open{goal}; !open.empty(); open.pop_front())
      for (const GridPoint step : {GridPoint{1, 0}, {-1, 0}, {0, 1}, {0, -1}})
        if (const GridPoint c = open.front() + step;
            isPassable(c) && next.try_emplace({c.x, c.y}, open.front()).second)
          open.push_back(c);
    if (!next.contains({start.x, start.y})) return {};
    Route route{start};
    while (route.back() != goal) route.push_back(next.at({route.back().x, route.back().y}));
    return route;
  }

  int width, height;
  std::set<std::pair<int, int>> walls, entities;
  mutable int longSearches = 0;
};
