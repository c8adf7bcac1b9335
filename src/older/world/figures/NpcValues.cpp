// A character's current values: from the base values, with what equipment and timed states add.
#include "core/settings/KTabFile.h"
#include "older/world/figures/KChanelBaseInfo.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcAttribModify.h"
#include "older/world/items/AttributeTables.h"
#include "older/world/items/KItem.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/Meridians.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

// Rebuilds a character's current values in two steps: takeBaseValues puts them back to the base
// values and empties the bonuses, then equipment, meridians and skill effects are added through
// ModifyAttrib. Nothing here notes what has been added, so adding twice without a reset counts
// twice. RestoreNpcBaseInfo is the full reset, which also clears states and refills life, mana and
// stamina; UpdataNpcCurData leaves those three alone and applies the companion's equipment. The
// remaining methods set base values directly or exchange them with KChanelBaseInfo.
constexpr int kCompanionPlaces = 5;  // for each kind of companion
// First places of the kinds in the item box. Each kind takes five, so 58 stands for 58 to 62 and
// the last ends at 77.
constexpr int kCompanionKinds[] = {53, 58, 63, 68, 73};

int companionKindOf(int settingIdx) {
  for (size_t i = 0; i < std::size(kCompanionKinds); ++i) {
    int row = 0;
    // Keys Mo_0 to Mo_4 name the companions' settings; a match with Mo_2 gives 63.
    g_GameSetTing->GetInteger("FuMoNpcSet", textf("Mo_%zu", i).c_str(), 0, &row);
    if (row == settingIdx) return kCompanionKinds[i];
  }
  return -1;
}

}  // namespace

// What begins at the base values again, without life, mana and stamina themselves.
void KNpc::takeBaseValues() {
  m_CurrentLifeMax = m_LifeMax;
  m_CurrentLifeReplenish = m_LifeReplenish;
  m_CurrentManaMax = m_ManaMax;
  m_CurrentManaReplenish = m_ManaReplenish;
  m_CurrentStaminaMax = m_StaminaMax;
  m_CurrentStaminaGain = m_StaminaGain;
  m_CurrentStaminaLoss = m_StaminaLoss;
  m_CurrentAttackRating = m_AttackRating;
  m_CurrentDefend = m_Defend;
  m_CurrentVisionRadius = m_VisionRadius;
  m_CurrentWalkRunPercent = 0;
  m_CurrentWalkSpeed = m_WalkSpeed;
  m_CurrentRunSpeed = m_RunSpeed;
  m_CurrentAttackSpeed = m_AttackSpeed;
  m_CurrentCastSpeed = m_CastSpeed;
  m_CurrentHitRecover = m_HitRecover;

  m_AddResist = {};
  for (KMagicAttrib* damage :
       {&m_NeiPhysicsEnhance, &m_PhysicsMagic, &m_FireMagic, &m_ColdMagic, &m_LightingMagic, &m_PoisonMagic})
    *damage = {};
  // Resets only the AttributeBonuses part of the character; the cast keeps the rest of KNpc as it
  // is.
  static_cast<AttributeBonuses&>(*this) = {};
  m_SkillEnhanceMap.clear();
}

void KNpc::RestoreNpcBaseInfo() {
  ClearStateSkillEffect();  // first, since it takes the states' effects out of the current values
  ClearNormalState();
  m_CurrentCamp = m_Camp;
  m_ActiveSkillId = m_ActiveSkillIdx = m_AuraSkillId = m_AuraSkillIdx = 0;
  m_TargetNpc = m_TargetObj = 0;
  takeBaseValues();
  m_CurrentLife = m_LifeMax;
  m_CurrentMana = m_ManaMax;
  m_CurrentStamina = m_StaminaMax;
  m_CurrentResist = m_Resist;
  m_CurrentResistMax = m_ResistMax;
  if (m_Kind == NpcKind::kPlayer) {
    const KPlayerReBorn& reborn = Player[1].m_cReBorn;
    const int percent = reborn.lifeAndManaPercent() + 100;
    // A bonus of 20 makes percent 120, and a maximum of 500 becomes 600. The product is taken in
    // 64 bits, since it could overflow an int.
    m_CurrentLifeMax = static_cast<int>(int64_t{m_CurrentLifeMax} * percent / 100);
    m_CurrentManaMax = static_cast<int>(int64_t{m_CurrentManaMax} * percent / 100);
    for (int& most : m_CurrentResistMax) most += reborn.resistMaxBonus();
  }
  m_CurrentActiveRadius = m_ActiveRadius;
  m_CurrentTreasure = m_Treasure;
  m_SpecialPointMax = m_SpecialPointMaxBase;
  m_SpecialPointRegen = m_SpecialPointRegenBase;
  m_CurrentSpecialPoint = 0;
  m_LifePermille = 0;
}

void KNpc::UpdataNpcCurData(int player, int fuMoKind) {
  takeBaseValues();
  m_CurrentJumpSpeed = m_JumpSpeed;
  m_Lucky = 50;
  // Resistances start at fixed numbers here, not at the base values as in RestoreNpcBaseInfo. What
  // timed states had added is gone too, until ReCalcStateEffect applies it again.
  m_CurrentResist.fill(50);
  m_CurrentResistMax.fill(150);
  m_SpecialPointMax = 0;
  ReCalcNpcEquip(player, fuMoKind);
}

void KNpc::ReCalcNpcEquip(int player, int fuMoKind) {
  if (player <= 0) return;
  if (fuMoKind == -1) fuMoKind = companionKindOf(m_NpcSettingIdx);
  for (int first : kCompanionKinds) {
    // Any place of a kind selects all five: 60 lies in 58 to 62, so each of those is applied.
    if (fuMoKind < first || fuMoKind >= first + kCompanionPlaces) continue;
    for (int place = first; place < first + kCompanionPlaces; ++place) UpMagicAttrib(place, player);
  }
}

int KNpc::UpMagicAttrib(int place, int player) {
  const KItemList& items = Player[player].m_ItemList;
  if (place < 0 || place >= KItemList::kBoxSlots) return 0;
  const int slot = items.m_ItemBox[static_cast<size_t>(place)];
  if (slot <= 0) return 0;
  KItem& item = Item[slot];
  // Stays {0, 0} for an item that is neither gold, purple nor blue; gold is asked first and wins.
  std::array<int, 2> grade{};  // its class and level
  if (item.IsGold()) {
    grade = {3, item.Level};
  } else if (item.IsPurple()) {
    grade = {2, item.GetIsWhere()};
  } else if (item.IsBlue()) {
    grade = {1, item.GetIsWhere()};
  }
  const bool mask = item.Genre == ItemGenre::kEquipment && item.DetailType == EquipKind::kMask;
  if (item.InForce == 1 || (item.InForce == 0 && mask)) item.ApplyMagicAttribToNPC(this, 3, grade.data());
  return 1;
}

void KNpc::ModifyAttrib(int, KMagicAttrib* attrib) { g_NpcAttribModify.ModifyAttrib(this, attrib); }

void KNpc::SetImmediatelySkillEffect(int launcher, KMagicAttrib* attribs, int count) {
  for (int i = 0; attribs && i < std::min(count, 50); ++i) ModifyAttrib(launcher, &attribs[i]);
}

// The setters overwrite the current maximum as well. With a base of 100 and a current 130, adding
// 10 leaves 110 in both, so equipment and states have to be applied again.
void KNpc::AddBaseLifeMax(int value) { SetBaseLifeMax(m_LifeMax + value); }
void KNpc::SetBaseLifeMax(int value) { m_CurrentLifeMax = m_LifeMax = value; }
void KNpc::AddBaseStaminaMax(int value) { SetBaseStaminaMax(m_StaminaMax + value); }
void KNpc::SetBaseStaminaMax(int value) { m_CurrentStaminaMax = m_StaminaMax = value; }
void KNpc::AddBaseManaMax(int value) { SetBaseManaMax(m_ManaMax + value); }
void KNpc::SetBaseManaMax(int value) { m_CurrentManaMax = m_ManaMax = value; }

void KNpc::SetPhysicsDamage(int min, int max) {
  m_PhysicsDamage.Value[0] = min;
  m_PhysicsDamage.Value[2] = max;
}

void KNpc::SetBaseDamage(int min, int max, int multiply) {
  const auto& [least, time, most] = m_PhysicsDamage.Value;
  // min and max are factors here: 10 to 20 with 2 and 3 becomes 20 to 60. Both products are ready
  // before SetPhysicsDamage writes to the values that least and most refer to.
  if (multiply) return SetPhysicsDamage(least * min, most * max);
  SetPhysicsDamage(min, max);
}

void KNpc::SetBaseAttackRating(int value) {
  m_AttackRating = value;
  m_CurrentAttackRating += value;
}

void KNpc::SetBaseDefence(int value) { m_CurrentDefend = m_Defend = value; }

void KNpc::SetFangAndHai(const KChanelBaseInfo* info) {
  if (!info) return;
  const auto set = [](KMagicAttrib& damage, int most) {
    // The least damage is a fifth of the most, without the remainder: 52 gives 10 to 52.
    damage.Value[0] = most / 5;
    damage.Value[2] = most;
  };
  set(m_PhysicsDamage, info->physicsDamage);
  set(m_PhysicsMagic, info->physicsMagic);
  set(m_FireMagic, info->fireMagic);
  set(m_ColdMagic, info->coldMagic);
  set(m_LightingMagic, info->lightingMagic);
  set(m_PoisonMagic, info->poisonMagic);
  m_CurrentResist = {info->fireResist, info->coldResist, info->poisonResist, info->lightingResist,
                     info->physicsResist};
}

void KNpc::GetFangAndHai(KChanelBaseInfo* out) const {
  if (!out) return;
  // Physical damage is also contained in physicsMagic: 50 and 30 come out as 50 and 80, so
  // SetFangAndHai doesn't undo this.
  const int physics = m_PhysicsDamage.Value[2];
  *out = {.physicsDamage = physics,
          .physicsMagic = m_PhysicsMagic.Value[2] + physics,
          .fireMagic = m_FireMagic.Value[2],
          .coldMagic = m_ColdMagic.Value[2],
          .lightingMagic = m_LightingMagic.Value[2],
          .poisonMagic = m_PoisonMagic.Value[2],
          .fireResist = m_CurrentResist[0],
          .coldResist = m_CurrentResist[1],
          .poisonResist = m_CurrentResist[2],
          .lightingResist = m_CurrentResist[3],
          .physicsResist = m_CurrentResist[4]};
}

// The bonuses of the player's meridians. A task value holds the stage of each and how far it is raised.
int KNpc::NpcNewInitJinMaiVal() {
  constexpr int kRows = 16, kAttributeColumn = 7;
  if (!goldMagicTable->loaded()) {
    tellPlayer("Lỗi tải file");
    return 0;
  }
  if (m_Index <= 0) return 0;
  const auto apply = [this](int row) {
    constexpr int kType = 5, kValue = 6;  // columns of GoldMagic.txt
    int line = 0;
    g_Meridian->GetInteger(row, kAttributeColumn, 0, &line);
    KMagicAttrib attrib{.Type = goldMagicTable->number(line + 1, kType),
                        .Value = {goldMagicTable->number(line + 1, kValue), -1, 0}};
    ModifyAttrib(m_Index, &attrib);
  };
  std::array<std::pair<int, int>, kMeridians> raised;
  for (int k = 0; k < kMeridians; ++k) {
    const int value = Player[1].m_cTask.GetSaveVal(kFirstMeridianTask + k);
    // Stage in the low byte, level in the next: 1282 is 5 * 256 + 2, so stage 2 and level 5.
    raised[static_cast<size_t>(k)] = {value & 255, value >> 8 & 255};
  }
  if (std::ranges::all_of(raised, [](auto meridian) { return meridian.first == 2; })) {
    // The levels don't matter now: each meridian brings the whole table from row 2 on.
    for (int k = 0; k < kMeridians; ++k)
      for (int row = 2; row <= g_Meridian->GetHeight(); ++row) apply(row);
    return 1;
  }
  for (int k = 0; k < kMeridians; ++k) {
    const auto [stage, level] = raised[static_cast<size_t>(k)];
    if (!stage) continue;
    // Each meridian owns 16 rows from 16 * k + 2 on, so k = 1 and level 3 apply rows 18 to 20. The
    // limit keeps a higher level out of the next meridian's rows.
    for (int row = 0; row < std::min(level, kRows); ++row) apply(kRows * k + 2 + row);
  }
  return 1;
}
