#include "older/windows/vn/items/KuiItemdescVN.h"

#include "older/windows/chat/ChatBar.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/items/ItemActions.h"
#include "older/windows/items/ItemPopups.h"
#include "older/windows/items/KuiItem.h"
#include "older/windows/items/MoneyText.h"
#include "older/windows/kit/OlderButton.h"
#include "older/windows/kit/SprFrame.h"
#include "older/windows/vn/game/KgameWorldVN.h"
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
constexpr float kKeysGap = 4, kKeysWidth = 58;

void showPrices() {  // in the bag
  if (auto* const bag = g_GameWorld ? g_GameWorld->dialog<KuiItem>(slot::kBag) : nullptr) bag->UpdateData();
}

}  // namespace

KuiItemdescVN::~KuiItemdescVN() = default;

float KuiItemdescVN::titleSize() const { return static_cast<float>(__FontSize + 2); }

KuiItemdescVN* KuiItemdescVN::create(const KUiItemdObject& object, Closed closed, ItemView::Mode mode) {
  auto* const popup = make<KuiItemdescVN>(object, std::move(closed), mode);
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
  if (!g_pCoreShell || !Item->isSlot(m_object.index)) return;
  describedItem->describe(Item[m_object.index]);
  if (m_mode != ItemView::Compared) addKeys(keysOf(Item[m_object.index], m_object, openWindows()));
}

void KuiItemdescVN::addshopdesc(int shop) {
  KuiItemdesc::addshopdesc(shop);
  if (g_GameWorld && g_GameWorld->isOpen(slot::kMarket)) return;
  m_keys = add(make<Node>(), {}, 3);
  const std::string frame = sprFrame("\\ui\\btn_equip\\buy.spr", 0);
  if (frame.empty()) return;
  Button* const buy = m_keys->add(OlderButton::create(frame, sprFrame("\\ui\\btn_equip\\buy.spr", 1)), {});
  buy->setName("buy");
  buy->setAnchor({0, 1});
  buy->whenClicked([this] { BuyCallBackFunc(); });
  setLayerPos(besideCell());
}

// Left of the cell with room for the keys between: a second click on the cell must not press one. Without
// that room, right of the cell.
Vec2 KuiItemdescVN::besideCell() const {
  const Rect& cell = m_object.rect;
  Vec2 at = getLayerPos();
  if (at.x >= cell.x) return at;
  at.x = cell.x - kKeysWidth - 2 * kKeysGap - getLayerSize().width;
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
    if (frame.empty()) continue;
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
  at.y = std::max(at.y, height - getLayerSize().height);
  setLayerPos(at);
}

void KuiItemdescVN::setLayerPos(Vec2 at) {
  KuiItemdesc::setLayerPos(at);
  if (!m_keys) return;
  const float right = at.x + getLayerSize().width + kKeysGap;
  m_keys->setPosition({std::min(right, size().width - kKeysWidth), at.y + getLayerSize().height});
}

void KuiItemdescVN::press(ItemKey key) {
  const RefPtr<Node> keep = this;
  if (act(key)) closePopLayer();
}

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
  if (child(kBoxTag)) return;
  if (Item[m_object.index].Genre == ItemGenre::kEquipment) return tellPlayer(coreText("SplitError"));
  askCount(AmountBox::Kind::Number, coreText("ITEM_DESC_QUANTITY"),
           [this](const AmountBox::Answer& answer) { closeBreakItemBackFunc(answer); });
}
void KuiItemdescVN::closeBreakItemBackFunc(const AmountBox::Answer& answer) {
  const RefPtr<Node> keep = this;
  if (answer) itemAction::split(m_object, static_cast<int>(answer->number()));
  closePopLayer();
}

void KuiItemdescVN::DinhGiaCallBackFunc() {
  if (NpcSet->GetNPCBaiTan(Player[1].m_nNpcIndex) == 1) return;  // the stall is open
  removeChild(kBoxTag);
  addChild(AmountBox::create({.title = coreText("InputMoney"),
                              .kind = AmountBox::Kind::Price,
                              .text = std::to_string(Item[m_object.index].StallPrice)},
                             [this](const AmountBox::Answer& answer) { closeDinhGiaPadCallback(answer); }),
           6, kBoxTag);
}
void KuiItemdescVN::closeDinhGiaPadCallback(const AmountBox::Answer& answer) {
  const RefPtr<Node> keep = this;
  if (answer) {
    const int price = static_cast<int>(answer->number());
    constexpr int kMoney = 0, kXu = 2;
    itemAction::setPrice(m_object, price, answer->inXu ? kXu : kMoney);
    describedItem->setPrice(m_object.index, m_object.x, m_object.y, price);
    showPrices();
  }
  closePopLayer();
}

void KuiItemdescVN::BuyCallBackFunc() {
  if (child(kBoxTag)) return;
  const KItem* const item = BuySell->GetItemidx(BuySell->GetItemIndex(m_shop, m_object.index));
  if (!item) return showBox(coreText("Item_Dest_NULL"));
  askCount(item->Genre == ItemGenre::kMedicine ? AmountBox::Kind::Medicine : AmountBox::Kind::Number,
           titleOfPurchase(*item),
           [this](const AmountBox::Answer& answer) { closesavemonybiaoPadCallback(answer); });
}
void KuiItemdescVN::closesavemonybiaoPadCallback(const AmountBox::Answer& answer) {
  const RefPtr<Node> keep = this;
  if (const int count = answer ? static_cast<int>(answer->number()) : 0; count > 0)
    ask(request::BuyGoods{m_object.index, count, m_shop});
  closePopLayer();
}

// ---- What plain windows open

namespace {
constexpr int kPopupTag = 1001, kComparedTag = 1002;

// The bag lies above a shop: the description beside it would stay under that of the bag's item.
void closeOthers(const OlderDialog& window) {
  for (const DialogSlot* slot : slot::kAll) {
    auto* const other = g_GameWorld ? g_GameWorld->dialog<OlderDialog>(*slot) : nullptr;
    if (!other || other == &window || !other->child<KuiItemdesc>(kPopupTag)) continue;
    other->removeChild(kPopupTag);
    if (other->child<KuiItemdesc>(kComparedTag)) other->removeChild(kComparedTag);
  }
}

bool isPlainGame() { return g_GameWorld && !dynamic_cast<KgameWorldVN*>(g_GameWorld); }

// For a second description: to the left of the first one, else below or above it, else beyond its keys.
Vec2 placeBeside(const KuiItemdesc& popup, Size second) {
  constexpr float kGap = 8;
  const Vec2 at = popup.getLayerPos();
  const Size size = popup.getLayerSize();
  const float top = at.y + size.height;
  if (const float left = at.x - second.width - kGap; left >= 0)
    return {left, std::max(top - second.height, 0.f)};
  if (const float below = at.y - second.height - kGap; below >= 0) return {at.x, below};
  if (top + kGap + second.height <= popup.size().height) return {at.x, top + kGap};
  return {at.x + size.width + kKeysWidth + 2 * kKeysGap, std::max(top - second.height, 0.f)};
}

}  // namespace

KuiItemdesc* createItemPopup(const KUiItemdObject& object, std::function<void()> closed,
                             ItemView::Mode mode) {
  ChatBar::hidePassing();  // they would lie on it
  // Goods of a stall have their key to buy in both editions.
  if (isPlainGame() && object.kind != UiObject::kStallGoods)
    return KuiItemdesc::create(object, std::move(closed), mode);
  return KuiItemdescVN::create(object, std::move(closed), mode);
}

KuiItemdesc* createGoodsPopup(int shop, const KUiItemdObject& object) {
  ChatBar::hidePassing();
  if (isPlainGame()) return KuiItemdesc::createForGoods(shop, object);
  return KuiItemdescVN::createForGoods(shop, object);
}

KuiItemdesc* showItemPopup(OlderDialog& window, const KUiItemdObject& tapped, ItemView::Mode mode) {
  window.removeChild(kPopupTag);
  window.removeChild(kComparedTag);
  closeOthers(window);
  KuiItemdesc* const popup = createItemPopup(
      tapped, [&window] { window.removeChild(kComparedTag); }, mode);
  if (!popup) return nullptr;
  popup->setPosition(window.toOwn({0, 0}));  // it covers the screen, wherever the window is
  window.addChild(popup, 3, kPopupTag);
  return popup;
}

KuiItemdesc* showItemPopups(OlderDialog& window, const KUiItemdObject& tapped, ItemView::Mode mode) {
  KuiItemdesc* const popup = showItemPopup(window, tapped, mode);
  if (!popup) return nullptr;

  const KItem& item = Item[tapped.index];
  const KItemList& list = Player[1].m_ItemList;
  const int place = item.Genre == ItemGenre::kEquipment ? KItemList::GetEquipPlace(item.DetailType) : -1;
  int worn = place >= 0 ? list.m_EquipItem[static_cast<size_t>(place)] : 0;
  if (!worn && place >= 0 && item.DetailType == EquipKind::kRing)
    worn = list.m_EquipItem[static_cast<size_t>(Gear::Ring2)];
  if (!worn || worn == tapped.index || tapped.container == Container::kWorn) return popup;
  KUiItemdObject other;
  other.index = worn;
  other.container = Container::kWorn;  // its active attributes are marked
  other.width = tapped.width;
  other.rect = tapped.rect;
  KuiItemdesc* const compared = createItemPopup(other, {}, ItemView::Compared);
  window.addChild(compared, 2, kComparedTag);
  compared->setLayerPos(placeBeside(*popup, compared->getLayerSize()));
  return popup;
}
