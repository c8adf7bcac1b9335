// The pointer: choosing characters and things, casting at them, walking. Nothing in the client calls the
// functions for buttons, movements and turning: taps go through windows/game/WorldTouches.
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/figures/OwnMoves.h"
#include "older/world/map/FaceBook_link.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/messages/Senders.h"
#include "older/world/objects/KObj.h"
#include "older/world/objects/KObjSet.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/WalkTo.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/Notices.h"
#include "older/world/skills/ISkill.h"
#include "older/world/skills/KSkillManager.h"
#include "protocol/older/Figures.h"
#include "protocol/older/SendOlder.h"

namespace {

constexpr int kNpcRange = 32, kObjectRange = 40;  // map units around the pointer
constexpr int kOpaqueBlack = static_cast<int>(0xFF000000);

namespace CursorKind {
constexpr int kPlain = 0, kAttack = 1, kUse = 2, kPickUp = 3, kSpecial = 8;
}

bool isHidden(const KNpc& npc) { return npc.m_NormalState[NormalState::kHidden].Time > 0; }

}  // namespace

void KPlayer::OnButtonDown(int x, int y, int key, MOUSE_BUTTON button) {
  m_bMouseDown[button] = 1;
  FindSelectNpc(x, y, Relation::kAll);
  FindSelectObject(x, y);
  ProcessMouse(x, y, key, button);
}

void KPlayer::OnButtonMove(int x, int y, int key, MOUSE_BUTTON button) {
  // While a button is held, each movement acts again at the new point.
  if (m_bMouseDown[button]) ProcessMouse(x, y, key, button);
}

void KPlayer::OnButtonUp(int, int, MOUSE_BUTTON button) { m_bMouseDown[button] = 0; }

void KPlayer::OnMouseMove(int x, int y) {
  FindSelectNpc(x, y, Relation::kAll);
  FindSelectObject(x, y);
  int cursor = CursorKind::kPlain;
  // A character hides the thing beneath it: the object is looked at only if no character is
  // chosen.
  if (m_nSelectedNpc) {
    const KNpc& selected = Npc[m_nSelectedNpc];
    if (selected.m_Kind == NpcKind::kDialog || (selected.m_Kind == NpcKind::kPlayer && selected.m_IsStall)) {
      cursor = CursorKind::kUse;
    } else if (NpcSet->GetRelation(m_nNpcIndex, m_nSelectedNpc) == Relation::kEnemy) {
      cursor = CursorKind::kAttack;
    }
  } else if (m_nSelectedObj) {
    switch (Object_[m_nSelectedObj].GetKind()) {
      case ObjKind::kItem:
      case ObjKind::kMoney: cursor = CursorKind::kPickUp; break;
      case ObjKind::kMapObj: cursor = CursorKind::kUse; break;
      case ObjKind::kProp: cursor = CursorKind::kSpecial; break;
      // Leaves the cursor as it was, since no notice goes out.
      default: return;
    }
  }
  notify(notice::Cursor{cursor});
}

void KPlayer::FindSelectNpc(int x, int y, int relations) {
  const int found = NpcSet->SearchNpcAt(x, y, relations, kNpcRange);
  // A hidden enemy counts as empty ground, so that the pointer does not give him away. Hidden
  // characters of other relations can still be chosen.
  const bool hiddenEnemy =
      found > 0 && isHidden(Npc[found]) && NpcSet->GetRelation(m_nNpcIndex, found) == Relation::kEnemy;
  m_nSelectedNpc = found > 0 && !hiddenEnemy ? found : 0;
  // Keeps the last real choice after the pointer has moved on; the picture beside a question is
  // taken from it.
  if (m_nSelectedNpc) m_nLastSelectNpc = m_nSelectedNpc;
}

int KPlayer::FindSelectObject(int x, int y) {
  return m_nSelectedObj = ObjSet->SearchObjAt(x, y, kObjectRange);
}

void KPlayer::ProcessMouse(int x, int y, int, MOUSE_BUTTON button) {
  if (CheckTrading()) return;
  // An item in hand takes the left click for itself, so no skill is cast until it has been put
  // down.
  if (button == kLeftButton && m_ItemList.m_Hand > 0) {
    ThrowAwayItem();
    return;
  }
  KNpc& own = npc();
  // Drops the target of the character. The early exits pass false to keep what is selected, while
  // a cast that fails later clears the selection too.
  const auto giveUp = [&](bool alsoSelection = true) {
    own.m_TargetNpc = 0;
    if (alsoSelection) m_nSelectedNpc = 0;
  };
  if (!own.m_FreeForCommand) return giveUp(false);
  // A skill that is not in the list gives index 0; the check of the id below then ends the click.
  own.SetActiveSkill(own.m_SkillList.FindSame(button == kRightButton ? m_nRightSkill : m_nLeftSkill));
  const int id = own.m_ActiveSkillId;
  if (id <= 0) return giveUp(false);
  const ISkill* const skill = g_SkillManager->GetSkill(id, 1);
  if (!skill || skill->IsAura()) return;

  int target = 0;
  if (skill->IsTargetAlly()) {
    FindSelectNpc(x, y, Relation::kAlly);
    target = m_nSelectedNpc;
  }
  // The search for enemies comes second, so an enemy wins where a skill allows both. If none is
  // found, the ally stays the target although the search has reset m_nSelectedNpc.
  if (skill->IsTargetEnemy()) {
    FindSelectNpc(x, y, Relation::kEnemy);
    if (m_nSelectedNpc) target = m_nSelectedNpc;
  }
  // A skill that needs a target is given up over empty ground, and the player's own character is
  // not accepted as a target.
  if ((skill->IsTargetOnly() && !target) || target == m_nNpcIndex) return giveUp();
  // The cost is not asked for if the skill cannot be cast at this time.
  if (!own.m_SkillList.CanCast(id, SubWorld->m_dwCurrentTime) ||
      !own.Cost(NPCATTRIB{skill->GetSkillCostType()}, skill->GetSkillCost(&own), 1))
    return giveUp();

  if (!target) {
    // Turns the point into map units first, so that the own figure and the request to the server
    // get the same place.
    SubWorld->GetMpsByLocalPosition(x, y, 0);
    own.SendSerCommand(NPCCMD::Skill, id, x, y);
    SendClientCmdSkill(id, x, y);
    return;
  }
  // Out of reach nothing is cast, but the target stays selected.
  if (skill->IsTargetOnly() && NpcSet->GetDistance(m_nNpcIndex, target) > skill->GetAttackRadius()) {
    m_nSelectedNpc = target;
    return;
  }
  // An x of -1 says that the last number names a character and not a coordinate. The own figure
  // gets the local slot, while the message carries the character's id, because slots are numbered
  // by this client.
  own.SendSerCommand(NPCCMD::Skill, id, -1, target);
  SendClientCmdSkill(id, -1, static_cast<int>(Npc[target].m_ID));
  own.m_TargetNpc = 0;
}

void KPlayer::DrawSelectInfo() {
  if (m_nNpcIndex < 1) return;
  if (m_nSelectedNpc) {
    KNpc& selected = Npc[m_nSelectedNpc];
    // Relies on the order of NpcKind: everything from kPlayer to kDialog has a plate, and the
    // other kinds show only their blood.
    const bool hasPlate = selected.m_Kind >= NpcKind::kPlayer && selected.m_Kind <= NpcKind::kDialog;
    if (!hasPlate) {
      selected.DrawBlood();
    } else if (!NpcSet->CheckShowName()) {
      selected.PaintInfo(selected.GetNpcPate(), true, 12, static_cast<unsigned>(kOpaqueBlack));
    }
  } else if (m_nSelectedObj && !ObjSet->CheckShowName()) {
    Object_[m_nSelectedObj].DrawInfo();
  }
}

void KPlayer::Walk(int direction, int distance) {
  KNpc& own = npc();
  int x = 0, y = 0;
  own.GetMpsPos(&x, &y);
  // The position goes in as the start and comes out as the destination, at four times the distance
  // given.
  KSubWorld::GetMps(x, y, distance * 4, direction);
  if (own.m_NormalState[NormalState::kFear].Time > 0) return;
  // Whoever has a stall open does not walk; if he is not sitting yet, he is made to sit.
  if (own.m_IsStall) {
    if (own.m_Doing != Doing::kSit) own::sit(own);
    return;
  }
  // walkTo is tried only while following. The step is dropped only if that fails and the point is
  // not on the map either; otherwise it goes on below.
  if (g_fp->isFollowing() && !walkTo(x, y, ChosenBy::Ground) && !g_fp->isOnMap(x, y)) return;
  // An empty stamina forbids running only in the kKill state. In the others the run mode alone
  // decides.
  const bool exhausted = own.m_CurrentStamina <= 0 && m_cPK.GetNormalPKState() == PkMode::kKill;
  const bool runs = m_bRunMode && !exhausted;
  // During a trade the figure gets its command directly, so the way is neither recorded in
  // m_startedWays nor sent as in setOff.
  if (CheckTrading()) return own.SendSerCommand(runs ? NPCCMD::Run : NPCCMD::Walk, x, y);
  setOff(runs, x, y);
}

void KPlayer::setOff(bool run, int x, int y) {
  const NPCCMD command = run ? NPCCMD::Run : NPCCMD::Walk;
  npc().SendSerCommand(command, x, y);
  // Records the same command and point that are sent below, so that the two can be matched.
  m_startedWays.add(command, x, y);
  if (run) {
    SendClientCmdRun(x, y);
  } else {
    SendClientCmdWalk(x, y);
  }
}

// A blow, a moved item or the server's placing ends the sitting without a request.
void KPlayer::confirmStanding() {
  // Acts only if the player had sat down and the figure now stands, so other states send nothing.
  if (!m_hasSatDown || npc().m_Doing != Doing::kStand) return;
  if (npc().m_IsStall) npc().SendSerCommand(NPCCMD::Sit);  // a seller stays with his goods
  SendClientCmdSit(npc().m_IsStall);
}

// Who follows somebody is sent after him again anyway.
void KPlayer::goOnAfterwards() {
  const KNpc& own = npc();
  const bool runs = own.m_Doing == Doing::kRun;
  // A figure standing still has no way to resume, and an order already waiting is not replaced.
  if ((!runs && own.m_Doing != Doing::kWalk) || own.m_TargetNpc > 0 || m_orders.hasAny()) return;
  // The destination and the gait are copied now, because the figure may be doing something else by
  // the time the order runs.
  m_orders.give(PlayerOrders::kWay, [this, runs, x = own.m_DesX, y = own.m_DesY] {
    setOff(runs, x, y);
    return true;
  });
}

namespace {

bool canTurn(const KNpc& npc) { return npc.m_Doing == Doing::kStand || npc.m_Doing == Doing::kSit; }

}  // namespace

void KPlayer::TurnLeft() {
  KNpc& own = npc();
  if (canTurn(own)) own.m_Dir = own.m_Dir > 8 ? own.m_Dir - 8 : 63;
}
void KPlayer::TurnRight() {
  KNpc& own = npc();
  if (canTurn(own)) own.m_Dir = own.m_Dir < 55 ? own.m_Dir + 8 : 0;
}
void KPlayer::TurnBack() {
  KNpc& own = npc();
  // Half of the 64 directions: 10 becomes 42, and 42 becomes 10 again, so the result stays within
  // 0 to 63.
  if (canTurn(own)) own.m_Dir = own.m_Dir < 32 ? own.m_Dir + 32 : own.m_Dir - 32;
}

void KPlayer::setFindPathState(bool on, bool send) {
  // The state changes here in either case; `send` decides only whether the server hears of it.
  m_bFindPathState = on;
  if (send) sendOlder(FollowsPath{.on = on});
}
