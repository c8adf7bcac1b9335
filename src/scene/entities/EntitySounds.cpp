// ZELEntity: the sounds that go with its animations.
#include <cstdlib>

#include "protocol/ItemKinds.h"
#include "render/map/ZELMapLayer.h"
#include "render/sound/ZELSoundManager.h"
#include "res/tables/GameTables.h"
#include "scene/entities/FigurePose.h"
#include "scene/entities/PartAnimation.h"
#include "scene/entities/Surroundings.h"
#include "scene/entities/ZELEntity.h"

namespace {

using enum ZELEntityAction;

constexpr uint32_t kBareHandAttack = 20008, kBareHandHit = 10008;
constexpr int64_t kFootstepPauseMs = 150;
// The next idle sound is due 8 to just under 38 seconds after the last.
constexpr int kIdlePauseMs = 8000, kIdlePauseSpreadMs = 30000;

ZELSoundManager& sounds() { return *ZELSoundManager::getInstance(); }

bool isAudible(const std::string& name) { return !name.empty() && name != "null"; }

bool isVoiced(ZELEntityAction action) {
  return action == Hurt || action == Death || action == RidingHurt || action == RidingDeath;
}

// A sound is not repeated within two thirds of its animation.
bool isTooSoon(int64_t now, int64_t lastMs, float cycleMs) {
  // A cycle of 900 ms blocks the sound for 600 ms. An unknown cycle, 0, blocks nothing.
  return cycleMs > 0 && static_cast<float>(now - lastMs) < cycleMs * 2 / 3;
}

// The item whose sounds an attack makes; null for bare hands.
const _ObjectBase* soundingWeapon(const t_MapUserSculpt& sculpt) {
  // The right hand decides first: without a row for its item the hands count as bare, even with a
  // bow in the left.
  const _ObjectBase* right = itemRow(sculpt.rightHand);
  return right && isItemOfKind(sculpt.leftHand, ItemKind::Bow) ? itemRow(sculpt.leftHand) : right;
}

}  // namespace

void ZELEntity::updateSound() {
  if (m_animSoundId == 0) return;
  const auto cellX = static_cast<int>(getMapGrid().x), cellY = static_cast<int>(getMapGrid().y);
  // The ground is looked up before the footsteps below, so that a step onto another kind of tile
  // already sounds like it.
  if (cellX != m_soundCellX || cellY != m_soundCellY) {
    m_soundCellX = cellX;
    m_soundCellY = cellY;
    refreshGroundSoundFx();
  }

  const int frame = currentBodyFrame();
  // A frame counts as new once, however many updates it stays on the screen. Without a body
  // animation the frame is -1, and the last one is kept.
  const bool newFrame = frame >= 0 && std::exchange(m_lastBodyFrame, frame) != frame;
  if (const ZELAniSound* record = sounds().getAniSound(m_animSoundId, animationIndexOf(m_action))) {
    if (newFrame && isFootstepAction(m_action) &&
        (frame == record->stepFrame1 || frame == record->stepFrame2))
      playFootstepSound();
    // Cues at frame 0 or below belong to startActionSound. Standing has no cue: it asks on each
    // update, and playActionSound spaces the sounds out by its own timer.
    const bool onCue = newFrame && record->playFrame > 0 && frame == record->playFrame;
    if (onCue || (m_action == Stand && isAudible(record->soundName))) playActionSound(m_action);
  }
  updateHorseSound();
}

void ZELEntity::startActionSound() {
  // Forgets the frame of the former action, so that the first frame of this one counts as new even
  // if its number is the same.
  m_lastBodyFrame = -1;
  if (m_animSoundId == 0 || m_action == Stand) return;
  const ZELAniSound* record = sounds().getAniSound(m_animSoundId, animationIndexOf(m_action));
  if (record && record->playFrame <= 0) playActionSound(m_action);
}

void ZELEntity::refreshGroundSoundFx() {
  const ZELMapLayer* map = currentMapLayer();
  const int type = map ? map->getTileType(m_soundCellX, m_soundCellY) : -1;
  // Without a map or a known tile the former steps stay in use, and the table is asked only when
  // the type changes.
  if (type < 0 || std::exchange(m_groundTileType, type) == type) return;
  const GroundSoundInfo* ground = sounds().getGroundMusic(type);
  if (!ground) return;
  // Walking and running are set apart from each other: a ground that gives no sounds for one of
  // them leaves that one as it was.
  if (ground->walkFirst > 0 && ground->walkCount > 0)
    m_walkStepSounds = {ground->walkFirst, ground->walkCount};
  if (ground->runFirst > 0 && ground->runCount > 0) m_runStepSounds = {ground->runFirst, ground->runCount};
}

void ZELEntity::playFootstepSound() {
  const StepSounds& steps = m_action == Walk ? m_walkStepSounds : m_runStepSounds;
  const int64_t now = entityClockMs();
  // The count must be above 0 before the remainder is taken below. The pause holds even if the two
  // step frames follow each other faster.
  if (!isPlayerFigure() || m_riding || steps.count <= 0 || now - m_lastFootstepMs <= kFootstepPauseMs) return;
  m_lastFootstepMs = now;
  // With a first sound of 300 and a count of 4, this picks one of 300 to 303.
  const int64_t sound = int64_t{steps.first} + std::rand() % steps.count;
  sounds().playCharacterSound(ZELSoundEnum::Ground, std::to_string(sound), position());
}

void ZELEntity::playActionSound(ZELEntityAction action) {
  const auto index = static_cast<size_t>(action);
  // The action is also the index into the times of the last sounds, so one without a place there
  // stays silent.
  if (m_animSoundId == 0 || index >= m_lastActionSoundMs.size()) return;

  ZELSoundEnum kind = isPlayerFigure() ? ZELSoundEnum::Character : ZELSoundEnum::Npc;
  if (isPlayerFigure() && isVoiced(action))
    kind = m_bodyType == 1 ? ZELSoundEnum::Male : ZELSoundEnum::Female;
  std::string name;
  // A player's weapon action takes its sound from the weapon alone. If that is 0, the name stays
  // empty and nothing is played; the animation's own record is not asked.
  if (isPlayerFigure() && isWeaponAction(action)) {
    if (getAttackSound() != 0) name = std::to_string(getAttackSound());
  } else if (const ZELAniSound* record = sounds().getAniSound(m_animSoundId, animationIndexOf(action))) {
    name = record->soundName;
  }
  if (!isAudible(name)) return;

  const int64_t now = entityClockMs();
  if (action == Stand) {
    if (now <= m_nextIdleSoundMs) return;
    // The first call only sets the time, so that a crowd doesn't speak up as it comes into view.
    if (std::exchange(m_nextIdleSoundMs, now + kIdlePauseMs + std::rand() % kIdlePauseSpreadMs) == 0) return;
  } else {
    // Each action has its own time, so a hurt cry isn't held back by the sound of an attack just
    // before it.
    if (isTooSoon(now, m_lastActionSoundMs[index], currentAnimTimeMs())) return;
    m_lastActionSoundMs[index] = now;
  }
  sounds().playCharacterSound(kind, name, position());
}

uint32_t ZELEntity::getAttackSound() const {
  const _ObjectBase* weapon = soundingWeapon(m_sculpt);
  return weapon ? weapon->nameColour : kBareHandAttack;  // weapons keep their sound in that field
}

// 0 stands for no sound, as for all figures that aren't players; playHitSoundFrom then plays
// nothing.
uint32_t ZELEntity::getHitSound() const {
  if (!isPlayerFigure()) return 0;
  const _ObjectBase* weapon = soundingWeapon(m_sculpt);
  return weapon ? weapon->hitSound : kBareHandHit;
}

void ZELEntity::playHitSoundFrom(const ZELEntity* attacker) {
  // The attacker's weapon chooses the sound, but it is heard where this entity, the one hit,
  // stands.
  if (const uint32_t sound = attacker ? attacker->getHitSound() : 0)
    sounds().playCharacterSound(ZELSoundEnum::Character, std::to_string(sound), position());
}

void ZELEntity::updateHorseSound() {
  const ZELCharAnimComponent* mount = m_horseSoundId != 0 && m_riding ? animationOf(m_horseSprite) : nullptr;
  const int frame = mount ? mount->index : -1;
  // The frame is stored before the check for a mount, so that dismounting sets it back to -1 and
  // the first frame after mounting again counts as new.
  if (std::exchange(m_lastHorseFrame, frame) == frame || !mount) return;

  // Relies on the order of the actions: those up to Run are shifted to the riding poses, the later
  // ones keep their own index.
  const int index = animationIndexOf(m_action) + (m_action <= Run ? int{Pose::RidingStand} : 0);
  const ZELAniSound* record = sounds().getAniSound(m_horseSoundId, index);
  const int64_t now = entityClockMs();
  if (!record || !isAudible(record->soundName) || frame != record->playFrame ||
      isTooSoon(now, m_lastHorseSoundMs, cycleMsOf(*mount)))
    return;
  m_lastHorseSoundMs = now;
  sounds().playCharacterSound(ZELSoundEnum::Npc, record->soundName, position());
}
