// The names of things that lie on the ground.
#include <cmath>
#include <ranges>

#include "core/text/Translate.h"
#include "older/windows/draw/DirectDrawing.h"
#include "older/windows/game/KgameWorld.h"
#include "older/world/objects/KObj.h"
#include "older/world/shell/Globals.h"

namespace {

constexpr int kLabelTag = 2;

// Where nobody else's name stands: names of things that lie close together are stacked.
float freeHeight(const Node& layer, const Node& node, const Label& label) {
  // The heights tried are 30, 45, 60 and so on. At 120 the search ends without a check, so in a
  // big heap names can overlap there.
  constexpr float kAbove = 30, kLine = 15, kHighest = 120;
  const auto isTaken = [&](float height) {
    for (const Node* other : layer.children()) {
      const Label* const name = other == &node ? nullptr : other->child<Label>(kLabelTag);
      if (!name) continue;
      // Distance between the other name and the spot tried for this one. Names 60 and 40 wide
      // collide when they are less than 50 apart sideways and less than 15 in height.
      const Vec2 apart = other->position() + name->position() - node.position() - Vec2{0, height};
      if (std::abs(apart.y) < kLine && std::abs(apart.x) < (name->size().width + label.size().width) / 2)
        return true;
    }
    return false;
  };
  float height = kAbove;
  while (height < kHighest && isTaken(height)) height += kLine;
  return height;
}

}  // namespace

void KgameWorld::DrawPrimitives_obj(int object, const KRUImage& image, Color3B color, const char* name) {
  if (!Object_->isSlot(object)) return;
  Node* node = m_pObjectLayer->child(object);
  // The tag is the object's number, which objectNamedAt hands back for a tap.
  if (!node) m_pObjectLayer->addChild(node = make<Node>(), 0, object);
  node->setPosition(screenPoint({image.oPosition.x, image.oPosition.y, 0}));
  // Without a name the call only moves the node; a label it already has stays.
  if (!name) return;
  Label* label = node->child<Label>(kLabelTag);
  if (!label) {
    label = Label::create(translate(name), {.size = 14, .font = "fonts/font_14.fnt"});
    // Needs the node in its place and the label's width known. The height is chosen once, so names
    // don't jump while neighbours come and go.
    label->setPosition({0, freeHeight(*m_pObjectLayer, *node, *label)});
    node->addChild(label, 1, kLabelTag);
  }
  label->setColor(color);
}

int KgameWorld::objectNamedAt(Vec2 at) const {
  for (const Node* const node : m_pObjectLayer->children() | std::views::reverse) {  // from the front
    // Hidden nodes and those without a label can't be hit.
    const Label* const name = node->isVisible() ? node->child<Label>(kLabelTag) : nullptr;
    if (name && name->covers(at)) return node->tag();
  }
  return 0;
}
