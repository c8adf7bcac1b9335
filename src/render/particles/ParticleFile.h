#pragma once
// A ".psf" file: header, emitter block, movement block if the header says so, and an optional trailer.
#include <cstdint>
#include <memory>
#include <optional>
#include <span>

#include "render/particles/ParticleEmitters.h"
#include "render/particles/ParticlePaths.h"

enum class EmitterKind : int32_t { Point, Line, Circle, Sphere, Plane, PointList };
enum class MovementKind : int32_t { Circle, Line, LineBack, Wave };
enum class OtherForce : int32_t { Left, Right, Random, None };

struct Bool32 {
  uint8_t value = 0, unused[3] = {};
  explicit operator bool() const { return value != 0; }
};

// Colors run from 0 to 1. A variance is multiplied by a random factor between -1 and 1 and added.
struct ParticleHeader {
  float startColor[3] = {}, endColor[3] = {}, colorVariance[3] = {};
  float startAlpha = 0, alphaVariance = 0, endAlpha = 0;
  float startSize = 0, sizeVariance = 0, endSize = 0;
  float speed = 0, speedVariance = 0;
  float life = 0, lifeVariance = 0;
  int32_t firstTexture = 0;  // in g_zelParticleTexName
  Bool32 burstOnDeath;
  uint32_t emissionRate = 0;  // particles per second
  float duration = 0;         // -1: endless
  Bool32 attractionOn;
  int32_t attractionStrength = 0;
  float startGravity = 0, gravityVariance = 0, endGravity = 0;  // in units of 9.8
  EmitterKind emitterKind = {};
  Bool32 hasMovement;
  MovementKind movementKind = {};
  float emitterValues[2] = {};
  uint32_t unused = 0;
};
static_assert(sizeof(ParticleHeader) == 136);

struct ParticleTrailer {  // in the file without padding: 45 bytes
  float otherForceStrength = 0;
  OtherForce otherForceMode = OtherForce::None;
  uint8_t blendMode = 3;
  float pauseStart = 0, pauseEnd = 0;  // of the emission, in seconds
  float rotationSpeed = 0;             // of the whole system, in radians per second
  int32_t textureCount = 1;            // a particle shows them in turn over its life
  float heightFactor = 1;
  float burstStart = 0;
  uint32_t unused = 0;
  int32_t burstStrength = 0, burstDurationMs = 0;

  template <class Visit>
  void eachField(Visit visit) {
    visit(otherForceStrength, otherForceMode, blendMode, pauseStart, pauseEnd, rotationSpeed, textureCount,
          heightFactor, burstStart, unused, burstStrength, burstDurationMs);
  }
};

struct ParticleFile {
  // Nothing when the header ends before its movement kind. Later fields that are cut off keep their defaults.
  static std::optional<ParticleFile> parse(std::span<const uint8_t>);

  ParticleHeader header;
  std::unique_ptr<ZELParticleEmiter> emitter;    // may be null
  std::unique_ptr<ZELParticleSysMove> movement;  // may be null
  ParticleTrailer trailer;
};
