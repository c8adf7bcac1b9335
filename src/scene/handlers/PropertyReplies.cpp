/*
 * Passes the server's replies on to whoever waits for them: state lists to entities, titles to an
 * open window and destinations to newly opened dialogs. ParsePropertyMessage is the entry and
 * needs a player's character before it dispatches through the table. State lists depend on what is
 * selected at that moment, so a late reply for a character no longer selected is dropped. The
 * foreign destinations are also kept in a global list, which holds the last reply only.
 */
#include "scene/handlers/PropertyReplies.h"

#include "gui/ZELGameGuiManager.h"
#include "gui/popups/ZELGuiSelectDialog.h"
#include "gui/windows/character/ZELGuiChenghaoDlg.h"
#include "gui/windows/country/ZELGuiKingSelectDialog.h"
#include "protocol/Handlers.h"
#include "protocol/Properties.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"
#include "scene/entities/ZELNpc.h"
#include "scene/handlers/CraftingMessages.h"
#include "scene/handlers/OpenWindow.h"

std::vector<std::string> ZELGuiKingSelectDialog_m_vForeigner;

namespace {

// The lists of others count only while somebody else is selected.
void onStateList(const ReturnedStateList& list, const Message& message) {
  const ZELGameScene& scene = *ZELGameScene::getInstance();
  ZELEntity* const target = scene.getSelectedTarget();
  // Selecting oneself doesn't count as a selection here, nor does having no target.
  const bool otherIsSelected = target && target != scene.m_mainPlayer;
  if (list.type == MapEntityType::Npc && otherIsSelected) {
    // The NPC is found by the id in the list. It needn't be the selected target, as long as
    // somebody else is selected.
    if (ZELNpc* const npc = scene.FindNpcByID(list.tempId)) npc->applyReturnedStateList(message);
  } else if (list.type == MapEntityType::Character) {
    // Ids are looked up per kind, so an equal id alone isn't enough: the target must be a
    // character as well.
    if (otherIsSelected && target->m_isCharacter && target->m_tempId == list.tempId) {
      target->applyReturnedStateList(message);
    } else if (scene.isMainPlayer(list.tempId)) {
      // The player's own list is taken whatever is selected, and goes through the command path
      // instead of being applied here.
      scene.m_mainPlayer->PushCommand(message);
    }
  }
}

void onTitleList(const stResponsePropertyUserCmdChenghao& list) {
  if (auto* titles = openWindow<ZELGuiChenghaoDlg>()) titles->setChenghaoData(&list);
}

const Handler kHandlers[] = {
    on<ReturnedStateList>(onStateList),
    on<stResponsePropertyUserCmdChenghao>(onTitleList),
    on<stScrollMapPropertyUserCmd>(ParsestScrollMapPropertyUserCmd),
    on<stScroll2MapPropertyUserCmd>(ParsestScroll2MapPropertyUserCmd),
    on<stFoundItemPropertyUserCmd>(onGuessingWheel),
    on<stResponsePropertyUserCmd>(onMakeResult),
};

}  // namespace

void ParsestScrollMapPropertyUserCmd(const stScrollMapPropertyUserCmd& list, const Message& message) {
  // An empty list opens no dialog and says nothing, unlike the second kind of scroll below.
  if (list.count == 0) return;
  ZELGuiSelectDialog* const dialog = ZELGameGuiManager::getInstance()->AddSelectDlg(true);
  if (!dialog) return;
  // A count of -1 becomes 0, so the loop doesn't run and the dialog stays without entries.
  const int32_t count = std::max(static_cast<int32_t>(list.count), 0);  // it is signed on the wire
  for (const ScrollMapName& name : message.list<ScrollMapName>(sizeof list, count))
    dialog->AddListItem(name.text(), list.scrollId);
}

void ParsestScroll2MapPropertyUserCmd(const stScroll2MapPropertyUserCmd& list, const Message& message) {
  if (list.count == 0) {
    ZELGameGuiManager::tellPlayer(
        "Danh sách máy chủ trả về rỗng, có thể do vị trí hiện tại không thể dịch chuyển");
    return;
  }
  ZELGuiKingSelectDialog* const dialog = ZELGameGuiManager::getInstance()->AddKingSelectDlg(true);
  dialog->scrollId = list.scrollId;
  // The old names go before the new ones are added, so destinations of an earlier scroll don't
  // linger.
  ZELGuiKingSelectDialog_m_vForeigner.clear();
  for (const ScrollMapName& name : message.list<ScrollMapName>(sizeof list, list.count)) {
    // A comma marks a foreign destination: "A,B" goes to the foreign list and the global, while
    // "A" becomes an ordinary entry.
    if (name.view().find(',') != std::string_view::npos) {
      ZELGuiKingSelectDialog_m_vForeigner.push_back(name.text());
      dialog->AddForeigner(name.text());
    } else {
      dialog->AddListItem(name.text(), list.scrollId);
    }
  }
}

bool ParsePropertyMessage(const Message& message) {
  // Without a character nothing is dispatched and the result is false. The handlers rely on this,
  // as onStateList uses m_mainPlayer without a check of its own after isMainPlayer.
  return ZELGameScene::getMainPlayer() && dispatch(kHandlers, message);
}
