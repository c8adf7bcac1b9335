/*
 * Plans a walk in hops, each searched inside a window around its start. findPathHop tries one kind
 * of search after another, from the strictest to the most lenient, and takes the first that gives
 * cells. Each goes through search, which sets up the shared m_finder anew and returns the cells
 * without the start. For goals that a window can't settle, ensureLongRoute keeps a route from the
 * map, and pickLongRouteWaypoint chooses an intermediate goal on it. buildGoalPreviewPath strings
 * hops together.
 */
#include "scene/paths/RoutePlanner.h"

namespace {

// All in cells.
constexpr int kWindowRadius = 60;
// Less than kWindowRadius, so a waypoint lies inside the search window with room to go round
// obstacles.
constexpr int kWaypointReach = 45;
constexpr int kClampedDistance = 45;
constexpr int kLongRouteRetryDistance = 9;
constexpr int kMaxDistanceToLongRoute = 24;
constexpr size_t kMaxPreviewCells = 2000;
constexpr int kMaxPreviewHops = 12;
constexpr int kExitRadius = 5;

// Keeps the direction and shortens the way: from (0,0) to (90,30) the distance is 90 and the
// result (45,15). Start and goal must differ, as the distance is a divisor.
GridPoint clampedGoal(GridPoint start, GridPoint goal) {
  const double distance = start.stepsTo(goal);
  const auto part = [&](int difference) {
    return static_cast<int>(std::lround(kClampedDistance * static_cast<double>(difference) / distance));
  };
  return start + GridPoint{part(goal.x - start.x), part(goal.y - start.y)};
}

// What a way has to stay clear of, because crossing it would end on another map.
struct ExitArea {
  GridPoint center, start;
  // Becomes -1 when the goal is the exit itself, and then the area contains no cell.
  int radius;
  // A way that begins in it may lead straight out. The quick check comes first, as each cell needs it.
  bool contains(GridPoint cell) const {
    // The second condition lets a cell through if the start lies on a shortest Manhattan way from
    // the exit to it. With the exit at (0,0) and the start at (2,0), (3,0) is free but (1,0) is
    // not.
    return cell.stepsTo(center) <= radius &&
           center.manhattanTo(start) + start.manhattanTo(cell) != center.manhattanTo(cell);
  }
};

// An area ends before the goal, so a way may end at an exit.
std::vector<ExitArea> exitAreasBetween(const RouteMap& map, GridPoint start, GridPoint goal, int radius) {
  std::vector<ExitArea> areas;
  for (const GridPoint exit : map.exits())
    areas.push_back({exit, start, std::min(radius, goal.stepsTo(exit) - 1)});
  return areas;
}

bool isAtExit(std::span<const ExitArea> exits, GridPoint cell) {
  return std::ranges::any_of(exits, [cell](const ExitArea& exit) { return exit.contains(cell); });
}

bool hasFreeStraightLine(const RouteMap& map, GridPoint start, GridPoint goal) {
  const GridPoint direction = start.directionTo(goal);
  // Holds only for horizontal, vertical and exactly diagonal lines. From (0,0), the goal (4,4)
  // passes, while (4,2) fails because four diagonal steps end elsewhere.
  if (start == goal || start + direction * start.stepsTo(goal) != goal) return false;
  for (GridPoint cell = start; cell != goal;) {
    cell = cell + direction;
    if (map.isMoveObstacle(cell)) return false;
  }
  return true;
}

}  // namespace

HopPath RoutePlanner::findPathHop(const RouteMap& map, GridPoint start, GridPoint goal, int step) {
  std::vector<GridPoint> nodes = search(map, start, goal, step, kExitRadius);
  // No nodes but a filled m_path means that the search ran and found nothing better than the
  // start. This has to be read before the next search overwrites m_path.
  const bool arrivesAtOnce = nodes.empty() && !m_finder.m_path.empty() && start.stepsTo(goal) <= 1;
  if (arrivesAtOnce) return {};
  if (nodes.empty()) nodes = search(map, start, goal, 1, kExitRadius);

  if (!nodes.empty()) {
    if (nodes.back().stepsTo(goal) <= 1) return {std::move(nodes), true};
    // The search ended short of the goal, perhaps in a dead end: the long route knows better.
    std::vector<GridPoint> detour = searchToWaypoint(map, start, goal, step);
    // Without a detour the short result is still used, as it at least leads closer.
    return {detour.empty() ? std::move(nodes) : std::move(detour), true};
  }

  // The area of an exit may close the only way.
  for (int radius = kExitRadius - 1; radius >= 0 && nodes.empty(); --radius)
    nodes = search(map, start, goal, 1, radius);
  // The search now ignores exits and all obstacles but the terrain. It comes after the smaller
  // exit areas because such a way may lead onto another map.
  if (nodes.empty()) nodes = search(map, start, goal, 1, 0, Obstacles::Terrain);
  if (nodes.empty()) nodes = searchToWaypoint(map, start, goal, step);
  if (nodes.empty() && start.stepsTo(goal) > kClampedDistance)
    nodes = search(map, start, clampedGoal(start, goal), step, kExitRadius);
  if (!nodes.empty()) return {std::move(nodes), true};
  // The last resort is the bare goal, marked as not whole, which keeps the preview from building
  // on it.
  if (hasFreeStraightLine(map, start, goal)) return {{goal}, false};
  return {};
}

bool RoutePlanner::isGoingInCircles(GridPoint start) {
  // Planning again from the same spot isn't a circle. Starts A, A, B give false each time; a
  // following A gives true.
  if (!m_hopStarts.empty() && m_hopStarts.back() == start) return false;
  if (std::ranges::find(m_hopStarts, start) != m_hopStarts.end()) return true;
  m_hopStarts.push_back(start);
  return false;
}

std::vector<GridPoint> RoutePlanner::search(const RouteMap& map, GridPoint start, GridPoint goal, int step,
                                            int exitRadius, Obstacles obstacles) {
  m_finder.m_step = step;
  m_finder.m_destSearchLimit = kWindowRadius;
  const std::vector<ExitArea> exits = exitAreasBetween(map, start, goal, exitRadius);
  m_finder.m_passable = [&](int x, int y) {
    const GridPoint cell{x, y};
    // Gives the search the bounded area that CAStar requires: at most 60 cells from the start in
    // each direction.
    if (start.stepsTo(cell) > kWindowRadius) return false;
    if (obstacles == Obstacles::Terrain) return map.isPassable(cell);
    return !map.isMoveObstacle(cell) && !isAtExit(exits, cell);
  };
  m_finder.FindPath(start.x, start.y, goal.x, goal.y);
  // The callback refers to local variables of this call, so it must not stay behind in m_finder.
  m_finder.m_passable = nullptr;
  std::vector<GridPoint> nodes = m_finder.m_path;
  // The walker already stands there. m_path itself keeps the start, which findPathHop relies on.
  std::erase(nodes, start);
  return nodes;
}

std::vector<GridPoint> RoutePlanner::searchToWaypoint(const RouteMap& map, GridPoint start, GridPoint goal,
                                                      int step) {
  const std::optional<GridPoint> waypoint = pickLongRouteWaypoint(map, start, goal, kWaypointReach);
  if (!waypoint) return {};
  std::vector<GridPoint> nodes;
  const auto arrives = [&] { return !nodes.empty() && nodes.back().stepsTo(*waypoint) <= 1; };
  // Shrinks the exit areas until a search ends within one cell of the waypoint. If none does, the
  // result for radius 0 is returned, even if it stops short.
  for (int radius = kExitRadius; radius >= 0 && !arrives(); --radius)
    nodes = search(map, start, *waypoint, step, radius);
  return nodes;
}

std::vector<GridPoint> RoutePlanner::buildGoalPreviewPath(const RouteMap& map, const HopPath& first,
                                                          GridPoint start, GridPoint goal, int step) {
  std::vector<GridPoint> preview{start};
  preview.insert(preview.end(), first.nodes.begin(), first.nodes.end());
  // Each round starts where the last hop ended. As the hops use the same planner, they can replace
  // the kept long route. The cell limit is checked before a hop, so the preview may exceed it by
  // one hop.
  for (int hops = 0; first.whole && hops < kMaxPreviewHops; ++hops) {
    const GridPoint last = preview.back();
    if (last.stepsTo(goal) <= 1 || preview.size() >= kMaxPreviewCells) break;
    const HopPath next = findPathHop(map, last, goal, step);
    if (!next.whole) break;
    preview.insert(preview.end(), next.nodes.begin(), next.nodes.end());
  }
  return preview;
}

bool RoutePlanner::ensureLongRoute(const RouteMap& map, GridPoint start, GridPoint goal) {
  if (m_longRouteGoal == goal && m_longRouteMap == map.name()) {
    if (!m_longRoute.empty()) return true;
    // An empty route records a failure. After one at (10,10), a start at (15,12) is only 5 steps
    // away and gets false without a new search; from 9 steps on the map is asked again.
    if (start.stepsTo(m_longRouteStart) < kLongRouteRetryDistance) return false;
  }
  m_longRouteMap = map.name();
  m_longRouteGoal = goal;
  m_longRouteStart = start;
  m_longRoute = map.findLongPath(start, goal);
  return !m_longRoute.empty();
}

std::optional<size_t> RoutePlanner::nearbyRoutePoint(GridPoint cell) const {
  const auto nearest =
      std::ranges::min_element(m_longRoute, {}, [&](GridPoint point) { return cell.stepsTo(point); });
  // The test for the end comes first, since an empty route has no nearest point to dereference.
  if (nearest == m_longRoute.end() || cell.stepsTo(*nearest) > kMaxDistanceToLongRoute) return std::nullopt;
  return static_cast<size_t>(nearest - m_longRoute.begin());
}

std::optional<GridPoint> RoutePlanner::pickLongRouteWaypoint(const RouteMap& map, GridPoint start,
                                                             GridPoint goal, int reach) {
  if (!ensureLongRoute(map, start, goal)) return std::nullopt;
  std::optional<size_t> nearest = nearbyRoutePoint(start);
  if (!nearest) {
    // Dropping the goal makes the kept route invalid, so the next call is sure to search.
    m_longRouteGoal.reset();  // the player has left the route: search again from here
    if (ensureLongRoute(map, start, goal)) nearest = nearbyRoutePoint(start);
    if (!nearest) return std::nullopt;
  }
  const std::vector<ExitArea> exits = exitAreasBetween(map, start, goal, kExitRadius);
  size_t index = *nearest;
  // Goes along the route to the last point within reach and stops at the first one beyond it.
  // Points in an exit area are passed over but don't end the walk.
  for (size_t next = index + 1; next < m_longRoute.size() && start.stepsTo(m_longRoute[next]) <= reach;
       ++next)
    if (!isAtExit(exits, m_longRoute[next])) index = next;
  // A waypoint at the start would give a hop that leads nowhere.
  if (m_longRoute[index] == start) return std::nullopt;
  return m_longRoute[index];
}
