/*
 * Computes where an effect is from one update to the next. `setupMovement` reads the record once,
 * fixes speed and acceleration, and may move the start; `updateMovement` then advances the
 * caller's position and reports whether the target was reached. `launchPos` and `targetPos` must
 * be set before the setup, because the angle and parabola kinds derive their path from them.
 * Homing kinds aim anew at `targetPos` on each update, while the angle kinds keep the velocity set
 * up at the start.
 */
#include "render/effects/EffectMotion.h"

#include <numbers>

#include "render/effects/MagicText.h"
#include "res/tables/MagicProperties.h"

namespace {

using enum EffectMove;

constexpr float kPi = std::numbers::pi_v<float>;
constexpr float kTiny = 0.0001f;
constexpr float kDefaultSpeed = 400, kOrbitRadius = 64;
constexpr float kSpiralTurnPerSecond = 1.3744469f / 0.03f;
constexpr float kHeightToPixels = 0.8660254f;  // the view looks down at 30 degrees

bool followsAngle(EffectMove kind) {
  return kind == FallOnPoint || kind == FallOnEntity || kind == AngleToPoint || kind == Hover ||
         kind == Angle;
}

}  // namespace

bool EffectMotion::isHoming() const {
  return !followsAngle(moveKind) && moveKind != Unset && moveKind != Still && moveKind != Spiral &&
         moveKind != Orbit && moveKind != Parabola;
}

void EffectMotion::setupMovement(const MagicDataPropertyLayout& record, float life, float speedOverride,
                                 Vec2& position) {
  moveKind = static_cast<EffectMove>(record.moveKind);
  // Angle kinds keep a speed of 0 or less from the record; the others fall back to 400.
  speed = record.speed <= 0 && !followsAngle(moveKind) ? kDefaultSpeed : static_cast<float>(record.speed);
  // A negative override means none; 0 is a real override.
  if (speedOverride >= 0) speed = speedOverride;
  m_acceleration = record.acceleration;
  m_center = position;

  if (followsAngle(moveKind)) {
    setupAngle(record, life, position);
  } else if (moveKind == Spiral) {
    phase = kPi / 4;
    // Without a distance there is no direction to normalize, so the velocity is left alone.
    if (position.distance(targetPos) > kTiny) {
      m_velocity = (targetPos - position).normalized() * speed;
      m_accelVector = (targetPos - position).normalized() * m_acceleration;
    }
  } else if (moveKind == Orbit) {
    m_radius = kOrbitRadius;
  } else if (moveKind == Parabola) {
    m_arcOffset = leadingDecimal(record.arcOffset.view());
    m_arcPeak = leadingDecimal(record.arcPeak.view());
    initParabola(life);
    position = runParabola(0);
  }
}

// 0 degrees is down the screen, 90 is left.
void EffectMotion::setupAngle(const MagicDataPropertyLayout& record, float life, Vec2& position) {
  const float angle = leadingDecimal(record.angle.view()) * kPi / 180;
  const Vec2 heading{-std::sin(angle), -std::cos(angle)};
  m_velocity = heading * speed;
  m_accelVector = heading * m_acceleration;
  // These kinds start where they are; the rest are moved back along the heading so that the flight
  // ends at the target.
  if (moveKind == AngleToPoint || moveKind == Angle || life <= 1) return;

  const float flight = life - 1;
  // Distance is v * t + a * t² / 2. With life 3, speed 200 and no acceleration it is 2 * 200 = 400
  // pixels; at angle 0 the start lies 400 above the target.
  const float distance = flight * static_cast<float>(record.speed) + m_acceleration * flight * flight / 2;
  if (distance > 0) position = launchPos = targetPos - heading * distance;
}

void EffectMotion::initParabola(float life) {
  // Vertical screen distances count double on the ground; `runParabola` halves them again.
  const Vec2 ground{targetPos.x - launchPos.x, 2 * (launchPos.y - targetPos.y)};
  const float seconds = std::max(life, 0.f), length = std::max(ground.length() - m_arcOffset, 0.f);
  m_arcAngle = std::atan2(ground.y, ground.x);
  m_arcSpeed = seconds > kTiny ? length / seconds : 0;
  m_arcTime = seconds;
  // Chosen so that the height term is 0 when the time is up. With length 300, 2 seconds and no
  // offset or peak, speed is 150 and gravity -150: after 1 second the effect is 150 - 75 = 75 up,
  // after 2 seconds 300 - 300 = 0.
  m_arcGravity = seconds > kTiny ? 2 * (m_arcPeak - length) / (seconds * seconds) : 0;
}

Vec2 EffectMotion::runParabola(float elapsed) const {
  if (m_arcTime > kTiny && elapsed > m_arcTime) return targetPos;
  const float along = elapsed * m_arcSpeed + m_arcOffset;
  const float sunk = m_arcPeak - (m_arcSpeed * elapsed + m_arcGravity * elapsed * elapsed / 2);
  return launchPos +
         Vec2{along * std::cos(m_arcAngle), -0.5f * along * std::sin(m_arcAngle) - kHeightToPixels * sunk};
}

Vec2 EffectMotion::advance(Vec2 from, float dt) {
  const Vec2 to = from + m_velocity * dt;
  m_velocity += m_accelVector * dt;
  return to;
}

// Measured along the axis on which the effect is faster.
bool EffectMotion::hasPassedTarget(Vec2 position) const {
  // Falling at (0, -200), the effect has passed once its y is below the target's. Being exactly on
  // the target does not count yet.
  const Vec2 beyond = position - targetPos;
  return std::abs(m_velocity.x) >= std::abs(m_velocity.y) ? m_velocity.x * beyond.x > 0
                                                          : m_velocity.y * beyond.y > 0;
}

EffectMotion::Result EffectMotion::home(float dt, Vec2& position) {
  // With launch and target equal the effect stays put and never reports an arrival.
  if (launchPos == targetPos) return Result::Moved;
  speed += m_acceleration * dt;
  // A step that would reach or overshoot the target lands on it: at speed 400 and dt 0.016 that is
  // within 6.4 pixels.
  if (position.distance(targetPos) <= speed * dt) {
    position = targetPos;
    return Result::Arrived;
  }
  position += (targetPos - position).normalized() * (speed * dt);
  return Result::Steered;
}

EffectMotion::Result EffectMotion::updateMovement(float dt, float elapsed, Vec2& position) {
  if (isHoming()) return home(dt, position);
  switch (moveKind) {
    case FallOnPoint:
    case FallOnEntity:
    case AngleToPoint:
      position = advance(position, dt);
      if (!hasPassedTarget(position)) break;
      position = targetPos;
      return Result::Arrived;
    case Angle: position = advance(position, dt); break;
    case Spiral:
      m_center = advance(m_center, dt);
      phase += kSpiralTurnPerSecond * dt;
      position = m_center + Vec2{std::cos(phase), -std::sin(phase)} * m_radius;
      break;
    case Orbit:
      // Speed is in thousandths of a radian per second here: 400 turns 0.4 radians each second.
      // The ellipse is half as high as it is wide.
      phase += speed / 1000 * dt;
      position = m_center + Vec2{std::sin(phase), -0.5f * std::cos(phase)} * m_radius;
      break;
    case Parabola: position = runParabola(elapsed); break;
    default: break;
  }
  return Result::Moved;
}
