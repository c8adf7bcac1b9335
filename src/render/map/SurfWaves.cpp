/*
 * Sends waves out from the add-in records of a map and moves them until they fade.
 * initSurfGenerators has to run first, as it copies the records and sets the node that new sprites
 * join. updateSurf then launches a wave from a source that is due and near the screen, steps the
 * live waves and drops those whose opacity fell below zero. Launch delays follow the steady clock,
 * motion follows dt.
 */
#include "render/map/SurfWaves.h"

#include <cstdlib>
#include <numbers>

#include "render/map/MapGeometry.h"
#include "res/sprites/ZELPakManager.h"

namespace {

constexpr float kReach = 256;  // beyond the screen
constexpr float kFastFadeDistance = 96, kSlowTurnDistance = 150;
constexpr float kSlowTurnSpeed = 10, kSlowBraking = 9.8f;
constexpr int kRandomInterval = 4;

float uniform(float from, float to) {
  return from + (to - from) * static_cast<float>(std::rand()) * 0x1p-31f;
}

// Class 0 waits 2 to 3 seconds and class 3 waits 5 to 6. Class 4 picks one of these four at each
// draw, and higher classes count as 3.
int64_t drawDelayMs(int intervalClass) {
  const int chosen = intervalClass == kRandomInterval ? std::rand() % 4 : std::min(intervalClass, 3);
  const float shortest = 2000 + 1000 * static_cast<float>(chosen);
  return static_cast<int64_t>(uniform(shortest, shortest + 1000));
}

// Node y grows upwards while rows grow downwards, hence the sign: cell (2, 3) gives (160, -112).
Vec2 centerOf(const stMapAddinData& source) {
  return {(source.x + 0.5f) * kMapCellWidth, -(source.y + 0.5f) * kMapCellHeight};
}

void show(Sprite& sprite, const SurfWave& wave, Vec2 position) {
  sprite.setPosition(position);
  sprite.setOpacity(static_cast<uint8_t>(std::clamp(wave.opacity, 0.f, 1.f) * 255));
  sprite.setScale(std::max(wave.scale, 0.f));
}

// A slow wave brakes on the shore, turns, and fades as it washes back.
void washBack(SurfWave& wave, const SurfWave& before) {
  // Comparing the values before and after the step runs a stage on the crossing itself, not on
  // later frames. A wave launched at 35 with an acceleration of -8 stops after about 77 pixels, so
  // it reaches no stage and fades by its opacity alone.
  if (before.distance < kSlowTurnDistance && wave.distance >= kSlowTurnDistance) {
    if (wave.acceleration < 0) wave.acceleration -= kSlowBraking;
    if (wave.speed > 0) wave.speed /= 2;
    wave.scaleSpeed = 0;
  }
  // The turn takes the extra braking back and mirrors the speed, so the wave's own negative
  // acceleration now carries it away from the shore. Its opacity holds until it comes back across
  // the 150 pixels.
  if (wave.distance >= kSlowTurnDistance && wave.speed < kSlowTurnSpeed && before.speed >= kSlowTurnSpeed) {
    if (wave.acceleration < 0 && wave.speed > 0) {
      wave.acceleration += kSlowBraking;
      wave.speed = -wave.speed;
    }
    wave.opacitySpeed = wave.opacityAcceleration = wave.scaleSpeed = 0;
  }
  if (before.distance >= kSlowTurnDistance && wave.distance < kSlowTurnDistance) {
    wave.scaleSpeed = 0;
    wave.opacitySpeed = -0.25f;
  }
}

}  // namespace

SurfWave SurfWave::launch(Type type) {
  const bool slow = type == Slow;
  return {.type = type,
          .speed = slow ? uniform(35, 75) : uniform(100, 115),
          .acceleration = slow ? uniform(-8, -12) : uniform(-16, -20),
          .opacity = slow ? 0.2f : 0.1f,
          .opacitySpeed = slow ? 0.5f : 0.8f,
          .opacityAcceleration = -0.2f,
          .scaleSpeed = 0.3f,
          .scaleAcceleration = -0.01f};
}

void SurfWave::step(float dt) {
  const SurfWave before = *this;
  distance += speed * dt;
  speed += acceleration * dt;
  opacity += opacitySpeed * dt;
  opacitySpeed += opacityAcceleration * dt;
  scale += scaleSpeed * dt;
  scaleSpeed += scaleAcceleration * dt;
  // A fast wave stops brightening past 96 pixels; the opacity acceleration of -0.2 then pulls it
  // below zero, which ends it.
  if (type == Slow)
    washBack(*this, before);
  else if (before.distance < kFastFadeDistance && distance >= kFastFadeDistance && opacitySpeed > 0)
    opacitySpeed = 0;
}

void SurfWaves::initSurfGenerators(const std::vector<stMapAddinData>& sources, Node* surfNode) {
  removeWaves();
  _surfNode = surfNode;
  _surfGenerators.clear();
  for (const stMapAddinData& source : sources) _surfGenerators.push_back({source});
}

void SurfWaves::removeWaves() {
  for (const SurfObject& object : _surfObjects) object.sprite->removeFromParent();
  _surfObjects.clear();
}

void SurfWaves::updateSurf(float dt, const MapView& view) {
  const int64_t now = app().clock.steadyMs();
  for (SurfGeneratorState& generator : _surfGenerators) {
    if (now < generator.nextWaveMs) continue;
    // A source out of reach still draws a new delay, so sources that come into view later keep
    // their staggered times.
    if (view.reaches(centerOf(generator.source), kReach)) spawnSurfObject(generator);
    generator.nextWaveMs = now + drawDelayMs(generator.source.surfInterval);
  }
  for (SurfObject& object : _surfObjects) {
    object.wave.step(dt);
    if (object.wave.opacity < 0)
      object.sprite->removeFromParent();
    else
      show(*object.sprite, object.wave, object.origin + object.heading * object.wave.distance);
  }
  std::erase_if(_surfObjects, [](const SurfObject& object) { return object.wave.opacity < 0; });
}

void SurfWaves::spawnSurfObject(const SurfGeneratorState& generator) {
  const stMapAddinData& source = generator.source;
  if (source.surfType != SurfWave::Slow && source.surfType != SurfWave::Fast) return;
  Sprite* sprite = ZELPakManager::getInstance()->createAnimationSprite({"other", 1, 0}, 0.15f);
  if (!sprite) return;

  // An angle of 0 heads up, (0, 1), and 90 heads right, (1, 0).
  const float degrees = source.surfAngle, radians = degrees * std::numbers::pi_v<float> / 180;
  const SurfObject object{SurfWave::launch(static_cast<SurfWave::Type>(source.surfType)),
                          centerOf(source),
                          {std::sin(radians), std::cos(radians)},
                          sprite};
  sprite->setAnchor({0.5f, 0});
  sprite->setBlend(kAdd);
  sprite->setRotation(-degrees);
  sprite->setGlobalZ(kSurfZ);
  show(*sprite, object.wave, object.origin);
  _surfNode->addChild(sprite);
  _surfObjects.push_back(object);
}
