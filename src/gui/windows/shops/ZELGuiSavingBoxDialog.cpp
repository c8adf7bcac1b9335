/*
 * Shows the player's storage chests one at a time and moves items between them and the bag. One
 * set of cells serves all the chests: m_chest says which one they stand for, and refreshBox fills
 * them again after a tab change or a change of items. Taking out and storing only send requests;
 * the cells follow when the item data changes. A chest the player doesn't own shows a notice in
 * place of the grid.
 */
#include "gui/windows/shops/ZELGuiSavingBoxDialog.h"

#include "gui/ZELGameGuiManager.h"
#include "gui/items/ItemPopup.h"
#include "gui/items/PlayerItems.h"
#include "gui/items/ZELItemTooltipBuilder.h"
#include "gui/kit/Widgets.h"
#include "gui/windows/bag/BagDocking.h"
#include "gui/windows/bag/ZELGuiItem.h"
#include "gui/windows/shops/Deals.h"
#include "model/items/ItemRequests.h"
#include "model/safety/ZELSafetyUser.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

constexpr Size kPanelSize{302, 339};
constexpr float kPanelScale = 1.2f;

}  // namespace

ZELGuiSavingBoxDialog* ZELGameGuiManager::AddSavingBoxDlg() {
  constexpr float kBagShift = 180;
  // A locked storage yields null. The unlock callback then calls this method again, which builds
  // the window at that time.
  if (ZELSafetyUser* const safety = ZELSafetyUser::getInstance(); safety->IsSavingBoxLocked()) {
    safety->RequestUnlock("rương", [] { getInstance()->AddSavingBoxDlg(); });
    return nullptr;
  }
  deal::closeBeside(deal::Storage);
  auto* const chest = openWindow<ZELGuiSavingBoxDialog>();
  chest->setVisible(true);
  chest->ResetContents();
  // The bag is given a position only if it isn't attached yet.
  if (ZELGuiItem* const items = AddItem(); !items->parent()) items->setPosition({kBagShift, 0});
  bag::showRightOf(chest->layout()->toWorld({kPanelSize.width, 0}).x);
  return chest;
}

bool ZELGuiSavingBoxDialog::init() {
  if (!ZELGuiDialog::init()) return false;
  setName("storage");
  Panel* const panel = Panel::create(kPanelSize);
  panel->setAnchor({0.5f, 0.5f});
  panel->setScale(kPanelScale);
  const Vec2 center = kit::screenCenter();
  // Keeps the left edge at least 8 from the screen's. Half the scaled width is 1.2 * 302 / 2 =
  // 181.2, so a center at 400 would give 160 and is raised to 189.2.
  panel->setPosition({std::max(center.x - 240, kPanelScale * kPanelSize.width / 2 + 8), center.y});
  setLayout(panel);
  kit::addBackground(*panel, "UI/trade/ruongdo.png");
  m_ownerName = kit::addFittedLabel(*panel, "", {.size = 15, .color = {255, 233, 170}}, {184, 285}, 170);
  Button* const closeButton = kit::addButton(
      *panel, {.picture = "UI/UIcommon/Close_1 .png", .name = "close"}, {285, 317}, [this] { close(); }, 20);
  closeButton->setScale(0.8f);
  closeButton->setPressZoom(0.1f);

  for (int chest = 0; chest < kChestCount; ++chest) {
    Button* const tab = panel->add(ZELGameGuiManager::createCommonButton(std::to_string(chest + 1)),
                                   {50 + 66.f * chest, 19}, 20);
    tab->setName("chest" + std::to_string(chest + 1));
    tab->setScale(0.5f);
    // The button is drawn at half size; doubling its title brings the digit back to normal size.
    if (tab->title()) tab->title()->setScale(2);
    tab->whenClicked([this, chest] { selectTab(chest); });
    m_tabs.push_back(tab);
  }
  m_gridLayer = panel->add(Panel::create(kPanelSize), {});
  m_lockedNotice = kit::addTextArea(*panel, "Rương chưa mở khoá\n(cần mua ở chủ tiền trang)",
                                    {.size = 15, .outline = 1}, {158, 152}, {266, 236});
  buildGrid();
  whenItemsChange(*this, [this] { refreshBox(); });
  // Comes last, because selecting a chest touches the name label, the tabs, the cells and the
  // notice.
  ResetContents();
  return true;
}

void ZELGuiSavingBoxDialog::buildGrid() {
  for (int index = 0; index < kChestGrid.cells(); ++index) {
    const int column = index % kChestGrid.columns, row = index / kChestGrid.columns;
    Panel* const cell =
        m_gridLayer->add(Panel::create({34, 34}), {44 + 38.f * column, kPanelSize.height - 89 - 39.2f * row});
    cell->setAnchor({0.5f, 0.5f});
    // The item is looked up at the time of the tap, with the chest shown then, so the handler
    // stays right after tab changes and moves. An empty cell does nothing.
    cell->whenClicked([this, index] {
      if (const _Object* item = findStoredItem(ownedItems(), m_chest, index)) showItemPopup(*item);
    });
    m_cells.push_back(cell);
  }
}

void ZELGuiSavingBoxDialog::onExit() {
  closeItemPopup();
  ZELGuiDialog::onExit();
}

void ZELGuiSavingBoxDialog::ResetContents() {
  if (const ZELMainPlayer* player = ZELGameScene::getMainPlayer()) m_ownerName->setText(player->m_name);
  selectTab(0);
}

void ZELGuiSavingBoxDialog::selectTab(int chest) {
  m_chest = chest;
  for (int index = 0; Button * tab : m_tabs) tab->setColor(index++ == chest ? kYellow : kWhite);
  refreshBox();
}

bool ZELGuiSavingBoxDialog::IsCurrentBoxLocked() const {
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  // Without a player every chest counts as locked. Chests open in order: with a count of 1, only
  // index 0 is available.
  return !player || m_chest >= player->GetSavingBoxNum();
}

void ZELGuiSavingBoxDialog::refreshBox() {
  const bool locked = IsCurrentBoxLocked();
  m_gridLayer->setVisible(!locked);
  m_lockedNotice->setVisible(locked);
  for (int index = 0; Panel * cell : m_cells) {
    // In a locked chest the cells are emptied too, so no items of the chest shown before remain in
    // the hidden grid.
    const _Object* const item = locked ? nullptr : findStoredItem(ownedItems(), m_chest, index++);
    ZELItemTooltipBuilder::fillItemSlot(cell, item, false, {}, true);
  }
}

void ZELGuiSavingBoxDialog::showItemPopup(const _Object& item) {
  m_itemCard =
      ::showItemPopup(item, {.buttons = {{"Lấy ra", [id = item.thisId] { moveToMainBag(id); }}, {"Đóng"}}});
  if (!m_itemCard) return;
  // The screen's origin in the card's own coordinates lets the dark fill start at the screen
  // corner although it is a child of the card. It lies behind the card's content and goes away
  // with it.
  const Vec2 corner = m_itemCard->toOwn({});
  kit::addFill(*m_itemCard, {0, 0, 0, 90},
               {corner.x, corner.y, kit::screenSize().width, kit::screenSize().height}, -2);
}

void ZELGuiSavingBoxDialog::closeItemPopup() {
  // The pointer is weak, so a card that was already destroyed by other means reads as null here.
  if (m_itemCard) m_itemCard->removeFromParent();
}

void ZELGuiSavingBoxDialog::StoreItemFromBag(uint32_t itemId) {
  if (IsCurrentBoxLocked()) return ZELGameGuiManager::showToast("Rương này chưa mở khoá!");
  if (!isConnected()) return;
  // Chests lie below one another in one storage grid, so the search starts at row m_chest * rows:
  // the third chest begins after twice the rows of one.
  const auto place = firstFreeLocation(itemsWithMoves(itemId), LocationType::Storage, 0, kChestGrid,
                                       m_chest * kChestGrid.rows);
  if (place) {
    // A free cell is preferred. Only a full chest tries to add the item to a stack, and just to
    // one in the chest shown, so the notice appears when both ways fail.
    sendMoveItem(itemId, *place);
  } else if (!joinStack(itemId, [this](const _Object& stack) { return isInChest(stack, m_chest); })) {
    ZELGameGuiManager::showToast("Rương đã đầy!");
  }
}
