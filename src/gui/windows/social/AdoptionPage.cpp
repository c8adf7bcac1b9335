// The list of pets that wait for adoption, on the friends tab.
#include "gui/windows/social/SocialParts.h"
#include "gui/windows/social/ZELGuiWorldConn.h"
#include "protocol/Send.h"
#include "res/tables/ZELTableManager.h"

using namespace social;

// Draws the pets already known without waiting for an answer; later messages change the list
// through the two handlers below.
void ZELGuiWorldConn::requestWaitingPets() {
  send(WaitingCartoonsRequest{});
  refreshAdoptList();
}
void ZELGuiWorldConn::sendAdoptCartoon(uint32_t id) { send(AdoptCartoonRequest{.value = id}); }
void ZELGuiWorldConn::sendReturnCartoon(uint32_t id) { send(ReturnCartoonRequest{.value = id}); }

void ZELGuiWorldConn::OnCartoonWaitingAdd(const stAddWaitingCartoonCmd& pet) {
  // A pet that is announced again overwrites its entry, so it cannot appear twice.
  WaitingPet& waiting = ties().m_waitingPets[+pet.id];
  waiting = {pet.id, pet.npcId, pet.name.text(), pet.owner.text(), pet.state, pet.termSeconds};
  refreshAdoptList();
}

void ZELGuiWorldConn::OnCartoonWaitingRemove(const stRemoveWaitingCartoonCmd& pet) {
  // Erasing an id that is not in the list changes nothing.
  ties().m_waitingPets.erase(+pet.id);
  refreshAdoptList();
}

void ZELGuiWorldConn::refreshAdoptList() {
  constexpr Color3B kAdoptedColor{120, 230, 120};
  // The pets are kept in ties() and not in the window, so messages that arrive while another page
  // is open still count, and only the drawing is skipped.
  const ZELGuiWorldConn* const window = showing(TabType::Friend);
  if (!window || window->m_friendSubTab != FriendSubTab::Adopt) return;
  std::vector<kit::TableRow> rows;
  for (const auto& [id, pet] : ties().m_waitingPets) {
    // A pet whose npcId is not in the table keeps its row, with an empty cell for its kind.
    const _NpcBase* const kind = ZELTableManager::getInstance()->getNpcBase(pet.npcId);
    rows.push_back({.cells = {pet.owner, kind ? kind->name.text() : "", adoptionTermText(pet.termSeconds)},
                    .color = pet.state == stAddWaitingCartoonCmd::kAdopted ? kAdoptedColor : kOnlineColor});
  }
  window->m_adoptList->setRows(std::move(rows));
}

// The handlers hold a copy of the id and call static functions, so they do not depend on the
// window.
void ZELGuiWorldConn::showAdoptMenu(uint32_t petId) {
  WorldConnPopupMenu::show("Bảo bối", {{"Nhận nuôi", [petId] { sendAdoptCartoon(petId); }},
                                       {"Trả lại", [petId] { sendReturnCartoon(petId); }}});
}
