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

}  // namespace

void ZELGuiNpcMake::loadTargets() {
  m_target = {};
  setMaterialRows({});
  if (m_filterButton) m_filterButton->setVisible(false);
  refreshTargetList();
  updateCurrentFamilyInfo();
}

void ZELGuiNpcMake::refreshTargetList() {
  std::vector<GroupedEntry> entries;
  for (const auto& [id, item] : ownedItems())
    if (std::optional<GroupedEntry> entry = entryForTarget(item)) entries.push_back(std::move(*entry));
  m_list.renderGroupedPropList(std::move(entries));
}

// Nothing if this mode can't change the item.
std::optional<GroupedEntry> ZELGuiNpcMake::entryForTarget(const _Object& item) {
  const uint32_t id = item.thisId;
  const _ObjectBase* const row = GetObjectBase(item.baseId);
  if (!row || item.location.type != LocationType::Bag || std::ranges::count(m_formulaIds, +item.baseId) == 0)
    return {};
  GroupedEntry entry{.label = textf("%s +%d", row->name.text().c_str(), item.upgradeLevel),
                     .makeKey = makeKeyOf(*row),
                     .highlighted = id == m_target.thisId,
                     .color = kPlainColor,
                     .onClick = [this, id] { selectModifyTarget(id); },
                     .key = id};
  if (isHoleMakeState(m_makeType)) {
    const int sockets = countSockets(item).total();
    if (sockets >= _Object::kGems) return {};
    entry.label += textf(" (lỗ %d/6)", sockets);
  } else {
    if (!item.locked && item.starGrade == 0) return {};
    if (hasEnoughModifyMaterial(m_makeType, item, ownedItems())) entry.color = kReadyColor;
    entry.onView = [id] { showOwnedItemTooltip(id); };
  }
  return entry;
}

void ZELGuiNpcMake::selectModifyTarget(uint32_t thisId) {
  if (m_making) return;
  const _Object* const item = findItem(ownedItems(), thisId);
  m_target =
      item ? describeTarget(m_makeType, *item, GetObjectBase(item->baseId)) : ModifyTarget{.thisId = thisId};
  if (item && isHoleMakeState(m_makeType)) showTooltipPopup(*item);  // these rows have no "Xem" button
  refreshTargetList();
  refreshMaterialListModify();
  updateCurrentFamilyInfo();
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

void ZELGuiNpcMake::onModifyMaterialLess(size_t index) {
  if (m_making || index >= m_materials.size()) return;
  m_materials[index].chosen = 0;
  refreshModifyMaterialButtons();
  updateCurrentFamilyInfo();
}

void ZELGuiNpcMake::updateCurrentFamilyInfo() {
  clearInfo();
  if (m_target.thisId == 0) return showCost(0);
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  if (!player) return;
  const uint32_t price = modifyPriceFor(m_makeType, m_target);
  m_moneyEnough = player->m_mainUserData.silver >= price;
  showCost(price);
  setMakeEnabled(isModifyChoiceComplete(m_makeType, m_target, m_materials));
}

void ZELGuiNpcMake::sendTargetCmd() {
  const std::vector<MaterialEntry> chosen = chosenMaterials(m_materials);
  setMaterialRows({});
  setMakeEnabled(false);
  if (m_target.thisId == 0 || chosen.empty()) return;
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
  if (isModifyGroupState(m_makeType)) {
    send(Request{.kind = modifyCmdTypeFor(m_makeType), .targetId = m_target.thisId, .stone = stone});
  } else {
    send(Request{.kind = kRemakeKind, .targetId = m_target.thisId, .stone = stone},
         isEquipMakeState(m_makeType) ? Request::kEquipMakeId : Request::kEquipZsMakeId);
  }
}

void ZELGuiNpcMake::sendMakelvCmd(const std::vector<MaterialEntry>& materials) const {
  const stMakeLevelPropertyUserCmd request{.targetId = m_target.thisId,
                                           .count = static_cast<uint32_t>(materials.size())};
  send(MessageBuilder(request).addAll(materials));
}

void ZELGuiNpcMake::sendHoleMakeCmd(const MaterialEntry& stone) const {
  send(stHoleMakePropertyUserCmd{.targetId = m_target.thisId, .stone = stone});
}
