/*
 * Sorts actions into groups, gives their durations and maps attack kinds to them. Groups such as
 * Strike to Strike3 are compared as ranges, so a value inserted between their ends joins the
 * group. `mayInterrupt` combines the groups with the model's priorities.
 */
#include "scene/entities/EntityAction.h"

#include "res/tables/MagicProperties.h"

using enum ZELEntityAction;

bool isAttackAction(ZELEntityAction action) {
  return isAttackAnimation(action) || action == RidingStrike || action == RidingSpell || action == Gather;
}

bool isWeaponAction(ZELEntityAction action) {
  return (action >= Strike && action <= Strike3) || action == Shot || action == Shot2 ||
         action == RidingStrike;
}

float timedActionSeconds(ZELEntityAction action) {
  // Tested before the attack range, which also holds the spells and would give them 0.8 s.
  if (action >= Spell && action <= Spell3) return 1;
  if (isAttackAnimation(action)) return 0.8f;
  return action == Hurt ? 0.5f : 0;
}

bool mayInterrupt(const CharacterDataProperty& model, ZELEntityAction current, ZELEntityAction next) {
  constexpr int kNoPriority = -1;
  const auto priorityOf = [&](ZELEntityAction action) {
    const CharacterAction* entry = model.action(animationIndexOf(action));
    return entry ? int{entry->priority} : kNoPriority;
  };
  const int ofCurrent = priorityOf(current), ofNext = priorityOf(next);
  if (ofCurrent == kNoPriority || ofNext == kNoPriority) return true;
  // Equal priority doesn't interrupt: at 3 against 3, only a flinch gets through, and only during
  // a walk or run, on foot or riding.
  if (ofCurrent >= ofNext) return next == Hurt && isFootstepAction(current);
  // Even with a higher priority, one attack doesn't cut off another.
  return !(isAttackAction(next) && isAttackAction(current));
}

ZELEntityAction actionOfAttack(AttackKind kind, bool holdsBow) {
  switch (kind) {
    case AttackKind::Strike:
    case AttackKind::RidingStrike: return Strike;
    case AttackKind::Strike2: return Strike2;
    case AttackKind::Strike3: return Strike3;
    case AttackKind::Spell:
    case AttackKind::RidingSpell: return Spell;
    case AttackKind::Spell2: return Spell2;
    case AttackKind::Spell3: return Spell3;
    case AttackKind::Shot:
    case AttackKind::RidingShot: return Shot;
    case AttackKind::Shot2: return Shot2;
    case AttackKind::Gather:
    case AttackKind::Gather2: return Gather;
    // A kind without a case above goes by the weapon in hand.
    default: return holdsBow ? Shot : Strike;
  }
}

AttackKind ridingAttackKind(AttackKind kind) {
  // The variants of a group fold into one riding kind; a kind that passes all three tests comes
  // back unchanged.
  if (kind >= AttackKind::Strike && kind <= AttackKind::Strike3) return AttackKind::RidingStrike;
  if (kind >= AttackKind::Spell && kind <= AttackKind::Spell3) return AttackKind::RidingSpell;
  if (kind == AttackKind::Shot || kind == AttackKind::Shot2) return AttackKind::RidingShot;
  return kind;
}
