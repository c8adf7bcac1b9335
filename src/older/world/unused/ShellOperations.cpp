/*
 * Carries out calls of the shell on the own character, most by passing them straight to the
 * player, `NpcAI`, the map or the server. `AutoUseSkill` is the exception: it counts its own calls
 * to decide when to cast the buffs that `setBuff` in SetAutoPlay.cpp has filled in.
 */
#include "net/CGameClient.h"
#include "older/world/autoplay/AutoPlayRequests.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcAI.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/messages/OlderDispatch.h"
#include "older/world/messages/Senders.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/TeamRequests.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"
#include "older/world/skills/KSkillManager.h"

int KCoreShell::GetProtocolSize(uint8_t id) { return olderSizeOf(id); }

void KCoreShell::SendNewDataToServer(const void* bytes, int size) {
  // The size is tested before the cast, since a negative one would turn into a huge unsigned
  // number.
  if (g_pClient && size > 0) g_pClient->SendPackToServer(bytes, static_cast<size_t>(size));
}

void KCoreShell::setNpcDir(int x, int y) { player().npc().setNpcDir(x, y); }
void KCoreShell::setSand() { player().npc().SendSerCommand(NPCCMD::Stand); }

void KCoreShell::GetNpcCurPos(int& x, int& y) {
  int mapId = 0;
  // The position is the focus of the map scene. The map's id is required by the call and then
  // dropped.
  g_ScenePlace->GetSceneFocus(mapId, x, y);
}

void KCoreShell::__ApplyAddTeam(int npc) { ask(request::JoinTeamOf{npc}); }

int KCoreShell::ViewPlayerShopApplyStart(int npc) {
  if (!Npc->isSlot(npc)) return 0;
  if (!Npc[npc].m_IsStall) {
    tellPlayer("Lỗi nhân vật không bán vật phẩm nữa!");
    return 0;
  }
  player().TradeApplyStart(npc);
  return 1;
}

int KCoreShell::AutoChangeItem(int item) { return player().m_ItemList.AutoChangeItem(item); }

void KCoreShell::YaBiao() { NpcAI->MoveYaBiao(player().m_nNpcIndex); }
void KCoreShell::Setpos(int x, int y) { NpcAI->Setscpos(player().m_nNpcIndex, x, y); }

void KCoreShell::Guaji(int radius, int value, int seconds) {
  // Waits while a scroll used by `useScroll` is still noted in the player.
  if (!player().m_nScroll) NpcAI->FollowCharacter(player().m_nNpcIndex, radius, value, seconds);
}

void KCoreShell::Activate_Ai(int npc) {
  if (Npc[npc].m_FreeForCommand) NpcAI->Activate_New(npc);
}

// The switch is inverted: without it, the query is asked with `orPaused` set.
int KCoreShell::GetAutoplayid(bool withSwitch) { return ask(query::IsAutomatic{.orPaused = !withSwitch}); }

// Casts the chosen states on the own character when they have run out.
int KCoreShell::AutoUseSkill() {
  constexpr int kFirstTick = 55, kPeriod = 54, kLastTick = 200'000;
  KPlayer& player = Player[1];
  KNpc& npc = player.npc();
  // Returns 0 without advancing the count, so the time spent trading or out of a fight doesn't
  // bring the next cast nearer.
  if (player.CheckTrading() || !npc.m_AutoFight || !npc.m_FightMode || !npc.m_FreeForCommand) return 0;
  const int ticks = player.m_nBuffTick++;
  if (player.m_nBuffTick > kLastTick) player.m_nBuffTick = 0;
  // Tick 54 is a multiple of the period but lies below the first tick, so the first check falls on
  // 108, then 162, 216 and so on. `m_bImmedBuff` skips the wait once, as it's cleared right after.
  if (!player.m_bImmedBuff && (ticks < kFirstTick || ticks % kPeriod)) return 1;
  player.m_bImmedBuff = 0;
  for (const UnofferedOptions::Buff& buff : player.unoffered().m_Buff) {
    // Level 0 stands for a slot that is off, has no skill or names one the character hasn't
    // learned, and no skill is looked up for it.
    const int level = buff.enabled && buff.skill > 0 ? npc.m_SkillList.GetLevel(buff.skill) : 0;
    const ISkill* const skill = level > 0 ? g_SkillManager->GetSkill(buff.skill, level) : nullptr;
    if (!skill || skill->IsAura() || !skill->IsTargetSelf() || npc.GetSkillLeftTime(buff.skill) > 0 ||
        player.unoffered().m_nCastPending)
      continue;
    SendClientRunScript(0, npc.m_SkillList.FindSame(buff.skill), buff.skill, static_cast<int>(npc.m_ID));
    // Casting on oneself drops the current target and selection. The count restarts too, so the
    // next regular check is again at tick 108.
    npc.m_TargetNpc = player.m_nSelectedNpc = player.m_nBuffTick = 0;
  }
  return 1;
}
