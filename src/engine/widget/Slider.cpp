/*
 * Turns touches on a bar into a whole percentage and draws the bar, a fill up to that share, and a
 * thumb at its end. touched stores the value through setPercent, which tells nobody, and then
 * reports a difference itself; draw derives fill and thumb from the value afresh, so a new value
 * needs no layout step.
 */
#include "engine/widget/Slider.h"

#include <algorithm>
#include <cmath>

#include "engine/widget/Look.h"

namespace engine {

Slider* Slider::create(const std::string& bar, const std::string& fill, const std::string& thumb) {
  return make<Slider>(bar, fill, thumb);
}

bool Slider::init(const std::string& bar, const std::string& fill, const std::string& thumb) {
  m_bar = Sprite::create(bar);
  m_fill = Sprite::create(fill);
  m_thumb = Sprite::create(thumb);
  for (Sprite* part : {m_bar.get(), m_fill.get()}) {
    part->setAnchor({});
    part->setSlices(true);
  }
  setSize(m_bar->size());
  bornTouchable();
  return Widget::init();
}

void Slider::setSize(Size size) {
  Widget::setSize(size);
  m_bar->setSize(size);
  m_fill->setSize(size);
}

void Slider::setPercent(int percent) { m_percent = std::clamp(percent, 0, 100); }
void Slider::whenChanged(std::function<void(int)> handler) { m_changed = std::move(handler); }

// With a 200 x 10 bar and a 30 x 30 thumb, the area starts at (-15, -10) and measures 230 x 30.
// Outside the bar, the base class must also accept the bar's centre.
bool Slider::holdsAt(Vec2 world) const {
  const Size bar = size(), thumb = m_thumb->size();
  const float above = std::max(thumb.height - bar.height, 0.f) / 2, beside = thumb.width / 2;
  const Rect area{-beside, -above, bar.width + 2 * beside, bar.height + 2 * above};
  return Widget::holdsAt(world) ||
         (area.contains(toOwn(world)) && Widget::holdsAt(toWorld({bar.width / 2, bar.height / 2})));
}

void Slider::touched(TouchPhase phase, const Touch& touch) {
  const int before = m_percent;
  if (phase != TouchPhase::Cancelled && size().width > 0)
    setPercent(static_cast<int>(std::lround(std::clamp(toOwn(touch.at).x / size().width, 0.f, 1.f) * 100)));
  Widget::touched(phase, touch);
  // The handler is copied, so it may replace itself through whenChanged while it runs.
  if (const auto changed = m_changed; changed && m_percent != before) changed(m_percent);
}

void Slider::draw(Painter& painter, const Transform& toScreen) {
  const Size bar = size();
  const float filled = bar.width * static_cast<float>(m_percent) / 100;
  drawPart(*m_bar.get(), *this, shade(), painter, toScreen);
  if (m_percent > 0) {
    // Clipping instead of resizing keeps the fill's nine parts undistorted.
    painter.beginClip(toScreen, {filled, bar.height});
    drawPart(*m_fill.get(), *this, shade(), painter, toScreen);
    painter.endClip();
  }
  m_thumb->setPosition({filled, bar.height / 2});
  drawPart(*m_thumb.get(), *this, shade(), painter, toScreen);
}

}  // namespace engine
