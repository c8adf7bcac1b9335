#pragma once
// What an entity can be doing, and the rules that follow from the action alone.
#include <cstdint>

#include "protocol/Combat.h"

struct CharacterDataProperty;

enum class ZELEntityAction : int32_t {
  Stand = 0,
  Walk = 1,
  Run = 2,
  Strike = 3,
  Strike2 = 4,
  Strike3 = 5,
  Spell = 6,
  Spell2 = 7,
  Spell3 = 8,
  Shot = 9,
  Shot2 = 10,
  Hurt = 11,
  Death = 12,
  Sit = 13,
  RidingWalk = 15,
  RidingRun = 16,
  RidingStrike = 17,
  RidingSpell = 18,
  RidingHurt = 19,
  RidingDeath = 20,
  Gather = 40,
};

// The action's entry in a model's properties and sound records.
constexpr int animationIndexOf(ZELEntityAction action) { return static_cast<int>(action) + 1; }

constexpr bool isMoveAction(ZELEntityAction action) {
  return action == ZELEntityAction::Walk || action == ZELEntityAction::Run;
}
constexpr bool isFootstepAction(ZELEntityAction action) {
  return isMoveAction(action) || action == ZELEntityAction::RidingWalk ||
         action == ZELEntityAction::RidingRun;
}
// The strikes, spells and shots on foot.
constexpr bool isAttackAnimation(ZELEntityAction action) {
  return action >= ZELEntityAction::Strike && action <= ZELEntityAction::Shot2;
}
bool isAttackAction(ZELEntityAction);  // those, the riding attacks, and gathering
bool isWeaponAction(ZELEntityAction);  // sounds like the weapon in hand

float timedActionSeconds(ZELEntityAction);  // after which it ends by itself; 0: it lasts until replaced

// Whether the model's priorities let `next` interrupt `current`. A model that doesn't know both allows it.
bool mayInterrupt(const CharacterDataProperty& model, ZELEntityAction current, ZELEntityAction next);

ZELEntityAction actionOfAttack(AttackKind, bool holdsBow);
AttackKind ridingAttackKind(AttackKind);
