#pragma once
#include <optional>

#include "engine/engine.h"

// The virtual joystick. It only measures the touch; the game scene turns that into movement.
class HudStick {
 public:
  explicit HudStick(Node& hud);

  bool isActive() const;  // held and moved, and the player is alive
  Vec2 direction() const { return m_direction; }
  float power() const { return m_power; }
  void release();

 private:
  bool begin(const Touch&);
  void move(const Touch&);
  float baseRadius() const;
  float workingRadius() const;  // at which the power is 1
  void placeKnob(Vec2 touch);

  Node* m_base;
  Node* m_knob;
  std::optional<int> m_touchId;
  bool m_moved = false;
  Vec2 m_direction;
  float m_power = 0;
};
