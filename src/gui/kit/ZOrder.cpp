/*
 * Hands out z-orders from one shared counter, which runs from `kCounterStart` to `kCounterLimit`
 * and then renumbers the running scene's windows. A window that must lie above a fixed band leaves
 * that range through `lift`, and a task on it takes it back once the band is free.
 */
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
  // Closes the gaps: windows at 450, 7000 and 8999 get 300, 301 and 302, and the counter goes on
  // at 303.
  int z = kCounterStart;
  if (const Scene* scene = app().scenes.running())
    for (Node* child : scene->children())
      if (child->z() >= kCounterStart && child->z() < kCounterLimit) child->setZ(z++);
  return z;
}

// The task also marks a lifted window. `isInFixedBand` skips windows that have it; otherwise a
// lifted window would wait for itself, or two for each other, and neither would come down.
constexpr char kLowerTask[] = "lower";

// Message boxes always open in front, so a lifted window needn't stay above them.
bool isInFixedBand(Node& node) {
  return node.isVisible() && node.z() >= kCounterLimit && node.z() < kToast - 1 &&
         node.name() != "messageBox" && !node.tasks().pending(kLowerTask);
}

void lowerWhenFree(Node& window) {
  const Scene* const scene = app().scenes.running();
  if (!scene || std::ranges::any_of(scene->children(), [](Node* node) { return isInFixedBand(*node); }))
    return;
  window.setZ(next());
  window.tasks().cancel(kLowerTask);
}

}  // namespace

int next() { return atLeast(kCounterStart); }

int atLeast(int minimum) {
  // With the counter at 305, `atLeast(900)` returns 900 and the next call of `next` returns 901.
  int& value = singleton<Counter>().value;
  if (value >= kCounterLimit) value = renumberWindows();
  value = std::max(value, minimum);
  return value++;
}

void raise(Node* node) {
  if (node && node->z() < kCounterLimit) node->setZ(next());
}

bool isHidden(const Node& window, const Node* panel) {
  if (!window.parent() || !window.isVisible() || !panel) return false;
  const Vec2 middle = panel->toWorld({panel->size().width / 2, panel->size().height / 2});
  const auto covers = [middle](const Node* other) { return other->isVisible() && other->covers(middle); };
  return std::ranges::any_of(window.parent()->children(), [&](const Node* other) {
    // Windows from the limit up are left out, since `raise` can't get above them.
    return other->isVisible() && other->z() > window.z() && other->z() < kCounterLimit &&
           std::ranges::any_of(other->children(), covers);
  });
}

int forBox(const Node& scene) { return aboveWindows(scene, kBox); }

int aboveWindows(const Node& scene, int minimum) {
  int z = minimum;
  // Skipping children from `kToast - 1` up keeps the result below the toasts: a child at 25998
  // gives 25999 at most.
  for (const Node* child : scene.children())
    if (child->isVisible() && child->z() < kToast - 1) z = std::max(z, child->z() + 1);
  return z;
}

void lift(Node* window) {
  const Scene* const scene = app().scenes.running();
  if (!window || !scene) return;
  const int z = aboveWindows(*scene, next());
  // Only a value in the counter's range moves the counter on. Above a box at 9800 the window gets
  // 9801, and the counter stays where it was.
  window->setZ(z < kCounterLimit ? atLeast(z) : z);
  if (window->z() >= kCounterLimit)
    window->tasks().every(0, kLowerTask, [window](float) { lowerWhenFree(*window); });
}

}  // namespace zorder
