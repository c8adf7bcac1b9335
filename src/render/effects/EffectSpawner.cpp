/*
 * Decides when an effect creates children and hands the resulting shots back to the effect.
 * `setup` sorts the record's spawners into three lists: at the start, while the effect lives, and
 * at the explosion. Each list ends in `fire`, which goes through `spawnByGeometry` to turn a
 * pattern into start and target points. Frame events take a shorter way and create their child
 * directly. The effect's motion must exist before anything is fired, since speed, launch and
 * target are read from it.
 */
#include "render/effects/EffectSpawner.h"

#include "render/effects/EffectHost.h"
#include "render/effects/EffectMotion.h"
#include "render/effects/MagicText.h"
#include "render/effects/SpawnPatterns.h"
#include "render/effects/ZELMagicEffect.h"
#include "res/tables/ZELPropertyManager.h"

namespace {

// The only two magics that the code knows by id: their children drop on the target from above.
constexpr int kDroppingParentMagic = 521, kDroppingChildMagic = 518;

enum FrameAction { kSpawnInPlace = 6, kShakeCamera = 9 };
enum FrameTrigger {
  kLoopRestart = 1,
  kLastFrame = 2,
  kEveryNthFrame = 3,
  kUpToFrame = 4,
  kFromFrame = 6,
  kFromFrameToo = 8,
};

// Gives -1 for an unset name, which `setup` skips along with every other id below 1.
int magicIdOf(const std::string& name) {
  return isMagicTextSet(name) ? ZELPropertyManager::getInstance()->getMagicPropertyIDByName(name) : -1;
}

float intervalOf(SpawnTiming kind, int intervalMs) {
  // Milliseconds from the record win when they are at least 1; otherwise the timer kind gets 0.1
  // seconds, the interval kind 0.4 and the rest 0.
  if (intervalMs >= 1) return static_cast<float>(intervalMs) / 1000;
  if (kind == SpawnTiming::EveryTimer) return 0.1f;
  return kind == SpawnTiming::EveryInterval ? 0.4f : 0;
}

// The animation has just entered `frame`.
bool triggers(const MagicDataPropertyLayout::FrameEvent& event, int frame, int frameCount) {
  switch (event.trigger) {
    case kLoopRestart: return frame == 0 && event.param == 0;
    case kLastFrame: return frame == frameCount - 1;
    // With param 3 this matches frames 0, 3, 6 and so on. The test for 0 comes first because the
    // remainder by 0 is undefined.
    case kEveryNthFrame: return event.param != 0 && frame % event.param == 0;
    case kUpToFrame: return frame <= event.param;
    case kFromFrame:
    case kFromFrameToo: return frame >= event.param;
    default: return false;
  }
}

}  // namespace

void EffectSpawner::setup(const MagicDataPropertyLayout& record) {
  for (const auto& entry : record.spawners) {
    const auto kind = static_cast<SpawnTiming>(entry.kind);
    const int magicId = magicIdOf(entry.magic.text());
    if (kind == SpawnTiming::Unused || magicId < 1) continue;
    // Any kind other than the two below is treated as a generator that runs during the effect's
    // life.
    auto* list = &m_tailGenerators;
    if (kind == SpawnTiming::AtStart) list = &m_startSpawns;
    if (kind == SpawnTiming::AtExplosion) list = &m_explosionSpawns;
    // `lastRemaining` and `lastPos` take the effect's life and position as they are now, which is
    // why both must be set before.
    list->push_back({.magicId = magicId,
                     .kind = kind,
                     .pattern = entry.pattern,
                     .params = entry.params.text().substr(0, 15),
                     .useEffectSpeed = entry.useEffectSpeed == 1,
                     .interval = intervalOf(kind, entry.intervalMs),
                     .lastRemaining = m_effect.m_life,
                     .lastPos = m_effect.position()});
  }
  // The alternative name counts only when the first one is unset.
  m_explosionMagic =
      (isMagicTextSet(record.explosionMagic.view()) ? record.explosionMagic : record.explosionMagicAlt)
          .text();
  for (const auto& event : record.frameEvents)
    if (event.action != 0 && event.param >= 0) m_frameEvents.push_back(event);
}

void EffectSpawner::fire(const stTailGenerator& spawner) {
  // A speed of -1 stands for no override, as in `EffectMotion::setupMovement`.
  spawnByGeometry(spawner.pattern, spawner.params, spawner.magicId,
                  spawner.useEffectSpeed ? m_effect.m_motion->speed : -1);
}

void EffectSpawner::fireStartSpawns() {
  // The list is emptied before the first shot, so a repeated call finds nothing to fire.
  for (const stTailGenerator& spawner : std::exchange(m_startSpawns, {})) fire(spawner);
}

void EffectSpawner::runGenerators(float dt) {
  // A life of 0 or less means no limit, and the generators then get `kUnlimited` as the remaining
  // time.
  const bool limited = m_effect.m_life > 0;
  const float remaining =
      limited ? static_cast<float>(m_effect.m_life - m_effect.m_elapsed) : stTailGenerator::kUnlimited;
  for (stTailGenerator& generator : m_tailGenerators) {
    if (!generator.runGenerator(remaining, dt, limited, m_effect.position())) continue;
    ++generator.fireCount;
    fire(generator);
  }
}

void EffectSpawner::checkFrameEvents(int previousFrame, int frame, int frameCount) {
  // Events are tested once on entering a frame, not on each update while it is shown. Frames
  // skipped in between are not tested: a step from 2 to 5 tests only 5.
  if (frame == previousFrame) return;
  for (const auto& event : m_frameEvents) {
    if (!triggers(event, frame, frameCount)) continue;
    if (event.action == kSpawnInPlace) m_effect.createTailMagic(event.magicId, -1);
    if (event.action == kShakeCamera && EffectHost::get().shakeCamera) EffectHost::get().shakeCamera();
  }
}

void EffectSpawner::createExplosionMagic() {
  for (const stTailGenerator& spawner : m_explosionSpawns) fire(spawner);
  // This child comes in addition to the explosion spawners, after them.
  m_effect.createTailMagic(magicIdOf(m_explosionMagic), -1);
}

void EffectSpawner::spawnByGeometry(int pattern, std::string_view params, int magicId, float speed) {
  const EffectMotion& motion = *m_effect.m_motion;
  // `ending` turns true 0.02 seconds before a limited life runs out: with life 2, from 1.98 on.
  // `spawnShots` uses it for the final burst of OrbitSparks.
  const SpawnContext context{
      .launch = motion.launchPos,
      .target = motion.targetPos,
      .position = m_effect.position(),
      .phase = motion.phase,
      .ending = m_effect.m_life > 0 && m_effect.m_elapsed >= m_effect.m_life - 0.02f,
      .dropsFromAbove = m_effect.m_magicId == kDroppingParentMagic || magicId == kDroppingChildMagic,
      .targetId = m_effect.m_targetId,
      .casterId = m_effect.m_casterId};
  for (const SpawnShot& shot : spawnShots(static_cast<SpawnPattern>(pattern), params, context))
    m_effect.createTailMagicAt(magicId, shot.from, shot.to, speed);
}
