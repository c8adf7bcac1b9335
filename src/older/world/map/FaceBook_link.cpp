/*
 * Keeps a grid of blocked cells for the whole map, searches it breadth first and sends the local
 * player along the result. `InitFaceBook` fills the grid from the scene's barriers; `goTo` plans a
 * route and switches following on; `Activate` then gives one order to run or walk each tick.
 * `m_state` alone says whether the route is followed, since the route itself may outlive that.
 * Cells are numbered column by column, and the barrier buffers row by row.
 */
#include "older/world/map/FaceBook_link.h"

#include <algorithm>
#include <climits>

#include "older/world/figures/KNpc.h"
#include "older/world/figures/NpcFields.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/map/MapGeometry.h"
#include "older/world/messages/Senders.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/WalkTo.h"
#include "older/world/shell/Globals.h"

namespace {

// Both are negative, so a walk back through the parents ends at either of them.
constexpr int32_t kNotReached = -2, kStart = -1;
constexpr int kStride = 5;        // cells between the points that he is sent to
constexpr int kMostStalled = 27;  // ticks
constexpr int kCloseEnough = 64;  // map units, and what he runs in a tick

// A diagonal step counts as much as a straight one, so the search finds the way with the fewest
// cells, which need not be the shortest in map units.
constexpr FaceBook_link::Cell kSteps[] = {{1, 0}, {-1, 0}, {0, 1},   {0, -1},
                                          {1, 1}, {1, -1}, {-1, -1}, {-1, 1}};

}  // namespace

FaceBook_link::FaceBook_link() = default;
FaceBook_link::~FaceBook_link() = default;

// `blocked` must hold `columns` * `rows` values; they are copied.
FaceBook_link::FaceBook_link(const bool* blocked, int columns, int rows) {
  m_grid.columns = columns;
  m_grid.rows = rows;
  m_grid.blocked.assign(blocked, blocked + columns * rows);
}

void FaceBook_link::InitFaceBook(int columns, int rows, const tagRECT& regions) {
  m_grid.columns = std::max(columns, 0);
  m_grid.rows = std::max(rows, 0);
  m_grid.blocked.assign(static_cast<size_t>(m_grid.columns) * static_cast<size_t>(m_grid.rows), false);
  m_regions = regions;
  m_subWorld = -1;
  m_value = 0;
  m_route.clear();
  stop();
  setFaceBookInfo();
}

void FaceBook_link::setFaceBookInfo() {
  constexpr int kShape = 0xF0;  // of the blocked part; nothing is blocked without one
  // The shape of the map's first cell says which point of every cell he is sent to; mostly it is the middle.
  constexpr Cell kPoints[16] = {{16, 16}, {16, 16}, {16, 48}, {16, 16}, {0, 16}, {32, 32}};
  const int* const first =
      g_ScenePlace->GetBarrierBuf(static_cast<int>(m_regions.left), static_cast<int>(m_regions.top));
  // A first cell of 0x20 has shape 2, so he is sent to (16, 48) in each cell. Without a buffer,
  // entry 0 is taken.
  const Cell& point = kPoints[first ? (*first & kShape) >> 4 : 0];
  m_origin = {static_cast<int>(m_regions.left) * map::kRegionWidth + point.first,
              static_cast<int>(m_regions.top) * map::kRegionHeight + point.second};
  for (int column = 0; column < m_grid.columns; ++column)
    for (int row = 0; row < m_grid.rows; ++row) {
      const int* const cells =
          g_ScenePlace->GetBarrierBuf(static_cast<int>(m_regions.left) + column / map::kColumns,
                                      static_cast<int>(m_regions.top) + row / map::kRows);
      // The division above picks the region and the remainder picks the cell in it. Cells of a
      // region without a buffer stay open.
      if (cells && cells[row % map::kRows * map::kColumns + column % map::kColumns] & kShape)
        setLink(column, row, true);
    }
}

void FaceBook_link::setLink(int column, int row, bool blocked) {
  if (m_grid.contains({column, row})) m_grid.blocked[m_grid.index({column, row})] = blocked;
}

// ---- Finding

bool FaceBook_link::isOnMap(int x, int y) const { return m_grid.contains(g_ScenePlace->checkPos(x, y)); }

// `plan` resets `m_chosenBy`, so it has to be set after planning. Automatic play leaves the
// player's waiting orders alone; any other choice replaces them. When no way is found, the state
// becomes 0 and nothing is followed.
bool FaceBook_link::goTo(int x, int y, ChosenBy chosenBy, bool tellServer) {
  const bool found = plan(x, y);
  if (found) forgetTarget();  // else he would go back there at the end
  if (found && chosenBy != ChosenBy::AutoPlay) Player[1].m_orders.forgetAll();  // they are older
  m_chosenBy = chosenBy;
  setFaceBookState(found, tellServer);
  return found;
}

bool FaceBook_link::plan(int x, int y) {
  int fromX = 0, fromY = 0;
  Player[1].npc().GetMpsPos(&fromX, &fromY);
  const Cell start = g_ScenePlace->checkPos(fromX, fromY), target = g_ScenePlace->checkPos(x, y);
  reSet(false);
  // A route of one cell means that there is no way or that he already stands in the target cell;
  // both count as not found.
  return m_grid.contains(target) && getFaceBook(start, target).size() > 1;
}

// Cells are visited in the order in which they were reached, so the target is first met over the
// fewest steps. `m_parent` also marks what was reached, which keeps a cell from entering the queue
// twice. Without a way the result is the start alone, while `m_route` stays empty.
std::vector<FaceBook_link::Cell> FaceBook_link::getFaceBook(Cell start, Cell target, int value) {
  m_route.clear();
  m_subWorld = Player[1].npc().m_SubWorldIdx;
  if (!m_grid.contains(start)) return {start};
  m_parent.assign(m_grid.blocked.size(), kNotReached);
  m_parent[m_grid.index(start)] = kStart;
  std::vector<Cell> reached{start};
  for (size_t next = 0; next < reached.size(); ++next) {
    const Cell cell = reached[next];
    if (cell == target) {
      m_value = value;
      return genFaceBook(target);
    }
    for (const Cell& step : kSteps) {
      const Cell neighbor{cell.first + step.first, cell.second + step.second};
      if (!m_grid.contains(neighbor)) continue;
      const size_t index = m_grid.index(neighbor);
      // A blocked target can be reached: he is to go to whatever stands there.
      if (m_parent[index] != kNotReached || (m_grid.blocked[index] && neighbor != target)) continue;
      m_parent[index] = static_cast<int32_t>(m_grid.index(cell));
      reached.push_back(neighbor);
    }
  }
  return {start};
}

std::vector<FaceBook_link::Cell> FaceBook_link::genFaceBook(Cell target) {
  m_route.clear();
  if (!m_grid.contains(target) || m_parent.empty()) return m_route;
  // Goes from the target back to the start, hence the reversal afterwards. With 100 rows, index
  // 307 is column 3, row 7. For a target that was not reached, the route is that one cell.
  for (auto index = static_cast<int32_t>(m_grid.index(target)); index >= 0;
       index = m_parent[static_cast<size_t>(index)])
    m_route.emplace_back(index / m_grid.rows, index % m_grid.rows);
  std::reverse(m_route.begin(), m_route.end());
  return m_route;
}

// ---- Following

void FaceBook_link::reSet(bool tellPlayer) {
  m_route.clear();
  m_value = 0;
  m_chosenBy = ChosenBy::Map;
  m_waypoint = m_stalled = m_state = 0;
  m_nearest = INT_MAX;
  if (tellPlayer) Player[1].setFindPathState(false, true);
}

void FaceBook_link::setFaceBookState(int state, bool tellPlayer) {
  m_state = state;
  if (tellPlayer) Player[1].setFindPathState(state != 0, true);
}

// Keeps `m_route`, but with state 0 `Activate` no longer follows it. The player is told only if he
// is still marked as finding a way.
void FaceBook_link::stop() {
  m_waypoint = m_stalled = m_state = 0;
  if (Player[1].m_bFindPathState) Player[1].setFindPathState(false, true);
}

std::pair<int, int> FaceBook_link::positionOf(Cell cell) const {
  return {m_origin.first + cell.first * map::kCell, m_origin.second + cell.second * map::kCell};
}

// Starts a little behind the point he is heading for, because he may not have passed those cells
// yet: with waypoint 10 the line begins at cell 7.
std::vector<std::pair<int, int>> FaceBook_link::wayAhead() const {
  constexpr int kBehind = 3;  // cells
  std::vector<std::pair<int, int>> way;
  for (auto i = static_cast<size_t>(std::max(0, m_waypoint - kBehind));
       m_state && m_chosenBy != ChosenBy::Ground && i < m_route.size(); ++i)
    way.push_back(positionOf(m_route[i]));
  return way;
}

void FaceBook_link::Activate() {
  if (m_state == 0 || m_route.empty()) {
    if (Player[1].m_bFindPathState) stop();  // a way was broken off: he minds the walls again
    return;
  }
  const KNpc& npc = Player[1].npc();
  // The route belongs to the map on which it was planned, so it ends when he changes maps.
  if (isGone(npc) || npc.m_IsStall || npc.m_SubWorldIdx != m_subWorld) return stop();
  int x = 0, y = 0;
  npc.GetMpsPos(&x, &y);
  const auto last = static_cast<int>(m_route.size()) - 1;
  const auto [aimX, aimY] = positionOf(m_route[static_cast<size_t>(std::min(m_waypoint, last))]);
  const int distance = KSubWorld::GetDistance(x, y, aimX, aimY);
  // Points on the way count as reached from some distance, so that he gets his next order before
  // he would stop. The last one needs him within one cell.
  const bool isThere = distance <= (m_waypoint < last ? npc.m_CurrentRunSpeed + kCloseEnough : map::kCell);
  if (distance < m_nearest) m_stalled = 0;
  m_nearest = std::min(m_nearest, distance);
  if (isThere) Player[1].m_nAutoMoveCount = 0;  // the way to the next point begins here
  // `m_stalled` counts the ticks in which he came no nearer than before. A point that he can't get
  // close to is skipped in the end; if it is the last one, he gives up.
  if (isThere || ++m_stalled >= kMostStalled) {
    if (m_waypoint >= last) return stop();
    // On a route of 13 cells the waypoints are 0, 5, 10 and 12.
    m_waypoint = std::min(m_waypoint + kStride, last);
    m_stalled = 0;
    // Without this, the greater distance to the new point would look like standing still.
    m_nearest = INT_MAX;
    // This ends, because the waypoint grows with each call until it is the last, where `stop`
    // returns.
    return Activate();  // toward that one
  }
  if (Player[1].m_bRunMode)
    SendClientCmdRun(aimX, aimY, 0);
  else
    SendClientCmdWalk(aimX, aimY);
}
