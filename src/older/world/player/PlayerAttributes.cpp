// Attributes, experience and levels, and what they and the worn items make of the character.
#include "core/UiSound.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/NpcFields.h"
#include "older/world/items/KItem.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/KPlayerSet.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"
#include "older/world/skills/ISkill.h"
#include "older/world/skills/KSkillManager.h"
#include "protocol/older/PlayerValues.h"
#include "protocol/older/SendOlder.h"

namespace {

constexpr int kHighestLevel = 500;
namespace WeaponType {
constexpr int kMelee = 0, kRange = 1;
}

const KLevelAdd& levels() { return PlayerSet->m_cLevelAdd; }

int setting(const char* section, const char* key, int absent) {
  // Presetting the value means that a lookup which writes nothing still yields `absent`.
  int value = absent;
  g_GameSetTing->GetInteger(section, key, absent, &value);
  return value;
}

template <class Values>
int& of(Values& values, Element element) {
  return values[static_cast<size_t>(element)];
}

}  // namespace

// ---- Single attributes

int KPlayer::NewPlayerGetBaseAttribute(int series) {
  // The series is the index into the tables of first attributes, so anything outside 0 to 4
  // returns before the character is touched.
  if (series < 0 || series > 4) return 0;
  npc().SetSeries(series);
  const KNewPlayerAttribute& first = PlayerSet->m_cNewPlayerAttribute;
  const auto i = static_cast<size_t>(series);
  m_nCurStrength = m_nStrength = first.m_nStrength[i];
  m_nCurDexterity = m_nDexterity = first.m_nDexterity[i];
  m_nCurVitality = m_nVitality = first.m_nVitality[i];
  m_nCurEnergy = m_nEnergy = first.m_nEngergy[i];
  m_nCurLucky = m_nLucky = first.m_nLucky[i];
  KPlayerFaction::SetSeries(series);
  return 1;
}

// The ChangeCur functions take a difference and touch current values only, so a bonus is taken
// back by passing its negative. UpdataCurData discards such changes, because it starts again from
// the base attributes.
void KPlayer::ChangeCurStrength(int change) {
  m_nCurStrength += change;
  SetNpcPhysicsDamage();
}
void KPlayer::ChangeCurDexterity(int change) {
  m_nCurDexterity += change;
  npc().m_CurrentAttackRating += 4 * change;
  // Division truncates toward zero, so a bonus of 7 adds 1 and its removal with -7 takes exactly 1
  // back.
  npc().m_CurrentDefend += change / 4;
  SetNpcPhysicsDamage();
}
void KPlayer::ChangeCurVitality(int change) {
  m_nCurVitality += change;
  KNpc& own = npc();
  own.AddCurLifeMax(change * levels().GetLifePerVitality(own.m_Series));
  own.AddCurStaminaMax(change * levels().GetStaminaPerVitality(own.m_Series));
}
void KPlayer::ChangeCurEngergy(int change) {
  m_nCurEnergy += change;
  npc().AddCurManaMax(change * levels().GetManaPerEnergy(npc().m_Series));
  SetNpcPhysicsDamage();
}

// The SetNpc variants go through the setters of the character, while the SetBase variants write
// its base fields directly. Dexterity 30 gives a rating of 30 * 4 - 28 = 92 and a defence of 30 /
// 4 = 7. Below dexterity 7 the rating is negative.
void KPlayer::SetNpcAttackRating() { npc().SetBaseAttackRating(m_nDexterity * 4 - 28); }
void KPlayer::SetBaseAttackRating() { npc().m_AttackRating = m_nDexterity * 4 - 28; }
void KPlayer::SetNpcDefence() { npc().SetBaseDefence(m_nDexterity / 4); }
void KPlayer::SetBaseDefence() { npc().m_Defend = m_nDexterity / 4; }

// The left skill decides where the damage comes from, and the current attributes feed it, so this
// has to run again after either changes. Without a skill the character keeps its former damage.
void KPlayer::SetNpcPhysicsDamage() {
  const ISkill* const skill = g_SkillManager->GetSkill(m_nLeftSkill, 1);
  if (!skill) return;
  int min = 0, max = 0;
  const int weapon = m_ItemList.GetWeaponType();
  if (!skill->IsPhysical()) {
    constexpr int kWood = 1;
    // A skill that is not physical draws on energy alone, with equal minimum and maximum. Energy
    // 50 gives 50, but for kWood it gives 300 with a ranged weapon and 0 with anything else.
    const int factor = npc().m_Series != kWood ? 1 : weapon == WeaponType::kRange ? 6 : 0;
    min = max = m_nCurEnergy * factor;
  } else {
    m_ItemList.GetWeaponDamage(&min, &max);
    // A fifth of the matching attribute raises both ends: strength 52 with a melee weapon adds 10.
    // Other weapon types add nothing.
    const int added = weapon == WeaponType::kMelee   ? m_nCurStrength / 5
                      : weapon == WeaponType::kRange ? m_nCurDexterity / 5
                                                     : 0;
    min += added;
    max += added;
  }
  npc().SetPhysicsDamage(min, max);
}

// Ignores skill and weapon: the magic damage fields are emptied and strength alone gives a fixed
// damage, so 35 gives 35 / 5 + 1 = 8 at both ends.
void KPlayer::SetFirstDamage() {
  KNpc& own = npc();
  own.m_PhysicsMagic = own.m_FireMagic = own.m_ColdMagic = own.m_LightingMagic = own.m_PoisonMagic =
      own.m_NeiPhysicsEnhance = {};
  const int damage = m_nCurStrength / 5 + 1;
  own.SetPhysicsDamage(damage, damage);
}

void KPlayer::SetBaseResistData() {
  KNpc& own = npc();
  const int series = own.m_Series, level = own.m_Level;
  of(own.m_Resist, Element::Fire) = levels().GetFireResist(series, level);
  of(own.m_Resist, Element::Cold) = levels().GetColdResist(series, level);
  of(own.m_Resist, Element::Poison) = levels().GetPoisonResist(series, level);
  of(own.m_Resist, Element::Lighting) = levels().GetLightResist(series, level);
  of(own.m_Resist, Element::Physics) = levels().GetPhysicsResist(series, level);
  // Used where the settings have no limit of their own. These are the base limits; UpdataCurData
  // fills the current ones separately, from 75 plus a bonus.
  constexpr int kMost = 150;
  of(own.m_ResistMax, Element::Fire) = setting("SYSTEM", "BASE_FIRE_RESIST_MAX", kMost);
  of(own.m_ResistMax, Element::Cold) = setting("SYSTEM", "BASE_COLD_RESIST_MAX", kMost);
  of(own.m_ResistMax, Element::Poison) = setting("SYSTEM", "BASE_POISON_RESIST_MAX", kMost);
  of(own.m_ResistMax, Element::Lighting) = setting("SYSTEM", "BASE_LIGHT_RESIST_MAX", kMost);
  of(own.m_ResistMax, Element::Physics) = setting("SYSTEM", "BASE_PHYSICS_RESIST_MAX", kMost);
}

void KPlayer::SetBaseSpeedAndRadius() {
  KNpc& own = npc();
  own.m_WalkSpeed = 5;
  own.m_RunSpeed = 10;
  own.m_AttackSpeed = own.m_CastSpeed = 0;
  own.m_VisionRadius = 120;
  own.m_HitRecover = 6;
}

void KPlayer::ChangePlayerCamp(int camp) {
  // A camp outside 0 to 8 is ignored and the old one stays.
  if (camp >= 0 && camp <= 8) npc().SetCamp(camp);
}

// ---- Experience and levels

void KPlayer::DirectAddExp(int experience) {
  const int level = npc().m_Level;
  // The level must lie below both limits. Without the setting, 1000 is assumed and kHighestLevel
  // decides. Reaching the next threshold does not raise the level here.
  if (level < kHighestLevel && level < setting("ServerConfig", "PlayerMaxLevel", 1000)) m_nExp += experience;
}

int KPlayer::LevelAddBaseLifeMax() {
  const int added = levels().GetLifePerLevel(npc().m_Series);
  // The current maximum is set to the new base, which drops what items had added until reachLevel
  // recalculates.
  npc().m_CurrentLifeMax = npc().m_LifeMax += added;
  return added;
}
int KPlayer::LevelAddBaseStaminaMax() {
  const int added = levels().GetStaminaPerLevel(npc().m_Series);
  npc().m_CurrentStaminaMax = npc().m_StaminaMax += added;
  return added;
}
int KPlayer::LevelAddBaseManaMax() {
  const int added = levels().GetManaPerLevel(npc().m_Series);
  npc().m_CurrentManaMax = npc().m_ManaMax += added;
  return added;
}

// The order matters. UpdataCurData copies the resistances, so those of the new level must be set
// first. It also puts the old amounts of life, mana and stamina back at its end, so filling them
// up has to come after it, when the new maxima are known.
void KPlayer::reachLevel() {
  KNpc& own = npc();
  SetBaseResistData();
  UpdataCurData(0);
  SetNpcPhysicsDamage();
  own.m_CurrentLife = own.m_CurrentLifeMax;
  own.m_CurrentStamina = own.m_CurrentStaminaMax;
  own.m_CurrentMana = own.m_CurrentManaMax;
}

void KPlayer::LevelUp() {
  // The experience is cleared even at the highest level, where nothing else changes.
  m_nExp = 0;
  KNpc& own = npc();
  if (own.m_Level >= kHighestLevel) return;
  ++own.m_Level;
  // The threshold is looked up for the level just reached, so the level has to be raised first.
  m_nNextLevelExp = levels().GetLevelExp(own.m_Level);
  m_nAttributePoint += 5;
  m_nSkillPoint += 1;
  LevelAddBaseLifeMax();
  LevelAddBaseStaminaMax();
  LevelAddBaseManaMax();
  reachLevel();
}

// Points and base maxima are taken from the server as they are, where LevelUp works them out
// itself.
void KPlayer::s2cLevelUp(const LevelReached& reached) {
  constexpr int kLevelSound = 9;
  UiSoundPlay_Game(kLevelSound);
  // What was missing to the old threshold has been earned on the way, so it is kept for the
  // message in s2cSetExp. This must happen before the experience and the threshold change. With
  // 900 of 1000, 100 is kept; if the server then sends 50, the gain told is 50 - 0 + 100 = 150.
  m_nExpOfLevels += int64_t{m_nNextLevelExp} - m_nExp;
  m_nExp = 0;
  KNpc& own = npc();
  own.m_Level = reached.level;
  m_nNextLevelExp = levels().GetLevelExp(own.m_Level);
  m_nAttributePoint = reached.attributePoints;
  m_nSkillPoint = reached.skillPoints;
  own.m_CurrentLifeMax = own.m_LifeMax = reached.lifeMax;
  own.m_CurrentStaminaMax = own.m_StaminaMax = reached.staminaMax;
  own.m_CurrentManaMax = own.m_ManaMax = reached.manaMax;
  reachLevel();
  // The captain is held apart from the members, so his level is stored in a different place. A
  // member who is not found in the list changes nothing.
  if (m_cTeam.isCaptain()) {
    g_Team[0].m_Captain.level = own.m_Level;
  } else if (m_cTeam.m_nFlag) {
    const int slot = g_Team[0].FindMemberID(own.m_ID);
    if (slot >= 0) g_Team[0].m_Member[static_cast<size_t>(slot)].level = own.m_Level;
  }
  tellPlayer(coreText("MSG_LEVEL_UP", own.m_Level));
  own.SetInstantSpr(0);
}

void KPlayer::s2cGetCurAttribute(const AttributeChanged& changed) {
  enum Kind { Strength, Dexterity, Vitality, Energy };
  KNpc& own = npc();
  m_nAttributePoint = changed.pointsLeft;
  // Keeps what is sent within 0 to 65535.
  const auto bounded = [](int sent) { return std::clamp(sent, 0, int{UINT16_MAX}); };  // as at the entry
  const int value = bounded(changed.value);
  switch (changed.kind) {
    case Strength:
      m_nStrength = value;
      m_nCurStrength = bounded(changed.currentStrength);
      break;
    case Dexterity:
      m_nDexterity = value;
      SetNpcAttackRating();
      SetNpcDefence();
      break;
    case Vitality: {
      // The difference must be taken before the new value is stored, since the base maxima move by
      // it. From 20 to 23, with 4 life for each point, the base life grows by 12.
      const int change = value - m_nVitality;
      m_nVitality = value;
      own.AddBaseLifeMax(change * levels().GetLifePerVitality(own.m_Series));
      own.AddBaseStaminaMax(change * levels().GetStaminaPerVitality(own.m_Series));
      // Vitality plays no part in SetNpcPhysicsDamage, so this case leaves before it.
      return UpdataCurData(0);
    }
    case Energy: {
      const int change = value - m_nEnergy;
      m_nEnergy = value;
      own.AddBaseManaMax(change * levels().GetManaPerEnergy(own.m_Series));
      break;
    }
    // An unknown kind has changed nothing but the points left.
    default: return;
  }
  UpdataCurData(0);
  SetNpcPhysicsDamage();
}

void KPlayer::s2cSetExp(int experience) {
  // The exchange clears what s2cLevelUp has kept, so that it counts once. The sum is 64 bits wide
  // because the difference of two ints may not fit into one. A gain of exactly 0 is not mentioned.
  const int64_t gain = int64_t{experience} - m_nExp + std::exchange(m_nExpOfLevels, 0);
  if (gain > 0) tellExperience(coreText("MSG_EXP", gain));
  if (gain < 0) tellPlayer(coreText("MSG_DEC_EXP", -gain));
  m_nExp = experience;
}

void KPlayer::AddLeadExp(int experience) {
  if (m_nLeadLevel > 99 || isGone(npc())) return;
  // The total is not reduced on reaching a level, so the thresholds in the table are compared with
  // everything collected so far.
  m_nLeadExp += static_cast<uint32_t>(experience);
  const KTeamLeadExp& table = PlayerSet->m_cLeadExp;
  if (m_nLeadExp < table.GetLevelExp(m_nLeadLevel)) return;
  m_nLeadLevel = table.GetLevel(m_nLeadExp, m_nLeadLevel);
  m_dwLeadNextExp = table.GetLevelExp(m_nLeadLevel);
}

// ---- Spending points

void KPlayer::ApplyAddBaseAttribute(int kind, int points) {
  // The kinds are those of s2cGetCurAttribute, which is where the attribute itself changes.
  // Nothing is spent here; out of range requests are dropped without a word.
  if (kind >= 0 && kind <= 3 && points >= 1 && points <= 254)
    sendOlder(SpendAttribute{.kind = static_cast<uint8_t>(kind), .points = points});
}

int KPlayer::ApplyAddSkillLevel(int skill, int points) {
  const KSkillList& skills = npc().m_SkillList;
  const int index = skills.FindSame(skill);
  const KSkillList::Entry& entry = skills.entry(index);
  // Index 0 means that the character lacks the skill. Added points do not count toward the limit:
  // level 15 with 3 of them added counts as 12. A result of 1 says that the request was sent, not
  // that it was granted.
  if (!index || m_nSkillPoint < points || points + entry.nLevel - entry.nAddPoint > KSkillManager::kMaxLevel)
    return 0;
  sendOlder(SpendSkill{.first = skill, .second = points});
  return 1;
}

// ---- Recalculation

void KPlayer::UpdataCurData(int flag, int) {
  // Everything current is rebuilt from the base values, then worn items and states are applied on
  // top. It can therefore run repeatedly without bonuses piling up, as long as each bonus comes
  // from one of the later steps.
  if (!hasNpc()) return;
  KNpc& own = npc();
  // The steps below add to these fields again, so the sums of the last run have to go first.
  for (KSkillList::Entry& skill : own.m_SkillList.m_Skills)
    skill.nAddPoint = skill.nEnChance = skill.nEnChanceApplied = 0;
  const int life = own.m_CurrentLife, mana = own.m_CurrentMana, stamina = own.m_CurrentStamina;
  const auto states = own.m_NormalState;
  own.takeBaseValues();
  own.m_CurrentResist = own.m_Resist;
  // A bonus of 10 makes 110 percent, so a base life of 250 becomes 275. The wide type keeps the
  // product from overflowing. Stamina gets no such bonus.
  const int64_t percent = 100 + m_cReBorn.lifeAndManaPercent();
  own.m_CurrentLifeMax = static_cast<int>(own.m_LifeMax * percent / 100);
  own.m_CurrentManaMax = static_cast<int>(own.m_ManaMax * percent / 100);
  own.m_CurrentStaminaMax = own.m_StaminaMax;
  own.m_CurrentResistMax.fill(75 + m_cReBorn.resistMaxBonus());
  m_nCurStrength = m_nStrength;
  m_nCurDexterity = m_nDexterity;
  m_nCurVitality = m_nVitality;
  m_nCurEnergy = m_nEnergy;
  m_nCurLucky = m_nLucky;
  m_nLuckyAddPercent = m_nExpAddPercent = 0;
  // Both add to the values just reset, so they must follow all of the copying above.
  ReCalcEquip();
  ReCalcState(flag);
  // Only the server changes how much of each is left, and states go on as they were.
  own.m_CurrentLife = life;
  own.m_CurrentMana = mana;
  own.m_CurrentStamina = stamina;
  own.m_NormalState = states;
}

void KPlayer::ReCalcEquip() {
  if (!hasNpc()) return;
  KNpc& own = npc();
  for (int place = 0; place < KItemList::kWorn; ++place) {
    const int slot = m_ItemList.m_EquipItem[static_cast<size_t>(place)];
    // Slot 0 is an empty place, and an item counts only while its InForce is exactly 1.
    if (!slot || Item[slot].InForce != 1) continue;
    // A horse gives its attributes only while it is ridden, so mounting and dismounting call for a
    // recalculation.
    if (place == static_cast<int>(Gear::Horse) && !own.m_RideHorse) continue;
    constexpr int kAllHidden = 3;
    // With m_bAllActive set, the place's own count is not asked for and each item gets the full
    // number.
    const int hidden = m_ItemList.m_bAllActive ? kAllHidden : m_ItemList.GetEquipEnhance(place);
    Item[slot].ApplyMagicAttribToNPC(&own, hidden, Item[slot].gradePair().data());
  }
}

void KPlayer::ReCalcState(int flag) {
  if (!hasNpc()) return;
  KNpc& own = npc();
  own.ReCalcStateEffect();
  own.m_SkillList.ReEnChance();
  // A nonzero flag, passed on from UpdataCurData, leaves this step out.
  if (!flag) own.NpcNewInitJinMaiVal();
  own.ReSkillEnhance(m_nLeftSkill, 1);
}

void KPlayer::ReSkillEnhance() {
  KNpc& own = npc();
  const int index = own.m_SkillList.FindSame(m_nLeftSkill);
  if (!own.m_SkillEnhance || !index || own.m_SkillList.entry(index).nCurLevel <= 0) return;
  KSkillList::Entry& entry = own.m_SkillList.m_Skills[static_cast<size_t>(index)];
  // This adds to what is there, so a second call without the reset in UpdataCurData would count
  // the enhancement twice.
  entry.nEnChance += own.m_SkillEnhance;
  // A negative enhancement cannot push the skill below zero: 2 with -5 ends at 0, and the applied
  // part is cleared with it.
  if (entry.nEnChance < 0) entry.nEnChance = entry.nEnChanceApplied = 0;
}
