// Walking to a cell, following a player, and walking to an NPC to talk to it.
#include <algorithm>

#include "gui/ZELGameGuiManager.h"
#include "gui/hud/ZELGuiTarget.h"
#include "gui/hud/autoplay/ZELGuiAutoAttack.h"
#include "gui/windows/trade/ZELGuiTrade.h"
#include "render/map/ZELMapLayer.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/NpcTypes.h"
#include "scene/entities/PlayerNotices.h"
#include "scene/entities/ZELMainPlayer.h"
#include "scene/entities/ZELNpc.h"
#include "scene/paths/RoutePlanner.h"
#include "scene/paths/SteeringRules.h"

namespace {

constexpr int kCellsPerMove = 2, kCellsPerRidingMove = 3;
// gotoGrid clamps goals to this range on either side of zero, so that differences between cells
// stay far from the limits of int.
constexpr int kMaxCell = UINT16_MAX;

constexpr int64_t kRepathIntervalMs = 300;
constexpr size_t kShortQueue = 6;  // the route is extended when no more points than this are left,
constexpr int kFarFromGoal = 9;    // and it ends at least this many cells from the goal
constexpr int kMaxGoalRetries = 2;

constexpr int64_t kFollowRepathMs = 400;

constexpr int kCallNpcArrivalCells = 3, kFunctionNpcReach = 12, kNpcBesideGoalCells = 2;
// Counted towards the player's side. The NPC's own cell comes last: there it would hide the player.
constexpr GridPoint kCellsAroundNpc[] = {{1, 0},  {-1, 0}, {0, 1},   {0, -1}, {1, 1},
                                         {1, -1}, {-1, 1}, {-1, -1}, {0, 0}};

// Shows the scene's map layer to the route planner through the RouteMap interface. The layer is
// held by reference and the exits are copied, so an object should serve one search and not outlive
// the layer.
class LayerRouteMap : public RouteMap {
 public:
  explicit LayerRouteMap(const ZELGameScene& scene)
      : m_layer(*scene.m_mapLayer), m_exits(scene.exitCells()) {}
  std::string name() const override { return m_layer.mapName(); }
  bool isPassable(GridPoint cell) const override { return m_layer.isPassable(cell.x, cell.y); }
  bool isMoveObstacle(GridPoint cell) const override { return m_layer.isMoveObstacle(cell.x, cell.y); }
  std::vector<GridPoint> exits() const override { return m_exits; }
  std::vector<GridPoint> findLongPath(GridPoint start, GridPoint goal) const override {
    std::vector<std::pair<int, int>> cells;
    // A failed search gives an empty route, whatever cells may hold by then.
    if (!m_layer.findLongPath(start.x, start.y, goal.x, goal.y, cells)) return {};
    std::vector<GridPoint> route;
    route.reserve(cells.size());
    for (const auto& [x, y] : cells) route.push_back({x, y});
    return route;
  }

 private:
  ZELMapLayer& m_layer;
  std::vector<GridPoint> m_exits;
};

GridPoint cellOf(const ZELEntity& entity) { return GridPoint::of(entity.getMapGrid()); }

int cellsPerMove(const ZELEntity& player) { return player.m_riding ? kCellsPerRidingMove : kCellsPerMove; }

}  // namespace

// With newGoal, everything that steers the player is replaced and the walk begins afresh; without
// it, nodes are only appended to the present way. False means that the player may not walk, or
// that no way was found and the start isn't beside the goal.
bool ZELGameScene::gotoGrid(int x, int y, bool newGoal) {
  if (!m_mainPlayer || !m_mainPlayer->mayWalk()) return false;
  ZELMainPlayer& player = *m_mainPlayer;
  // Quest texts can name any number.
  const GridPoint goal{std::clamp(x, -kMaxCell, kMaxCell), std::clamp(y, -kMaxCell, kMaxCell)};
  // This start suits an extension, whose nodes go behind those already queued. A new goal replaces
  // it below.
  GridPoint start = GridPoint::of(player.getMoveSourceGrid());
  if (newGoal) {
    // Must come before the new way is set, since stopFollow clears the queued path. A follow left
    // running would keep adding ways to the leader.
    stopFollow();
    player.breakOffAttack();  // the next blow would end the walk
    player.m_talkTargetId = 0;
    // Whoever wants a talk or a call at the end of the walk must set it after this method returns,
    // as gotoGridAndCallNpc and walkToAndTalk do.
    m_callNpcPending = m_callNpcOnNextMap = false;
    m_foughtBeforeLootId = 0;
    m_routes->forgetHopStarts();
    m_goalActive = true;
    m_goalRetries = 0;
    m_goalCellX = goal.x;
    m_goalCellY = goal.y;
    // updateMoveGoal compares with this cell, so a player who hasn't left it by the next
    // standstill already counts as stuck once.
    m_goalLastCell = player.getMapGrid();
    m_goalPreviewPath.clear();
    // In the middle of a step, the way begins at the cell being stepped into, so that the player
    // doesn't turn back to the cell just left.
    start = player.m_walking ? GridPoint::nearestTo(player.m_stepTarget) : cellOf(player);
    player.clearQueuedPath();
  } else if (start == goal) {
    return true;
  }

  const LayerRouteMap map(*this);
  const int step = cellsPerMove(player);
  const HopPath hop = m_routes->findPathHop(map, start, goal, step);
  // Beside the goal, where the present way may end, there is nothing left to walk.
  if (hop.nodes.empty()) return start.stepsTo(goal) <= 1;
  if (!newGoal) {
    for (const GridPoint node : hop.nodes) player.appendPathNode(node.toVec2(), ZELEntityAction::Run);
    return true;
  }

  for (const GridPoint cell : m_routes->buildGoalPreviewPath(map, hop, start, goal, step))
    m_goalPreviewPath.push_back(cell.toVec2());
  // A complete way is queued in one go. Otherwise just the first node is walked to, and
  // updateMoveGoal asks for more on the way.
  if (hop.whole) {
    std::deque<Vec2> cells;
    for (const GridPoint node : hop.nodes) cells.push_back(node.toVec2());
    player.setPath(cells);
  } else {
    player.moveTo(hop.nodes.front().toVec2(), ZELEntityAction::Run);
  }
  return true;
}

// ---- The move goal

void ZELGameScene::dropMoveGoal() {
  // Nodes already queued are still walked; leaveMoveGoal clears them as well.
  m_goalActive = false;
  m_goalRetries = 0;
  m_goalPreviewPath.clear();
}

// Callers must have a main player. The talk is given up even if no goal is active.
void ZELGameScene::leaveMoveGoal() {
  m_mainPlayer->m_talkTargetId = 0;
  if (!m_goalActive) return;
  dropMoveGoal();
  m_mainPlayer->clearQueuedPath();
}

bool ZELGameScene::isGoingTo(int x, int y) const {
  return m_goalActive && m_goalCellX == x && m_goalCellY == y;
}

bool ZELGameScene::isPlayerSteering() const {
  return m_goalActive || m_followTargetId != 0 || m_joystickSector != kNoStickSector;
}

// Works in two ways: while the player walks, it extends the route before the queue runs out; at a
// standstill, it searches again or decides that the goal is over.
void ZELGameScene::updateMoveGoal() {
  if (!m_goalActive || !m_mainPlayer || m_mainPlayer->isAttackHoldActive()) return;
  ZELMainPlayer& player = *m_mainPlayer;
  const GridPoint goal{m_goalCellX, m_goalCellY};
  if (player.m_walking) {
    const int64_t nowMs = app().clock.steadyMs();
    // With 7 or more points left, or within 300 ms of the last extension, there is no need to
    // search.
    if (player.m_pathQueue.size() > kShortQueue || nowMs - m_lastGoalRepathMs < kRepathIntervalMs) return;
    const GridPoint source = GridPoint::of(player.getMoveSourceGrid());
    // From 8 steps on, the route isn't extended in motion any more; what is still lacking is
    // searched for at the next standstill.
    if (source.stepsTo(goal) < kFarFromGoal) return;
    m_lastGoalRepathMs = nowMs;
    if (m_routes->isGoingInCircles(source)) {
      dropMoveGoal();
    } else {
      gotoGrid(goal.x, goal.y, false);
    }
    return;
  }
  // Standing with nodes still queued is a pause between steps, not a failure, so it mustn't count
  // as a retry.
  if (!player.m_pathQueue.empty()) return;

  const Vec2 cell = player.getMapGrid();
  // Notes the present cell and compares it with that of the last standstill; any progress in
  // between sets the retries back to zero.
  const bool stuck = std::exchange(m_goalLastCell, cell) == cell;
  m_goalRetries = stuck ? m_goalRetries + 1 : 0;
  // The order matters: gotoGrid changes the path, so it runs only if no other reason has ended the
  // goal. Stuck in one cell with failing searches, the count goes to 1 and 2 in the first call and
  // to 3 in the second, which is more than 2 and ends it.
  const bool isOver = GridPoint::of(cell) == goal || m_goalRetries > kMaxGoalRetries ||
                      m_routes->isGoingInCircles(GridPoint::of(cell)) ||
                      (!gotoGrid(goal.x, goal.y, false) && ++m_goalRetries > kMaxGoalRetries);
  if (!isOver) return;
  dropMoveGoal();
  // Repeated attacks resume only if the target is still the one noted for this walk. gotoGrid
  // zeroes the note for a new goal, so it has to be set after that call.
  if (m_foughtBeforeLootId != 0 && m_foughtBeforeLootId == player.m_attackTargetId &&
      player.m_repeatAttackSkill != 0)
    player.m_repeatAttack = true;
}

void ZELGameScene::repathIfNextNodeBlocked() {
  if (!m_goalActive || !m_mainPlayer || !m_mainPlayer->m_walking) return;
  const GridPoint next = GridPoint::nearestTo(m_mainPlayer->m_stepTarget);
  // If the next node is the cell the player already stands in, its being blocked stops nobody.
  if (m_mapLayer->isPassable(next.x, next.y) || next == cellOf(*m_mainPlayer)) return;
  const int64_t nowMs = app().clock.steadyMs();
  // This limit has its own time stamp, so that it and the extension in updateMoveGoal don't hold
  // each other up.
  if (nowMs - m_lastRepathMs < kRepathIntervalMs) return;
  m_lastRepathMs = nowMs;
  gotoGrid(m_goalCellX, m_goalCellY, false);
}

// ---- Following

void ZELGameScene::startFollowEntity(ZELEntity* leader) {
  if (!leader || !m_mainPlayer || leader == m_mainPlayer) return;
  if (m_mainPlayer->m_shopOpen) return warnStallCantWalk();
  if (leader->isDeadOrDying())
    return ZELGameGuiManager::showToast("Người này đã gục ngã, không thể theo sau.");
  if (!m_mainPlayer->mayWalk()) return;
  leaveMoveGoal();
  m_mainPlayer->clearQueuedPath();  // also ways without a goal, such as one to another leader
  m_mainPlayer->breakOffAttack();
  // The id is kept, not the pointer: updateFollow looks the leader up anew each time and so
  // notices when it is gone.
  m_followTargetId = leader->m_tempId;
  // Cells and time noted for an earlier leader mustn't delay the first search for this one.
  m_followPlan = {};
  ZELGameGuiManager::showToast("Đang theo sau " + leader->m_name);
}

void ZELGameScene::stopFollow(const std::string& toast) {
  // Does nothing when nobody is followed. That matters because gotoGrid calls this for every new
  // goal, and the path of a player who follows nobody must not be cleared here.
  if (std::exchange(m_followTargetId, 0) == 0) return;
  if (m_mainPlayer) m_mainPlayer->clearQueuedPath();
  if (m_targetFrame) m_targetFrame->refreshFollowButton();
  if (!toast.empty()) ZELGameGuiManager::showToast(toast);
}

// For ends that the player didn't choose: here the auto attack may go on, which a plain stopFollow
// leaves alone. The id is checked first, since stopFollow resets it.
void ZELGameScene::loseLeader(const std::string& toast) {
  if (m_followTargetId == 0) return;
  stopFollow(toast);
  ZELGuiAutoAttack::getInstance()->fightOn();
}

void ZELGameScene::updateFollow() {
  if (m_followTargetId == 0) return;
  if (!m_mainPlayer || m_mainPlayer->m_shopOpen) return stopFollow();
  if (m_mainPlayer->isDeadOrDying()) return loseLeader();
  const ZELEntity* const leader = findEntity(Kind::Character, m_followTargetId);
  if (!leader) return loseLeader("Đã mất dấu, dừng theo sau.");
  if (leader->isDeadOrDying()) return loseLeader("Người bạn theo đã gục ngã, dừng theo sau.");

  if (ZELGuiTrade::running()) return m_mainPlayer->clearQueuedPath();  // walking away would break it off
  const GridPoint own = cellOf(*m_mainPlayer), target = cellOf(*leader);
  const bool leaderMoved = target.toVec2() != m_followPlan.target;
  // If the queued way ends further from the leader than the player stands now, it leads away. In
  // one row: own cell 10, way's end 14, leader now at 8, so 6 steps against 2, and the queue is
  // dropped.
  if (leaderMoved && GridPoint::of(m_mainPlayer->getMoveSourceGrid()).stepsTo(target) > own.stepsTo(target))
    m_mainPlayer->clearQueuedPath();  // the leader has turned round
  if (own.stepsTo(target) <= 1) return;
  const FollowPlan plan{target.toVec2(), own.toVec2(), app().clock.steadyMs()};
  const bool nobodyMoved = plan.target == m_followPlan.target && plan.own == m_followPlan.own;
  // As soon as either of the two has changed cells, a new search is allowed; with both still, it
  // is repeated after 400 ms, as an obstacle may have gone.
  if (nobodyMoved && plan.timeMs - m_followPlan.timeMs < kFollowRepathMs) return;
  m_followPlan = plan;
  const GridPoint destination = followDestination(
      own, target, [this](GridPoint cell) { return m_mapLayer->isMoveObstacle(cell.x, cell.y); });
  // Passing true would call stopFollow and end the following.
  gotoGrid(destination.x, destination.y, false);
}

// ---- Walking to an NPC

bool ZELGameScene::gotoGridAndCallNpc(int x, int y) {
  if (!gotoGrid(x, y, true)) return false;
  m_callNpcPending = true;
  // Taken from the goal and not from x and y, because gotoGrid may have clamped them and isGoingTo
  // compares exactly.
  m_callNpcCellX = m_goalCellX;
  m_callNpcCellY = m_goalCellY;
  return true;
}

// Only notes the cell. With m_callNpcPending off, updateGotoCallNpc ignores it for now.
void ZELGameScene::callNpcAfterFlight(int x, int y) {
  m_callNpcPending = false;
  m_callNpcOnNextMap = true;
  m_callNpcCellX = x;
  m_callNpcCellY = y;
}

ZELNpc* ZELGameScene::findFunctionNpcNear(int x, int y) const {
  ZELNpc* nearest = nullptr;
  // One more than the reach, so that the comparison below accepts 12 cells and refuses 13. At
  // equal distance the first one found stays.
  int nearestDistance = kFunctionNpcReach + 1;
  for (const auto& [key, entity] : m_entities) {
    auto* const npc = dynamic_cast<ZELNpc*>(entity);
    if (!npc || npc->petKind() != 0 || !isFunctionNpcType(npc->GetNpcTypeItem())) continue;
    const int distance = cellOf(*npc).manhattanTo({x, y});
    if (distance >= nearestDistance) continue;
    nearest = npc;
    nearestDistance = distance;
  }
  return nearest;
}

void ZELGameScene::walkToAndTalk(const ZELNpc& npc) {
  leaveMoveGoal();
  const GridPoint own = cellOf(*m_mainPlayer), place = cellOf(npc);
  // Someone standing still right beside the NPC needn't walk. Standing in the NPC's own cell, 0
  // steps away, does lead to a walk.
  if (!m_mainPlayer->isStandingStill() || own.stepsTo(place) != 1) {
    // Mirrors the offsets: a player to the left of the NPC gets -1, so {1, 0} becomes the cell on
    // the NPC's left.
    const int side = own.x < place.x ? -1 : 1;
    // The first cell that gotoGrid accepts is taken; each try replaces the goal of the one before.
    for (const GridPoint offset : kCellsAroundNpc)
      if (gotoGrid(place.x + side * offset.x, place.y + offset.y, true)) break;
  }
  // Set last, because leaveMoveGoal and each new goal reset it.
  m_mainPlayer->m_talkTargetId = npc.m_tempId;
}

bool ZELGameScene::isOnTheWayToTalk() const { return m_goalActive || m_touchedNpcId != 0; }

// Searches around the given cell first and then around the player. The result tells whether an NPC
// was found, not whether the talk has begun.
bool ZELGameScene::talkToFunctionNpcNear(int x, int y) {
  const GridPoint own = cellOf(*m_mainPlayer);
  const ZELNpc* npc = findFunctionNpcNear(x, y);
  if (!npc) npc = findFunctionNpcNear(own.x, own.y);
  if (npc) walkToAndTalk(*npc);
  return npc;
}

void ZELGameScene::updateGotoCallNpc() {
  if (!m_callNpcPending || !m_mainPlayer) return;
  const GridPoint goal{m_callNpcCellX, m_callNpcCellY};
  const bool onFoot = isGoingTo(goal.x, goal.y);
  if (cellOf(*m_mainPlayer).stepsTo(goal) > kCallNpcArrivalCells) {
    // Still too far away: the call waits as long as this very goal is being walked to, and lapses
    // once the goal is dropped or replaced.
    m_callNpcPending = onFoot;
    return;
  }
  // After a flight, the townspeople appear one by one. The one who is meant stands beside the cell.
  const ZELNpc* const npc = findFunctionNpcNear(goal.x, goal.y);
  // On foot, arriving is enough. Otherwise an NPC 5 cells from the goal is within reach of the
  // search but doesn't count, and the wait goes on.
  const bool isThere = onFoot || (npc && cellOf(*npc).manhattanTo(goal) <= kNpcBesideGoalCells);
  // Waiting for the NPC ends when the player moves, so that no talk starts after they have gone
  // about something else.
  m_callNpcPending = !isThere && m_mainPlayer->isStandingStill();
  if (isThere) talkToFunctionNpcNear(goal.x, goal.y);
}
