/*
 * Works out which animation shows an action, how long each frame lasts and whether it plays back
 * and forth. The stance selects one of three sets of rules: on foot, a horse as a pet, or a rider,
 * and the rider's rules borrow the horse's for most actions. The model's own record for the
 * animation may then adjust the play mode and, for standing, the frame time. Riders need a stance
 * from riderStance first, which judges the item in the right hand.
 */
#include "scene/entities/FigurePose.h"

#include "protocol/ItemKinds.h"
#include "res/tables/GameTables.h"
#include "res/tables/MagicProperties.h"
#include "scene/entities/Surroundings.h"

namespace {

using enum ZELEntityAction;

constexpr float kFast = 0.09f, kNormal = 0.12f, kDying = 0.15f, kIdle = 0.18f, kSlow = 0.2f;

// Hair starts with the same animation as the body; only poseOfRider lets the two differ.
FigurePose pose(int state, float frameDelay, bool pingPong = false) {
  return {state, state, frameDelay, pingPong};
}

// For a strike, param is one more than the animation: 3 plays animation 2, while 0 plays the one
// with the action's own number. Actions without a rule here stand, played back and forth.
FigurePose poseOnFoot(ZELEntityAction action, int param) {
  const int same = static_cast<int>(action);
  if (action == Strike) return pose(param >= 1 ? param - 1 : same, kFast);
  if (action == Run || action == Strike2 || action == Strike3) return pose(same, kFast);
  if (action == Walk || (action >= Spell && action <= Hurt)) return pose(same, kNormal);
  if (action == Death) return pose(same, kDying);
  if (action == Sit) return pose(same, kSlow);
  if (action == Gather) return pose(Pose::Gather, kSlow);
  return pose(Pose::Stand, kIdle, true);
}

FigurePose poseOfHorse(ZELEntityAction action) {
  if (action == Walk) return pose(Pose::RidingWalk, kNormal);
  if (action == Run) return pose(Pose::RidingRun, kFast);
  if (action >= Strike && action <= Strike3) return pose(Pose::RidingStrike, kFast);
  if (action >= Spell && action <= Spell3) return pose(Pose::RidingSpell, kNormal);
  if (action == Death) return pose(Pose::RidingDeath, kDying);
  return pose(Pose::RidingStand, kNormal);
}

// A strike of another kind than spell or shot falls through to the checks below.
FigurePose poseInSaddle(ZELEntityAction action, int param) {
  if (action == Strike) {
    const AttackKind kind = ridingAttackKind(static_cast<AttackKind>(param));
    if (kind == AttackKind::RidingSpell) return pose(Pose::RidingSpell, kFast);
    if (kind == AttackKind::RidingShot) return pose(Pose::RidingShot, kFast);
  }
  if (action == Shot || action == Shot2) return pose(Pose::RidingShot, kNormal);
  if (action >= Walk && action <= Death) return poseOfHorse(action);
  return pose(Pose::RidingStand, kIdle, true);
}

FigurePose poseOfRider(ZELEntityAction action, int param, bool armed) {
  FigurePose result = poseInSaddle(action, param);
  if (result.state == Pose::RidingShot) {
    // The picture has the shot under RidingBow (22), not 34, and the hair stays at RidingStand
    // meanwhile.
    result.state = Pose::RidingBow;
    result.hairState = Pose::RidingStand;
  } else if (!armed && result.state >= Pose::RidingStand && result.state <= Pose::RidingRun) {
    // Shifts the three states to their unarmed copies: walking is 15 + (25 - 14) = 26. The hair
    // keeps 15.
    result.state += Pose::UnarmedRidingStand - Pose::RidingStand;
  }
  return result;
}

}  // namespace

FigurePose figurePose(ZELEntityAction action, int actionParam, Stance stance,
                      const CharacterDataProperty& model) {
  FigurePose result;
  int entryIndex = animationIndexOf(action);
  if (stance == Stance::OnFoot) {
    result = poseOnFoot(action, actionParam);
  } else if (stance == Stance::HorsePet) {
    result = poseOfHorse(action);
  } else {
    result = poseOfRider(action, actionParam, stance == Stance::Rider);
    // For riders the record is looked up by the horse's state plus one, so walking (15) reads
    // record 16, armed or not.
    entryIndex = poseOfHorse(action).state + 1;
  }

  if (const CharacterAction* entry = model.action(entryIndex)) {
    constexpr uint32_t kThereAndBack = 7;
    // The record can only switch playing back and forth on; it doesn't clear what the stance's
    // rules have set.
    if (entry->playMode == kThereAndBack && !isMoveAction(action)) result.pingPong = true;
    const int frameMs = entry->frameMs >= 1 ? entry->frameMs : 100;
    // Only standing takes its time from the record: 120 ms becomes 0.12 s. A time below 1 counts
    // as 100 ms, and one outside 50 to 500 leaves the default.
    if (action == Stand && frameMs >= 50 && frameMs <= 500)
      result.frameDelay = static_cast<float>(frameMs) / 1000;
  }
  return result;
}

Stance riderStance(uint32_t rightHandItem) {
  constexpr uint32_t kStowedBanner = 142;
  const _ObjectBase* row = itemRow(rightHandItem);
  // An empty hand or an item without a worn picture counts as unarmed, and so do bows, arrows and
  // the stowed banner.
  const bool armed = row && row->wornPicture != 0 && row->kind != ItemKind::Bow &&
                     row->kind != kStowedBanner && row->kind != ItemKind::Arrows;
  return armed ? Stance::Rider : Stance::UnarmedRider;
}
