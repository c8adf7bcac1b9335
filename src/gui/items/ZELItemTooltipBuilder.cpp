// The layout of tooltips. The slots are in ItemSlot.cpp.
#include "gui/items/ZELItemTooltipBuilder.h"

#include <algorithm>

#include "gui/items/PlayerItems.h"
#include "res/sprites/ZELPakManager.h"

namespace {

constexpr float kTitleSize = 20, kTextSize = 17;
constexpr float kMaxWidth = 340, kLeastRoom = 10;
constexpr float kSecondsPerFrame = 0.12f;

Color3B textColor(uint32_t argb) {
  if ((argb & 0xFFFFFF) == 0) return kWhite;
  return {static_cast<uint8_t>(argb >> 16), static_cast<uint8_t>(argb >> 8), static_cast<uint8_t>(argb)};
}

Label* makeLabel(const MockTipTextCell& cell, float fontSize, float room) {
  Label* label = Label::create(cell.text, {.size = fontSize, .color = textColor(cell.colour)});
  if (label->size().width > room) label->setArea({room, 0});
  return label;
}

// Adds the cells of one line above `bottom` and returns the line's size.
Size layOutLine(Node& tooltip, const CToolTips::stTipLine& line, float bottom, float fontSize) {
  float x = 0, height = 0;
  std::vector<Node*> backgrounds;
  for (const auto& cell : line.cells) {
    if (!cell) continue;
    if (cell->GetText()) {
      Label* label = makeLabel(static_cast<const MockTipTextCell&>(*cell), fontSize,
                               std::max(kLeastRoom, kMaxWidth - x));
      tooltip.add(label, {x, bottom})->setAnchor({0, 0});
      x += label->size().width;
      height = std::max(height, label->size().height);
      continue;
    }
    const auto& animation = static_cast<const MockTipAnimCell&>(*cell);
    Sprite* sprite =
        ZELPakManager::getInstance()->createAnimationSprite(animation.location, kSecondsPerFrame);
    if (!sprite) continue;
    tooltip.add(sprite, {x, bottom}, animation.inFlow ? 0 : -1)->setAnchor({0, animation.inFlow ? 0.f : 1.f});
    if (animation.inFlow)
      height = std::max(height, sprite->size().height + animation.offsetY);
    else
      backgrounds.push_back(sprite);
    if (animation.resetX) x = 0;
    if (animation.resetX || animation.advances) x += sprite->size().width + animation.offsetX;
  }
  for (Node* background : backgrounds) background->setPosition({background->position().x, bottom + height});
  return {x, height};
}

}  // namespace

Node* ZELItemTooltipBuilder::createTooltip(const _Object& item, const _ObjectBase* base, unsigned flags) {
  if (!base) return nullptr;
  CToolTips tips;
  return layOut(*UpdateMyObjectToolTips(item, base, tips, flags, playerItems()));
}

Node* ZELItemTooltipBuilder::layOut(const CToolTips& tips) {
  Node* tooltip = make<Node>();
  tooltip->setName("tooltip");
  if (tips.lines.empty()) {
    Label* label =
        tooltip->add(Label::create("Tooltip is empty (No data parsed)", {.size = 16, .color = kRed}), {});
    label->setAnchor({0, 0});
    tooltip->setSize({label->size().width, label->size().height + 4});
    return tooltip;
  }
  Size size;
  for (size_t i = tips.lines.size(); i-- > 0;) {
    const Size line = layOutLine(*tooltip, tips.lines[i], size.height, i == 0 ? kTitleSize : kTextSize);
    size = {std::max(size.width, line.width), size.height + line.height};
  }
  tooltip->setSize(size);
  return tooltip;
}
