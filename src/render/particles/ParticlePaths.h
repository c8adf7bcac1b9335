#pragma once
// The paths along which a particle system's emitter moves. Angles are radians, speeds pixels per second.
#include "render/particles/ParticleRandom.h"

struct ZELParticleSysMove {
  virtual ~ZELParticleSysMove() = default;
  virtual Vec2 offsetAt(float seconds) const = 0;  // from the system's screen position

  float speed = 20;
};

struct ZELMovementCircle : ZELParticleSysMove {
  Vec2 offsetAt(float seconds) const override {
    if (radiusX == 0) return {};
    const float turn = seconds * speed / radiusX * (positive ? 1.f : -1.f);
    return {radiusX * std::cos(turn), radiusY * std::sin(turn)};
  }

  float radiusX = 200, radiusY = 200;
  bool positive = true;
};

struct ZELMovementLine : ZELParticleSysMove {
  Vec2 offsetAt(float seconds) const override { return unitVector(angle) * (seconds * speed); }

  float angle = 0;
};

struct ZELMovementLineBack : ZELParticleSysMove {
  Vec2 offsetAt(float seconds) const override {
    if (length == 0) return {};
    return unitVector(angle) * (length / 2 * std::sin(seconds * speed / length * kFullTurn / 2));
  }

  float angle = 0, length = 400;
};

struct ZELMovementWave : ZELParticleSysMove {
  Vec2 offsetAt(float seconds) const override {
    const Vec2 along = unitVector(angle);
    const float distance = seconds * speed, turn = wavelength == 0 ? 0 : distance / wavelength * kFullTurn;
    return along * distance +
           Vec2{-along.y, along.x} * (amplitude * std::pow(decay, seconds) * std::sin(turn));
  }

  float amplitude = 100, wavelength = 200;
  float decay = 0;  // the share of the amplitude that is left after a second
  float angle = 0;
};
