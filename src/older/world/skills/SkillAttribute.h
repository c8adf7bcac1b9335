#pragma once

// Attributes in the data of a skill's levels that the code names. The numbers are places in
// MAGIC_ATTRIB_STRING.
namespace SkillAttribute {

// Of the skill
inline constexpr int kCost = 1, kCostType = 2, kCastDelay = 3, kMissiles = 4, kForm = 5, kParam1 = 6,
                     kParam2 = 7, kAttackRadius = 8, kHorseCastDelay = 9, kExperience = 10, kDescription = 11,
                     kEventLevel = 12, kHorseCastDelay2 = 189;
// Of its missiles
inline constexpr int kFirstOfMissile = 15, kMoveKind = 15, kSpeed = 16, kLifeTime = 17, kHeight = 18,
                     kDamageRange = 19, kMissRate = 21, kHitCount = 22, kLastOfMissile = 25;
// Damage
inline constexpr int kFirstDamage = 56, kAttackRating = 56, kAttackRatingPercent = 57, kIgnoreDefense = 58,
                     kPhysics = 59, kCold = 60, kFire = 61, kLighting = 62, kPoison = 63, kMagic = 64,
                     kPhysicsPercent = 65, kStealLife = 66, kStealMana = 67, kStealStamina = 68,
                     kKnockBack = 69, kDeadlyStrike = 70, kFatalStrike = 71, kStun = 72, kFirstReserved = 73,
                     kLastReserved = 79, kCapture = 80, kAutoAttack = 81, kSeries = 82, kLastDamage = 82;
// Skills that it casts or adds
inline constexpr int kAutoReply = 188, kAppendSkill = 191, kCollideEvent = 205, kVanishEvent = 206,
                     kStartEvent = 207, kFlyEvent = 208, kShowEvent = 291;

// The place of a kind of damage in KSkill::m_DamageProps; -1: it is none.
constexpr int damagePlace(int type) {
  if (type < kFirstDamage || type > kLastDamage) return -1;
  if (type < kFirstReserved) return type - kFirstDamage;
  return type > kLastReserved ? type - kFirstDamage - (kLastReserved - kFirstReserved + 1) : -1;
}

}  // namespace SkillAttribute
