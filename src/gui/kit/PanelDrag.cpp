/*
 * Moves a panel by storing its distance from the touch in begin() and adding it to each later
 * touch, both in the parent's coordinates.
 */
#include "gui/kit/PanelDrag.h"

#include <algorithm>

bool PanelDrag::begin(Node* panel, const Touch& touch) {
  if (!panel || !panel->parent() || !panel->isShown() || !panel->covers(touch.at)) return false;
  m_panel = panel;
  m_offset = panel->position() - panel->parent()->toOwn(touch.at);
  return true;
}

void PanelDrag::move(const Touch& touch) {
  if (!m_panel || !m_panel->parent()) return;
  const Size screen = app().screen.visibleSize();
  // The held point stops at the screen's edge: on a screen 800 wide, x = 850 counts as 800.
  const Vec2 at{std::clamp(touch.at.x, 0.f, screen.width), std::clamp(touch.at.y, 0.f, screen.height)};
  m_panel->setPosition(m_panel->parent()->toOwn(at) + m_offset);
}

void PanelDrag::end(Vec2 home) {
  const Size screen = app().screen.visibleSize();
  if (m_panel && m_panel->parent() &&
      !Rect{0, 0, screen.width, screen.height}.contains(m_panel->parent()->toWorld(m_panel->position())))
    m_panel->setPosition(home);
  end();
}
