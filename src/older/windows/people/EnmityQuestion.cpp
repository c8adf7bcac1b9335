/*
 * Puts a question before the declaration of an enmity, and sends the request unasked when the
 * player cannot declare one now.
 */
#include "older/windows/people/EnmityQuestion.h"

#include "core/text/Translate.h"
#include "older/windows/chat/AskPlayer.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/PlayerRequests.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"

void askToHunt(int npc) {
  const bool isRefused = !Player[1].npc().m_FightMode || Player[1].m_cPK.m_nEnmityState != 0;
  if (isRefused) {
    ask(request::DeclareEnmity{npc});  // which says why
    return;
  }
  const std::string name = translate(Npc[npc].m_Name.c_str());
  // The answer may come when the slot already holds another figure, so the id is kept and looked
  // up again.
  askPlayer(textf("Truy sát %s?", name.c_str()), "Truy sát", [id = Npc[npc].m_ID, name] {
    const int slot = NpcSet->SearchID(id);
    if (!slot) return tellPlayer(name + " không còn ở gần đây.");
    ask(request::DeclareEnmity{slot});
  });
}
