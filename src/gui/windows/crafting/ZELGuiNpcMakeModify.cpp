// The crafting window when it changes an owned item: modify, raise the level, open a socket.
#include <algorithm>

#include "gui/items/PlayerItems.h"
#include "gui/windows/crafting/ZELGuiNpcMake.h"
#include "model/crafting/CraftGroups.h"
#include "model/items/ItemUtil.h"
#include "protocol/Send.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

constexpr Color3B kReadyColor{120, 255, 120}, kPlainColor{220, 220, 220};
constexpr uint8_t kRemakeKind = 1;

// The item's type must have a table row, as all in a formula list do.
GroupedEntry entryFor(const _Object& item, const ModifyTarget& chosen) {
  // The table row is dereferenced without a check, so an item may be passed in only if its base id
  // has one. The label joins the row's name and the level, for example "Sword +7".
  const _ObjectBase& row = *GetObjectBase(item.baseId);
  return {.label = textf("%s +%d", row.name.text().c_str(), item.upgradeLevel),
          .makeKey = makeKeyOf(row),
          .highlighted = item.thisId == chosen.thisId,
          .color = kPlainColor,
          .key = item.thisId};
}

}  // namespace

// Starts over with nothing selected. The target and the material rows are emptied before the
// redraws because both read them: no entry comes out highlighted, and the info part ends at a cost
// of 0.
void ZELGuiNpcMake::loadTargets() {
  m_target = {};
  setMaterialRows({});
  if (m_filterButton) m_filterButton->setVisible(false);
  refreshTargetList();
  updateCurrentFamilyInfo();
}

// The pointers lead into the collection of owned items, so they are for immediate use only. The
// click handlers built from them keep thisId and look the item up again.
std::vector<const _Object*> ZELGuiNpcMake::listedBagItems() const {
  std::vector<const _Object*> items;
  for (const auto& [id, item] : ownedItems())
    if (item.location.type == LocationType::Bag && std::ranges::count(m_formulaIds, +item.baseId) > 0)
      items.push_back(&item);
  return items;
}

void ZELGuiNpcMake::refreshPropListModify() {
  std::vector<GroupedEntry> entries;
  for (const _Object* item : listedBagItems()) {
    // An item is left out only if it is unlocked and also has star grade 0. Unlocked with grade 2
    // stays in the list, and so does locked with grade 0.
    if (!item->locked && item->starGrade == 0) continue;
    GroupedEntry& entry = entries.emplace_back(entryFor(*item, m_target));
    // Green only hints that the owned materials suffice. An entry without enough of them can still
    // be selected.
    if (hasEnoughModifyMaterial(m_makeType, *item, ownedItems())) entry.color = kReadyColor;
    entry.onClick = [this, id = item->thisId] { selectModifyTarget(id); };
    entry.onView = [this, id = item->thisId] { showOwnedItemTooltip(id); };
  }
  m_list.renderGroupedPropList(std::move(entries), "Hãy tháo trang bị đã khóa vào hành trang chính.");
}

void ZELGuiNpcMake::refreshPropListHoleMake() {
  std::vector<GroupedEntry> entries;
  for (const _Object* item : listedBagItems()) {
    const int sockets = countSockets(*item).total();
    // An item that already has kGems sockets has no room for another one, so it isn't offered. One
    // with 2 sockets gets " (lỗ 2/6)" after its name.
    if (sockets >= _Object::kGems) continue;
    GroupedEntry& entry = entries.emplace_back(entryFor(*item, m_target));
    entry.label += textf(" (lỗ %d/6)", sockets);
    entry.onClick = [this, id = item->thisId] { selectHoleMakeTarget(id); };
  }
  m_list.renderGroupedPropList(std::move(entries), "Hãy tháo trang bị vào hành trang chính.");
}

void ZELGuiNpcMake::refreshTargetList() {
  if (isHoleMakeState(m_makeType)) {
    refreshPropListHoleMake();
  } else {
    refreshPropListModify();
  }
}

// The order matters: the list takes its highlight from m_target, the stones are listed for
// m_target, and the info at the end reads both the target and the stones. While a make is running
// the selection stays as it is.
void ZELGuiNpcMake::selectModifyTarget(uint32_t thisId) {
  if (m_making) return;
  const _Object* const item = findItem(ownedItems(), thisId);
  // If the item is no longer owned, the target keeps just its id and the other fields have their
  // defaults. It still counts as a selection, since only id 0 means none.
  m_target =
      item ? describeTarget(m_makeType, *item, GetObjectBase(item->baseId)) : ModifyTarget{.thisId = thisId};
  refreshTargetList();
  refreshMaterialListModify();
  updateCurrentFamilyInfo();
}

// These rows have no "Xem" button, so choosing one also shows its tooltip.
void ZELGuiNpcMake::selectHoleMakeTarget(uint32_t thisId) {
  // selectModifyTarget has the same check, but without this one the tooltip would still open while
  // a make is running.
  if (m_making) return;
  selectModifyTarget(thisId);
  showOwnedItemTooltip(thisId);
}

void ZELGuiNpcMake::refreshMaterialListModify() {
  setMaterialRows(listStones(m_makeType, m_target, ownedItems()));
  refreshModifyMaterialButtons();
}

void ZELGuiNpcMake::refreshModifyMaterialButtons() {
  m_materialList.show(m_materials, canChooseStone, [](const MaterialRow& row) { return row.chosen > 0; });
}

void ZELGuiNpcMake::onModifyMaterialAdd(size_t index) {
  if (m_making) return;
  chooseStone(m_makeType, m_materials, index);
  refreshModifyMaterialButtons();
  updateCurrentFamilyInfo();
}

// Takes back the whole choice of this row and not a single piece: 3 chosen stones become 0. An
// index beyond the rows is ignored.
void ZELGuiNpcMake::onModifyMaterialLess(size_t index) {
  if (m_making || index >= m_materials.size()) return;
  m_materials[index].chosen = 0;
  refreshModifyMaterialButtons();
  updateCurrentFamilyInfo();
}

// Must run after each change of target or stones, since it sets the price and the flags
// m_moneyEnough and m_makeEnabled. Without a player the info stays cleared.
void ZELGuiNpcMake::updateCurrentFamilyInfo() {
  clearInfo();
  if (m_target.thisId == 0) return showCost(0);
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  if (!player) return;
  const uint32_t price = modifyPriceFor(m_makeType, m_target);
  m_moneyEnough = player->m_mainUserData.silver >= price;
  showCost(price);
  // This flag covers the choice of stones alone. Whether the silver suffices is kept apart in
  // m_moneyEnough, where a price equal to the owned silver is still enough.
  m_makeEnabled = isModifyChoiceComplete(m_makeType, m_target, m_materials);
}

void ZELGuiNpcMake::sendTargetCmd() {
  // The chosen stones are copied out first because the next line empties the rows they come from.
  // Rows and button are reset even if nothing is sent in the end.
  const std::vector<MaterialEntry> chosen = chosenMaterials(m_materials);
  setMaterialRows({});
  m_makeEnabled = false;
  // The branches below call front(), which needs at least one entry.
  if (m_target.thisId == 0 || chosen.empty()) return;
  // Raising the level sends all chosen materials. The other two requests have room for one stone,
  // so only the first chosen entry goes out.
  if (isMakelvState(m_makeType)) {
    sendMakelvCmd(chosen);
  } else if (isHoleMakeState(m_makeType)) {
    sendHoleMakeCmd(chosen.front());
  } else {
    sendModifyCmd(chosen.front());
  }
}

void ZELGuiNpcMake::sendModifyCmd(const MaterialEntry& stone) const {
  using Request = stModifyObjectPropertyUserCmd;
  // One message body serves several actions. The group states differ by the kind field, while the
  // remaining states share kRemakeKind and are told apart by the message id passed to send.
  if (isModifyGroupState(m_makeType)) {
    send(Request{.kind = modifyCmdTypeFor(m_makeType), .targetId = m_target.thisId, .stone = stone});
  } else {
    send(Request{.kind = kRemakeKind, .targetId = m_target.thisId, .stone = stone},
         isEquipMakeState(m_makeType) ? Request::kEquipMakeId : Request::kEquipZsMakeId);
  }
}

void ZELGuiNpcMake::sendMakelvCmd(const std::vector<MaterialEntry>& materials) const {
  // The count has to match the entries appended behind the fixed part: three materials give count
  // 3 followed by three records.
  const stMakeLevelPropertyUserCmd request{.targetId = m_target.thisId,
                                           .count = static_cast<uint32_t>(materials.size())};
  send(MessageBuilder(request).addAll(materials));
}

void ZELGuiNpcMake::sendHoleMakeCmd(const MaterialEntry& stone) const {
  send(stHoleMakePropertyUserCmd{.targetId = m_target.thisId, .stone = stone});
}
