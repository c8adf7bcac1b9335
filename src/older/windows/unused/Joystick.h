#pragma once
#include <functional>

#include "engine/engine.h"

// Aims the attack marker at a point around the middle of the screen, and walks there. The game has the
// sticks of Rocker.h.
class Joystick : public Node {
 public:
  static Joystick* create(Vec2 center) { return make<Joystick>(center); }
  bool init(Vec2 center);
  void setJoystickRadius(float radius) { m_radius = radius; }  // in which it takes touches
  void setOnActiveChange(std::function<void()> changed) { m_changed = std::move(changed); }
  void setIsActive(bool);
  bool getIsActive() const { return m_isActive; }
  float getDirection() const;  // degrees; 0 while it isn't active
  float getIntensity() const;  // 0 to 100

 private:
  void move(Vec2 at);
  void end();
  void joystickBoundaryUpdate();

  Vec2 m_center;
  float m_radius = 100;
  bool m_isActive = false;
  std::function<void()> m_changed;
  WeakPtr<Sprite> m_ring, m_knob;
};
