// Where the character goes while nothing is to be done: after its captain, around a point or along a route.
#include <algorithm>

#include "core/text/Translate.h"
#include "older/world/autoplay/AutoPlay.h"
#include "older/world/autoplay/KScenePlaceCVN.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/figures/NpcFields.h"
#include "older/world/figures/OwnMoves.h"
#include "older/world/map/FaceBook_link.h"
#include "older/world/messages/Senders.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/PlayerRequests.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/GameLayer.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

// Gives walking orders while there is no enemy, and asks for revival after a death. MHMove lets
// followCaptain go first, then picks a goal: the point, a corner around it, a route point or a
// node of the map. Away from the goal it sends him there with MoveTo; at the goal, arrived decides
// what comes next. The shared autoState carries status, current node and lag counts from one call
// to the next. MHBasic works apart from this, with its own record of deaths.
constexpr int kLostCaptain = 1200;  // map units

// The corners of a circle around the point, one after the other.
constexpr POINT kCircle[] = {{-160, 0}, {0, -160}, {160, 0}, {0, 160}, {-92, 0}, {0, -92}, {92, 0}, {0, 92}};

}  // namespace

void AutoPlay::MHMove() {
  const AutoOptions& options = *autoOptions;
  AutoState& state = *autoState;
  KScenePlaceCVN& map = *g_ScenePlaceVN;
  const KNpc& own = Player[1].npc();
  if (gameLayer().isSteering() || !own.m_FightMode || state.m_nEnemyIdx ||
      state.m_nStatus == AutoStatus::Fetching)
    return;
  if (followCaptain()) return;
  const bool aroundPoint = options.fightsAroundPoint(), alongRoute = options.on(Auto::DanhTheoToaDoCK);
  // A route counts as impassable once the pathfinder has failed on it, which is noted further
  // down. With neither route nor point, walking needs the map's graph.
  const bool hasNoWay = alongRoute ? state.m_hasNoWayToRoute : !aroundPoint && !map.hasGraph();
  // m_captainNpc is still set here when the captain is close enough, so staying near him takes
  // precedence over patrolling.
  if (state.m_captainNpc || options.fightsAnywhere() || hasNoWay) {
    state.m_nStatus = AutoStatus::Free;
    return;
  }

  const bool circles = aroundPoint && options.on(Auto::QuayQuaiCK) && state.m_nStatus == AutoStatus::Free;
  const POINT from = placeOf(own);
  POINT goal{own.m_OriginX, own.m_OriginY};
  if (!aroundPoint) {
    if (state.m_nCurNode < 0) {
      map.GetCurNode(!alongRoute);
      state.m_nStatus = AutoStatus::Going;
    }
    goal = alongRoute ? map.routePoint(state.m_nCurNode) : map.node(state.m_nCurNode);
    if (!goal.x || !goal.y) return;
  }
  int distance = KScenePlaceCVN::__distance(from, goal);
  // Skips corners he has already reached. Steps 0 to 3 lie 160 units from the point, 4 to 7 lie 92
  // away, and step 8 is the point itself, which ends the loop even on arrival. At step 1 the goal
  // is (m_OriginX, m_OriginY - 160).
  while (circles) {
    constexpr int kSteps = static_cast<int>(std::size(kCircle));
    state.m_nCurNodeStep = std::max(state.m_nCurNodeStep, 0);
    const POINT offset = state.m_nCurNodeStep < kSteps ? kCircle[state.m_nCurNodeStep] : POINT{};
    goal = {own.m_OriginX + offset.x, own.m_OriginY + offset.y};
    distance = KScenePlaceCVN::__distance(from, goal);
    if (distance > kArrived || state.m_nCurNodeStep >= kSteps) break;
    ++state.m_nCurNodeStep;
    state.m_nLagCount = 0;  // the next corner is farther away, but he isn't held up
    m_moveCalls = 0;
  }

  if (distance <= kArrived) return arrived(aroundPoint);
  if (state.m_nStatus > AutoStatus::Chosen) {
    state.m_nLagCount = state.m_nTotalLagCount = 0;
    return;
  }
  constexpr uint32_t kWalksBack = 21;
  // Lets calls 1, 4, 7 and so on through. The limit of 21 below is therefore first met at call 22,
  // not 21; the count then starts again from 0.
  if (++m_moveCalls % 3 != 1) return;
  const int x = static_cast<int>(goal.x), y = static_cast<int>(goal.y);
  if (map.IsLagMoving(static_cast<int>(from.x), static_cast<int>(from.y), distance)) {
    // A route knows no map: an old one may lead through this one's walls, or out of it.
    if (alongRoute) state.m_hasNoWayToRoute = !g_fp->goTo(x, y, ChosenBy::AutoPlay);
    return;
  }
  KScenePlaceCVN::MoveTo(x, y);
  if (m_moveCalls < kWalksBack || !aroundPoint) return;
  m_moveCalls = 0;
  walkBack();
}

// True: it is on its way to the captain.
bool AutoPlay::followCaptain() {
  KNpc& own = Player[1].npc();
  // Cleared first, so that the returns before it is set again leave 0 and MHMove goes on with its
  // own patrol.
  const int former = std::exchange(autoState->m_captainNpc, 0);
  if (!autoOptions->on(Auto::TheoSauDTCK)) return false;
  if (former && own.m_TargetNpc == former &&
      (Npc[former].m_Index < 1 ||
       KScenePlaceCVN::__distance(placeOf(own), placeOf(Npc[former])) >= kLostCaptain))
    own.m_TargetNpc = 0;
  const int captain = NpcSet->SearchID(static_cast<uint32_t>(g_Team[0].m_Captain.id));
  if (captain < 1 || captain == own.m_Index) return false;
  const POINT place = placeOf(Npc[captain]);
  const int distance = KScenePlaceCVN::__distance(placeOf(own), place);
  if (distance >= kLostCaptain) return false;
  autoState->m_captainNpc = captain;
  autoState->m_nStatus = AutoStatus::Free;
  // Returns false with m_captainNpc set: near enough to stay. kArrived is the smallest gap, also
  // if the field holds no number. With 300 in the field and a smaller kArrived, he walks at 301 to
  // 1199 units.
  if (distance <= std::max(autoOptions->number(Auto::KhoangCachTheoSauEdit), kArrived)) return false;
  own.m_TargetNpc = captain;
  mountForWay();
  autoState->m_nStatus = AutoStatus::Going;
  KScenePlaceCVN::MoveTo(static_cast<int>(place.x), static_cast<int>(place.y));
  return true;
}

void AutoPlay::mountForWay() {
  constexpr int kOnFoot = 2;
  if (!Player[1].npc().m_RideHorse && !autoOptions->isRow(Auto::HorseAuto, kOnFoot)) own::changeHorse();
}

void AutoPlay::arrived(bool aroundPoint) {
  AutoState& state = *autoState;
  KNpc& own = Player[1].npc();
  state.m_nLagCount = state.m_nTotalLagCount = 0;
  // Arriving with a status up to Chosen only marks the goal as reached. The next node is taken on
  // a later call, once the status is Free again.
  if (state.m_nStatus != AutoStatus::Free) {
    if (state.m_nStatus <= AutoStatus::Chosen) state.m_nStatus = AutoStatus::Reached;
    return;
  }
  if (aroundPoint) {
    if (own.m_RideHorse || own.m_Doing != Doing::kStand) return;
    return own::sit(own);
  }
  mountForWay();
  g_ScenePlaceVN->GetNextNode(!autoOptions->on(Auto::DanhTheoToaDoCK));
  state.m_nStatus = AutoStatus::Chosen;
}

void AutoPlay::walkBack() {
  KNpc& own = Player[1].npc();
  const std::string text =
      textf("Auto tự động tìm đường về vị trí cũ %d/%d-%s", own.m_OriginX / 256, own.m_OriginY / 512,
            translate(autoOptions->m_aroundPoint.name.c_str()).c_str());
  own.SetChatInfo("", text.c_str(), static_cast<int>(text.size()));
  // A failed search alone stays silent; the box appears only if the point isn't on the map either.
  if (!g_fp->goTo(own.m_OriginX, own.m_OriginY, ChosenBy::AutoPlay) &&
      !g_fp->isOnMap(own.m_OriginX, own.m_OriginY))
    showBox(coreText("MaxMap_Dest_Invalid"));
}

// With errands in town and a way back, a death is no reason to end, unless he dies again and again. Otherwise
// the player answers himself.
void AutoPlay::MHBasic() {
  constexpr int64_t kTimeToAnswer = 5000, kInARow = 1'800'000;
  constexpr int kMostRevivals = 2;
  const AutoOptions& options = *autoOptions;
  const bool isDead = isGone(Player[1].npc());
  const bool wasDead = std::exchange(m_deaths.isDead, isDead);
  if (isDead && !wasDead) {
    ++m_deaths.count;
    m_deaths.inARow.start(kInARow);
  }
  // The count survives a revival while the player is away, and each new death restarts the period.
  // Two deaths in a row are answered here; at the third the count is 3, above kMostRevivals, and
  // the revival is left to the player.
  if (!isDead && (gameLayer().isPlayerHere() || m_deaths.inARow.isOver())) m_deaths.count = 0;
  const bool comesBack = m_deaths.count <= kMostRevivals && options.on(Auto::AIFullAutoCK) &&
                         options.on(Auto::AIXaPhuCK) && !options.isRow(Auto::XaPhu, 1);
  if (m_lasting.dead.isOver(kTimeToAnswer, comesBack && isDead)) ask(request::Revive{});
}
