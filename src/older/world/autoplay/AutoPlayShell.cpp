// The keys that attack and pick up. Nothing calls the shell's other operations here: AutoPlay.h plays
// automatically.
#include "older/world/autoplay/AutoPlayRequests.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcAI.h"
#include "older/world/messages/Senders.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/skills/KSkillManager.h"

int KCoreShell::MainAttack(int which) {
  NpcAI->mainSkillattack(Player[1].m_nNpcIndex, which);
  return 1;
}

int KCoreShell::clientPickItem() {
  NpcAI->mainPickItem(Player[1].m_nNpcIndex);
  return 1;
}

void KCoreShell::YaBiao() { NpcAI->MoveYaBiao(Player[1].m_nNpcIndex); }
void KCoreShell::Setpos(int x, int y) { NpcAI->Setscpos(Player[1].m_nNpcIndex, x, y); }

void KCoreShell::Guaji(int radius, int value, int seconds) {
  if (!Player[1].m_nScroll) NpcAI->FollowCharacter(Player[1].m_nNpcIndex, radius, value, seconds);
}

void KCoreShell::Activate_Ai(int npc) {
  if (Npc[npc].m_FreeForCommand) NpcAI->Activate_New(npc);
}

int KCoreShell::GetAutoplayid(bool withSwitch) { return ask(query::IsAutomatic{.orPaused = !withSwitch}); }

// Casts the chosen states on the own character when they have run out.
int KCoreShell::AutoUseSkill() {
  constexpr int kFirstTick = 55, kPeriod = 54, kLastTick = 200'000;
  KPlayer& player = Player[1];
  KNpc& npc = player.npc();
  if (player.CheckTrading() || !npc.m_AutoFight || !npc.m_FightMode || !npc.m_FreeForCommand) return 0;
  const int ticks = player.m_nBuffTick++;
  if (player.m_nBuffTick > kLastTick) player.m_nBuffTick = 0;
  if (!player.m_bImmedBuff && (ticks < kFirstTick || ticks % kPeriod)) return 1;
  player.m_bImmedBuff = 0;
  for (const AutoPlayValues::Buff& buff : player.m_Buff) {
    const int level = buff.enabled && buff.skill > 0 ? npc.m_SkillList.GetLevel(buff.skill) : 0;
    const ISkill* const skill = level > 0 ? g_SkillManager->GetSkill(buff.skill, level) : nullptr;
    if (!skill || skill->IsAura() || !skill->IsTargetSelf() || npc.GetSkillLeftTime(buff.skill) > 0 ||
        player.m_nCastPending)
      continue;
    SendClientRunScript(0, npc.m_SkillList.FindSame(buff.skill), buff.skill, static_cast<int>(npc.m_ID));
    npc.m_TargetNpc = player.m_nSelectedNpc = player.m_nBuffTick = 0;
  }
  return 1;
}
