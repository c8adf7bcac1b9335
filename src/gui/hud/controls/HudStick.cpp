/*
 * Follows a single finger from begin to release and turns its offset from the base's centre into a
 * direction and a power. Other fingers are ignored while m_touchId is set. The results are kept as
 * state for others to read, and release puts them back to zero and lets the knob glide home.
 */
#include "gui/hud/controls/HudStick.h"

#include "gui/hud/HudParts.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

constexpr float kSmallestRadius = 20, kFallbackRadius = 50;
constexpr float kCatchFactor = 1.15f;  // of the base's radius
constexpr float kDeadZone = 0.11f;     // of the working radius
constexpr float kStartDistance = 4;
constexpr float kReturnSeconds = 0.12f;

bool playerIsDead() {
  const ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  return player && player->isDeadOrDying();
}

float radiusOf(const Node& node) { return node.size().width * node.scaleX() / 2; }

}  // namespace

HudStick::HudStick(Node& hud) : m_base(hud.child("JoystickBg")), m_knob(hud.child("JoystickKnob")) {
  // Without both nodes no listener is set up, so no touch is ever held and the code that uses the
  // nodes is never reached.
  if (!m_base || !m_knob) return;
  m_knob->setPosition(m_base->position());
  const auto end = [this](const Touch& touch) {
    if (m_touchId == touch.id) release();
  };
  hud.listen({.began = [this](const Touch& touch) { return begin(touch); },
              .moved = [this](const Touch& touch) { move(touch); },
              .ended = end,
              .cancelled = end});
}

bool HudStick::isActive() const { return m_touchId && m_moved && !playerIsDead(); }

float HudStick::baseRadius() const { return radiusOf(*m_base); }

float HudStick::workingRadius() const {
  return baseRadius() < kSmallestRadius ? kFallbackRadius : baseRadius();
}

// The knob stays inside the base.
void HudStick::placeKnob(Vec2 touch) {
  const float radius = workingRadius(), knobRadius = radiusOf(*m_knob);
  // A base of radius 60 and a knob of 25 leave 35 of travel. A knob at least as large as the base
  // may use the whole working radius.
  const float travel = knobRadius > 0 && knobRadius < radius ? radius - knobRadius : radius;
  const Vec2 delta = touch - m_base->position();
  m_knob->setPosition(delta.length() > travel ? m_base->position() + delta.normalized() * travel : touch);
}

bool HudStick::begin(const Touch& touch) {
  if (m_touchId) return false;
  notePlayerActivity();
  // The catch area is a little larger than the base: at radius 60 a touch up to 69 from the centre
  // is taken.
  if (playerIsDead() || touch.at.distance(m_base->position()) > kCatchFactor * baseRadius()) return false;
  m_touchId = touch.id;
  m_knob->stopActions();
  placeKnob(touch.at);
  return true;
}

void HudStick::move(const Touch& touch) {
  if (m_touchId != touch.id) return;
  notePlayerActivity();
  if (playerIsDead()) return release();
  placeKnob(touch.at);
  // Once the finger has moved 4 units the stick stays active, even if the finger returns to where
  // it started.
  m_moved = m_moved || touch.at.distance(touch.start) >= kStartDistance;
  if (!m_moved) return;

  const Vec2 delta = touch.at - m_base->position();
  const float reach = delta.length() / workingRadius();
  // With a working radius of 60, an offset of 6 gives 0, 30 gives 0.5, and anything from 60 on
  // gives 1.
  m_power = reach > kDeadZone ? std::min(reach, 1.f) : 0;
  m_direction = reach > kDeadZone ? delta.normalized() : Vec2{};
}

void HudStick::release() {
  if (!m_touchId) return;
  m_touchId.reset();
  m_moved = false;
  m_power = 0;
  m_direction = {};
  m_knob->stopActions();
  m_knob->run(act::easeOut(act::moveTo(kReturnSeconds, m_base->position())));
}
