#include "older/windows/vn/game/WorldTouchesVN.h"

#include "older/windows/game/KgameWorld.h"
#include "older/world/figures/KNpc.h"
#include "older/world/items/StallRequests.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/Records.h"

namespace {

constexpr int kAnyone = 31;
constexpr float kLeft = 150, kBottom = 210, kTop = 450;
constexpr float kRightMargin = 272;  // of the keys at the right edge

bool sellsAtStall(const KNpc& npc) { return npc.m_BayBan != 0; }

}  // namespace

bool WorldTouchesVN::isTouchInSpecificArea(Vec2 at) {
  return at.x >= kLeft && at.x <= visibleSize.width - kRightMargin && at.y >= kBottom && at.y <= kTop;
}

bool WorldTouchesVN::onTouchesBegan(const Touch&) { return canTouch(); }

void WorldTouchesVN::onTouchesEnded(const Touch& touch) {
  if (!canTouch()) return;
  const auto [x, y] = viewPoint(touch.at);
  chooseCharacter(x, y);
  chooseObject(x, y);
  _clientOperation = true;
  if (isTouchInSpecificArea(touch.at)) walk(x, y);
}

void WorldTouchesVN::chooseCharacter(int x, int y) {
  KUiPlayerItem found;
  int kind = 0;
  if (!g_pCoreShell->FindSelectNPC(x, y, kAnyone, false, &found, kind)) {
    g_pCoreShell->LockSomeoneAction(0);
    return;
  }
  const bool isPlayer = kind == NpcKind::kPlayer;
  if (isPlayer) m_world.OpenSelNpcDialog(found.index, -1);
  if (sellsAtStall(Player[1].npc())) return;
  if (isPlayer && sellsAtStall(Npc[found.index])) {
    ask(request::ViewStall{found.index});
  } else {
    g_pCoreShell->LockSomeoneAction(found.index);
    if (!m_world.isOpen(slot::kPlayerMenu)) m_world.OpenSelNpcDialog(found.index, -1);
  }
}

void WorldTouchesVN::chooseObject(int x, int y) {
  int object = 0, kind = 0;
  if (!g_pCoreShell->FindSelectObject(x, y, false, object, kind)) {
    g_pCoreShell->LockObjectAction(0);
  } else if (!sellsAtStall(Player[1].npc())) {
    g_pCoreShell->LockObjectAction(object);
  }
}
