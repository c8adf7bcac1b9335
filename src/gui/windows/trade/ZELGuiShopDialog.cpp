/*
 * Runs the player's own street stall from pricing an item to clearing the stall, and opens the
 * stalls of other players. An item from the bag passes the refusal checks and the price prompt,
 * then waits in m_entries. The action button merely asks the server for a stall; selling starts in
 * OnMainRoleShopOpen, which sends the goods and then a second request to open. While m_selling is
 * true, AddItem and RemoveItem refuse to change the goods. Goods, prices and advert outlive the
 * window in KeptForNextEntry, which the destructor fills and restoreGoods empties.
 */
#include "gui/windows/trade/ZELGuiShopDialog.h"

#include <limits>
#include <utility>

#include "core/Singleton.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/items/PlayerItems.h"
#include "gui/kit/DoubleClick.h"
#include "gui/popups/ZELGuiMessageBox.h"
#include "gui/windows/bag/BagDocking.h"
#include "gui/windows/shops/Deals.h"
#include "gui/windows/trade/ZELGuiOthersShopDialog.h"
#include "model/States.h"
#include "model/items/ItemUtil.h"
#include "protocol/Chat.h"
#include "protocol/Send.h"
#include "protocol/Trade.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

constexpr float kAdvertSeconds = 30;

// Empty if the item may be sold.
std::string refusalOf(const _Object& item) {
  // The first reason found is the one the player reads, so a locked quest item is refused for its
  // lock.
  if (item.locked) return "Vật phẩm đã khóa không thể bán!";
  const uint32_t kind = kindOfItem(item.baseId);
  if (kind == ItemKind::Silver) return "Bạc không thể bày bán!";
  if (kind == ItemKind::Quest) return "Vật phẩm nhiệm vụ không thể bán!";
  if (item.location.type != LocationType::Bag) return "Chỉ vật phẩm trong túi chính mới có thể bày bán!";
  std::string message;
  return ZELGameGuiManager::canSellItem(item, GetObjectBase(item.baseId), message) ? "" : message;
}

// Does nothing without a main player, so finishSell can run even when the scene has none.
void showStallOnPlayer(bool on) {
  if (ZELMainPlayer* const player = ZELGameScene::getMainPlayer()) player->applyStateChange(State::Stall, on);
}

}  // namespace

ZELGuiShopDialog* ZELGameGuiManager::AddShop(bool show) {
  deal::closeBeside(deal::OwnStall);
  auto* const stall = openWindow<ZELGuiShopDialog>();
  stall->setVisible(show);
  if (show) raise(stall);
  // The bag is placed by the stall's layout, so the stall window must be open by now. This also
  // happens when show is false.
  bag::showRightOf(trade::rightEdgeOf(*stall->layout()));
  return stall;
}

bool ZELGuiShopDialog::OnOpenShop(uint32_t ownerId) {
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  if (!player) return false;
  ZELGameGuiManager* const manager = ZELGameGuiManager::getInstance();
  if (ownerId == player->m_tempId) {
    manager->AddShop(true);
    return true;
  }

  auto* stall = manager->window<ZELGuiOthersShopDialog>();
  // A visible stall that may not close yet also blocks the opening of another one.
  if (stall && stall->isVisible() && !stall->bCanClose()) return false;
  stall = manager->AddOthersShop(true);
  const ZELEntity* const owner = ZELGameScene::getInstance()->FindCharacterByID(ownerId);
  if (!stall || !owner) return false;
  // The owner is set before the request leaves, so the goods that come back find a window that
  // already belongs to him.
  stall->OpenFor(ownerId, owner->m_name.c_str());
  send(ViewStallRequest{.value = ownerId});
  return true;
}

bool ZELGuiShopDialog::init(const std::string& layoutFile) {
  if (!ZELGuiDialog::init(layoutFile)) return false;
  setName("stall");
  m_view = trade::addStallPanel(*this, "Bày bán", 34, [this] { onCloseClicked(); });
  setLayout(m_view.panel);
  m_view.action->setName("stallAction");
  // Without the wrapper a double click would run onOkClicked twice and could send two requests to
  // open.
  m_view.action->whenClicked(kit::oncePerDoubleClick([this] { onOkClicked(); }));
  m_view.grid->whenCellClicked([this](ItemCell& cell) { onSlotClicked(cell.tag()); });
  whenItemsChange(*this, [this] { refreshTable(); });
  tasks().every(kAdvertSeconds, "advert", [this](float) { tickShopAdv(); });
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  // Must come before restoreGoods: its refreshTable prunes by m_selling, and goods of a stall that
  // is still open may only be dropped if they are gone from the player's items.
  setSelling(player && player->m_shopOpen);  // a server may keep the stall open while the player reconnects
  restoreGoods();
  return true;
}

ZELGuiShopDialog::~ZELGuiShopDialog() {
  // wasSelling is kept for tellIfLost, the rest for the next window's restoreGoods.
  auto& kept = singleton<KeptForNextEntry>();
  kept.wasSelling = m_selling;
  kept.stallGoods = std::move(m_entries);
  kept.stallPrices = std::move(m_rememberedPrices);
  kept.stallAdvert = std::move(m_advert);
}

// After a reconnect.
void ZELGuiShopDialog::restoreGoods() {
  // Each exchange leaves the store empty, so the same goods aren't restored twice. wasSelling
  // stays there until tellIfLost reads it.
  auto& kept = singleton<KeptForNextEntry>();
  m_rememberedPrices = std::exchange(kept.stallPrices, {});
  m_advert = std::exchange(kept.stallAdvert, {});
  m_entries = std::exchange(kept.stallGoods, {});
  refreshTable();
}

void ZELGuiShopDialog::tellIfLost() {
  // The flag is cleared even if no message follows, so one lost stall is reported at most once.
  const bool wasSelling = std::exchange(singleton<KeptForNextEntry>().wasSelling, false);
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  if (wasSelling && player && !player->m_shopOpen)
    ZELGameGuiManager::tellPlayer("Sạp hàng đã đóng vì mất kết nối. Hãy bày bán lại.");
}

void ZELGuiShopDialog::close() {
  finishSell();
  setVisible(false);
}

// ---- The goods

bool ZELGuiShopDialog::mayChangeGoods() const {
  // Tells the player as well as answering, so call it only when he has really tried to change
  // something.
  if (m_selling) ZELGameGuiManager::tellPlayer("Đang bày bán, hãy dọn sạp trước khi thay đổi vật phẩm!");
  return !m_selling;
}

void ZELGuiShopDialog::RequestAddFromBag(const _Object& item) {
  if (!mayChangeGoods()) return;
  if (const std::string refusal = refusalOf(item); !refusal.empty())
    return ZELGameGuiManager::tellPlayer(refusal);
  if (bItemCanput(item)) openPriceInput(item);
}

bool ZELGuiShopDialog::bItemCanput(const _Object& item) const {
  const char* refusal = nullptr;
  if (IsItemIn(item.thisId)) {
    refusal = "Vật phẩm này đã được thêm vào rồi!";
  } else if (std::ssize(m_entries) >= trade::kStallGrid.cells()) {
    refusal = "Không còn chỗ trống!";
  }
  if (refusal) ZELGameGuiManager::tellPlayer(refusal);
  return !refusal;
}

// The item is copied into the callback, since the one in the bag may change or vanish before the
// player answers. If the window is gone by then, the prompt simply closes.
void ZELGuiShopDialog::openPriceInput(const _Object& item) {
  const auto remembered = m_rememberedPrices.find(+item.thisId);
  kit::PopupStyle style = trade::promptStyle("__shop_price_input__");
  style.title.size = 16;
  kit::showMoneyPrompt(
      {.title = "Vui lòng nhập giá " + nameWithCount(item),  // a remembered price may be of a smaller stack
       .amount = remembered == m_rememberedPrices.end() ? 0 : remembered->second,
       .unitSize = 16,
       .style = style},
      [self = WeakPtr<ZELGuiShopDialog>(this), item](uint64_t price) {
        return !self || self->confirmPrice(item, price);
      });
}

// Returns whether the prompt closes.
bool ZELGuiShopDialog::confirmPrice(const _Object& item, uint64_t price) {
  // The range is checked before the cast to 32 bits: 4294967296 would otherwise become a price of
  // 0.
  if (price == 0 || price > std::numeric_limits<uint32_t>::max()) {
    ZELGameGuiManager::showToast(price == 0 ? "Hãy nhập giá bán!" : "Giá quá lớn!");
    return false;
  }
  // If AddItem refuses, it has already told the player why, so the prompt closes either way.
  AddItem(item, static_cast<uint32_t>(price));
  return true;
}

bool ZELGuiShopDialog::AddItem(const _Object& item, uint32_t price) {
  // Checked again because the stall may have opened, or filled up, while the price prompt was
  // showing.
  if (!mayChangeGoods() || !bItemCanput(item)) return false;
  m_entries.push_back({item, price});
  // Removing the item doesn't erase this price, so openPriceInput suggests it when the item is
  // added again.
  m_rememberedPrices[+item.thisId] = price;
  refreshTable();
  return true;
}

bool ZELGuiShopDialog::RemoveItem(uint32_t itemId) {
  // IsItemIn comes first, so an item that isn't for sale causes no message.
  if (!IsItemIn(itemId) || !mayChangeGoods()) return false;
  std::erase_if(m_entries, [itemId](const StallEntry& entry) { return entry.item.thisId == itemId; });
  refreshTable();
  return true;
}

void ZELGuiShopDialog::RemoveAllItem() {
  // Doesn't ask mayChangeGoods, so a caller must end the selling first, as finishSell does.
  m_entries.clear();
  refreshTable();
}

bool ZELGuiShopDialog::IsItemIn(uint32_t itemId) const {
  return std::ranges::any_of(m_entries,
                             [itemId](const StallEntry& entry) { return entry.item.thisId == itemId; });
}

// Buyers get the whole stack for its price, so one that has grown since needs a new price. While the stall
// is open, that is for the server to decide.
void ZELGuiShopDialog::pruneSoldItems() {
  const ItemStore* const items = playerItems();
  // With no items to compare against, the goods are left as they are.
  if (!items) return;
  std::erase_if(m_entries, [this, items](const StallEntry& entry) {
    if (m_selling) return !findItem(*items, entry.item.thisId);
    const _Object* const item = findSame(*items, entry.item);
    // A stack priced at 5 pieces that now has 3 stays on the list; one that now has 8 is dropped.
    if (item && item->location.isInBag() && shownCount(*item) <= shownCount(entry.item)) return false;
    ZELGameGuiManager::tellPlayer(plainItemName(entry.item) + " đã thay đổi nên không còn được bày bán.");
    return true;
  });
  // The entries take over the current counts. After a stack shrinks from 5 to 3, a later growth to
  // 4 is therefore measured against 3, and the item is dropped.
  for (StallEntry& entry : m_entries) entry.item = *findItem(*items, entry.item.thisId);
}

void ZELGuiShopDialog::OnTakenOffByServer(uint32_t itemId) {
  // Skips mayChangeGoods, because the server takes goods off while the stall is selling. An
  // unknown id removes nothing.
  std::erase_if(m_entries, [itemId](const StallEntry& entry) { return entry.item.thisId == itemId; });
  refreshTable();
}

void ZELGuiShopDialog::refreshTable() {
  // Pruning comes before the cells are filled, since it moves the entries: if entry 0 goes, entry
  // 1 is shown in cell 0.
  pruneSoldItems();
  for (size_t index = 0; ItemCell * cell : m_view.grid->cells())
    cell->setItem(index < m_entries.size() ? &m_entries[index++].item : nullptr);
}

void ZELGuiShopDialog::showItemPopup(const ItemCell& cell) {
  if (!cell.item()) return;
  // The check above also guards this index: cells beyond the last entry hold no item.
  const StallEntry& entry = m_entries[cell.tag()];
  std::vector<ItemPopupButton> buttons;
  if (!m_selling)
    buttons.push_back({"Hủy bỏ", [self = WeakPtr<ZELGuiShopDialog>(this), id = entry.item.thisId] {
                         // The button goes by item id, not by cell, because entries may have moved
                         // while the popup was open.
                         if (self) self->RemoveItem(id);
                       }});
  trade::showCellPopup(cell, "__shop_tip__", std::move(buttons), entry.price);
}

// ---- Selling

void ZELGuiShopDialog::setSelling(bool selling) {
  // The one place that changes m_selling after construction, so the button and the title stay in
  // step with it.
  m_selling = selling;
  refreshOkButton();
}

void ZELGuiShopDialog::refreshOkButton() {
  m_view.action->title()->setText(m_selling ? "Dọn sạp" : "Bày bán");
  m_view.title->setText(m_selling ? "Bày bán" : "Chạm vật phẩm để hủy bỏ");
}

void ZELGuiShopDialog::onOkClicked() {
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  if (!player) return;
  if (m_selling) {
    return askToConfirm("Bạn có chắc chắn muốn dọn sạp không?", [self = WeakPtr<ZELGuiShopDialog>(this)] {
      if (self) self->finishSell();
    });
  }
  if (player->isAutoTraining())
    return ZELGameGuiManager::tellPlayer("Đang tự động đánh quái, không thể bày bán");
  if (player->m_walking) return ZELGameGuiManager::tellPlayer("Đang di chuyển, không thể bày bán");
  // Nothing changes here until the server answers with OnMainRoleShopOpen or OnCannotSell, so the
  // goods can still be edited meanwhile.
  send(OpenStallRequest{});
}

void ZELGuiShopDialog::OnMainRoleShopOpen() {
  // The goods list is followed by a second request to open. An answer to that one must not start over.
  if (m_selling) return;
  // Tells a stall that lost all its goods to the pruning, which is cleared again, from one opened
  // without goods, which goes on.
  const bool hadGoods = !m_entries.empty();
  refreshTable();  // a stack that has just grown isn't sold for its old price
  setSelling(true);
  // finishSell sends ClearStallRequest only while m_selling is true, so setSelling(true) has to
  // come first.
  if (hadGoods && m_entries.empty()) return finishSell();
  ZELGameScene::getInstance()->leaveMoveGoal();  // a stall stays where it is
  showStallOnPlayer(true);
  openAdvInput();
  SendAllItemToServer();
  setVisible(false);
  bag::hide();
}

void ZELGuiShopDialog::OnCannotSell() {
  // The entries and prices stay, so the player can try again elsewhere.
  setSelling(false);
  showStallOnPlayer(false);
  ZELGameGuiManager::tellPlayer("Không thể bày sạp tại đây");
}

// Some servers end the state and start it again when the second request to open arrives.
void ZELGuiShopDialog::OnClosedByServer() {
  tasks().after(1, "closed", [this] {
    const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
    if (!m_selling || !player || player->m_shopOpen) return;
    // No ClearStallRequest is needed, since the server has ended the stall itself. The advert
    // stays too and is suggested at the next opening.
    setSelling(false);
    ZELGameGuiManager::tellPlayer("Sạp hàng đã đóng.");
  });
}

void ZELGuiShopDialog::SendAllItemToServer() const {
  constexpr int kColumns = trade::kStallGrid.columns;
  MessageBuilder list(StallGoodsList{.count = static_cast<uint16_t>(m_entries.size())});
  for (int index = 0; const StallEntry& entry : m_entries) {
    // Entry k goes to the server with the cell it is shown in. With n columns, entry n is the
    // first of the second row: column 0, row 1.
    list.add(StallPrice{entry.item.thisId, entry.price, static_cast<uint8_t>(index % kColumns),
                        static_cast<uint8_t>(index / kColumns)});
    ++index;
  }
  // The stall isn't opened again if the list could not be sent.
  if (send(list)) send(OpenStallRequest{});
}

void ZELGuiShopDialog::finishSell() {
  // Must come before setSelling(false), which would hide that there is a stall to clear. Without
  // one, the rest still empties the table.
  if (m_selling) send(ClearStallRequest{});
  setSelling(false);
  m_advert.clear();
  RemoveAllItem();
  showStallOnPlayer(false);
}

// Until the player agrees to a text m_advert stays empty, and tickShopAdv sends nothing.
void ZELGuiShopDialog::openAdvInput() {
  kit::PopupStyle style = trade::promptStyle("__shop_adv_input__");
  style.size = {420, 150};
  kit::showTextPrompt({.title = "Nhập lời rao bán, tối đa 30 ký tự",
                       .placeholder = "",
                       .text = std::exchange(m_advert, {}),  // nothing is called out before the player agrees
                       .maxLength = 30,
                       .style = style},
                      [self = WeakPtr<ZELGuiShopDialog>(this)](const std::string& text) {
                        if (self) self->m_advert = text;
                        return true;
                      });
}

void ZELGuiShopDialog::tickShopAdv() {
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  // The timer from init isn't stopped between stalls, so these conditions decide whether anything
  // is called out.
  if (!m_selling || m_advert.empty() || !player) return;
  send(ChatRequest{.type = ChatType::StallAdvert,
                   .code = 1,
                   .senderId = player->m_tempId,
                   .unused26 = static_cast<uint32_t>(app().clock.wallMs()),
                   .name = fixedText<32>(player->m_name),
                   .text = fixedText<256>(m_advert)});
}
