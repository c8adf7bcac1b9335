#include "older/windows/game/WorldTouches.h"

#include "net/CSocketClient.h"
#include "older/windows/game/KgameWorld.h"
#include "older/world/figures/NpcCodes.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/Records.h"

namespace {

constexpr int kAnyone = 31;  // all relations
constexpr int kTicksBetweenMoves = 5;

}  // namespace

ViewPoint viewPoint(Vec2 world) {
  return {static_cast<int>(world.x), static_cast<int>(visibleSize.height - world.y)};
}

WorldTouches::WorldTouches(KgameWorld& world) : m_world(world) {
  const auto remember = [this](const Touch& touch) {
    m_world.m_lastTouch = {touch.at.x, visibleSize.height - touch.at.y};
  };
  world.listen({.began =
                    [this, remember](const Touch& touch) {
                      remember(touch);
                      forgetGoal();
                      return onTouchesBegan(touch);
                    },
                .moved = remember,
                .ended = [this](const Touch& touch) { onTouchesEnded(touch); }});
}

bool WorldTouches::canTouch() const {
  return m_bIsGameSevConnecting && g_pCoreShell && Player[1].hasNpc() && !Player[1].CheckTrading() &&
         !m_world.blocksWalking();
}

bool WorldTouches::onTouchesBegan(const Touch& touch) {
  if (!canTouch()) return false;
  const auto [x, y] = viewPoint(touch.at);
  chooseCharacter(x, y);
  chooseObject(x, y);
  walk(x, y);
  return true;
}

void WorldTouches::chooseCharacter(int x, int y) {
  KUiPlayerItem found;
  int kind = 0;
  const bool hit = g_pCoreShell->FindSelectNPC(x, y, kAnyone, false, &found, kind);
  if (hit && kind == NpcKind::kPlayer) m_world.OpenSelNpcDialog(found.index, -1);
  g_pCoreShell->LockSomeoneAction(hit ? found.index : 0);
}

void WorldTouches::chooseObject(int x, int y) {
  int object = 0, kind = 0;
  const bool hit = g_pCoreShell->FindSelectObject(x, y, false, object, kind);
  g_pCoreShell->LockObjectAction(hit ? object : 0);
}

void WorldTouches::walk(int x, int y) {
  _clientOperation = true;
  m_goal.reset();
  if (Player[1].m_nTickCount >= kTicksBetweenMoves) return g_pCoreShell->GotoWhere(x, y, 0, false);
  SubWorld->GetMpsByLocalPosition(x, y, 0);  // the view moves on until then
  m_goal = Goal{x, y};
}

void WorldTouches::refresh() {
  if (!m_goal || !g_pCoreShell || Player[1].m_nTickCount < kTicksBetweenMoves) return;
  Goal goal = *std::exchange(m_goal, std::nullopt);
  SubWorld->GetLocalPositionByMps(goal.x, goal.y, 0);
  if (canTouch()) g_pCoreShell->GotoWhere(goal.x, goal.y, 0, false);
}
