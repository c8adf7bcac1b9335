#include "older/windows/trade/KuiPlayerTrade.h"

#include <charconv>

#include "core/text/Translate.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/items/ItemActions.h"
#include "older/windows/items/ItemPopups.h"
#include "older/windows/items/MoneyText.h"
#include "older/windows/kit/Markup.h"
#include "older/windows/kit/OlderButton.h"
#include "older/windows/kit/SprFrame.h"
#include "older/world/items/ItemRequests.h"
#include "older/world/items/Places.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/PlayerRequests.h"
#include "older/world/player/TradeRequests.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

constexpr int kPartnerContainer = 7;
constexpr int kLongestAmount = 9;

std::string plainPicture(const char* name) { return "\\spr\\ui3\\older\\trade" + std::string(name) + ".spr"; }

}  // namespace

// ---- Opened and updated by the game layer

void KgameWorld::OpenPlayerTradeDialog(KUiPlayerItem* partner) {
  open(slot::kTrade, KuiPlayerTrade::create(*partner));
}
void KgameWorld::OnSelfChangedItem(KUiObjAtRegion* object, int placed) {
  if (auto* const trade = dialog<KuiPlayerTrade>(slot::kTrade)) trade->UpdateGiveItem(object, placed);
}
void KgameWorld::OnTarChangedItem(KUiObjAtRegion* object, int placed) {
  if (auto* const trade = dialog<KuiPlayerTrade>(slot::kTrade)) trade->UpdateTarGiveItem(object, placed);
}
void KgameWorld::UpdateTradeOperData() {
  if (auto* const trade = dialog<KuiPlayerTrade>(slot::kTrade)) trade->UpdateTradeOperData();
}
void KgameWorld::UpdateTradeEnd() {
  if (auto* const trade = dialog<KuiPlayerTrade>(slot::kTrade)) trade->__ClosePad();
}

// ---- The window

KuiPlayerTrade::~KuiPlayerTrade() = default;

KuiPlayerTrade* KuiPlayerTrade::create(const KUiPlayerItem& partner) {
  using namespace panelSize;
  return make<KuiPlayerTrade>(partner, Style{.panel = plainPicture(""),
                                             .at = {W / 2, H / 2 + 30},
                                             .bag = {248, 134, 172, 204},
                                             .offer = {18, 132, 208, 68},
                                             .partner = {18, 270, 208, 68},
                                             .grid = {.cell = 34},
                                             .nameAt = {120, 356},
                                             .moneyAt = {286, 97},
                                             .entryAt = {114, 104},
                                             .partnerMoneyAt = {120, 252},
                                             .stateAt = {120, 234},
                                             .lock = plainPicture("_lock"),
                                             .confirm = plainPicture("_ok"),
                                             .cancel = plainPicture("_cancel"),
                                             .lockAt = {-120, 28},
                                             .confirmAt = {0, 28},
                                             .cancelAt = {120, 28},
                                             .hasOfferKeys = true});
}

CellList* KuiPlayerTrade::addList(Rect area, int columns, int rows, int container) {
  CellGrid::Look look = m_style.grid;
  look.columns = columns;
  look.rows = rows;
  look.container = container;
  CellList* const list = panel().add(CellList::create(look, {area.width, area.height}), {area.x, area.y}, 1);
  list->setAnchor({0, 0});
  list->grid().tapped = [this](OlderCell& cell) { showItemPopup(*this, cell.tapped(), 0); };
  return list;
}

bool KuiPlayerTrade::init(const KUiPlayerItem& partner, const Style& style) {
  if (!OlderDialog::init({.panel = style.panel, .at = style.at})) return false;
  m_style = style;
  const float middle = panel().size().width / 2;
  addText(translate(partner.name), style.nameAt, static_cast<float>(__FontSize), kYellow);
  m_bag = addList(style.bag, 5, 6, Container::kBag);
  m_offer = addList(style.offer, 6, 2, Container::kOwnOffer);
  m_partner = addList(style.partner, 6, 2, kPartnerContainer);
  m_money = addText("", style.moneyAt, static_cast<float>(__FontSize), kYellow);
  m_money->setAnchor({0, 0});
  m_partnerMoney =
      addText(coreText("Label_Money_5"), style.partnerMoneyAt, static_cast<float>(__FontSize), kYellow);
  m_state = addText("", style.stateAt, 12, kYellow);

  m_entry = panel().add(EditBox::create({112, 24}), style.entryAt, 1);
  m_entry->setName("money");
  m_entry->setStyle(olderText(kWhite, 16));
  m_entry->setPlaceholder(coreText("Label_Money_4"), olderText(kWhite, 14));
  m_entry->setInput(EditBox::Numeric);
  m_entry->setMaxLength(kLongestAmount);

  const auto add = [&](const std::string& sprite, Vec2 at, const char* name, std::function<void()> pressed) {
    Button* const button = addButton(sprite, {middle + at.x, at.y}, std::move(pressed));
    if (button) button->setName(name);
    return button;
  };
  m_lock = add(style.lock, style.lockAt, "lock", [this] { okCallBackFunc_(); });
  m_confirm = add(style.confirm, style.confirmAt, "confirm", [this] { tradeCallBackFunc(); });
  add(style.cancel, style.cancelAt, "cancel", [this] { cancelCallBackFunc(); });
  if (style.hasOfferKeys) {
    const auto addKey = [this](const std::string& picture, float x, std::function<void()> pressed) {
      panel()
          .add(OlderButton::create(picture + "01.png", picture + "02.png"), {x, 68}, 1)
          ->whenClicked(std::move(pressed));
    };
    addKey("ui/btn/fz", 90, [this] { moveChosen(*m_bag, itemRoom::kOwnOffer, m_putting); });
    addKey("ui/btn/qx", 150, [this] { moveChosen(*m_offer, itemRoom::kBag, m_taking); });
    addButton("\\spr\\Ui3\\主界面\\图标\\zenglibtn.spr", {334, 68}, [this] { zhengCallBackFunc(); });
  }
  m_offered = Player[1].m_ItemList.m_Room[itemRoom::kOwnOffer].m_nMoney;
  UpdateData();
  UpdateTradeOperData();
  return true;
}

void KuiPlayerTrade::moveChosen(const CellList& list, int room, PressGuard& guard) {
  const OlderCell* const cell = list.grid().chosen();
  const auto trade = ask(query::TradeState{});
  const char* const refusal = !cell               ? "Item_Miss_Error"
                              : trade.ownLock     ? "Trade_Player_Locked"
                              : trade.partnerLock ? "Trade_Other_Player_Locked"
                                                  : nullptr;
  if (refusal) return showBox(coreText(refusal));
  const KUiItemdObject object = cell->object;
  if (!guard.accepts()) return;
  list.grid().choose(nullptr);
  if (!Player[1].m_ItemList.getLock(object.index)) itemAction::move(object, object.container, room);
}

void KuiPlayerTrade::touchedBeside(const Touch&) {
  for (CellList* const list : {m_bag.get(), m_offer.get()}) list->grid().choose(nullptr);
}

void KuiPlayerTrade::update(float) {
  m_money->setText(moneyText(ask(query::Money{}), 0));
  showOffered(Player[1].m_ItemList.m_Room[itemRoom::kOwnOffer].m_nMoney);
}

void KuiPlayerTrade::UpdateData() { m_bag->grid().show(ask(query::Items{Place::Bag})); }

void KuiPlayerTrade::zhengCallBackFunc() {
  if (m_tidying.accepts()) UpdateData();
}

void KuiPlayerTrade::UpdateItem(const KUiObjAtRegion* object, int placed) {
  if (!object) return UpdateData();
  m_bag->grid().change(*object, placed);
}
void KuiPlayerTrade::UpdateGiveItem(const KUiObjAtRegion* object, int placed) {
  if (!object) return;
  if (object->kind == UiObject::kMoney) return showOffered(object->index);
  m_offer->grid().change(*object, placed);
}
// What is being typed stays, unless the server has taken another amount.
void KuiPlayerTrade::showOffered(int money) {
  if (std::exchange(m_offered, money) != money) m_entry->setText(std::to_string(money));
}
void KuiPlayerTrade::UpdateTarGiveItem(const KUiObjAtRegion* object, int placed) {
  if (!object) return;
  if (object->kind == UiObject::kMoney) return m_partnerMoney->setText(moneyText(object->index, 0));
  m_partner->grid().change(*object, placed);
}

void KuiPlayerTrade::UpdateTradeOperData() {
  const auto [isOffered, locked, waits, partnerLocked] = ask(query::TradeState{});
  if (m_lock) m_lock->setPictures(sprFrame(m_style.lock, locked), sprFrame(m_style.lock, 1));
  if (m_confirm) {
    m_confirm->setPictures(sprFrame(m_style.confirm, waits), sprFrame(m_style.confirm, 1));
    m_confirm->setEnabled(waits || (locked && partnerLocked));
  }
  m_state->setText(coreText(waits           ? "Trade_Wait_Trading"
                            : partnerLocked ? "Trade_Other_OK"
                                            : "Trade_Other_Not_OK"));
  m_entry->setEnabled(!locked);
}

int KuiPlayerTrade::OnModififyMoney() {
  const std::string text = m_entry->text();
  uint32_t typed = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), typed);
  const int all = std::max(Player[1].m_Trade.m_nBackupMoney, 0);  // also what is offered already
  const int amount = error == std::errc::result_out_of_range || typed > static_cast<uint32_t>(all)
                         ? all
                         : static_cast<int>(typed);
  m_entry->setText(std::to_string(amount));
  return amount;
}

void KuiPlayerTrade::OnAdjustedMoney() { ask(request::OfferMoney{OnModififyMoney()}); }

void KuiPlayerTrade::okCallBackFunc_() {
  const bool locked = ask(query::TradeState{}).ownLock;
  if (!locked) OnAdjustedMoney();
  ask(request::LockOffer{!locked});
}

void KuiPlayerTrade::tradeCallBackFunc() { ask(request::ConfirmTrade{}); }

void KuiPlayerTrade::cancelCallBackFunc() {
  ask(request::CancelTrade{});
  buttonCallBackFunc();
}
