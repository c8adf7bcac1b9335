// The layout of tooltips. The slots are in ItemSlot.cpp.
#include "gui/items/ZELItemTooltipBuilder.h"

#include <algorithm>
#include <ranges>

#include "gui/items/PlayerItems.h"
#include "res/sprites/ZELPakManager.h"

namespace {

constexpr float kTitleSize = 20, kTextSize = 17;
constexpr float kMaxWidth = 340;
constexpr float kSecondsPerFrame = 0.12f;

// A color whose lower 24 bits are 0 becomes white, so black can't be asked for. The alpha byte is
// dropped: 0xFFFFD700 gives 255, 215, 0.
Color3B textColor(uint32_t argb) {
  if ((argb & 0xFFFFFF) == 0) return kWhite;
  return {static_cast<uint8_t>(argb >> 16), static_cast<uint8_t>(argb >> 8), static_cast<uint8_t>(argb)};
}

// One visual row of a tip line. Its width so far is also the x of the next node. Placing a node
// doesn't widen the row, as the caller adds the width itself, and the y stays 0 until the heights
// of all rows are known.
struct Row {
  std::vector<Node*> nodes;
  Size size;

  void place(Node* node) {
    node->setPosition({size.width, 0});
    nodes.push_back(node);
  }
};

// Adds the cells of one line above `bottom` and returns the line's size. A text that doesn't fit beside those
// before it starts a row of its own.
Size layOutLine(Node& tooltip, const CToolTips::stTipLine& line, float bottom, float fontSize) {
  std::vector<Row> rows(1);
  std::vector<Node*> backgrounds;
  for (const auto& cell : line.cells) {
    if (!cell) continue;
    if (cell->GetText()) {
      // The cast rests on GetText alone: a cell that returns true must be a text cell, and any
      // other an animation cell.
      const auto& text = static_cast<const MockTipTextCell&>(*cell);
      Label* label = Label::create(text.text, {.size = fontSize, .color = textColor(text.colour)});
      const float left = rows.back().size.width;
      // After 200 units a label of 160 would reach 360, beyond 340, and so starts a new row. The
      // first label of a row never does, or an overlong one would leave an empty row behind.
      if (left > 0 && left + label->size().width > kMaxWidth) rows.emplace_back();
      // Limits the width and leaves the height open, so the text wraps. The size is read again
      // below because this changes it.
      if (label->size().width > kMaxWidth) label->setArea({kMaxWidth, 0});
      tooltip.add(label, {})->setAnchor({0, 0});
      Row& row = rows.back();
      row.place(label);
      row.size = {row.size.width + label->size().width, std::max(row.size.height, label->size().height)};
      continue;
    }
    const auto& animation = static_cast<const MockTipAnimCell&>(*cell);
    Sprite* sprite =
        ZELPakManager::getInstance()->createAnimationSprite(animation.location, kSecondsPerFrame);
    if (!sprite) continue;
    // An animation in the flow stands on the row like a label. Any other lies behind the text and
    // hangs from its top edge.
    tooltip.add(sprite, {}, animation.inFlow ? 0 : -1)->setAnchor({0, animation.inFlow ? 0.f : 1.f});
    Row& row = rows.back();
    if (animation.inFlow) {
      row.place(sprite);
      row.size.height = std::max(row.size.height, sprite->size().height + animation.offsetY);
    } else {
      sprite->setPosition({row.size.width, 0});
      backgrounds.push_back(sprite);
    }
    // Independent of the flow: a background may push the following cells to the right, too.
    if (animation.advances) row.size.width += sprite->size().width + animation.offsetX;
  }

  Size size;
  // Rows are stacked from the last one up, because y grows upward. With bottom 100 and heights 20
  // and 24, the second row lies at 100, the first at 124, and the line is 44 high.
  for (const Row& row : std::views::reverse(rows)) {
    for (Node* node : row.nodes) node->setPosition({node->position().x, bottom + size.height});
    size = {std::max(size.width, row.size.width), size.height + row.size.height};
  }
  // Has to wait for the loop above, since the top of the line is known only then.
  for (Node* background : backgrounds)
    background->setPosition({background->position().x, bottom + size.height});
  return size;
}

}  // namespace

Node* ZELItemTooltipBuilder::createTooltip(const _Object& item, const _ObjectBase* base, unsigned flags) {
  if (!base) return nullptr;
  CToolTips tips;
  return layOut(*UpdateMyObjectToolTips(item, base, tips, flags, playerItems(), playerLevel()));
}

// Always returns a node. Without any lines it holds a red notice instead.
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
