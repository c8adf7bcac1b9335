#pragma once
// The shapes on which particles are born. Constructors take angles in degrees; the fields hold radians.
// Only the weather is made of them, and nothing uses that.
#include <vector>

#include "engine/engine.h"

class ZELParticleEmiter {
 public:
  virtual ~ZELParticleEmiter() = default;
  // Moves a new particle's position onto the shape and returns its direction, of any length.
  virtual Vec2 emit(Vec2& position) const = 0;

  float storedValues[2] = {};  // from the file; they have no effect
};

class ZELEmiterPoint : public ZELParticleEmiter {
 public:
  explicit ZELEmiterPoint(float firstDegrees = 0, float lastDegrees = 360);
  Vec2 emit(Vec2& position) const override;

  float firstAngle, lastAngle;
};

class ZELEmiterLine : public ZELParticleEmiter {
 public:
  enum Mode { FromEnds, BothSides, AnySide, OneSide };  // other values: from anywhere, in any direction

  explicit ZELEmiterLine(float lineLength = 100, float degrees = 0, int32_t lineMode = BothSides);
  Vec2 emit(Vec2& position) const override;

  float length, angle;
  int32_t mode;
};

class ZELEmiterCircle : public ZELParticleEmiter {
 public:
  enum Mode { Outwards, Inwards, BothWays };  // other values: outwards from a circle of radius 200

  explicit ZELEmiterCircle(float circleRadius = 200, int32_t circleMode = Outwards)
      : radius(circleRadius), mode(circleMode) {}
  Vec2 emit(Vec2& position) const override;

  float radius;
  int32_t mode;
};

using ZELEmiterSphere = ZELEmiterCircle;  // the simulation is flat

class ZELEmiterPlane : public ZELParticleEmiter {
 public:
  explicit ZELEmiterPlane(float planeWidth = 100, float planeHeight = 100)
      : width(planeWidth), height(planeHeight) {}
  Vec2 emit(Vec2& position) const override;

  float width, height;
};

class ZELEmiterPointList : public ZELParticleEmiter {
 public:
  bool AllocateMem(int count);  // that many points at (0, 0); false unless it is positive
  void ReleaseAll() { points.clear(); }
  const Vec2* RandomGetOnePoint() const;  // null without points
  Vec2 emit(Vec2& position) const override;

  std::vector<Vec2> points;
};
