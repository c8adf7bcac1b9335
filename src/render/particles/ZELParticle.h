#pragma once
// A particle of a ZELParticleSystem. Only the weather is made of them, and nothing uses that.
#include "engine/engine.h"

class ZELParticleSystem;

struct ZELParticle {
  struct Ramp {  // a value that changes evenly
    static Ramp between(float from, float to, float seconds) {
      return {from, (to - from) / std::max(seconds, 1e-6f)};
    }
    float value = 0, perSecond = 0;
  };
  static constexpr int kFragmentCount = 4;

  // `offset`: how far the character has moved on the screen. False when the particle died in this step.
  bool Update(float dt, Vec2 offset, const ZELParticleSystem& owner);
  bool IsInLiveRange(const ZELParticleSystem& owner) const;
  ZELParticle fragment(int number) const;  // one of those that it bursts into

  Vec2 position, velocity;  // relative to the system's screen position
  Vec2 drift;               // the sum of the offsets
  Ramp color[3], alpha, size, gravity;
  float age = 0, life = 0;  // seconds; the age is -1 when it is dead
  bool isFragment = false;
};
