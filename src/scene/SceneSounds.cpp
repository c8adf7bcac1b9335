/*
 * Plays the sounds that belong to places on the map, and the music of the zone. rebuildEmitters
 * fills the list of emitters; updateEmitters then silences, adjusts or starts each one by
 * distance, hour and sound settings, and emittersAreDue tells when the next round is due. An
 * emitter holds an audio id only while it loops; single sounds are timed by nextPlayMs. The music
 * follows the zone separately, after a delay.
 */
#include "scene/SceneSounds.h"

#include <algorithm>
#include <utility>

#include "core/Random.h"
#include "model/PlayerOptions.h"
#include "render/map/MapFile.h"
#include "render/sound/ZELSoundManager.h"

namespace {

constexpr float kEmitterIntervalSeconds = 0.25f;
constexpr int kAudibleCells = 20;
constexpr int kMostLoops = 8;  // so that a long shore leaves voices for blows
constexpr float kFullVolumeRange = 64;
// The middle lies below the cell's map point, so half the height is subtracted.
constexpr Vec2 kCellMiddle{GridPoint::kWidth / 2, -GridPoint::kHeight / 2};
constexpr int64_t kMusicDelayMs = 2000;

// No hours means the whole day. Both ends belong to a window: 6 to 8 covers the hours 6, 7 and 8.
bool playsAtHour(const SceneSoundInfo& info, int hour) {
  return info.hours.empty() || std::ranges::any_of(info.hours, [&](const auto& window) {
           return window.first <= hour && hour <= window.second;
         });
}

}  // namespace

void SceneSounds::rebuildEmitters(std::span<const stMapAddinData> records) {
  // Must come before the clearing: the ids of running loops are kept in the emitters, and without
  // them the loops couldn't be stopped.
  stopAll();
  m_soundEmitters.clear();
  for (const stMapAddinData& record : records)
    if (record.soundId != kNoSceneSound && ZELSoundManager::getInstance()->getSceneSoundInfo(record.soundId))
      m_soundEmitters.push_back({.cell = {record.x, record.y}, .soundId = record.soundId});
}

bool SceneSounds::emittersAreDue(float dt) {
  m_ambientElapsed += dt;
  if (m_ambientElapsed < kEmitterIntervalSeconds) return false;
  m_ambientElapsed = 0;
  return true;
}

void SceneSounds::updateEmitters(GridPoint listener, int gameHour, int64_t nowMs) {
  const bool enabled = ZELSoundManager::isSoundEnabled() && playerOptions()._soundVolume > 0;
  for (SceneSoundEmitter& emitter : m_soundEmitters) {
    if (!enabled || emitter.cell.stepsTo(listener) > kAudibleCells) {
      silence(emitter);
    } else if (emitter.audioId != ZELSoundManager::kNoSound) {
      followLoop(emitter, gameHour);
    } else if (nowMs > emitter.nextPlayMs) {
      play(emitter, gameHour, nowMs);
    }
  }
}

void SceneSounds::stopAll() {
  for (SceneSoundEmitter& emitter : m_soundEmitters) silence(emitter);
}

void SceneSounds::silence(SceneSoundEmitter& emitter) {
  if (emitter.audioId != ZELSoundManager::kNoSound)
    ZELSoundManager::getInstance()->stopSound(emitter.audioId);
  emitter.audioId = ZELSoundManager::kNoSound;
  // A time of 0 lets the sound start without waiting when the player comes back into range.
  emitter.nextPlayMs = 0;
}

// As loud as it is from where the player stands now.
void SceneSounds::followLoop(SceneSoundEmitter& emitter, int gameHour) {
  ZELSoundManager& sound = *ZELSoundManager::getInstance();
  const SceneSoundInfo* const info = sound.getSceneSoundInfo(emitter.soundId);
  // A loop whose hours have ended is stopped here; play starts it again when they return.
  if (!info || !playsAtHour(*info, gameHour)) return silence(emitter);
  sound.moveSceneSound(emitter.audioId, emitter.cell.mapPoint() + kCellMiddle, kFullVolumeRange);
}

void SceneSounds::play(SceneSoundEmitter& emitter, int gameHour, int64_t nowMs) {
  ZELSoundManager& sound = *ZELSoundManager::getInstance();
  const SceneSoundInfo* const info = sound.getSceneSoundInfo(emitter.soundId);
  if (!info || !playsAtHour(*info, gameHour)) return;
  // A longest interval of 0 marks a loop.
  const bool loops = info->maxInterval == 0;
  const auto isLooping = [](const SceneSoundEmitter& one) {
    return one.audioId != ZELSoundManager::kNoSound;
  };
  // Single sounds hold no audio id, so they neither count towards the limit nor are held back by
  // it.
  if (loops && std::ranges::count_if(m_soundEmitters, isLooping) >= kMostLoops) return;
  const int audioId = sound.playSceneSound(std::to_string(info->file), emitter.cell.mapPoint() + kCellMiddle,
                                           loops, kFullVolumeRange);
  if (loops) {
    emitter.audioId = audioId;  // a loop that was still too far away to be started is tried again
    return;
  }
  // An interval of 3000 to 8000 gives a spread of 5000, so the next sound is due 3000 ms from now
  // plus a random part of up to 5000. The 64-bit difference can turn negative, and then just the
  // shorter interval applies.
  const int64_t spread = int64_t{info->maxInterval} - info->minInterval;
  emitter.nextPlayMs =
      nowMs + info->minInterval + (spread > 0 ? RandomNum(0, static_cast<uint32_t>(spread)) : 0);
}

void SceneSounds::updateMusic(int zone, int64_t nowMs) {
  // Each change of zone restarts the delay, so crossing a zone in less than two seconds doesn't
  // change the music.
  if (std::exchange(m_pendingMusicZone, zone) != zone) m_pendingMusicZoneSinceMs = nowMs;
  if (m_musicZone == zone || nowMs - m_pendingMusicZoneSinceMs < kMusicDelayMs) return;
  // m_musicZone stays as it was, so later calls keep trying.
  if (!ZELSoundManager::isSoundEnabled()) return;  // begins as soon as the sound is on
  m_musicZone = zone;
  ZELSoundManager::getInstance()->playMapBackMusic(zone);
}
