/*
 * Places new particles on a shape and picks the direction in which they leave. Each emit changes
 * the caller's position in place and returns the direction, whose length is not always 1. Point,
 * line, circle and plane add to the position that comes in, while a point list replaces it. The
 * shapes keep no state between calls, and all randomness comes from the shared helpers.
 */
#include "render/particles/ParticleEmitters.h"

#include "render/particles/ParticleRandom.h"

namespace {

float radiansOf(float degrees) { return degrees * kFullTurn / 360; }

}  // namespace

ZELEmiterPoint::ZELEmiterPoint(float firstDegrees, float lastDegrees)
    : firstAngle(radiansOf(firstDegrees)), lastAngle(radiansOf(lastDegrees)) {}

Vec2 ZELEmiterPoint::emit(Vec2& position) const {
  const float middle = (firstAngle + lastAngle) / 2;
  // The angle stays between the two limits and favours their middle: 30 to 90 degrees gives 60
  // plus or minus 30.
  const Vec2 direction = unitVector(middle + randomFactor() * (middle - firstAngle));
  position += direction * 10;
  return direction;
}

ZELEmiterLine::ZELEmiterLine(float lineLength, float degrees, int32_t lineMode)
    : length(lineLength), angle(radiansOf(degrees)), mode(lineMode) {}

Vec2 ZELEmiterLine::emit(Vec2& position) const {
  const Vec2 half = unitVector(angle) * (length / 2);
  const float along = randomFactor(), side = along > 0 ? 1 : -1;
  // Positions from the ends are scattered by 5% of the length around them.
  position += mode == FromEnds ? half * side + randomUnitVector() * (0.05f * length) : half * along;
  // This is the position after the move, turned by a quarter, so the direction is longer the
  // further the particle lies from the origin.
  const Vec2 across{position.y, -position.x};
  switch (mode) {
    case BothSides: return across * side;
    case AnySide: return across * randomFactor();
    case OneSide: return across;
    default: return randomUnitVector();
  }
}

Vec2 ZELEmiterCircle::emit(Vec2& position) const {
  const Vec2 outwards = randomUnitVector();
  position += outwards * (mode >= Outwards && mode <= BothWays ? radius : 200);
  if (mode == Inwards) return -outwards;
  return mode == BothWays ? outwards * randomFactor() : outwards;
}

Vec2 ZELEmiterPlane::emit(Vec2& position) const {
  position += Vec2{width * randomFactor(), height * randomFactor()} / 2;
  return randomUnitVector();
}

bool ZELEmiterPointList::AllocateMem(int count) {
  // A refused count leaves the existing points as they are.
  if (count <= 0) return false;
  points.assign(static_cast<size_t>(count), {});
  return true;
}

const Vec2* ZELEmiterPointList::RandomGetOnePoint() const {
  // The test for emptiness also keeps the modulus from being 0.
  return points.empty() ? nullptr : &points[static_cast<size_t>(std::rand()) % points.size()];
}

Vec2 ZELEmiterPointList::emit(Vec2& position) const {
  if (const Vec2* point = RandomGetOnePoint()) position = *point;
  return randomUnitVector();
}
