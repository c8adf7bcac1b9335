// Messages of the trade topic.
#include "gui/ZELGameGuiManager.h"
#include "gui/windows/npc/ZELGuiNpcDialog.h"
#include "protocol/Handlers.h"
#include "protocol/NpcDialog.h"
#include "scene/handlers/Handlers.h"

namespace {

void showNpcScript(const NpcScript& script, const Message& message) {
  ZELGameGuiManager* manager = ZELGameGuiManager::getInstance();
  const bool forPortableShop = manager->IsPortableShopPending();
  manager->setPortableShopPending(false);
  ZELGuiNpcDialog* dialog = script.show ? manager->AddNpcDialog() : nullptr;
  if (!dialog) return;
  dialog->SetNpcScript(message.text(sizeof script));
  dialog->SetTalkingNpc(script.npcId);
  if (forPortableShop) manager->OpenPortableShopFrom(dialog);
}

const Handler kHandlers[] = {
    on<NpcScript>(showNpcScript),
    // TODO(trade): the rows for trade, stalls and the number of storage chests
};

}  // namespace

bool ParseTradeMessage(const Message& message) {
  dispatch(kHandlers, message);
  return true;  // no other parser is to get a message of this topic
}
