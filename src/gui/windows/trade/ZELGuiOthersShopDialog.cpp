/*
 * Shows another player's stall and lets the user buy from it. m_goods holds the goods at row *
 * kColumns + column, the same index as a cell's tag, and refreshTable() carries them to the grid,
 * so it must follow each change. OpenFor() empties the stall for a new owner and AddItem() fills
 * it. A purchase goes from showItemPopup() through askBuyItem() and buyIfUnchanged() to the
 * request.
 */
#include "gui/windows/trade/ZELGuiOthersShopDialog.h"

#include <cstring>

#include "gui/ZELGameGuiManager.h"
#include "gui/popups/ZELGuiMessageBox.h"
#include "model/items/ItemUtil.h"
#include "model/text/Money.h"
#include "protocol/Send.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

constexpr int64_t kLoadingMs = 3000;
constexpr unsigned kColumns = trade::kStallGrid.columns, kRows = trade::kStallGrid.rows;

}  // namespace

ZELGuiOthersShopDialog* ZELGameGuiManager::AddOthersShop(bool show) {
  auto* const stall = openWindow<ZELGuiOthersShopDialog>();
  stall->setVisible(show);
  if (show) raise(stall);
  return stall;
}

bool ZELGuiOthersShopDialog::init(const std::string& layoutFile) {
  if (!ZELGuiDialog::init(layoutFile)) return false;
  setName("othersStall");
  m_openedMs = app().clock.steadyMs();
  m_view = trade::addStallPanel(*this, "Đóng", 40, [this] { onCloseClicked(); });
  setLayout(m_view.panel);
  m_view.action->whenClicked([this] { onCloseClicked(); });
  m_view.grid->whenCellClicked([this](ItemCell& cell) { onSlotClicked(cell.tag()); });
  return true;
}

void ZELGuiOthersShopDialog::OpenFor(uint32_t ownerId, const char* ownerName) {
  RemoveAllItem();
  m_ownerId = ownerId;
  m_loaded = false;
  m_openedMs = app().clock.steadyMs();
  SetOwner(ownerName);
}

void ZELGuiOthersShopDialog::SetOwner(const char* name) {
  m_view.title->setText(std::string("Gian hàng của ") + (name ? name : ""));
}

bool ZELGuiOthersShopDialog::bCanClose() const {
  // Holds the window open while goods load, but no longer than the limit: opened at 10000 and not
  // loaded, it may close from 13001 on.
  return m_loaded || app().clock.steadyMs() - m_openedMs > kLoadingMs;
}

void ZELGuiOthersShopDialog::onCloseClicked() {
  if (!bCanClose()) return ZELGameGuiManager::showToast("Đang tải hàng trong sạp, chờ một chút...");
  close();
}

void ZELGuiOthersShopDialog::close() {
  RemoveAllItem();
  // With the owner at 0, a purchase question that is still open fails the owner test in
  // buyIfUnchanged().
  m_ownerId = 0;
  setVisible(false);
}

bool ZELGuiOthersShopDialog::AddItem(const _Object& item, unsigned column, unsigned row, uint32_t price) {
  // The two are checked apart, since a column of kColumns in row 0 would otherwise land in the
  // first cell of row 1. Goods already in the cell are replaced.
  if (column >= kColumns || row >= kRows) return false;
  StallItem& goods = m_goods[row * kColumns + column].emplace(
      StallItem{item, price, static_cast<uint8_t>(column), static_cast<uint8_t>(row)});
  goods.item.location = {LocationType::OtherStall, 0, goods.column, goods.row};
  refreshTable();
  return true;
}

void ZELGuiOthersShopDialog::RemoveItem(unsigned column, unsigned row) {
  if (column >= kColumns || row >= kRows) return;
  m_goods[row * kColumns + column].reset();
  refreshTable();
}

void ZELGuiOthersShopDialog::RemoveItemByID(uint32_t itemId) {
  for (auto& goods : m_goods)
    if (goods && goods->item.thisId == itemId) goods.reset();
  refreshTable();
}

void ZELGuiOthersShopDialog::RemoveAllItem() {
  m_goods.fill(std::nullopt);
  trade::closeIfOpen(m_itemPopup);
  refreshTable();
}

void ZELGuiOthersShopDialog::ParseAddObjectCmd(const stAddObjectSellUserCmd* message) {
  if (message) ParseAddObjectListCmd({&message->goods, 1});
}

void ZELGuiOthersShopDialog::ParseAddObjectListCmd(std::span<const StallItem> goods) {
  // Goods that arrive while there is no stall window are dropped.
  if (auto* const stall = ZELGameGuiManager::getInstance()->window<ZELGuiOthersShopDialog>())
    for (const StallItem& entry : goods) stall->AddItem(entry.item, entry.column, entry.row, entry.price);
}

void ZELGuiOthersShopDialog::refreshTable() {
  for (ItemCell* cell : m_view.grid->cells()) {
    const auto& goods = m_goods[cell->tag()];
    cell->setItem(goods ? &goods->item : nullptr);
  }
}

void ZELGuiOthersShopDialog::showItemPopup(const ItemCell& cell) {
  const auto& goods = m_goods[cell.tag()];
  if (!goods) return;
  // Holds the cell index instead of the goods, so askBuyItem() looks at what the cell contains
  // when the button is pressed. The weak pointer covers a window that has gone by then.
  const auto ask = [self = WeakPtr<ZELGuiOthersShopDialog>(this), index = cell.tag()] {
    if (self) self->askBuyItem(index);
  };
  m_itemPopup = trade::showCellPopup(cell, "__othersshop_tip__", {{"Mua", ask}}, +goods->price);
}

void ZELGuiOthersShopDialog::askBuyItem(int cell) {
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  if (!m_goods[cell] || !player) return;
  const StallItem& goods = *m_goods[cell];
  if (player->m_mainUserData.silver < goods.price)
    return ZELGameGuiManager::tellPlayer("Xin lỗi, bạn không đủ tiền");
  const std::string question = "Mua " + plainItemName(goods.item) + "(" +
                               std::to_string(shownCount(goods.item)) + ") cần " +
                               formatMoneyString(goods.price) + ", xác nhận mua chứ?";
  // goods is captured as a copy, which records what the player agreed to even if the cell changes
  // meanwhile.
  askToConfirm(question, [self = WeakPtr<ZELGuiOthersShopDialog>(this), ownerId = m_ownerId, goods] {
    if (self) self->buyIfUnchanged(ownerId, goods);
  });
}

// The request names no price, so it may only go out while the stall still shows what the question named.
void ZELGuiOthersShopDialog::buyIfUnchanged(uint32_t ownerId, const StallItem& asked) {
  const auto& shown = m_goods[asked.row * kColumns + asked.column];
  // The byte comparison covers price and item alike: a price raised from 100 to 120 makes it fail.
  // It also compares any padding, so StallItem must stay plain data that copies byte for byte.
  if (ownerId != m_ownerId || !shown || std::memcmp(&*shown, &asked, sizeof asked) != 0)
    return ZELGameGuiManager::showToast("Hàng trong sạp đã thay đổi, hãy chọn lại!");
  RequestBuyItem(asked.item.thisId);
}

void ZELGuiOthersShopDialog::RequestBuyItem(uint32_t itemId) {
  send(StallBuyRequest{.ownerId = m_ownerId, .itemId = itemId});
  // Taken off at once, without waiting for a reply, so a second confirmation for the same goods
  // finds the cell empty.
  RemoveItemByID(itemId);
}
