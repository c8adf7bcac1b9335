#include "older/windows/vn/game/WorldTouchesVN.h"

#include "engine/system/Pointer.h"
#include "older/windows/game/KgameWorld.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/items/StallRequests.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"

namespace {

constexpr float kLeft = 150, kRight = 800, kBottom = 210, kTop = 450;
constexpr float kRightMargin = 272;  // a wide screen has more room beside its keys

// Asks for his stall and returns the way there: some servers show stalls only to those beside them.
std::optional<ViewPoint> approach(int seller) {
  ask(request::ViewStall{seller});
  KNpc& own = Player[1].npc();
  if (own.m_IsStall || NpcSet->GetDistance(seller, own.m_Index) <= Npc[seller].m_DialogRadius) return {};
  own.m_TargetNpc = 0;  // else he would follow whom he has chosen before
  ViewPoint at{};
  Npc[seller].GetMpsPos(&at.x, &at.y);
  SubWorld->GetLocalPositionByMps(at.x, at.y, 0);
  return at;
}

}  // namespace

bool WorldTouchesVN::isTouchInSpecificArea(Vec2 at) {
  if (engine::isMouseInUse) return true;  // it hits what it points at
  return at.x >= kLeft && at.x <= std::max(kRight, visibleSize.width - kRightMargin) && at.y >= kBottom &&
         at.y <= kTop;
}

void WorldTouchesVN::visitStall(int npc) { goFor({.way = approach(npc)}); }

WorldTouches::Aim WorldTouchesVN::aimAt(Vec2 place) {
  ViewPoint at = viewPoint(place);
  const bool sells = Player[1].npc().m_IsStall;  // he stays seated
  Aim aim;
  int kind = 0;
  const int npc = characterAt(at, kind);
  const bool isPlayer = npc && kind == NpcKind::kPlayer;
  if (npc && (isPlayer || !sells)) m_world.OpenSelNpcDialog(npc, -1);
  if (sells && isPlayer) return aim;
  if (!npc) {
    aim.npc = 0;
  } else if (!sells && isPlayer && Npc[npc].m_IsStall) {
    aim.way = approach(npc);
    return aim;
  } else if (!sells) {
    aim.npc = npc;
  }
  const int object = objectAt(place, npc != 0, at);
  if (!object || !sells) aim.object = object;
  if (object || isTouchInSpecificArea(place)) aim.way = at;
  return aim;
}
