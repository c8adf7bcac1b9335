/*
 * Draws boxes with children: draw paints the fill, visit wraps the base's walk in a clip, and
 * showsAt applies the same limit to places. LayerColor is colored through the node's own color and
 * opacity.
 */
#include "engine/scene/Panel.h"

#include "engine/base/App.h"
#include "engine/picture/Painter.h"
#include "engine/system/Screen.h"

namespace engine {

Panel* Panel::create(Size size) {
  auto* panel = make<Panel>();
  panel->setSize(size);
  return panel;
}

bool Panel::init() {
  setAnchor({});
  return Widget::init();
}

void Panel::setFill(Color4B fill) { m_fill = fill; }
void Panel::setClipping(bool clips) { m_clips = clips; }

void Panel::draw(Painter& painter, const Transform& toScreen) {
  if (m_fill.a == 0) return;
  painter.quad({.color = m_fill.tinted(shade()), .globalZ = globalZ()}, toScreen,
               {0, 0, size().width, size().height}, {});
}

void Panel::visit(Painter& painter, const Transform& toScreen) {
  // Read once, so that beginClip and endClip stay paired when a handler changes either setting
  // during the walk.
  const bool clips = m_clips && isVisible();
  if (clips) painter.beginClip(toScreen * toParent(), size());
  Widget::visit(painter, toScreen);
  if (clips) painter.endClip();
}

bool Panel::showsAt(Vec2 world) const { return !m_clips || covers(world); }

LayerColor* LayerColor::create(Color4B color, Size size) { return make<LayerColor>(color, size); }

bool LayerColor::init(Color4B color, Size size) {
  if (!Panel::init()) return false;
  // The position is then the corner of an unscaled layer: 100 wide at x 10, it spans 10 to 110,
  // and at scale 2 it spans -40 to 160.
  setAnchorShifts(false);
  setAnchor({0.5f, 0.5f});
  setSize(size == Size{} ? app().screen.visibleSize() : size);
  setFill({});
  setColor(color.rgb());
  setOpacity(color.a);
  return true;
}

}  // namespace engine
