/*
 * Moves a single particle through its life and makes the fragments of its burst. A step reads the
 * forces from the owning system but changes only the particle, so removing dead ones and adding
 * fragments is left to the caller.
 */
#include "render/particles/ZELParticle.h"

#include "render/particles/ZELParticleSystem.h"

bool ZELParticle::Update(float dt, Vec2 offset, const ZELParticleSystem& owner) {
  // Negated so that a NaN age or life ends the particle instead of keeping it forever.
  if (!(age + dt < life)) {
    age = -1;
    return false;
  }
  age += dt;
  drift += offset;
  // Uses the velocity from before this step; the forces below act from the next one on.
  position += velocity * dt;

  velocity.y -= ZELParticleSystem::kGravity * gravity.value * dt;
  velocity.x += owner.GetOtherForceStrength(false) * dt;
  if (owner.trailer.otherForceMode == OtherForce::Random && randomFactor() < -0.9f) velocity.x = 0;
  if (owner.header.attractionOn)
    velocity += (owner.attractionTarget - position).normalized() *
                (static_cast<float>(owner.header.attractionStrength) * dt);
  // The position serves as the direction away from the origin, so the push grows with distance.
  if (owner.burstActive) velocity += position * (static_cast<float>(owner.GetBombStrength()) * dt);

  for (Ramp* ramp : {&color[0], &color[1], &color[2], &alpha, &size, &gravity})
    ramp->value += ramp->perSecond * dt;
  return true;
}

bool ZELParticle::IsInLiveRange(const ZELParticleSystem& owner) const {
  const stRectI& range = owner.liveRange;
  // The top edge is not tested: particles above the range count as inside.
  return position.x >= static_cast<float>(range.minX) && position.x <= static_cast<float>(range.maxX) &&
         position.y <= static_cast<float>(range.maxY);
}

ZELParticle ZELParticle::fragment(int number) const {
  // A parent with vertical velocity -100 gives speed 20, so fragments 0 to 3 get horizontal
  // velocities of about 0, 10, 0 and -10.
  const float speed = std::abs(0.2f * velocity.y), seconds = 0.3f * life;
  return {.position = position,
          .velocity = {speed * 0.5f * std::sin(kFullTurn * static_cast<float>(number) / kFragmentCount),
                       speed * randomUnitVector().x},
          .color = {{color[0].value}, {color[1].value}, {color[2].value}},
          .alpha = Ramp::between(1, 0, seconds),
          .size = Ramp::between(0.7f * size.value, 0, seconds),
          .gravity = {1},
          .life = seconds,
          .isFragment = true};
}
