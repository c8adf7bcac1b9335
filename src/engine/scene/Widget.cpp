/*
 * Turns the touches that Touches dispatches into presses and clicks of one widget. A single
 * listener, created once the widget is touchable, feeds begin, move and end, and m_finger ties
 * these to one finger from claim to release. They report phases through touched, which calls the
 * handlers. An enclosing view may take the touch over on the way, and the widget then sees a
 * cancellation.
 */
#include "engine/scene/Widget.h"

#include "engine/base/App.h"
#include "engine/scene/Touches.h"

namespace engine {

void Widget::hear() {
  // The listener stays when the widget stops being touchable, so its began asks isTouchable again.
  if (m_listener || !isTouchable()) return;
  m_listener = listen({.began =
                           [this](const Touch& touch) {
                             // A second finger on a pressed widget does nothing, but must not reach what lies
                             // behind it.
                             return isTouchable() && holdsAt(touch.at) && (begin(touch) || isPressed());
                           },
                       .moved = [this](const Touch& touch) { move(touch); },
                       .ended = [this](const Touch& touch) { end(touch, true); },
                       .cancelled = [this](const Touch& touch) { end(touch, false); }});
}

// An explicit setting wins both ways: false refuses touches even with handlers set.
bool Widget::isTouchable() const { return m_touchable.value_or(m_bornTouchable || m_touched || m_clicked); }

void Widget::setTouchable(bool on) {
  m_touchable = on;
  hear();
}

void Widget::bornTouchable() {
  m_bornTouchable = true;
  hear();
}

void Widget::setEnabled(bool enabled) { m_enabled = enabled; }

void Widget::whenTouched(std::function<void(TouchPhase, const Touch&)> handler) {
  m_touched = std::move(handler);
  hear();
}

void Widget::whenClicked(std::function<void()> handler) {
  m_clicked = std::move(handler);
  hear();
}

void Widget::setTouchArea(Size area) { m_touchArea = area; }

bool Widget::holdsAt(Vec2 world) const {
  for (const Node* node = parent(); node; node = node->parent())
    if (!node->showsAt(world)) return false;
  if (m_touchArea == Size{}) return covers(world);
  const Size own = size();
  const Size area = m_touchArea;
  // Own size 40 x 20 with area 60 x 60 gives a rect from (-10, -20) to (50, 40).
  return Rect{(own.width - area.width) / 2, (own.height - area.height) / 2, area.width, area.height}.contains(
      toOwn(world));
}

bool Widget::begin(const Touch& touch) {
  if (m_finger || !m_enabled) return false;
  m_finger = touch.id;
  touched(TouchPhase::Began, touch);
  return true;
}

void Widget::move(const Touch& touch) {
  // Without a finger this never matches, so events after end are dropped.
  if (m_finger != touch.id) return;
  Widget* const view = viewThatTakes(touch);
  if (!view) return touched(TouchPhase::Moved, touch);
  // Comes first: it clears m_finger and reports Cancelled before the view begins.
  end(touch, false);
  app().touches.handOver(touch, *this, *view);
}

Widget* Widget::viewThatTakes(const Touch& touch) const {
  for (Node* node = scrolls() ? nullptr : parent(); node; node = node->parent())
    if (auto* const view = dynamic_cast<Widget*>(node); view && view->takesOver(touch)) return view;
  return nullptr;
}

void Widget::end(const Touch& touch, bool lifted) {
  if (m_finger != touch.id) return;
  m_finger.reset();
  // A widget disabled during the press gets Cancelled, not a click.
  const bool inside = lifted && m_enabled && holdsAt(touch.at) && !viewThatTakes(touch);
  if (inside && app().widgetReleased) app().widgetReleased(*this);
  touched(inside ? TouchPhase::Ended : TouchPhase::Cancelled, touch);
}

void Widget::touched(TouchPhase phase, const Touch& touch) {
  // Called through a copy, since the handler may replace itself.
  if (const auto handler = m_touched) handler(phase, touch);
  if (phase != TouchPhase::Ended) return;
  if (const auto handler = m_clicked) handler();
}

}  // namespace engine
