/*
 * Turns a touch near the ring into walking. The knob follows the finger, and the finger's offset
 * from the center, tripled and laid from the middle of the screen, is the point to walk to.
 * Beginning and ending a touch switch the pictures and m_isActive; getDirection() and
 * getIntensity() read the knob's place and give 0 while inactive.
 */
#include "older/windows/unused/Joystick.h"

#include <cmath>
#include <numbers>

#include "older/windows/game/Hud.h"
#include "older/windows/game/KgameWorld.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/CoreShell.h"

namespace {

constexpr float kKnobReach = 50;
constexpr float kScreenPerPoint = 3;  // how far the aim moves for a point of the touch

}  // namespace

bool Joystick::init(Vec2 center) {
  if (!Node::init()) return false;
  m_center = center;
  m_ring = add(Sprite::create("yaoganz.png"), center);
  m_knob = add(Sprite::create("yaoganx.png"), center);
  m_knob->setVisible(false);
  const auto isNear = [this](const Touch& touch) { return toOwn(touch.at).distance(m_center) <= m_radius; };
  listen({.began =
              [this, isNear](const Touch& touch) {
                if (!isNear(touch)) return false;
                m_ring->setVisible(true);
                m_knob->setVisible(true);
                setIsActive(true);
                return true;
              },
          .moved =
              [this, isNear](const Touch& touch) {
                // A finger that strays beyond the radius keeps its touch, but the knob and the
                // goal stay as they were until it comes back.
                if (isNear(touch)) move(toOwn(touch.at));
              },
          .ended = [this](const Touch&) { end(); },
          .cancelled = [this](const Touch&) { end(); }});
  return true;
}

void Joystick::setIsActive(bool active) {
  m_isActive = active;
  if (m_changed) m_changed();
}

void Joystick::joystickBoundaryUpdate() {
  const Vec2 way = m_knob->position() - m_center;
  if (way.length() > kKnobReach) m_knob->setPosition(m_center + way.normalized() * kKnobReach);
}

void Joystick::move(Vec2 at) {
  m_knob->setPosition(at);
  joystickBoundaryUpdate();
  if (!g_pCoreShell) return;
  const Vec2 middle{visibleSize.width / 2, visibleSize.height / 2};
  // Uses the finger's place and not the knob's, which is held within 50: an offset of 60 puts the
  // knob at 50 but the aim 180 from the middle.
  const Vec2 aim = middle + (at - m_center) * kScreenPerPoint;
  g_pCoreShell->LockSomeoneAction(0);
  g_pCoreShell->LockObjectAction(0);
  // The height is turned round, as GotoWhere gets it counted from the top.
  g_pCoreShell->GotoWhere(static_cast<int>(aim.x), static_cast<int>(visibleSize.height - aim.y), 0, false);
  if (!g_GameWorld) return;
  g_GameWorld->m_hud->setAttackSprPosition(aim);
  g_GameWorld->m_hud->setAttackSprVisible(true);
}

// Sends nothing to the core, so the last goal stands.
void Joystick::end() {
  if (g_GameWorld) g_GameWorld->m_hud->setAttackSprVisible(false);
  m_knob->setVisible(false);
  m_ring->setVisible(false);
  setIsActive(false);
}

float Joystick::getDirection() const {
  if (!m_isActive) return 0;
  const Vec2 way = m_center - m_knob->position();
  // Degrees run clockwise from the right: right 0, down 90, left 180, up 270.
  return 180 - std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>;
}

float Joystick::getIntensity() const {
  // In percent of the knob's reach: 25 from the center gives 50.
  return m_isActive ? m_center.distance(m_knob->position()) / kKnobReach * 100 : 0;
}
