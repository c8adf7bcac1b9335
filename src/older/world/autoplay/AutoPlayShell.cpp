// The keys that attack and pick up.
#include "older/world/figures/KNpcAI.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/CoreShell.h"

int KCoreShell::MainAttack(int which) {
  NpcAI->mainSkillattack(Player[1].m_nNpcIndex, which);
  return 1;
}

int KCoreShell::clientPickItem() {
  NpcAI->mainPickItem(Player[1].m_nNpcIndex);
  return 1;
}
