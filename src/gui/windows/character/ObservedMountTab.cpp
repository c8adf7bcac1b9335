// Showing another player, and the tab with that player's mount.
#include "gui/items/ItemCell.h"
#include "gui/items/ZELItemTooltipBuilder.h"
#include "gui/windows/character/CharacterParts.h"
#include "gui/windows/character/ZELGuiCharacterProperty.h"
#include "model/character/CharacterTexts.h"
#include "protocol/MapScreen.h"
#include "res/sprites/ZELPakManager.h"
#include "res/tables/ZELTableManager.h"

namespace {

struct MountSlotDef {
  uint16_t cell;
  const char* caption;
  Vec2 center;  // from the top left
};
// `m_mountParts` is filled in this order and read back by the same index, so both must stay in
// step. The five pieces of gear stand in a row, 39 apart, with the highest cell number on the
// left; the card stands above the rightmost one.
constexpr MountSlotDef kMountSlots[] = {
    {EquipCell::FirstHorseGear + 4, "Bàn đạp", {186.5f, 363.5f}},
    {EquipCell::FirstHorseGear + 3, "Giáp ngựa", {225.5f, 363.5f}},
    {EquipCell::FirstHorseGear + 2, "Yên ngựa", {264.5f, 363.5f}},
    {EquipCell::FirstHorseGear + 1, "Roi ngựa", {303.5f, 363.5f}},
    {EquipCell::FirstHorseGear, "Chân ngựa", {342.5f, 363.5f}},
    {EquipCell::HorseCard, "Thẻ Ngựa", {342.5f, 326}},
};

constexpr int kMountPictureGroup = 5;
constexpr Size kPictureRoom{260, 150}, kListSize{290, 62};  // letters reach below their row
constexpr float kLineHeight = 15;

// Fills left to right, then down. Five lines make 3 rows, or 47 in height, which is raised to the
// list's 62 and does not scroll; nine make 5 rows, or 77, and do. The list is emptied first, so an
// empty vector clears it.
void showInTwoColumns(ScrollView& list, const std::vector<std::string>& lines) {
  list.removeChildren();
  const size_t rows = (lines.size() + 1) / 2;
  const float height = std::max(static_cast<float>(rows) * kLineHeight + 2, kListSize.height);
  list.setInnerSize({kListSize.width, height});
  list.setTouchable(height > kListSize.height);
  for (size_t i = 0; i < lines.size(); ++i) {
    const size_t row = i / 2, column = i % 2;
    // Labels are anchored at the middle of their left edge, hence the half row: in a list 62 high,
    // the first row stands at 62 - 7.5 = 54.5.
    const Vec2 at{static_cast<float>(column) * kListSize.width / 2,
                  height - (static_cast<float>(row) + 0.5f) * kLineHeight};
    kit::addFittedLabel(list.inner(), lines[i], {.size = 15, .outline = 1}, at, kListSize.width / 2,
                        {0, 0.5f});
  }
}

}  // namespace

// Turns this window into a view of another player. The whole record is replaced, so mount data of
// an earlier player does not linger. Just the id bits of `mountWord` are kept.
void ZELGuiCharacterProperty::setObservedPlayer(const std::string& name, int charType,
                                                const std::vector<_Object>& items, int face,
                                                uint32_t mountWord) {
  m_observed = ObservedPlayer{name, charType, face, items, mountWord & t_MapUserSculpt::kMountIdMask};
  switchToTab(kEquipmentTab);
}

// Has no effect before setObservedPlayer, as there is no record to attach the data to. Null clears
// the mount data. If another tab is open, the data waits until the mount tab is shown.
void ZELGuiCharacterProperty::setObservedHorseData(const t_HorseData* horse) {
  if (!m_observed) return;
  m_observed->horse = horse ? std::optional(*horse) : std::nullopt;
  if (m_currentTab == kMountTab) updateObserveMountTab();
}

void ZELGuiCharacterProperty::buildObserveMountTab() {
  m_mountPage = addPage();
  m_mountPicture = m_mountPage->add(make<Node>(), fromTop(187, 230), 1);
  m_mountName = kit::addFittedLabel(*m_mountPage, "", {.size = 15, .color = {255, 230, 190}, .outline = 1},
                                    fromTop(241.5f, 130.5f), 272);
  m_mountBonuses = m_mountPage->add(ScrollView::create(kListSize), fromTop(69, 472), 5);
  m_mountBonuses->setName("mountBonuses");
  m_mountBonuses->setBar(false);
  for (const MountSlotDef& slot : kMountSlots) {
    const Vec2 at = fromTop(slot.center.x, slot.center.y);
    Label* caption = kit::addTextArea(*m_mountPage, slot.caption,
                                      {.size = 12, .color = {225, 215, 190}, .outline = 1}, at, {33, 29});
    Panel* cell = m_mountPage->add(Panel::create({33, 33}), at, 4);
    cell->setAnchor({0.5f, 0.5f});
    // Mount gear uses sub-slot 0, both here and when the cells are filled.
    cell->whenClicked([this, cell, equipCell = slot.cell] { onEquipSlotClicked(0, equipCell, *cell); });
    m_mountParts.emplace_back(cell, caption);
  }
}

// Redraws the tab from the observed record, which may lack mount data, a known mount or both; each
// part then falls back to being empty.
void ZELGuiCharacterProperty::updateObserveMountTab() {
  if (!m_observed) return;
  const t_HorseData* horse = m_observed->horse ? &*m_observed->horse : nullptr;
  // The id that came with the player wins. If it is 0, the one in the mount data is used, and
  // without that data it stays 0 and no picture is looked up.
  const uint32_t npcId = m_observed->mountNpcId == 0 && horse ? +horse->npcId : m_observed->mountNpcId;
  m_mountPicture->removeChildren();
  if (const _NpcBase* row = npcId != 0 ? ZELTableManager::getInstance()->getNpcBase(npcId) : nullptr) {
    const stResourceLocation location{"data/icons.gl", kMountPictureGroup, static_cast<int>(row->picture)};
    if (Sprite* picture = m_mountPicture->add(ZELPakManager::getInstance()->createSprite(location), {}))
      picture->setScale(shrinkToFit(picture->size(), kPictureRoom));
  }
  m_mountName->setText(observedMountName(npcId, horse));
  showInTwoColumns(*m_mountBonuses, horse ? observedMountLines(*horse) : std::vector<std::string>{});

  for (size_t i = 0; i < m_mountParts.size(); ++i) {
    const _Object* part = findEquipItem(0, kMountSlots[i].cell);
    const auto [cell, caption] = m_mountParts[i];
    ZELItemTooltipBuilder::fillItemSlot(cell, part, false, wornItemLookup(), true);
    // The caption names an empty cell and gives way to the item's icon.
    caption->setVisible(!part);
  }
}
