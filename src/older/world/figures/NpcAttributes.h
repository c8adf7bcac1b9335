#pragma once
#include <array>

#include "older/world/figures/NpcCodes.h"
#include "older/world/items/KMagicAttrib.h"

using ElementValues = std::array<int, static_cast<size_t>(Element::Count)>;

// What only attributes change. All begin at 0.
struct AttributeBonuses {
  struct AppendedSkill {
    int skill = 0, slot = 0, value = 0;
  };
  bool m_AppendSkillFlag = false;
  std::array<AppendedSkill, 5> m_AppendSkill{};
  int m_CurrentLifeReplenishPercent = 0, m_CurrentManaReplenishPercent = 0;
  int m_IgnoreNegativeState = 0, m_IgnoreNegativeStateArg = 0;
  int m_AntiHitRecover = 0, m_DoHurtPercent = 0;
  int m_MeleeDamageReturnPercent = 0, m_MeleeDamageReturn = 0;
  int m_RangeDamageReturnPercent = 0, m_RangeDamageReturn = 0;
  int m_SlowMissle = 0;        // its missiles fly at half speed
  int m_MissileCollision = 0;  // per cent
  int m_DynamicMagicShield = 0, m_StaticMagicShield = 0;
  int m_Damage2ManaPercent = 0;
  int m_StealLifePercent = 0, m_StealManaPercent = 0, m_StealStaminaPercent = 0;
  int m_KnockBackPercent = 0, m_DeadlyStrikePercent = 0;
  int m_FreezeTimeReducePercent = 0, m_PoisonTimeReducePercent = 0, m_StunTimeReducePercent = 0,
      m_BurnTimeReducePercent = 0;
  int m_AutoReviveRate = 0, m_StunRankPercent = 0;
  int m_AntiPoisonTimeReducePercent = 0, m_AntiStunTimeReducePercent = 0;
  int m_BlockRate = 0, m_EnhanceHitRate = 0, m_AntiBlockRate = 0, m_AntiEnhanceHitRate = 0;
  int m_SorbDamagePercent = 0, m_SorbDamage = 0, m_AddAllDamage = 0;
  int m_AntiPoisonResist = 0, m_AntiFireResist = 0, m_AntiLightingResist = 0, m_AntiPhysicsResist = 0,
      m_AntiColdResist = 0, m_AntiAllResist = 0;
  int m_IgnoreDefensePercent = 0, m_IgnoreAttackRating = 0;
  int m_NotAddPKValuePercent = 0, m_AddBossDamage = 0;
  int m_FiveElementsEnhance = 0, m_FiveElementsResist = 0;
  int m_FireEnhancePercent = 0, m_ColdEnhancePercent = 0, m_PoisonEnhancePercent = 0,
      m_LightingEnhancePercent = 0;
  int m_AttackRatingEnhancePercent = 0, m_AttackRatingEnhance = 0;
  int m_AddPhysicsDamage = 0, m_AddPhysicsDamagePercent = 0, m_AddFireDamage = 0, m_AddColdDamage = 0,
      m_AddLightingDamage = 0, m_AddPoisonDamage = 0;
  int m_AddPhysicsMagic = 0, m_AddPhysicsMagicPercent = 0, m_AddFireMagic = 0, m_AddColdMagic = 0,
      m_AddLightingMagic = 0, m_AddPoisonMagic = 0;
  int m_SeriesDamagePercent = 0;
  int m_PoisonDamageReturn = 0, m_PoisonDamageReturnPercent = 0;
  int m_ReturnSkillPercent = 0, m_IgnoreSkillPercent = 0, m_ReturnResistPercent = 0;
  int m_AddCreatNpc = 0, m_AllJiHuo = 0;
  // Me to metal, metal to me; then the same for wood, water, fire and earth.
  std::array<int, 10> m_ElementDamagePercent{};
  int m_SkillEnhance = 0, m_ManaToSkillEnhance = 0;
};

// The values that a character fights with. "Current" ones begin at the base values; items, skills and states
// change them through `g_NpcAttribModify`.
struct NpcAttributes : AttributeBonuses {
  // Base values
  int m_LifeMax = 100, m_LifeReplenish = 0;
  int m_ManaMax = 100, m_ManaReplenish = 0;
  int m_StaminaMax = 100, m_StaminaGain = 0, m_StaminaLoss = 0;
  int m_SpecialPointMaxBase = 100, m_SpecialPointRegenBase = 1;
  int m_AttackRating = 100, m_Defend = 10;
  ElementValues m_Resist{}, m_ResistMax{};
  int m_WalkSpeed = 6, m_RunSpeed = 10, m_JumpSpeed = 12;  // map units a tick
  int m_AttackSpeed = 0, m_CastSpeed = 0;
  int m_VisionRadius = 40, m_DialogRadius = 80, m_ActiveRadius = 0;
  int m_HitRecover = 12;
  int m_Treasure = 0;
  int m_Experience = 0;

  // Current values
  int m_CurrentLife = 100, m_CurrentLifeMax = 100, m_CurrentLifeReplenish = 0;
  int m_LifePermille = 0;  // as the server sends it
  int m_CurrentMana = 100, m_CurrentManaMax = 100, m_CurrentManaReplenish = 0;
  int m_CurrentStamina = 100, m_CurrentStaminaMax = 100, m_CurrentStaminaGain = 0, m_CurrentStaminaLoss = 0;
  int m_CurrentSpecialPoint = 0, m_SpecialPointMax = 100, m_SpecialPointRegen = 1;
  int m_CurrentAttackRating = 100, m_CurrentDefend = 10;
  ElementValues m_AddResist{}, m_CurrentResist{}, m_CurrentResistMax{75, 75, 75, 75, 75};
  int m_CurrentWalkRunPercent = 0, m_CurrentWalkSpeed = 5, m_CurrentRunSpeed = 10, m_CurrentJumpSpeed = 12;
  int m_CurrentAttackSpeed = 0, m_CurrentCastSpeed = 0;
  int m_CurrentVisionRadius = 40, m_CurrentActiveRadius = 0;
  int m_CurrentHitRecover = 0;
  int m_CurrentTreasure = 0;

  // Damage: value 1 is the least, 3 the most, 2 the time of cold and poison.
  KMagicAttrib m_PhysicsDamage;  // of the weapon; the others come from attributes
  KMagicAttrib m_NeiPhysicsEnhance, m_PhysicsMagic, m_FireMagic, m_ColdMagic, m_LightingMagic, m_PoisonMagic;
  int m_Lucky = 100;
};
