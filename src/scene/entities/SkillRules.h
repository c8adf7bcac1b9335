#pragma once
// What follows from a skill's table row. A null row is a skill that the table doesn't have.
#include <cstdint>
#include <functional>

#include "engine/base/Geometry.h"

struct _SkillBase;

// Bits of `_SkillBase::flags`
namespace SkillFlag {
enum : uint32_t {
  Friendly = 1 << 0,  // goes to a friend, by default the caster
  NeverSelf = 1 << 3,
  PartyMembers = 1 << 4,  // count as friends
  NeedsEnemy = 1 << 5,
  Bodyguards = 1 << 6,  // count as friends
  Pets = 1 << 9,        // count as friends
};
}  // namespace SkillFlag

bool isBuiltInSkill(uint32_t skill);                     // needs no learning
uint32_t plainAttackFor(uint32_t skill, bool holdsBow);  // other skills stay as they are

uint32_t skillCooldownMs(const _SkillBase*);
// The time since any cast after which the server accepts this skill. Attack speed: percent, 0 counts as 100.
uint32_t skillPaceMs(uint32_t skill, const _SkillBase*, uint32_t attackSpeed);

bool isHeal(const _SkillBase&);
bool mayHelpAnyPlayer(const _SkillBase&);  // a heal or blessing that isn't limited to friends
bool isRepeatedSkill(const _SkillBase*);   // is used again and again until the target falls
bool needsEnemyTarget(const _SkillBase*);
bool suitsTraining(const _SkillBase&);
bool fitsWeapons(const _SkillBase&, uint32_t leftHandKind, uint32_t rightHandKind);  // 0: an empty hand

// The free cell within range of the target that is nearest to `own`; the target's cell if there is none.
engine::Vec2 approachCell(engine::Vec2 own, engine::Vec2 target, int range,
                          const std::function<bool(int x, int y)>& isBlocked);
