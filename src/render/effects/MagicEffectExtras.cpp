// ZELMagicEffect: afterimages, fades and sound.
#include "render/effects/EffectHost.h"
#include "render/effects/ZELMagicEffect.h"
#include "res/tables/MagicProperties.h"

namespace {

enum CharacterEffect { kAfterimage = 1, kFadeOut = 2, kFadeIn = 3 };
enum SoundMode { kBeforeEnd = 1, kAfterStart = 2, kAtOnce = 3, kAtEnd = 4 };

constexpr float kFadeSeconds = 1.275f;
constexpr float kAfterimageInterval = 0.1f, kAfterimageSeconds = 10.2f;
// Stands in for the remaining time of an effect without a limit, so that it never looks close to
// its end.
constexpr int64_t kUnlimitedMs = 999'999;

int64_t millisecondsOf(float seconds) { return static_cast<int64_t>(seconds * 1000); }

}  // namespace

void ZELMagicEffect::setupCharacterEffect(const MagicDataPropertyLayout& record) {
  // `updateCharacterEffect` uses the sprite without a check, so the kind is stored only when there
  // is one.
  if (!sprite()) return;
  m_characterEffect = record.characterEffect;
  if (m_characterEffect == kFadeOut) {
    sprite()->run(act::fadeTo(kFadeSeconds, 0));
  } else if (m_characterEffect == kFadeIn) {
    // The fade starts from the current opacity, so it has to be 0 first.
    sprite()->setOpacity(0);
    sprite()->run(act::fadeTo(kFadeSeconds, 255));
  }
}

void ZELMagicEffect::updateCharacterEffect(float dt) {
  if (m_characterEffect != kAfterimage) return;
  m_afterimageTimer += dt;
  if (m_afterimageTimer < kAfterimageInterval) return;
  // Starting again from 0 gives one image per call at most, however long the update took.
  m_afterimageTimer = 0;

  Sprite* image = Sprite::create(sprite()->frame());
  image->setBlend(sprite()->blend());
  image->setRotation(sprite()->rotation());
  image->setScale(sprite()->scaleX(), sprite()->scaleY());
  // Starts at half the effect's opacity. At one image per 0.1 seconds and 10.2 seconds of fading,
  // about 102 images of one effect can exist at once.
  image->setOpacity(sprite()->opacity() / 2);
  if (globalZ() != parent()->globalZ())
    image->setGlobalZ(globalZ());  // else it would lie above the whole map
  // The image belongs to the effect's parent, so it stays behind when the effect moves on or is
  // removed. The sum converts the sprite's place to the parent's coordinates, and z - 1 puts it
  // below the effect.
  parent()->add(image, position() + sprite()->position(), z() - 1);
  image->run(act::sequence({act::fadeTo(kAfterimageSeconds, 0), act::removeSelf()}));
}

void ZELMagicEffect::setupMusic(const MagicDataPropertyLayout& record) {
  m_soundName = record.sound.text();
  m_soundMode = record.soundMode;
  m_soundTimeMs = record.soundTimeMs;
}

void ZELMagicEffect::updateMusic() {
  if (m_soundPlayed || m_soundName.empty() || m_soundName == "null") return;
  const int64_t total = m_life > 0 ? millisecondsOf(m_life) : 0;
  const int64_t remaining =
      m_life > 0 ? millisecondsOf(static_cast<float>(m_life - m_elapsed)) : kUnlimitedMs;
  // With life 3 and a time of 500, kBeforeEnd plays once less than 500 ms remain, and kAfterStart
  // once more than 500 ms have passed. The flag is set even when the host has no sound function,
  // so the sound is not tried again.
  m_soundPlayed = (m_soundMode == kBeforeEnd && m_soundTimeMs > remaining) ||
                  (m_soundMode == kAfterStart && total - remaining > m_soundTimeMs) ||
                  m_soundMode == kAtOnce || (m_soundMode == kAtEnd && remaining < 1);
  const EffectHost& host = EffectHost::get();
  if (!m_soundPlayed || !host.playMagicSound) return;
  // The position of an entity's child is relative to that entity, and would be out of hearing.
  const bool onEntity = parent() && host.isEntity && host.isEntity(*parent());
  host.playMagicSound(m_soundName, onEntity ? parent()->position() + position() : position());
}
