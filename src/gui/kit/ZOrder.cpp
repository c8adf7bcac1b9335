#include "gui/kit/ZOrder.h"

#include "core/Singleton.h"
#include "engine/engine.h"

namespace zorder {
namespace {

struct Counter {
  int value = kCounterStart;
};

// Returns the first free z-order.
int renumberWindows() {
  int z = kCounterStart;
  if (const Scene* scene = app().scenes.running())
    for (Node* child : scene->children())
      if (child->z() >= kCounterStart && child->z() < kCounterLimit) child->setZ(z++);
  return z;
}

}  // namespace

int next() { return atLeast(kCounterStart); }

int atLeast(int minimum) {
  int& value = singleton<Counter>().value;
  if (value >= kCounterLimit) value = renumberWindows();
  value = std::max(value, minimum);
  return value++;
}

void raise(Node* node) {
  if (node && node->z() < kCounterLimit) node->setZ(next());
}

int forBox(const Node& scene) {
  int z = kBox;
  for (const Node* child : scene.children())
    if (child->isVisible() && child->z() < kToast - 1) z = std::max(z, child->z() + 1);
  return z;
}

}  // namespace zorder
