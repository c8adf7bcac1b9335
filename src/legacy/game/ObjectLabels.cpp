// The names of things that lie on the ground.
#include "core/text/Translate.h"
#include "legacy/draw/DirectDrawing.h"
#include "legacy/game/KgameWorld.h"

namespace {

constexpr int kLabelTag = 2;
constexpr int kObjectSlots = 256;

}  // namespace

void KgameWorld::DrawPrimitives_obj(int object, const KRUImage& image, Color3B color, const char* name) {
  // Slot 0 and negative numbers are refused too, so the tags in use are 1 to 255.
  if (object < 1 || object >= kObjectSlots) return;
  Node* node = m_pObjectLayer->child(object);
  // The object number is the child's tag, so a later call finds the same node and only moves it.
  if (!node) m_pObjectLayer->addChild(node = make<Node>(), 0, object);
  node->setPosition(screenPoint({image.oPosition.x, image.oPosition.y, 0}));
  // Without a name the node has still been moved.
  if (!name) return;
  Label* label = node->child<Label>(kLabelTag);
  if (!label) {
    label = Label::create(translate(name), {.size = 14, .font = "fonts/font_14.fnt"});
    label->setPosition({0, 30});
    node->addChild(label, 1, kLabelTag);
  }
  label->setColor(color);
}
