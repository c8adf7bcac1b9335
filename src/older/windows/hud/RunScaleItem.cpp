/*
 * Makes a button that swells while a finger holds it and shrinks on release or cancel. Each new
 * animation first stops the running one, so two never pull at the scale together.
 */
#include "older/windows/hud/RunScaleItem.h"

namespace {

constexpr float kGrowth = 0.3f, kGrowSeconds = 0.08f, kBounceSeconds = 0.1f;

}  // namespace

RunScaleItem* RunScaleItem::create(const std::string& normal, const std::string& pressed, float scale,
                                   std::function<void()> clicked) {
  RunScaleItem* const item = make<RunScaleItem>();
  item->setPictures(normal, pressed);
  // The button's own zoom is set to zero because growTo does the scaling.
  item->setPressZoom(0);
  item->setScale(scale);
  item->m_normalScale = scale;
  // The growth is added, not multiplied: a scale of 0.8 becomes 1.1.
  item->m_pressedScale = scale + kGrowth;
  item->whenClicked(std::move(clicked));
  return item;
}

void RunScaleItem::selected() { growTo(m_pressedScale); }
void RunScaleItem::unselected() { growTo(m_normalScale); }

void RunScaleItem::bounce() {
  stopActions();
  run(act::sequence({act::scaleTo(kBounceSeconds, m_pressedScale, m_pressedScale),
                     act::scaleTo(kBounceSeconds, m_normalScale, m_normalScale)}));
}

void RunScaleItem::growTo(float scale) {
  stopActions();
  if (scaleX() != scale) run(act::scaleTo(kGrowSeconds, scale, scale));
}

void RunScaleItem::touched(TouchPhase phase, const Touch& touch) {
  if (phase == TouchPhase::Began) selected();
  if (phase == TouchPhase::Ended || phase == TouchPhase::Cancelled) unselected();
  // The base class still gets every phase, so its own handling of touches goes on.
  Button::touched(phase, touch);
}
