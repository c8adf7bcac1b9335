/*
 * Turns touches on the world into orders for the player's character. A tap is resolved to a seller
 * or to an Aim, and goFor() files that as an order which is asked again until it returns true.
 * Slots and the view may change in between, so the order remembers ids beside the indices and a
 * place on the map instead of one on the screen. The private members carry what one touch has
 * found over to the next, which matters for quick taps and for signs that move under the finger.
 */
#include "older/windows/game/WorldTouches.h"

#include "engine/scene/Touches.h"
#include "net/CSocketClient.h"
#include "older/windows/draw/Plates.h"
#include "older/windows/game/KgameWorld.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcAI.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/objects/KObj.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/WalkTo.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/Records.h"

namespace {

constexpr int kAnyone = 31;  // all relations
constexpr int kTicksBetweenMoves = 5;
constexpr float kTapReach = 20;  // who moves further has changed his mind

// A seller is near within the radius of his own dialog, other players within kNearFriend. Slot 0
// is read before the index is tested, so 0 may be passed for nobody.
bool isNearPlayer(int npc) {
  const KNpc& other = Npc[npc];
  const int near = other.m_IsStall ? other.m_DialogRadius : KNpcAI::kNearFriend;
  return npc > 0 && other.m_Kind == NpcKind::kPlayer &&
         NpcSet->GetDistance(npc, Player[1].m_nNpcIndex) <= near;
}

}  // namespace

// Touches count y from the bottom, the view from the top: on a screen 640 high, 600 becomes 40.
// Fractions are cut off.
ViewPoint viewPoint(Vec2 world) {
  return {static_cast<int>(world.x), static_cast<int>(visibleSize.height - world.y)};
}

// The call overwrites both members, which hold the screen's point before and the map's place after
// it. It has to happen while the view is still the one that was tapped.
MapPoint::MapPoint(ViewPoint at) : m_x(at.x), m_y(at.y) { SubWorld->GetMpsByLocalPosition(m_x, m_y, 0); }

ViewPoint MapPoint::onScreen() const {
  ViewPoint at{m_x, m_y};
  SubWorld->GetLocalPositionByMps(at.x, at.y, 0);
  return at;
}

WorldTouches::WorldTouches(KgameWorld& world) : m_world(world) {
  world.listen({.began =
                    [this](const Touch& touch) {
                      remember(touch.at);
                      return onTouchesBegan(touch);
                    },
                .moved =
                    [this](const Touch& touch) {
                      remember(touch.at);
                      // A finger that has slid away from the sign no longer means its seller, so
                      // the tap is judged by what lies under it.
                      if (touch.at.distance(touch.start) > kTapReach) m_pressedSeller = 0;
                    },
                .ended = [this](const Touch& touch) { onTouchesEnded(touch); }});
  // This one is asked first and only notes whose sign is pressed. It returns false, so the touch
  // goes on to the others as if nothing had been hit.
  world.listen({.began =
                    [this](const Touch& touch) {
                      m_pressedSeller = Npc[sellerAt(touch.at)].m_ID;
                      return false;
                    },
                .first = true});
}

void WorldTouches::remember(Vec2 at) { m_world.m_lastTouch = {at.x, visibleSize.height - at.y}; }

bool WorldTouches::isPlayerHere() {
  constexpr int64_t kMinute = 60'000;
  // As long as there has been no input at all, the idle time counts as a full minute, which is not
  // below the limit.
  return app().touches.idleMs().value_or(kMinute) < kMinute;
}

bool WorldTouches::canAct() {
  return m_bIsGameSevConnecting && g_pCoreShell && Player[1].hasNpc() && !Player[1].CheckTrading();
}

bool WorldTouches::canTouch() const { return canAct() && !m_world.blocksWalking(); }

bool WorldTouches::onTouchesBegan(const Touch& touch) {
  if (!canTouch()) return false;
  tap(touch.at);
  return true;
}

void WorldTouches::tap(Vec2 at) {
  if (!canTouch()) return;
  // Further quick presses may miss whom the first one has chosen, or the thing that he is still going for,
  // because the view moves.
  const KNpc& own = Player[1].npc();
  const bool isFirst = !app().touches.followsQuickly();
  // The tap is dropped while an earlier choice still holds. The flag then lasts only as long as
  // there is a target, so the taps after that count again.
  if (!isFirst && (m_hasChosen || own.m_TargetObj)) {
    m_hasChosen = own.m_TargetNpc != 0;  // they count again once he is there, or the monster is dead
    return;
  }
  remember(at);
  _clientOperation = true;
  // The exchange uses the pressed seller up, so he can't affect a later tap. He is looked up by
  // id, since his slot may have changed; if he isn't found, the tap is judged like any other.
  const uint32_t pressed = std::exchange(m_pressedSeller, 0);
  const int seller = pressed ? NpcSet->SearchID(pressed) : sellerAt(at);
  const Aim aim = seller ? Aim{.npc = seller} : aimAt(at);
  // What the first tap of a quick series hit decides for the rest. If it was the ground, a later
  // one that happens to hit somebody doesn't make the next ones be dropped.
  m_beganOnSomebody = aim.npc != 0 && (isFirst || m_beganOnSomebody);
  m_hasChosen = m_beganOnSomebody;
  if (seller)
    visitStall(seller);
  else
    goFor(aim);
}

int WorldTouches::sellerAt(Vec2 at) const {
  const int seller = m_world.m_plates ? m_world.m_plates->stallAt(at) : 0;
  return seller == Player[1].m_nNpcIndex ? 0 : seller;
}

int WorldTouches::characterAt(ViewPoint at, int& kind) {
  KUiPlayerItem found;
  return g_pCoreShell->FindSelectNPC(at.x, at.y, kAnyone, false, &found, kind) ? found.index : 0;
}

// A name is tried first, but not where a character is, who would be hard to hit among names.
int WorldTouches::objectAt(Vec2 at, bool coversSomebody, ViewPoint& way) const {
  int object = coversSomebody ? 0 : m_world.objectNamedAt(at), kind = 0;
  if (!object) return g_pCoreShell->FindSelectObject(way.x, way.y, false, object, kind) ? object : 0;
  // The name may be drawn away from its thing, so the way leads to the thing's node and not to the
  // finger.
  way = viewPoint(m_world.m_pObjectLayer->child(object)->position());
  return object;
}

WorldTouches::Aim WorldTouches::aimAt(Vec2 place) {
  ViewPoint at = viewPoint(place);
  int kind = 0;
  // The character is looked for first, because objectAt() has to know whether somebody is there.
  const int npc = characterAt(at, kind);
  if (npc && kind == NpcKind::kPlayer) m_world.OpenSelNpcDialog(npc, -1);
  const int object = objectAt(place, npc != 0, at);
  return {npc, object, at};
}

void WorldTouches::goFor(const Aim& aim) {
  // The ids are taken now, to be compared when the order runs. If they differ by then, 0 is locked
  // and not the newcomer in the slot.
  const uint32_t npcId = Npc[aim.npc.value_or(0)].m_ID;
  const int objectId = Object_[aim.object.value_or(0)].m_WorldID;
  const auto way = aim.way ? std::optional(MapPoint(*aim.way)) : std::nullopt;
  const bool isGround = way && aim.npc.value_or(0) < 1 && aim.object.value_or(0) < 1;
  if (isGround) Player[1].m_orders.forgetAttacks();
  Player[1].m_orders.give(PlayerOrders::kWay, [aim, npcId, objectId, way] {
    // True ends the order, so it is dropped and not kept waiting if a window, a trade or a lost
    // connection has come in between.
    if (!g_GameWorld || !(aim.besideWindows ? canAct() : g_GameWorld->m_touches->canTouch())) return true;
    if (aim.npc.value_or(0) > 0 || aim.object.value_or(0) > 0 || way) leaveWay();
    // Another one may have the slot by now.
    if (aim.npc) g_pCoreShell->LockSomeoneAction(Npc[*aim.npc].m_ID == npcId ? *aim.npc : 0);
    if (aim.object)
      g_pCoreShell->LockObjectAction(Object_[*aim.object].m_WorldID == objectId ? *aim.object : 0);
    if (!way) return true;
    // The two figures would cover each other. What lies there has to be fetched, though.
    if (aim.object.value_or(0) < 1 && isNearPlayer(aim.npc.value_or(0))) {
      // Only a walk or a run is stopped here; whatever else he is doing goes on.
      const int doing = Player[1].npc().m_Doing;
      if (doing == Doing::kWalk || doing == Doing::kRun) stopHere();
      return true;
    }
    // Somebody who taps right after a step is sent on a moment later. Whom he has chosen he follows anyway.
    if (Player[1].m_nTickCount < kTicksBetweenMoves) return aim.npc.value_or(0) > 0;
    const ViewPoint at = way->onScreen();
    g_pCoreShell->GotoWhere(at.x, at.y, 0, false);
    return true;
  });
}
