// The shell's operations on the player's character: moving, choosing targets, team and small requests.
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/figures/OwnMoves.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/messages/Senders.h"
#include "older/world/objects/KObj.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/TradeRequests.h"
#include "older/world/player/WalkTo.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/GameLayer.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"
#include "older/world/shell/Records.h"

namespace {

enum MoveMode : int { kAsChosen = 0, kWalk = 1, kRun = 2 };

// An explicit mode wins; kAsChosen follows the player's own switch.
bool runs(int mode) { return mode == kRun || (mode == kAsChosen && player().m_bRunMode); }

void recordRoute(int x, int y) {
  KTabFileCtrl& route = player().m_RecordedRoute;
  // Rows count from 1, so the new point goes one below the last: after 4 rows it becomes row 5.
  const int row = route.GetHeight() + 1;
  route.WriteInteger(row, 1, SubWorld->m_SubWorldID);
  route.WriteInteger(row, 2, x);
  route.WriteInteger(row, 3, y);
  tellPlayer("Trong lộ trình ghi, bỏ chọn <Tuyen ghi> để dựng lại..");
}

void describe(const KNpc& npc, KUiPlayerItem* out, size_t longest) {
  if (!out) return;
  *out = {};
  // The name is cut to `longest` first and to the field second. copy adds no terminator, so this
  // relies on the clearing above and on the last byte being left free.
  engine::cutText(npc.m_Name, longest).copy(out->name, sizeof out->name - 1);
  out->id = npc.m_ID;
  out->index = npc.m_Index;
  out->data = npc.GetMenuState();
}

}  // namespace

// ---- Moving

void KCoreShell::GotoWhere(int x, int y, int mode, bool findPath) {
  constexpr int kTicksBetweenMoves = 5;
  KPlayer& own = player();
  // Moves closer than 5 ticks are dropped: at a count of 4 nothing happens, at 5 the move goes out
  // and the count returns to 0.
  if (mode < kAsChosen || mode > kRun || !own.npc().m_FreeForCommand || own::sitsWithGoods() ||
      own.m_nTickCount < kTicksBetweenMoves)
    return;
  // The origin is taken off before the conversion to map positions. Walking and the recorded route
  // both use x and y from after it.
  x -= static_cast<int>(origin.x);
  y -= static_cast<int>(origin.y);
  SubWorld->GetMpsByLocalPosition(x, y, 0);
  if (!findPath) {
    own.setOff(runs(mode), x, y);
  } else if (!walkTo(x, y, ChosenBy::Ground)) {
    // When no walk begins, the count isn't reset and no point is recorded, so the next click is
    // accepted at once.
    return;
  }
  own.m_nTickCount = 0;
  if (own.unoffered().m_cRecordRoute == 1) recordRoute(x, y);
}

// Directions run from 0 to 63. This doesn't wait for the tick count but resets it, so a GotoWhere
// right after it is held back.
void KCoreShell::Goto(int direction, int mode) {
  if (direction < 0 || direction > 63 || mode < kAsChosen || mode > kRun) return;
  const KNpc& own = player().npc();
  player().Walk(direction, runs(mode) ? own.m_CurrentRunSpeed : own.m_CurrentWalkSpeed);
  player().m_nTickCount = 0;
}

void KCoreShell::SetNpcCurPos() {
  if (!own::sitsWithGoods()) stopHere();
}

void KCoreShell::setPadCanMove(int kind, bool on) { gameLayer().setPadCanMove(kind, on); }

// ---- Targets

int KCoreShell::FindSelectNPC(int x, int y, int relations, bool keep, KUiPlayerItem* out, int& kind) {
  constexpr size_t kLongestName = 32;
  player().FindSelectNpc(x, y, relations);
  const int found = player().m_nSelectedNpc;
  // The selection is taken into `found` before it is cleared, so a mere look leaves no selected
  // figure behind. `out` and `kind` are written only on success.
  if (!keep) player().m_nSelectedNpc = 0;
  if (!found) return 0;
  describe(Npc[found], out, kLongestName);
  kind = Npc[found].m_Kind;
  return 1;
}

int KCoreShell::FindSelectObject(int x, int y, bool keep, int& index, int& kind) {
  const int found = player().FindSelectObject(x, y);
  if (!keep) player().m_nSelectedObj = 0;
  if (!found) return 0;
  index = found;
  kind = Object_[found].GetKind();
  return 1;
}

int KCoreShell::FindSpecialNPC(const char* name, KUiPlayerItem* out, int& kind) {
  // Needs a name and a player who stands in a region. The search covers players only, and `out`
  // may be null.
  if (!name || !*name || player().npc().m_RegionIdx < 0) return 0;
  const int found = NpcSet->SearchName(name, NpcKind::kPlayer);
  if (!Npc->isSlot(found)) return 0;
  describe(Npc[found], out, sizeof out->name);
  kind = Npc[found].m_Kind;
  return 1;
}

int KCoreShell::ChatSpecialPlayer(const KUiPlayerItem* speaker, const char* text, uint16_t length) {
  if (!speaker || !text || !Npc->isSlot(speaker->index)) return 0;
  KNpc& npc = Npc[speaker->index];
  // The slot may have passed to another figure since the message was made, so the id must match
  // too.
  if (npc.m_Kind != NpcKind::kPlayer || npc.m_ID != speaker->id) return 0;
  npc.SetChatInfo(speaker->name, text, length);
  return 1;
}

int KCoreShell::LockSomeoneUseSkill(int npc, int skill) {
  KNpc& own = player().npc();
  if (player().CheckTrading() || npc == player().m_nNpcIndex || !own.m_FreeForCommand) return 0;
  // The skill becomes active before the target is checked. A return of 0 for someone who is no
  // enemy therefore still leaves the skill switched.
  own.SetActiveSkill(own.m_SkillList.FindSame(skill));
  if (NpcSet->GetRelation(player().m_nNpcIndex, npc) != Relation::kEnemy) return 0;
  own.m_TargetNpc = npc;
  return 1;
}

// Chooses the target for an action. An invalid slot such as 0 clears the target and counts as
// success, while the player's own figure is refused.
int KCoreShell::LockSomeoneAction(int npc) {
  KNpc& own = player().npc();
  if (player().CheckTrading() || (npc && npc == player().m_nNpcIndex)) return 0;
  if (!Npc->isSlot(npc)) {
    own.m_TargetNpc = 0;
    return 1;
  }
  if (own::sitsWithGoods()) return 0;
  const int relation = NpcSet->GetRelation(player().m_nNpcIndex, npc);
  // An enemy is attacked with the left skill, and if that is refused the target is cleared.
  // Others, and enemies who keep a stall, merely become the target.
  if (relation == Relation::kEnemy && !Npc[npc].m_IsStall) {
    if (LockSomeoneUseSkill(npc, player().m_nLeftSkill)) return 1;
    own.m_TargetNpc = 0;
    return 0;
  }
  own.m_TargetNpc = npc;
  return 1;
}

int KCoreShell::LockObjectAction(int object) {
  if (player().CheckTrading()) return 0;
  // Negative numbers become 0, which stands for no object.
  player().npc().m_TargetObj = std::max(object, 0);
  return 1;
}

void KCoreShell::resetPeopledx() {
  KNpc& own = player().npc();
  // A dialog figure stays the target; others are dropped. The check for 0 comes first, as slot 0
  // means no target.
  if (own.m_TargetNpc && Npc[own.m_TargetNpc].m_Kind != NpcKind::kDialog) own.m_TargetNpc = 0;
}

// ---- Team, trade and small requests

int KCoreShell::TradeApplyStart(int npc) { return ask(request::AskToTrade{npc}); }

int KCoreShell::getTradeState() { return player().CheckTrading(); }

int KCoreShell::ClearClientRoom(int room) {
  player().m_ItemList.ClearRoom(room);
  return 1;
}
void KCoreShell::__opensysui(int a, int b) { SendClientRunScript(a, b, 0, 0); }
