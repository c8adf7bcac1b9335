#pragma once
#include <optional>
#include <string>
#include <vector>

#include "scene/paths/CAStar.h"

// What route planning needs to know of a map.
class RouteMap {
 public:
  virtual ~RouteMap() = default;
  virtual std::string name() const = 0;
  virtual bool isPassable(GridPoint) const = 0;                // the terrain alone
  virtual bool isMoveObstacle(GridPoint) const = 0;            // the terrain, or an entity that stands there
  virtual std::vector<GridPoint> exits() const { return {}; }  // the middle of each way to another map
  // Over the whole map, start and goal included; empty when there is none.
  virtual std::vector<GridPoint> findLongPath(GridPoint start, GridPoint goal) const = 0;
};

struct HopPath {
  std::vector<GridPoint> nodes;  // without the start
  bool whole = false;            // false: only the first node is a step to take now
};

// Finds the way to a goal in hops. Each hop is an A* search in a window around its start; a long route over
// the whole map, kept for as long as map and goal stay the same, leads to goals beyond the window.
class RoutePlanner {
 public:
  // `step`: the cells that one move covers.
  HopPath findPathHop(const RouteMap&, GridPoint start, GridPoint goal, int step);
  // The start, the first hop and the hops that will probably follow.
  std::vector<GridPoint> buildGoalPreviewPath(const RouteMap&, const HopPath& first, GridPoint start,
                                              GridPoint goal, int step);
  bool ensureLongRoute(const RouteMap&, GridPoint start, GridPoint goal);
  // The last point of the long route, but for exits, before it leaves the reach of the start.
  std::optional<GridPoint> pickLongRouteWaypoint(const RouteMap&, GridPoint start, GridPoint goal, int reach);
  // Notes where a hop starts. True if an earlier hop than the last started there too: the hops toward a goal
  // that can't be reached, such as a cell inside a house, can lead back and forth for ever.
  bool isGoingInCircles(GridPoint start);
  void forgetHopStarts() { m_hopStarts.clear(); }

 private:
  enum class Obstacles { All, Terrain };  // all: also entities, and the cells within `exitRadius` of an exit
  std::vector<GridPoint> search(const RouteMap&, GridPoint start, GridPoint goal, int step, int exitRadius,
                                Obstacles = Obstacles::All);
  std::vector<GridPoint> searchToWaypoint(const RouteMap&, GridPoint start, GridPoint goal, int step);
  std::optional<size_t> nearbyRoutePoint(GridPoint) const;

  CAStar m_finder;
  std::vector<GridPoint> m_hopStarts;
  std::vector<GridPoint> m_longRoute;  // empty: the search failed
  std::string m_longRouteMap;
  std::optional<GridPoint> m_longRouteGoal;
  GridPoint m_longRouteStart;
};
