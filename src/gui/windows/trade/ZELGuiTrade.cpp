/*
 * Runs a trade from the server's BeginTrade to FinalTrade or CancelTrade, with one Side per player
 * for items, silver and confirmation. The player's own changes must pass mayChangeOffer, then go
 * into m_own and to the server. The partner's changes arrive through InsertObject and
 * DeleteObject, and block the confirm button for a short while. If the player has already
 * confirmed, such a change ends the trade instead. Each ending of a running trade passes through
 * CancelTrade, which empties the table and resets the shared game state.
 */
#include "gui/windows/trade/ZELGuiTrade.h"

#include "gui/ZELGameGuiManager.h"
#include "gui/items/PlayerItems.h"
#include "gui/kit/Usable.h"
#include "gui/popups/ZELGuiMessageBox.h"
#include "gui/windows/bag/BagDocking.h"
#include "gui/windows/bag/ZELGuiItem.h"
#include "gui/windows/shops/Deals.h"
#include "gui/windows/trade/TradeParts.h"
#include "model/items/ItemUtil.h"
#include "model/items/MoneyText.h"
#include "net/CGameState.h"
#include "protocol/Send.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

constexpr BagGrid kOfferGrid{8, 3};
constexpr Size kPanelSize{358, 436};
constexpr float kLeft = 27, kStatusX = 293;
constexpr float kSecondsToLook = 2.5f;  // a little longer than the server refuses a confirmation
// While a task of this name is pending, the player can't confirm.
constexpr char kLookTask[] = "look";
constexpr char kItemsFixed[] = "Đã xác nhận giao dịch, không thể thay đổi vật phẩm!";
constexpr char kSilverFixed[] = "Đã xác nhận giao dịch, không thể thay đổi số bạc!";

uint32_t ownId() {
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  return player ? player->m_tempId : 0;
}

// Null if the item may be offered.
const char* refusalOf(const _Object& item) {
  // Silver isn't refused by its kind: AddTradeItem opens the money prompt for it instead. It must
  // still lie in the main bag and be unlocked.
  if (item.location.type != LocationType::Bag) return "Chỉ vật phẩm trong túi chính mới có thể giao dịch!";
  if (item.locked) return "Trang bị đã Khóa Linh Hồn không thể giao dịch!";
  switch (kindOfItem(item.baseId)) {
    case ItemKind::Quest: return "Vật phẩm nhiệm vụ không thể giao dịch!";
    case ItemKind::Arrows: return "Mũi tên không thể giao dịch!";
    default: return nullptr;
  }
}

auto findOffered(std::vector<_Object>& items, uint32_t itemId) {
  return std::ranges::find_if(items, [itemId](const _Object& item) { return item.thisId == itemId; });
}

void sendOffer(const _Object& item, int cell) {
  // Cells are counted row by row, eight to a row, so cell 10 is sent as column 2, row 1.
  send(TradeOffer{.ownerId = ownId(),
                  .item = item,
                  .column = static_cast<uint8_t>(cell % kOfferGrid.columns),
                  .row = static_cast<uint8_t>(cell / kOfferGrid.columns)});
}

}  // namespace

ZELGuiTrade* ZELGameGuiManager::AddTrade() {
  deal::closeBeside(deal::Trade);
  auto* const table = openWindow<ZELGuiTrade>();
  table->setVisible(true);
  ZELGuiItem* const bag = bag::showRightOf(trade::rightEdgeOf(*table->layout()));
  // The partner waits, so both must be seen, also while a window of a fixed band is open.
  zorder::lift(table);
  zorder::lift(bag);
  // An open question stays in front, since it may have a time limit.
  if (auto* const question = window<ZELGuiMessageBox>(); question && question->parent()) {
    // Its height is worked out again after both lifts, which could otherwise leave the question
    // behind the table or the bag.
    question->setZ(zorder::forBox(*question->parent()));
    app().touches.markUnexpected(*question);
  }
  return table;
}

ZELGuiTrade* ZELGuiTrade::running() {
  const ZELGameGuiManager* const manager = ZELGameGuiManager::existingInstance();
  ZELGuiTrade* const table = manager ? manager->window<ZELGuiTrade>() : nullptr;
  // The window may exist without a trade, so its presence alone proves nothing.
  return table && table->m_trading ? table : nullptr;
}

bool ZELGuiTrade::offers(uint32_t itemId) const {
  return std::ranges::count(m_own.items, itemId, &_Object::thisId) > 0;
}

void ZELGuiTrade::abandon() {
  if (ZELGuiTrade* const table = running()) table->CancelTrade();
  // Reset even if no table is running, since the player may so far only have been asked about a
  // trade.
  GetGameState().m_nTrade = CGameState::kNoTrade;
}

bool ZELGuiTrade::init(const std::string& layoutFile) {
  if (!ZELGuiDialog::init(layoutFile)) return false;
  setName("trade");
  buildUI();
  // This only redraws. Both sides hold copies of the items, so a change in the bag doesn't alter
  // an offer already made.
  whenItemsChange(*this, [this] { refreshTables(); });
  // Needs the labels, grids and buttons that buildUI has just made.
  InitData();
  return true;
}

void ZELGuiTrade::buildUI() {
  setLayout(trade::addSidePanel(*this, kPanelSize, "UI/trade/trade.png", 40, [this] { onCloseClicked(); }));
  // Both sides are built first, because the status label and the confirm button below take their
  // height from the silver boxes.
  buildSide(m_partner, 388);
  buildSide(m_own, 186);
  m_partner.grid->whenCellClicked([this](ItemCell& cell) { showItemPopup(cell, false); });
  m_own.grid->whenCellClicked([this](ItemCell& cell) { onMySlotClicked(cell.tag()); });
  m_own.silverBox->setName("ownSilver");
  m_own.silverBox->whenClicked([this] { OpenMoneyInput(); });
  m_partnerStatus = kit::addFittedLabel(*layout(), "", {.size = 13, .color = {120, 255, 120}},
                                        {kStatusX, m_partner.silverBox->position().y}, 80);
  m_confirm = layout()->add(ZELGameGuiManager::createCommonButton("Xác nhận"),
                            {kStatusX, m_own.silverBox->position().y});
  m_confirm->whenClicked([this] { onMyCommitClicked(); });
}

void ZELGuiTrade::buildSide(Side& side, float top) {
  constexpr Size kCell{38, 39};
  // Three rows of 39 take 117. The partner's grid therefore reaches from 388 down to 271 with its
  // silver box at 248, and the own grid from 186 to 69 with its box at 46.
  const float bottom = top - kCell.height * kOfferGrid.rows;
  side.name = kit::addFittedLabel(*layout(), "", trade::nameStyle(15), {kPanelSize.width / 2, top + 18}, 220);
  side.grid = layout()->add(ItemGrid::create(kOfferGrid, kCell), {kLeft, bottom});
  side.silverBox = layout()->add(Panel::create({222, 26}), {kLeft, bottom - 23});
  side.silverBox->setAnchor({0, 0.5f});
}

void ZELGuiTrade::refreshTables() {
  for (const Side* side : {&m_own, &m_partner})
    for (size_t index = 0; ItemCell * cell : side->grid->cells())
      cell->setItem(index < side->items.size() ? &side->items[index++] : nullptr);
}

void ZELGuiTrade::refreshMoneyLabels() {
  for (const Side* side : {&m_own, &m_partner}) {
    // The old amount is removed first, or the new one would be drawn over it.
    side->silverBox->removeChildren();
    side->silverBox->add(ZELGameGuiManager::createMoneyRichText(side->silver, kit::kFont, 14), {28, 13});
  }
}

void ZELGuiTrade::refreshCommitState() {
  m_partnerStatus->setText(m_partner.confirmed ? "Đã xác nhận" : "");
  m_partnerStatus->setVisible(m_partner.confirmed);
  // Two things block the button: the player has already confirmed, or the time to look at a change
  // is still running.
  kit::setUsable(*m_confirm, !m_own.confirmed && !tasks().pending(kLookTask));
  m_confirm->title()->setText(m_own.confirmed ? "Đang chờ..." : "Xác nhận");
  // A confirmation by either side is enough to lock the player's own silver and cells.
  m_own.silverBox->setEnabled(IsEdit());
  for (ItemCell* cell : m_own.grid->cells()) cell->setEnabled(IsEdit());
}

void ZELGuiTrade::InitData() {
  // Has to happen before OnItemChange, because refreshCommitState keeps the button unusable while
  // this task is pending.
  tasks().cancel(kLookTask);
  for (Side* side : {&m_own, &m_partner}) {
    side->items.clear();
    side->silver = 0;
  }
  // An answer to an old prompt must not reach the next trade.
  trade::closeIfOpen(m_moneyPrompt);
  trade::closeIfOpen(m_itemPopup);
  refreshTables();
  refreshMoneyLabels();
  OnItemChange();
}

void ZELGuiTrade::OnItemChange() {
  // When the player edits his offer both are already false, as mayChangeOffer demands it. The
  // clearing matters when InitData resets the table.
  m_own.confirmed = m_partner.confirmed = false;
  refreshCommitState();
}

void ZELGuiTrade::BeginTrade(const stBeginTradeUserCmd* begin) {
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  if (!begin || !player) return;
  // The message may name the two players in either order. If the own id is 7, both the pair 7, 9
  // and the pair 9, 7 give partner 9.
  const uint32_t partnerId = begin->firstId == player->m_tempId ? begin->secondId : begin->firstId;
  const ZELEntity* const partner = ZELGameScene::getInstance()->FindCharacterByID(partnerId);
  m_partner.name->setText(partner && !partner->m_name.empty() ? partner->m_name : "?");
  m_own.name->setText(player->m_name);
  m_trading = true;
  InitData();
}

void ZELGuiTrade::OtherCommitTrade() {
  // This also makes IsEdit false, so the player can't change his own offer any more.
  m_partner.confirmed = true;
  refreshCommitState();
}

// The player may only confirm what he has had time to see. His confirmation may be on its way, or already
// count, so it can't be taken back: the trade ends.
void ZELGuiTrade::partnerHasChanged() {
  if (m_own.confirmed) {
    ZELGameGuiManager::tellPlayer("Đối phương vừa thay đổi vật phẩm, giao dịch đã hủy.");
    // Tells the server and ends the trade here at once, so m_trading is false when this returns.
    // InsertObject relies on that.
    return onCloseClicked();
  }
  tasks().after(kSecondsToLook, kLookTask, [this] { refreshCommitState(); });
  // Called after the task is set, so the button becomes unusable right away. The task's own call
  // updates it once the time is over.
  refreshCommitState();
}

void ZELGuiTrade::InsertObject(const _Object* item) {
  if (!item || !m_trading) return;
  // Without this, a repeated amount would count as a change, and would end the trade if the player
  // had confirmed.
  if (item->baseId == ItemId::Silver && item->count == m_partner.silver) return;  // the same amount again
  partnerHasChanged();
  // partnerHasChanged may have ended the trade, and then nothing may be put on the emptied table.
  if (!m_trading) return;
  // The count is the new total, not an addition: 500 followed by 800 shows 800. Silver takes no
  // cell.
  if (item->baseId == ItemId::Silver) return SetMoney(kPartnerMoney, item->count);
  if (std::ssize(m_partner.items) >= kOfferGrid.cells()) return;
  m_partner.items.push_back(*item);
  refreshTables();
}

void ZELGuiTrade::DeleteObject(uint32_t itemId) {
  const auto offered = findOffered(m_partner.items, itemId);
  // An unknown id changes nothing, so it neither starts the waiting time nor ends the trade.
  if (offered == m_partner.items.end()) return;
  m_partner.items.erase(offered);
  refreshTables();
  // Comes last because it may end the trade and clear the very list edited above.
  partnerHasChanged();
}

void ZELGuiTrade::CancelTrade() {
  // Sends nothing, so it suits a trade the server has ended. onCloseClicked is the way out that
  // also tells the server.
  InitData();
  GetGameState().m_nTrade = CGameState::kNoTrade;
  m_trading = false;
  setVisible(false);
  bag::hide();
}

void ZELGuiTrade::FinalTrade() {
  CancelTrade();
  ZELGameGuiManager::showToast("Giao dịch hoàn tất!");
}

bool ZELGuiTrade::mayChangeOffer(const char* refusal) const {
  // Without a trade the change is refused silently; the message is for a running trade with a
  // confirmation.
  if (m_trading && !IsEdit()) ZELGameGuiManager::tellPlayer(refusal);
  return m_trading && IsEdit();
}

bool ZELGuiTrade::AddTradeItem(const _Object& item) {
  if (!mayChangeOffer(kItemsFixed)) return false;
  if (const char* const refusal = refusalOf(item)) {
    ZELGameGuiManager::tellPlayer(refusal);
    return false;
  }
  if (kindOfItem(item.baseId) == ItemKind::Silver) {
    // False is returned although the prompt opens, as no silver has been offered yet.
    OpenMoneyInput();
    return false;
  }
  if (findOffered(m_own.items, item.thisId) != m_own.items.end()) return false;
  // Taken before the item is added, so it is the cell in which refreshTables will show it.
  const int cell = static_cast<int>(m_own.items.size());
  if (cell >= kOfferGrid.cells()) {
    ZELGameGuiManager::tellPlayer("Bàn giao dịch đã đầy!");
    return false;
  }
  m_own.items.push_back(item);
  sendOffer(item, cell);
  refreshTables();
  OnItemChange();
  return true;
}

void ZELGuiTrade::RemoveTradeItem(uint32_t itemId) {
  // Checked here too, since the partner may confirm while the popup with the button for this is
  // open.
  if (!mayChangeOffer(kItemsFixed)) return;
  const auto offered = findOffered(m_own.items, itemId);
  if (offered == m_own.items.end()) return;
  m_own.items.erase(offered);
  send(TradeWithdrawal{.ownerId = ownId(), .itemId = itemId});
  refreshTables();
  OnItemChange();
}

void ZELGuiTrade::OpenMoneyInput() {
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  if (!mayChangeOffer(kSilverFixed) || !player) return;
  // The limit is the silver held when the prompt opens; confirmMoney gets this number, not a fresh
  // one.
  const uint32_t held = player->m_mainUserData.silver;
  m_moneyPrompt = kit::showMoneyPrompt({.title = "Vui lòng nhập số lượng Bạc muốn giao dịch",
                                        .note = "Đang có: " + Money2String(held),
                                        .amount = m_own.silver,
                                        .unitSize = 13,
                                        .style = trade::promptStyle("__trade_money_input__")},
                                       [self = WeakPtr<ZELGuiTrade>(this), held](uint64_t amount) {
                                         return !self || self->confirmMoney(amount, held);
                                       });
}

// Returns whether the prompt closes. The partner may have confirmed while it was open.
bool ZELGuiTrade::confirmMoney(uint64_t amount, uint32_t held) {
  // Returns true because the amount can't be changed any more, so there is no use in keeping the
  // prompt open.
  if (!mayChangeOffer(kSilverFixed)) return true;
  // held has 32 bits, so an amount that passes also survives the cast below. 0 passes too and sets
  // the offered silver back to nothing.
  if (amount > held) {
    ZELGameGuiManager::showToast("Không đủ Bạc!");
    return false;
  }
  // SetMoney builds its offer from this item. Without it the label would change and nothing would
  // be sent.
  if (!findMoneyItem()) {
    ZELGameGuiManager::tellPlayer("Bạc phải nằm trong túi chính!");
    return true;
  }
  SetMoney(kOwnMoney, static_cast<uint32_t>(amount));
  OnItemChange();
  return true;
}

void ZELGuiTrade::SetMoney(uint32_t kind, uint32_t amount) {
  if (kind == kPartnerMoney) m_partner.silver = amount;
  if (kind == kOwnMoney) {
    m_own.silver = amount;
    if (const _Object* const purse = findMoneyItem()) {
      // A copy is offered, so the bag's own item keeps its count: from a purse of 1000, an offer
      // of 300 is sent as the same item with count 300.
      _Object offered = *purse;
      offered.count = amount;
      sendOffer(offered, 0);
    }
  }
  refreshMoneyLabels();
}

uint32_t ZELGuiTrade::GetMoney(uint32_t kind) const {
  if (kind == kOwnMoney) return m_own.silver;
  return kind == kPartnerMoney ? m_partner.silver : 0;
}

// Takes the first match in the main bag. The pointer leads into the player's items, so use it at
// once and don't keep it.
const _Object* ZELGuiTrade::findMoneyItem() {
  for (const auto& [id, item] : ownedItems())
    if (item.location.type == LocationType::Bag && kindOfItem(item.baseId) == ItemKind::Silver) return &item;
  return nullptr;
}

void ZELGuiTrade::showItemPopup(const ItemCell& cell, bool own) {
  if (!cell.item()) return;
  std::vector<ItemPopupButton> buttons;
  if (own)
    buttons.push_back({"Lấy lại", [self = WeakPtr<ZELGuiTrade>(this), id = cell.item()->thisId] {
                         if (self) self->RemoveTradeItem(id);
                       }});
  m_itemPopup = trade::showCellPopup(cell, "__trade_tip__", std::move(buttons));
}

void ZELGuiTrade::onMySlotClicked(int cell) { showItemPopup(*m_own.grid->cell(cell), true); }

void ZELGuiTrade::onMyCommitClicked() {
  if (!m_trading || m_own.confirmed || tasks().pending(kLookTask)) return;
  send(TradeConfirmed{.value = ownId()});
  // Set without waiting for an answer, so a second click sends nothing and a change by the partner
  // from now on ends the trade.
  m_own.confirmed = true;
  refreshCommitState();
}

void ZELGuiTrade::onCloseClicked() {
  // Must come before CancelTrade, which resets m_nTrade. In any other state no request is sent and
  // only this client's table is cleared.
  if (GetGameState().m_nTrade == CGameState::kTradeOpen && ZELGameScene::getMainPlayer())
    send(CancelTradeRequest{.value = ownId()});
  CancelTrade();
}
