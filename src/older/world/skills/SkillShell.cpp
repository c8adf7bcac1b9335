// The shell's operations of skills.
#include "older/world/figures/KNpc.h"
#include "older/world/figures/OwnMoves.h"
#include "older/world/map/FaceBook_link.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/messages/Senders.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/skills/KSkillManager.h"

int KCoreShell::GetSkillLiveTime(int skill) { return Player[1].npc().GetSkillLeftTime(skill); }

// Returns 1 only once an attack or a cast was started on the figure. 0 doesn't mean that nothing
// was sent: a skill that still cools down is requested from the server all the same. A `target`
// other than -1 counts only for a skill meant for enemies, which then goes through MainAttack().
int KCoreShell::UseSkill(int x, int y, int skill, int target) {
  KPlayer& player = Player[1];
  KNpc& npc = player.npc();
  const auto forget = [&] { npc.m_TargetNpc = player.m_nSelectedNpc = 0; };
  if (g_fp->isFollowing() || player.CheckTrading() || !npc.m_ProcessState || !npc.m_FreeForCommand) {
    forget();
    return 0;
  }
  const int index = npc.m_SkillList.FindSame(skill);
  const ISkill* const settings = g_SkillManager->GetSkill(skill, 1);
  const bool attacks = target != -1 && settings && settings->IsTargetEnemy();
  // Needs `settings`, so both calls come after a check for null. Unless the skill is cast on
  // oneself, it turns the captured x and y from view into world coordinates in place. The
  // SendSerCommand() at the end uses the converted values, so request() has to run before it.
  const auto request = [&] {
    if (settings->IsTargetSelf()) return SendClientCmdSkill(skill, -1, static_cast<int>(npc.m_ID));
    g_ScenePlace->ViewPortCoordToSpaceCoord(x, y, 0);
    SendClientCmdSkill(skill, x, y);
  };
  if (!attacks && npc.coolsDown(index)) {
    // The client's time only holds back the figure's motion; the server knows whether he can cast already.
    if (settings && !settings->IsAura()) request();
    return 0;
  }
  if (!npc.SetActiveSkill(index) || !settings || settings->IsAura()) return 0;
  if (attacks) {
    MainAttack(target);
    npc.SetActiveSkill(index);  // the search for an enemy takes that of the attack button
    return 1;
  }
  if (!own::fightsAutomatically(npc)) forget();
  request();
  if (settings->IsTargetSelf()) {
    npc.SendSerCommand(NPCCMD::Skill, skill, -1, npc.m_Index);
  } else {
    npc.SendSerCommand(NPCCMD::Skill, skill, x, y);
  }
  return 1;
}
