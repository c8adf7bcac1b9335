/*
 * Builds a merchant's window, where the player picks goods, types a number and buys. The buy key
 * and the number field belong together: the field is added only if the key is. A purchase is
 * checked, brought into range, written back to the field and remembered in m_lastPurchase. When
 * other goods are chosen, that record decides whether the number still holds.
 */
#include "older/windows/shops/KuiShop.h"

#include <algorithm>

#include "gui/kit/DoubleClick.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/items/KuiItem.h"
#include "older/windows/kit/AmountBox.h"
#include "older/windows/kit/AmountField.h"
#include "older/windows/kit/Markup.h"
#include "older/world/items/ItemRequests.h"
#include "older/world/items/KBuySell.h"
#include "older/world/items/KItem.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

using namespace panelSize;

std::string picture(const char* name) { return "\\spr\\ui3\\older\\shop" + std::string(name) + ".spr"; }

KuiShop::Style plainStyle() {
  return {.panel = picture(""),
          .at = {W / 2, H / 2 + 60},
          .anchor = {1, 0.5f},
          .gridCorner = {24, H - 72},
          .close = {picture("_close"), {W / 2 + 69, 46}},
          .previous = {picture("_previous"), {W / 2 - 50, 70}, 3},
          .next = {picture("_next"), {W / 2 + 50, 70}, 3},
          .buy = {picture("_buy"), {W / 2 - 70, 46}}};
}
constexpr PanelPlace kCount{W / 2 - 10, 47};

}  // namespace

void KgameWorld::openNpcshop(int shop) {
  open(slot::kNpcShop, KuiShop::create(shop));
  open(slot::kBag, KuiItem::create());
  closeWithBag(slot::kNpcShop);
}

KuiShop::~KuiShop() = default;

KuiShop* KuiShop::create(int shop) { return make<KuiShop>(shop, plainStyle()); }

bool KuiShop::init(int shop, const Style& style) {
  if (!GoodsWindow::init(style)) return false;
  // Has to come before UpdateData, which shows the goods of m_shop.
  m_shop = shop;
  // Without this key m_count stays null. That is allowed, because buyCallBackFunc runs only from
  // the key, and chosen touches the field only after a purchase made there.
  if (addKey(style.buy, "buy", kit::oncePerTwoPresses([this] { buyCallBackFunc(); }))) addCount();
  UpdateData();
  return true;
}

void KuiShop::addCount() {
  m_count =
      panel().add(make<AmountField<EditBox>>(Size{50, 24}, "ui/editbg.png"), kCount.on(panel().size()), 1);
  m_count->setName("count");
  m_count->setStyle(olderText(kYellow, 16));
  m_count->setPlaceholder(coreText("InputNumber"), olderText(kWhite, 12));
  m_count->setAlign(Align::Center);
  m_count->setInput(EditBox::Numeric);
  m_count->setMaxLength(3);
  m_count->setText("1");
}

void KuiShop::buyCallBackFunc() {
  constexpr uint32_t kMostPieces = 100;
  // An emptied field counts as one piece.
  const std::string typed = m_count->text().empty() ? "1" : m_count->text();
  // The missing choice is reported first, so a bad number is mentioned only when there are goods
  // to buy.
  const char* const refusal = !m_chosen                                    ? "Item_Miss_Error"
                              : AmountBox::refusalOf({}, typed) != nullptr ? "Input_Invalid_Number"
                                                                           : nullptr;
  if (refusal) return showBox(coreText(refusal));
  // The field takes three digits, but a purchase has at most 100 pieces: 250 becomes 100.
  const uint32_t count = std::clamp(AmountBox::Entered{typed}.number(), 1u, kMostPieces);
  m_count->setText(std::to_string(count));
  // The text is read back after the correction. chosen compares the field with it, so the typed
  // 250 would never match the 100 that is shown.
  m_lastPurchase = {m_chosen->object.index, m_count->text()};
  ask(request::BuyGoods{m_chosen->object.index, static_cast<int>(count), m_shop});
}

// The number that was typed for some goods doesn't hold for others, except between kinds of potions.
void KuiShop::chosen(int goods) {
  const auto isPotion = [this](int column) {
    // Goods without an item count as no potion.
    const KItem* const item = BuySell->GetItemidx(BuySell->GetItemIndex(m_shop, column));
    return item && item->Genre == ItemGenre::kMedicine;
  };
  if (m_lastPurchase && isPotion(m_lastPurchase->goods) && isPotion(goods)) return;
  if (!m_lastPurchase || m_lastPurchase->goods == goods) return;
  // After buying 20 pieces, choosing other goods turns the 20 into 1. If the player has typed 5
  // since, the 5 stays.
  if (m_count->text() == m_lastPurchase->count) m_count->setText("1");
  // The record goes either way, so later choices leave the field alone until the next purchase.
  m_lastPurchase.reset();
}

void KuiShop::UpdateData() { show(m_shop, &iCoreShell::GetDataNpcShop); }
