#pragma once
// How a magic effect moves. Works on positions alone; the effect applies them to its node.
#include "engine/engine.h"

struct MagicDataPropertyLayout;

// Any value not named here moves like Homing.
enum class EffectMove : int32_t {
  Unset = 0,
  Still = 1,
  Homing = 2,
  Projectile = 3,
  FallOnPoint = 4,  // along the record's angle; reaches the target one second before its life ends
  Spiral = 5,       // towards the target and on past it
  HomingOnEntity = 6,
  FallOnEntity = 7,
  AngleToPoint = 8,  // along the record's angle, from where it starts
  Hover = 9,         // stays where FallOnPoint would start
  Orbit = 10,
  Angle = 11,  // like AngleToPoint, but never arrives
  Parabola = 12,
  Homing13 = 13,
};

class EffectMotion {
 public:
  enum class Result { Moved, Steered, Arrived };  // Steered: homing, on its way to `targetPos`

  // `position` is the start; some kinds change it. `life`: seconds as the record gives them.
  void setupMovement(const MagicDataPropertyLayout&, float life, float speedOverride, Vec2& position);
  Result updateMovement(float dt, float elapsed, Vec2& position);
  bool isHoming() const;

  EffectMove moveKind = EffectMove::Still;
  Vec2 launchPos, targetPos;
  float speed = 0;  // pixels per second
  float phase = 0;  // radians, of Spiral and Orbit

 private:
  void setupAngle(const MagicDataPropertyLayout&, float life, Vec2& position);
  void initParabola(float life);
  Vec2 runParabola(float elapsed) const;
  Vec2 advance(Vec2 from, float dt);
  bool hasPassedTarget(Vec2 position) const;
  Result home(float dt, Vec2& position);

  float m_acceleration = 0;
  Vec2 m_velocity, m_accelVector, m_center;
  float m_radius = 0;
  float m_arcSpeed = 0, m_arcGravity = 0, m_arcTime = 0, m_arcAngle = 0, m_arcOffset = 0, m_arcPeak = 0;
};
