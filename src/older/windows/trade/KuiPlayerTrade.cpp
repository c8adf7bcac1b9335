/*
 * Runs the window in which two players trade, with the bag, the player's own offer and the
 * partner's offer as three lists. Taps and keys only send requests; the lists and the texts change
 * when the game layer calls the Update methods, or when update() reads the money. The trade's
 * state lives in the world and is asked for anew at each decision. An offer is first locked with
 * its money and then confirmed, and leaving the window cancels the trade unless another trade
 * replaced it.
 */
#include "older/windows/trade/KuiPlayerTrade.h"

#include <charconv>

#include "core/text/Translate.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/items/ItemActions.h"
#include "older/windows/items/ItemPopups.h"
#include "older/windows/items/KuiItemdesc.h"
#include "older/windows/items/MoneyText.h"
#include "older/windows/kit/Markup.h"
#include "older/windows/kit/OlderButton.h"
#include "older/windows/kit/SprFrame.h"
#include "older/world/items/ItemLocks.h"
#include "older/world/items/ItemRequests.h"
#include "older/world/items/KItem.h"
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

using namespace panelSize;

// Nine digits reach 999999999 at most, which still fits an int.
constexpr int kLongestAmount = 9;

std::string picture(const char* name) { return "\\spr\\ui3\\older\\trade" + std::string(name) + ".spr"; }

KuiPlayerTrade::Style plainStyle() {
  const CellGrid::Look bag{.columns = 3, .rows = 10, .cell = 50, .gap = 6, .margin = 0},
      offer{.columns = 6, .rows = 2};
  return {.panel = picture(""),
          .at = {W / 2, H / 2 + 20},
          .name = {50, H - 48},
          .partnerMoney = {90, H - 170},
          .state = {120, H - 190},
          .entry = {90, 45},
          .money = {W / 2 + 70, 43},
          .bag = {{254, 62}, {185, H - 105}, bag},
          .offer = {{9, H - 266}, {168, 56}, offer},
          .partner = {{9, H - 111}, {168, 56}, offer},
          .lock = {picture("_lock"), {W / 2 - 140, 20}},
          .confirm = {picture("_ok"), {W / 2 - 15, 20}},
          .cancel = {picture("_cancel"), {W / 2 + 120, 20}},
          .hasOfferKeys = true,
          .offerKeys = {215, H / 2 + 40}};
}

}  // namespace

// ---- Opened and updated by the game layer

void KgameWorld::OpenPlayerTradeDialog(KUiPlayerItem* partner) {
  // giveWay() has to come before the new window opens, so that the old one doesn't cancel the
  // trade that has just begun.
  if (auto* const last = dialog<KuiPlayerTrade>(slot::kTrade)) last->giveWay();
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
  UpdateItemImmediacyBox();  // what was offered is back in the bag
}

// ---- The window

KuiPlayerTrade::~KuiPlayerTrade() = default;

void KuiPlayerTrade::onExit() {
  // Runs for each way out except a replacement, so the cancel key needs no request of its own.
  if (!m_isReplaced) ask(request::CancelTrade{});
  OlderDialog::onExit();
}

KuiPlayerTrade* KuiPlayerTrade::create(const KUiPlayerItem& partner) {
  return make<KuiPlayerTrade>(partner, plainStyle());
}

CellList* KuiPlayerTrade::addList(const List& place, int container) {
  const Size whole = panel().size();
  const Vec2 size = place.size.on(whole);
  CellGrid::Look look = place.grid;
  // The style describes only the look, and the container comes from the caller; both offers can
  // therefore share one look.
  look.container = container;
  CellList* const list = panel().add(CellList::create(look, {size.x, size.y}), place.corner.on(whole), 1);
  list->setAnchor({0, 0});
  list->grid().tapped = [this, list, container](OlderCell& cell) {
    // Drops the choice in the other two lists, so the item keys act on the list that was touched
    // last.
    choose(&list->grid());
    KuiItemdesc* const popup = showItemPopup(*this, cell.tapped(), ItemView::Plain);
    if (!popup || !m_style.hasOfferKeys || container != Container::kBag) return;
    // To the left of the bag it would cover the keys that put the item into the offer.
    const float right = list->toWorld({list->size().width, 0}).x;
    // The popup starts at the bag's right edge but is held within the screen. With a width of 1280
    // and a popup of 300, an edge at 700 stays 700, while one at 1100 becomes 980.
    popup->setLayerPos(
        {std::min(right, popup->size().width - popup->getLayerSize().width), popup->getLayerPos().y});
  };
  return list;
}

bool KuiPlayerTrade::init(const KUiPlayerItem& partner, const Style& style) {
  if (!OlderDialog::init({.panel = style.panel, .at = style.at})) return false;
  // Has to be set before addOfferKeys() and UpdateTradeOperData(), which read the places and the
  // sprites from it.
  m_style = style;
  const float letters = static_cast<float>(__FontSize);
  Label* const name = addText(translate(partner.name), style.name, letters, kYellow);
  // The position is that of the name's middle: a name 200 wide needs at least 110 to keep 10 free
  // on the left.
  const float left = name->size().width / 2 + 10;  // a long one would leave the panel
  if (name->position().x < left) name->setPosition({left, name->position().y});
  m_bag = addList(style.bag, Container::kBag);
  m_offer = addList(style.offer, Container::kOwnOffer);
  m_partner = addList(style.partner, itemLook::kPartnerOffer);
  m_money = addText("", style.money, letters, kYellow);
  m_money->setAnchor({0, 0});
  m_partnerMoney = addText(coreText("Label_Money_5"), style.partnerMoney, letters, kYellow);
  m_state = addText("", style.state, 12, kYellow);

  m_entry = panel().add(EditBox::create({112, 24}), style.entry.on(panel().size()), 1);
  m_entry->setName("money");
  m_entry->setStyle(olderText(kWhite, 16));
  m_entry->setPlaceholder(coreText("Label_Money_4"), olderText(kWhite, 14));
  m_entry->setInput(EditBox::Numeric);
  m_entry->setMaxLength(kLongestAmount);
  m_entry->whenEdited([this](FieldEvent event) {  // the key that offers an item is no key for the money
    if (event == FieldEvent::Began) choose(nullptr);
  });

  const auto add = [&](const Key& key, const char* name, std::function<void()> pressed) {
    Button* const button = addButton(key.sprite, key.at, std::move(pressed));
    if (button) button->setName(name);
    return button;
  };
  m_lock = add(style.lock, "lock", [this] { okCallBackFunc_(); });
  m_confirm = add(style.confirm, "confirm", [this] { tradeCallBackFunc(); });
  add(style.cancel, "cancel", [this] { cancelCallBackFunc(); });
  if (style.hasOfferKeys) addOfferKeys();
  // Starting from the amount in the world keeps the first update() from taking it for a change and
  // writing it into the field.
  m_offered = Player[1].m_ItemList.m_Room[itemRoom::kOwnOffer].m_nMoney;
  UpdateData();
  UpdateTradeOperData();
  return true;
}

void KuiPlayerTrade::addOfferKeys() {
  Vec2 at = m_style.offerKeys.on(panel().size());
  const auto add = [&](const std::string& normal, const std::string& pressed, std::function<void()> act) {
    OlderButton* const key = panel().add(OlderButton::create(normal, pressed), at, 1);
    key->whenClicked(std::move(act));
    // The keys stand below one another with 8 between them, as y grows upwards.
    at.y -= key->size().height + 8;
  };
  // Putting in and taking out have a guard each, so one doesn't hold up the other.
  add("ui/btn/fz01.png", "ui/btn/fz02.png", [this] { moveChosen(*m_bag, itemRoom::kOwnOffer, m_putting); });
  add("ui/btn/qx01.png", "ui/btn/qx02.png", [this] { moveChosen(*m_offer, itemRoom::kBag, m_taking); });
  const std::string tidy = "\\spr\\Ui3\\主界面\\图标\\zenglibtn.spr";
  add(sprFrame(tidy, 0), sprFrame(tidy, 1), [this] { zhengCallBackFunc(); });
}

void KuiPlayerTrade::moveChosen(const CellList& list, int room, PressGuard& guard) {
  const OlderCell* const cell = list.grid().chosen();
  const auto trade = ask(query::TradeState{});
  // The first case that fits gives the message. The missing item must come first, because a later
  // case reads through `cell`. Either lock stops moves in both directions, whereas an item locked
  // by the player is refused only on its way into the offer.
  const char* const refusal =
      !cell               ? "Item_Miss_Error"
      : trade.ownLock     ? "Trade_Player_Locked"
      : trade.partnerLock ? "Trade_Other_Player_Locked"
      : room == itemRoom::kOwnOffer && Item[cell->object.index].LockState == ItemBinding::kByPlayer
          ? "Item_Sell_Error"
          : nullptr;
  if (refusal) return showBox(coreText(refusal));
  // Copied before the choice is dropped, since the request below still needs the object.
  const KUiItemdObject object = cell->object;
  if (!guard.accepts(object.index)) return;
  list.grid().choose(nullptr);
  if (!Player[1].m_ItemList.getLock(object.index)) itemAction::move(object, object.container, room);
}

void KuiPlayerTrade::choose(const CellGrid* grid) {
  // The given grid keeps its choice; null matches none of them and so clears all three.
  for (CellList* const list : {m_bag.get(), m_offer.get(), m_partner.get()})
    if (&list->grid() != grid) list->grid().choose(nullptr);
}

std::string KuiPlayerTrade::amountText(int money) const {
  return m_style.hasOfferKeys ? std::to_string(money) : moneyText(money, 0);
}

void KuiPlayerTrade::update(float) {
  m_money->setText(amountText(ask(query::Money{})));
  // The room is read on each call, but showOffered() touches the field only if the amount differs
  // from the last one.
  showOffered(Player[1].m_ItemList.m_Room[itemRoom::kOwnOffer].m_nMoney);
}

void KuiPlayerTrade::UpdateData() { m_bag->grid().show(ask(query::Items{Place::Bag})); }

void KuiPlayerTrade::zhengCallBackFunc() {
  // This only shows the bag anew from what the world holds; no item is moved. The guard limits how
  // often that happens.
  if (m_tidying.accepts()) UpdateData();
}

void KuiPlayerTrade::UpdateItem(const KUiObjAtRegion* object, int placed) {
  if (!object) return UpdateData();
  m_bag->grid().change(*object, placed);
}
void KuiPlayerTrade::UpdateGiveItem(const KUiObjAtRegion* object, int placed) {
  if (!object) return;
  // For money `index` holds the amount, not an item's number, so it must not reach the grid.
  if (object->kind == UiObject::kMoney) return showOffered(object->index);
  m_offer->grid().change(*object, placed);
}
// What is being typed stays, unless the server has taken another amount.
void KuiPlayerTrade::showOffered(int money) {
  // exchange() returns the amount known before and stores the new one. From 100 to 100 the field
  // is left alone; from 100 to 250 it shows 250.
  if (std::exchange(m_offered, money) != money) m_entry->setText(std::to_string(money));
}
void KuiPlayerTrade::UpdateTarGiveItem(const KUiObjAtRegion* object, int placed) {
  if (!object) return;
  if (object->kind == UiObject::kMoney) return m_partnerMoney->setText(amountText(object->index));
  m_partner->grid().change(*object, placed);
}

void KuiPlayerTrade::UpdateTradeOperData() {
  const auto [isOffered, locked, waits, partnerLocked] = ask(query::TradeState{});
  // The flag serves as the picture's number: frame 0 while unlocked, frame 1 once locked. Frame 1
  // is also the pressed look.
  if (m_lock) m_lock->setPictures(sprFrame(m_style.lock.sprite, locked), sprFrame(m_style.lock.sprite, 1));
  if (m_confirm) {
    m_confirm->setPictures(sprFrame(m_style.confirm.sprite, waits), sprFrame(m_style.confirm.sprite, 1));
    // Confirming needs both offers locked. While `waits` is set the key stays usable whatever the
    // locks say.
    m_confirm->setEnabled(waits || (locked && partnerLocked));
  }
  // Waiting is tested first and hides the partner's state.
  m_state->setText(coreText(waits           ? "Trade_Wait_Trading"
                            : partnerLocked ? "Trade_Other_OK"
                                            : "Trade_Other_Not_OK"));
  // The field is closed while the own offer is locked, so the amount can't be edited after it was
  // sent.
  m_entry->setEnabled(!locked);
}

int KuiPlayerTrade::OnModififyMoney() {
  const std::string text = m_entry->text();
  uint32_t typed = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), typed);
  // A negative value becomes 0, which also makes the conversion to unsigned below harmless.
  const int all = std::max(Player[1].m_Trade.m_nBackupMoney, 0);  // also what is offered already
  // With 5000 at hand, "1200" stays 1200 and "7000" becomes 5000, as does a number too big for the
  // type. An empty field can't be read, leaves `typed` at 0 and offers nothing.
  const int amount = error == std::errc::result_out_of_range || typed > static_cast<uint32_t>(all)
                         ? all
                         : static_cast<int>(typed);
  // The field shows the corrected amount, so the player sees what is really sent.
  m_entry->setText(std::to_string(amount));
  return amount;
}

void KuiPlayerTrade::OnAdjustedMoney() { ask(request::OfferMoney{OnModififyMoney()}); }

void KuiPlayerTrade::okCallBackFunc_() {
  // Read once, so both steps below follow the same state. The money goes out before the lock,
  // because it belongs to the offer being locked; unlocking sends no amount.
  const bool locked = ask(query::TradeState{}).ownLock;
  if (!locked) OnAdjustedMoney();
  ask(request::LockOffer{!locked});
}

// Nothing changes in the window here; the pictures and the text follow when UpdateTradeOperData()
// is called.
void KuiPlayerTrade::tradeCallBackFunc() { ask(request::ConfirmTrade{}); }

void KuiPlayerTrade::cancelCallBackFunc() { buttonCallBackFunc(); }
