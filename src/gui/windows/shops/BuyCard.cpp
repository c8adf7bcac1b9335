// The card that shows a shop good with its price and sends the purchase.
#include "gui/ZELGameGuiManager.h"
#include "gui/items/ItemPopup.h"
#include "gui/items/ZELItemTooltipBuilder.h"
#include "gui/kit/Widgets.h"
#include "gui/windows/shops/ZELGuiNpcTrade.h"
#include "protocol/Send.h"
#include "protocol/Shops.h"

namespace {

constexpr int kLowestZ = 1000;
constexpr float kScreenMargin = 4;

// The lower left corner of a card below the anchor, or above it if there is no room below.
Vec2 cardPosition(Size card, const Node* anchor) {
  constexpr float kGap = 6;
  const Size screen = kit::screenSize();
  Vec2 at{(screen.width - card.width) / 2, (screen.height - card.height) / 2};
  if (anchor) {
    const Vec2 low = anchor->toWorld({}),
               high = anchor->toWorld({anchor->size().width, anchor->size().height});
    // y grows upwards. For an anchor from y 300 to 340 and a card 200 high, y becomes 300 - 6 -
    // 200 = 94; for an anchor from 100 to 140 it would be -106, so the card goes above, at 146.
    at = {(low.x + high.x - card.width) / 2, low.y - kGap - card.height};
    if (at.y < kScreenMargin) at.y = high.y + kGap;
  }
  // The lower margin is applied last, so a card too large for the screen keeps its lower left
  // corner in view and runs off at the right or top.
  return {std::max(std::min(at.x, screen.width - card.width - kScreenMargin), kScreenMargin),
          std::max(std::min(at.y, screen.height - card.height - kScreenMargin), kScreenMargin)};
}

}  // namespace

void ZELGuiNpcTrade::ShowBuyPopupStatic(const stBuyObject& good, const Node* anchor) {
  CloseBuyPopupStatic();
  Node* const scene = ZELGameGuiManager::gameScene();
  if (!scene || !good.base) return;
  LayerColor* const overlay = LayerColor::create({0, 0, 0, 90});
  scene->addChild(overlay, zorder::atLeast(kLowestZ), kBuyPopupName);
  overlay->listen({.began = [closeBeside = closingBeside(*overlay, anchor ? anchor->parent() : nullptr)](
                                const Touch& touch) { return closeBeside(touch.at); }});
  overlay->whenWheel([](Vec2, float) { return true; });

  _Object record = displayRecordOf(good);
  record.location.type = LocationType::ShopGoods;
  record.price = static_cast<uint32_t>(good.base->price);
  Node* const tooltip = ZELItemTooltipBuilder::createTooltip(record, good.base, TipFlag::Price);
  if (!tooltip) return;

  Button* const buy = ZELGameGuiManager::createCommonButton("Mua");
  Button* const decline = ZELGameGuiManager::createCommonButton("Không mua");
  // Copied into the click handler, because good is a reference that may be gone by the time of the
  // click.
  const BuyObjectRequest request{.objectId = good.base->id,
                                 .count = static_cast<uint32_t>(good.count),
                                 .level = static_cast<uint8_t>(good.level)};
  // Closing comes last, as it removes the overlay that holds this button. The card closes even if
  // sending fails.
  buy->whenClicked([request] {
    if (!send(request)) ZELGameGuiManager::showToast("Chưa kết nối máy chủ!");
    CloseBuyPopupStatic();
  });
  decline->whenClicked(CloseBuyPopupStatic);

  const Size tip = tooltip->size();
  // The extra 60 leaves 50 below the tooltip for the buttons and 10 above it. A tooltip of 240 by
  // 300 with a button row of 280 gives a card of 280 by 360, the tooltip starting at (20, 50).
  const Size size{std::max(tip.width + 20, ZELGameGuiManager::twoButtonRowMinWidth(buy, decline)),
                  tip.height + 60};
  Panel* const card = overlay->add(Panel::create(size), cardPosition(size, anchor));
  card->setName("__shop_card__");
  card->setFill({0, 0, 0, 230});
  card->setTouchable(true);
  kit::addBorder(*card, kit::kGoldBorder, 2);
  tooltip->setAnchor({0, 0});
  card->add(tooltip, {(size.width - tip.width) / 2, 50}, 2);
  card->addChild(buy, 5);
  card->addChild(decline, 5);
  ZELGameGuiManager::placeTwoButtonRow(buy, decline, size.width, 27);
}

// Repeats until no child of that name is left, and does nothing without a scene.
void ZELGuiNpcTrade::CloseBuyPopupStatic() {
  Node* const scene = ZELGameGuiManager::gameScene();
  while (scene && scene->child(kBuyPopupName)) scene->removeChild(kBuyPopupName);
}
