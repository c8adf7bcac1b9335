/*
 * A box that switches its mark on and off when a touch ends on it. Box and mark are sprites that
 * the widget draws itself, with its own shade, and simple shapes take their place if a picture is
 * missing. touched() changes the state, lets the base class act and then tells the handler.
 */
#include "engine/widget/CheckBox.h"

#include "engine/base/App.h"
#include "engine/scene/Touches.h"
#include "engine/widget/Look.h"

namespace engine {
namespace {

constexpr Size kPlainBox{24, 24};

}  // namespace

CheckBox* CheckBox::create(const std::string& box, const std::string& mark) {
  return make<CheckBox>(box, mark);
}

bool CheckBox::init(const std::string& box, const std::string& mark) {
  m_box = Sprite::create(box);
  m_box->setAnchor({});
  m_mark = Sprite::create(mark);
  // Both sprites must exist by now, because setSize() adjusts them too.
  setSize(m_box->frame() ? m_box->size() : kPlainBox);
  bornTouchable();
  return Widget::init();
}

void CheckBox::setSize(Size size) {
  Widget::setSize(size);
  m_box->setSlices(true);
  m_box->setSize(size);
  m_mark->setPosition({size.width / 2, size.height / 2});
}

void CheckBox::whenChanged(std::function<void(bool)> handler) { m_changed = std::move(handler); }

void CheckBox::touched(TouchPhase phase, const Touch& touch) {
  // The second half of a double click would undo the first one.
  const bool toggled = phase == TouchPhase::Ended && !app().touches.followsQuickly();
  if (toggled) m_checked = !m_checked;
  Widget::touched(phase, touch);
  // The handler is called through a copy, so it may replace itself with whenChanged() while it
  // runs.
  if (const auto changed = m_changed; toggled && changed) changed(m_checked);
}

void CheckBox::draw(Painter& painter, const Transform& toScreen) {
  if (m_box->frame())
    drawPart(*m_box.get(), *this, shade(), painter, toScreen);
  else
    drawPlainBox(painter, toScreen, size(), shade(), globalZ());
  if (!m_checked) return;
  if (m_mark->frame()) return drawPart(*m_mark.get(), *this, shade(), painter, toScreen);
  // The mark without a picture is a filled box of half the size: 12 by 12 at (6, 6) in a box of
  // 24.
  painter.quad({.color = shade(), .globalZ = globalZ()}, toScreen,
               {size().width / 4, size().height / 4, size().width / 2, size().height / 2}, {});
}

}  // namespace engine
