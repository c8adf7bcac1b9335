/*
 * Turns requests about automatic play into changes of the local player's data and a message about
 * the switch; only switching on loads the two routes, the first from a file named by an id made
 * from the character's name.
 */
#include "older/world/autoplay/AutoPlayRequests.h"

#include "core/files/Paths.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcAI.h"
#include "older/world/messages/Senders.h"
#include "older/world/player/KPlayer.h"

void request::carryOut(const SpareBosses& wanted) { Player[1].m_AutoSpareGold = wanted.on; }

void request::carryOut(const SwitchAutoPlay& wanted) {
  NpcAI->m_AttackCount = 0;
  if (wanted.on) {
    const uint32_t character = g_FileName2Id(Player[1].npc().m_Name.c_str());
    Player[1].m_Route.Load(textf("vq50ai/%u_Pos.txt", character).c_str());
    Player[1].m_CartRoute.Load("\\update10\\settings\\mappos\\biao_pos.txt");
  }
  SendClientAutoPlay(wanted.on, wanted.value, wanted.value2);
}

// m_AutoFight must be set in either case; orPaused only makes __open_autoact irrelevant.
bool query::answer(const IsAutomatic& wanted) {
  return (wanted.orPaused || __open_autoact) && Player[1].npc().m_AutoFight != 0;
}
