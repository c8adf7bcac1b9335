/*
 * Shows an item's description with keys beside it and carries out the key that is pressed. The
 * popup is built in two steps: the object is made first, then its contents are added for either an
 * item of the player's or a merchant's goods. A press goes through act, whose result decides
 * whether the popup closes. Splitting, pricing and buying first open a box as a child under one
 * shared tag. Its answer comes back to a method that acts on it, if there is one, and then closes
 * the popup.
 */
#include "older/windows/vn/items/KuiItemdescVN.h"

#include "older/windows/game/KgameWorld.h"
#include "older/windows/items/ItemActions.h"
#include "older/windows/items/KuiItem.h"
#include "older/windows/items/MoneyText.h"
#include "older/windows/kit/OlderButton.h"
#include "older/windows/kit/SprFrame.h"
#include "older/windows/vn/items/DescribedItem.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/items/ItemRequests.h"
#include "older/world/items/KBuySell.h"
#include "older/world/items/KItem.h"
#include "older/world/items/KSellItem.h"
#include "older/world/items/Places.h"
#include "older/world/items/StallRequests.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/TradeRequests.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

constexpr int kKeysTag = 1001, kBoxTag = 1005;
// The keys themselves get 66 - 2 * 4 = 58 of the column's width.
constexpr float kKeysGap = 4, kKeysWidth = KuiItemdescVN::kKeysSpace - 2 * kKeysGap;

void showPrices() {  // in the bag
  if (auto* const bag = g_GameWorld ? g_GameWorld->dialog<KuiItem>(slot::kBag) : nullptr) bag->UpdateData();
}

}  // namespace

KuiItemdescVN::~KuiItemdescVN() = default;

float KuiItemdescVN::titleSize() const { return static_cast<float>(__FontSize + 2); }

KuiItemdescVN* KuiItemdescVN::create(const KUiItemdObject& object, Closed closed, ItemView::Mode mode) {
  auto* const popup = make<KuiItemdescVN>(object, std::move(closed), mode);
  // Called on the finished object, since a virtual call from a base constructor would not reach
  // this class's override.
  if (popup) popup->addDialogData();
  return popup;
}

KuiItemdescVN* KuiItemdescVN::createForGoods(int shop, const KUiItemdObject& object) {
  auto* const popup = make<KuiItemdescVN>(object, Closed{}, ItemView::Plain);
  if (popup) popup->addshopdesc(shop);
  return popup;
}

std::vector<ItemLine> KuiItemdescVN::linesOf(const KItem& item, const ItemView& view) const {
  return describeVN(item, view);
}
std::vector<ItemLine> KuiItemdescVN::goodsLinesOf(const KItem& item, int number) const {
  return describeGoodsVN(item, number);
}

void KuiItemdescVN::addDialogData() {
  KuiItemdesc::addDialogData();
  // An empty slot leaves the popup without keys and describedItem as it was.
  if (!g_pCoreShell || !Item->isSlot(m_object.index)) return;
  describedItem->describe(Item[m_object.index]);
  // A popup that is shown for comparison gets no keys.
  if (m_mode != ItemView::Compared) addKeys(keysOf(Item[m_object.index], m_object, openWindows()));
}

void KuiItemdescVN::addshopdesc(int shop) {
  KuiItemdesc::addshopdesc(shop);
  // While the market is open its goods are described without a buy key, and m_keys stays null.
  if (g_GameWorld && g_GameWorld->isOpen(slot::kMarket)) return;
  m_keys = add(make<Node>(), {}, 3);
  const std::string frame = sprFrame("\\ui\\btn_equip\\buy.spr", 0);
  if (frame.empty()) return;
  Button* const buy = m_keys->add(OlderButton::create(frame, sprFrame("\\ui\\btn_equip\\buy.spr", 1)), {});
  buy->setName("buy");
  buy->setAnchor({0, 1});
  buy->whenClicked([this] { BuyCallBackFunc(); });
  // This comes after m_keys is set, so that the override below moves the key along with the popup.
  setLayerPos(besideCell());
}

// Left of the cell with room for the keys between: a second click on the cell must not press one. Without
// that room, right of the cell.
Vec2 KuiItemdescVN::besideCell() const {
  const Rect& cell = m_object.rect;
  Vec2 at = getLayerPos();
  // A popup that already starts at the cell's left edge or further right stays where it is.
  if (at.x >= cell.x) return at;
  // For a popup 200 wide and a cell at 300 this gives 300 - 66 - 200 = 34. For a cell at 200 it
  // gives -66, so the popup goes to the cell's right edge instead.
  at.x = cell.x - kKeysSpace - getLayerSize().width;
  if (at.x < 0) at.x = cell.x + cell.width;
  return at;
}

void KuiItemdescVN::addKeys(const std::vector<ItemKey>& keys) {
  if (keys.empty()) return;
  Node* const column = make<Node>();
  float height = 0;
  for (const ItemKey key : keys) {
    const std::string sprite = "\\ui\\btn_equip\\" + std::string(infoOf(key).picture) + ".spr";
    const std::string frame = sprFrame(sprite, 0);
    // A key without a picture is left out and adds no height, so the column has no hole.
    if (frame.empty()) continue;
    // Keys hang down from the column's top: if each is 40 high, they lie at 0, -40, -80 and so on.
    Button* const button = column->add(OlderButton::create(frame, sprFrame(sprite, 1)), {0, -height});
    button->setName(infoOf(key).picture);
    button->setAnchor({0, 1});
    button->whenClicked([this, key] { press(key); });
    height += button->size().height;
  }
  column->setTag(kKeysTag);
  m_keys = add(column, {}, 3);
  // The whole column must be on the screen.
  Vec2 at = besideCell();
  // The column hangs from the popup's top edge, so its lower end is at at.y + popup height -
  // column height, which must not fall below 0. A column of 300 beside a popup of 200 lifts the
  // popup to at least 100.
  at.y = std::max(at.y, height - getLayerSize().height);
  setLayerPos(at);
}

// Moves the keys with the popup, their top edges level. Near the right edge the column is held
// back by its width of 58, so there it may cover part of the popup instead of leaving the layer.
// Until keys have been added only the popup moves.
void KuiItemdescVN::setLayerPos(Vec2 at) {
  KuiItemdesc::setLayerPos(at);
  if (!m_keys) return;
  const float right = at.x + getLayerSize().width + kKeysGap;
  m_keys->setPosition({std::min(right, size().width - kKeysWidth), at.y + getLayerSize().height});
}

void KuiItemdescVN::press(ItemKey key) {
  // Closing may drop the last other reference to the popup while the callback of one of its keys
  // is still running.
  const RefPtr<Node> keep = this;
  if (act(key)) closePopLayer();
}

// Split and Price only open a box, so they return false to keep the popup, which is the box's
// parent. For any other key its own action decides.
bool KuiItemdescVN::act(ItemKey key) {
  if (key != ItemKey::Split && key != ItemKey::Price) return infoOf(key).act(m_object);
  if (key == ItemKey::Split) {
    BreakItemBackFunc();
  } else {
    DinhGiaCallBackFunc();
  }
  return false;
}

// The boxes close the popup with their answer. Those for a number of items stand left of the screen's middle.

void KuiItemdescVN::askCount(AmountBox::Kind kind, const std::string& title,
                             std::function<void(const AmountBox::Answer&)> answered) {
  AmountBox* const box =
      AmountBox::create({.title = title, .kind = kind, .maxLength = 3, .text = "1"}, std::move(answered));
  if (!box) return;
  box->setPosition({-120, 0});
  addChild(box, 6, kBoxTag);
}

void KuiItemdescVN::BreakItemBackFunc() {
  // A second press while a box is open changes nothing, so what has been typed stays.
  if (child(kBoxTag)) return;
  if (Item[m_object.index].Genre == ItemGenre::kEquipment) return tellPlayer(coreText("SplitError"));
  askCount(AmountBox::Kind::Number, coreText("ITEM_DESC_QUANTITY"),
           [this](const AmountBox::Answer& answer) { closeBreakItemBackFunc(answer); });
}
void KuiItemdescVN::closeBreakItemBackFunc(const AmountBox::Answer& answer) {
  const RefPtr<Node> keep = this;
  // A cancelled box gives an empty answer: nothing is split, but the popup closes all the same.
  if (answer) itemAction::split(m_object, static_cast<int>(answer->number()));
  closePopLayer();
}

void KuiItemdescVN::DinhGiaCallBackFunc() {
  if (NpcSet->GetNPCBaiTan(Player[1].m_nNpcIndex) == 1) return tellPlayer("Đang bày bán, không thể đổi giá!");
  // An open box is replaced here, not kept, so the new one starts from the item's present price.
  removeChild(kBoxTag);
  const KItem& item = Item[m_object.index];
  addChild(AmountBox::create({.title = titleOfPrice(item),
                              .kind = AmountBox::Kind::Price,
                              .text = std::to_string(item.StallPrice)},
                             [this](const AmountBox::Answer& answer) { closeDinhGiaPadCallback(answer); }),
           6, kBoxTag);
}
void KuiItemdescVN::closeDinhGiaPadCallback(const AmountBox::Answer& answer) {
  const RefPtr<Node> keep = this;
  if (answer) {
    const int price = static_cast<int>(answer->number());
    constexpr int kMoney = 0, kXu = 2;
    // The currency goes along as 2 for xu and 0 for money. The bag is refreshed last, after the
    // new price has been handed on.
    itemAction::setPrice(m_object, price, answer->inXu ? kXu : kMoney);
    describedItem->setPrice(m_object.index, m_object.x, m_object.y, price);
    showPrices();
  }
  closePopLayer();
}

void KuiItemdescVN::BuyCallBackFunc() {
  if (child(kBoxTag)) return;
  // For goods m_object.index is a place in the merchant's list, not an index into Item, so it
  // takes two lookups to reach the item.
  const KItem* const item = BuySell->GetItemidx(BuySell->GetItemIndex(m_shop, m_object.index));
  if (!item) return showBox(coreText("Item_Dest_NULL"));
  askCount(item->Genre == ItemGenre::kMedicine ? AmountBox::Kind::Medicine : AmountBox::Kind::Number,
           titleOfPurchase(*item),
           [this](const AmountBox::Answer& answer) { closesavemonybiaoPadCallback(answer); });
}
// The answer to "how many do you buy?"
void KuiItemdescVN::closesavemonybiaoPadCallback(const AmountBox::Answer& answer) {
  const RefPtr<Node> keep = this;
  // A cancelled box counts as 0, so neither it nor a typed 0 sends a request.
  if (const int count = answer ? static_cast<int>(answer->number()) : 0; count > 0)
    ask(request::BuyGoods{m_object.index, count, m_shop});
  closePopLayer();
}
