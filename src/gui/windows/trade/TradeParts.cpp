/*
 * Builds the shared pieces of the trade and stall windows: a side panel, a stall panel based on
 * it, and a popup for the item in a cell. The nodes are handed back as bare pointers; a panel is
 * added to the window it was made for, and its contents to the panel. showCellPopup() returns null
 * when there is nothing to show, and closeIfOpen() accepts that null.
 */
#include "gui/windows/trade/TradeParts.h"

#include "gui/ZELGameGuiManager.h"
#include "gui/items/ZELItemTooltipBuilder.h"
#include "gui/kit/WindowFrame.h"
#include "model/items/ItemUtil.h"

namespace trade {
namespace {

constexpr int kPopupZ = 19000, kPromptZ = 20000;

Node* priceLine(uint32_t price) {
  constexpr float kLineHeight = 24;
  Node* const line = make<Node>();
  const Label* const caption =
      kit::addLabel(*line, "Giá: ", {.color = {255, 226, 140}}, {0, kLineHeight / 2}, {0, 0.5f});
  const Node* const amount = line->add(ZELGameGuiManager::createMoneyRichText(price, kit::kFont, 16),
                                       {caption->size().width, kLineHeight / 2});
  // The size covers both parts, so whoever places the line can measure it: a caption of 30 and an
  // amount of 50 make it 80 wide.
  line->setSize({caption->size().width + amount->size().width, kLineHeight});
  return line;
}

}  // namespace

Panel* addSidePanel(Node& window, Size size, const std::string& picture, float closeSize,
                    std::function<void()> onClose) {
  constexpr float kScreenMargin = 8;
  // The cap at 1 lets the panel shrink but never grow.
  const float scale = std::min(kit::scaleToScreen(size, 1), 1.f);
  const Vec2 center = kit::screenCenter();
  // The position is the panel's middle, so half the scaled width is added to the margin: 322 wide
  // at scale 1 gives x 169. The minimum keeps the middle from passing the screen's centre when the
  // panel is wide.
  Panel* const panel = window.add(
      Panel::create(size), {std::min(kScreenMargin + scale * size.width / 2, center.x), center.y}, 110);
  panel->setAnchor({0.5f, 0.5f});
  panel->setScale(scale);
  kit::addBackground(*panel, picture, {24, 18, 12, 240});
  kit::addButton(*panel,
                 {.picture = "UI/UIcommon/Close_1.png", .size = {closeSize, closeSize}, .name = "close"},
                 {size.width - closeSize / 2, size.height - closeSize / 2}, std::move(onClose), 20)
      ->setSlices(false);
  return panel;
}

float rightEdgeOf(const Node& panel) { return panel.toWorld({panel.size().width, 0}).x; }

StallPanel addStallPanel(Node& window, const std::string& actionTitle, float closeSize,
                         std::function<void()> onClose) {
  constexpr Size kSize{322, 370};
  StallPanel stall;
  stall.panel = addSidePanel(window, kSize, "UI/trade/bayban.png", closeSize, std::move(onClose));
  stall.title = kit::addFittedLabel(*stall.panel, "", nameStyle(13), {kSize.width / 2, 335}, 214);
  stall.grid = stall.panel->add(ItemGrid::create(kStallGrid, {38, 38}), {28, 78});
  // Made without a click handler; the window that asks for the panel sets one on stall.action.
  stall.action = kit::addButton(*stall.panel,
                                {.picture = "UI/UIcommon/Button_B4_1.png",
                                 .pressed = "UI/UIcommon/Button_B4_2.png",
                                 .size = {110, 36},
                                 .title = actionTitle,
                                 .style = {.size = 15, .color = {255, 245, 220}}},
                                {kSize.width / 2, 44}, {});
  return stall;
}

kit::PopupStyle promptStyle(const std::string& name) { return kit::silverPopupStyle(name, kPromptZ); }

Node* showCellPopup(const ItemCell& cell, const std::string& name, std::vector<ItemPopupButton> buttons,
                    std::optional<uint32_t> price) {
  const _Object* const item = cell.item();
  Node* const tooltip =
      item ? ZELItemTooltipBuilder::createTooltip(*item, GetObjectBase(item->baseId), 0) : nullptr;
  if (!tooltip) return nullptr;
  // The footer depends on whether a price was given, not on its value, so a price of 0 still gets
  // its line.
  Node* const popup = showTipPopup(tooltip, {.buttons = std::move(buttons),
                                             .name = name,
                                             .z = kPopupZ,
                                             .footer = price ? priceLine(*price) : nullptr});
  if (!popup) return nullptr;
  constexpr float kMargin = 10;
  const Vec2 at = popupPositionNear(cell.topLeftInWorld(), popup->size(), kMargin);
  // Keeps the right edge on the screen: with a screen 800 wide and a popup of 200, x is at most
  // 590.
  popup->setPosition({std::min(at.x, kit::screenSize().width - popup->size().width - kMargin), at.y});
  return popup;
}

void closeIfOpen(Node* popup) {
  if (popup) popup->removeFromParent();
}

}  // namespace trade
