/*
 * Applies one attribute to a character by using its type as an index into a table of handlers,
 * which is built at compile time from kRows. ModifyAttrib drops null pointers and types outside
 * the table, and the handler then changes the character in place. Attributes are taken back by
 * applying negated values, so many handlers add to a running sum, while those for timed states
 * often overwrite and treat a value below 1 as the end. Some handlers reach further, into the
 * skill list or the local player in Player[1]. MixPoisonDamage stands apart from the table and
 * merges two poison values.
 */
#include "older/world/figures/KNpcAttribModify.h"

#include <algorithm>
#include <cstdlib>

#include "core/Random.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcAI.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/Globals.h"

namespace {

using Handler = void (*)(KNpc&, KMagicAttrib&);
using Limit = int (*)(int);

// What becomes of a sum that leaves its range
int unlimited(int value) { return value; }
int atLeast0(int value) { return std::max(0, value); }
int percent(int value) { return std::clamp(value, 0, 100); }
// For maxima of life and mana, which must stay above zero. The replacement is 100 and not the
// nearest bound: 50 - 80 gives 100.
int positive(int value) { return value > 0 ? value : 100; }
// -99 is kept, while -120 becomes -100. There is no upper limit.
int above99(int value) { return value < -99 ? -100 : value; }
int above99Or90(int value) { return value < -99 ? -90 : value; }
int above199(int value) { return value < -199 ? -200 : value; }
// Gives 10 to 20. A sum replaced by it is lost, so applying the opposite value doesn't lead back
// to the old one.
int randomFloor() { return 10 + static_cast<int>(g_Random(11)); }
int notNegative(int value) { return value < 0 ? randomFloor() : value; }
// 100 or more falls back to 80 to 90 at random; low and negative sums pass unchanged.
int below100(int value) { return value >= 100 ? 80 + static_cast<int>(g_Random(11)) : value; }

// The field and the limit are template arguments, so each use in kRows becomes a plain function
// that fits Handler. The limit acts on the whole sum: with atLeast0, 30 - 50 is stored as 0, and
// adding 50 again gives 50, not 30.
template <auto field, Limit limit = unlimited>
void add(KNpc& npc, KMagicAttrib& attrib) {
  npc.*field = limit(npc.*field + attrib.Value[0]);
}
template <auto field, auto base, Limit limit = unlimited>
void addPercentOf(KNpc& npc, KMagicAttrib& attrib) {
  // The percentage is taken of the base field, not of the current one, so several bonuses don't
  // compound. 15 percent of 250 adds 37, and -15 percent takes 37 away, as the division cuts
  // towards zero both ways. The product is formed in 64 bits so that large values don't overflow.
  npc.*field = limit(npc.*field + static_cast<int>(int64_t{npc.*base} * attrib.Value[0] / 100));
}
template <size_t element>
void addElementDamage(KNpc& npc, KMagicAttrib& attrib) {
  int& value = npc.m_ElementDamagePercent[element];
  value = below100(value + attrib.Value[0]);
}

template <Element element>
void resist(KNpc& npc, KMagicAttrib& attrib) {
  constexpr auto e = static_cast<size_t>(element);
  // The sum is kept without a limit, and only the resulting resistance is capped. With a base of
  // 20, a bonus of 70 and a cap of 75 the result is 75, and taking back the 70 gives exactly 20.
  npc.m_AddResist[e] += attrib.Value[0];
  npc.m_CurrentResist[e] = std::min(npc.m_Resist[e] + npc.m_AddResist[e], npc.m_ResistMax[e]);
}
template <Element element>
void resistMax(KNpc& npc, KMagicAttrib& attrib) {
  constexpr auto e = static_cast<size_t>(element);
  // Here the capped value is itself the sum, so what goes over the cap is lost: 70 + 10 with a cap
  // of 75 gives 75, and taking back 10 leaves 65.
  npc.m_CurrentResistMax[e] = std::min(npc.m_CurrentResistMax[e] + attrib.Value[0], npc.m_ResistMax[e]);
}
void resistAll(KNpc& npc, KMagicAttrib& attrib) {
  for (Handler one : {resist<Element::Fire>, resist<Element::Cold>, resist<Element::Poison>,
                      resist<Element::Lighting>, resist<Element::Physics>})
    one(npc, attrib);
}
void resistMaxAll(KNpc& npc, KMagicAttrib& attrib) {
  for (Handler one : {resistMax<Element::Fire>, resistMax<Element::Cold>, resistMax<Element::Poison>,
                      resistMax<Element::Lighting>, resistMax<Element::Physics>})
    one(npc, attrib);
}

// Damage
void physicsDamage(KNpc& npc, KMagicAttrib& attrib) {
  // Entries 0 and 2 are the ends of the range. Both move by the same amount, so its width stays.
  npc.m_PhysicsMagic.Value[0] += attrib.Value[0];
  npc.m_PhysicsMagic.Value[2] += attrib.Value[0];
}
template <auto damage>
void damageRange(KNpc& npc, KMagicAttrib& attrib) {
  // The names are bound by reference, so writing to them changes the character's own values. The
  // middle entry isn't touched.
  auto& [least, time, most] = (npc.*damage).Value;
  least += attrib.Value[0];
  most += attrib.Value[0];
  // Least is mended before most, because a negative most is rebuilt from it. If 5 to 8 is lowered
  // by 20, least becomes 10 to 20 and most lies another 10 to 20 above it.
  if (least < 0) least = randomFloor();
  if (most < 0) most = least + randomFloor();
}
void coldDamage(KNpc& npc, KMagicAttrib& attrib) {
  auto& [least, time, most] = npc.m_ColdMagic.Value;
  least += attrib.Value[0];
  most += attrib.Value[0];
  time = 60;
  // As soon as either end falls below 1 the whole triple is cleared, including the time just set,
  // so no cold time remains without damage.
  if (least < 1 || most < 1) npc.m_ColdMagic.Value = {};
}
void poisonDamage(KNpc& npc, KMagicAttrib& attrib) {
  // Only the first entry adds up. The other two are set to 60 and 10 as long as something is left,
  // whatever the attribute holds there.
  const int sum = npc.m_PoisonMagic.Value[0] + attrib.Value[0];
  npc.m_PoisonMagic.Value = sum > 0 ? std::array{sum, 60, 10} : std::array{0, 0, 0};
}

// Timed states
template <int state>
void potion(KNpc& npc, KMagicAttrib& attrib) {
  const auto& [amount, ticks, unused] = attrib.Value;
  // Also ensures that the divisor below is at least 1. A negated copy has negative ticks and ends
  // here, so a potion isn't taken back.
  if (ticks < 1) return;
  NpcNormalState& flow = npc.m_NormalState[state];
  const int longer = std::max(flow.Time, ticks);
  // Both potions are joined into one flow that keeps their total amount, apart from rounding, over
  // the longer time. 10 for 100 ticks and 30 for 50 ticks make 1000 + 1500 = 2500, which is 25 for
  // 100 ticks.
  flow.Value[0] = static_cast<int>((int64_t{flow.Value[0]} * flow.Time + int64_t{amount} * ticks) / longer);
  flow.Time = longer;
}
template <int state>
void armor(KNpc& npc, KMagicAttrib& attrib) {
  // The new armor replaces the old one instead of adding to it. A first value below 1, as in a
  // negated copy, clears both amount and time.
  const bool on = attrib.Value[0] >= 1;
  npc.m_NormalState[state].Value[0] = on ? attrib.Value[0] : 0;
  npc.m_NormalState[state].Time = on ? attrib.Value[1] : 0;
}
void reducePoison(KNpc& npc, KMagicAttrib& attrib) {
  int& amount = npc.m_NormalState[NormalState::kPoison].Value[0];
  amount = std::max(0, amount - attrib.Value[0]);
}
void shortenPoison(KNpc& npc, KMagicAttrib& attrib) {
  int& time = npc.m_NormalState[NormalState::kPoison].Time;
  // The value is added, so it must be negative to shorten: a time of 40 with -15 leaves 25, and
  // with -60 leaves 0. Poison that isn't running isn't started.
  if (attrib.Value[1] >= 1 && time >= 1) time = std::max(0, time + attrib.Value[0]);
}
void shortenBadStates(KNpc& npc, KMagicAttrib& attrib) {
  // Relies on the order of the NormalState constants: each state numbered from kFreeze to kStun is
  // affected, so a new constant put between them would be too. States that aren't running stay
  // off.
  for (size_t state = NormalState::kFreeze; state <= NormalState::kStun; ++state)
    if (npc.m_NormalState[state].Time >= 1) npc.m_NormalState[state].Time += attrib.Value[0];
}
void hide(KNpc& npc, KMagicAttrib& attrib) {
  // The time is at least 1, so a negated copy cuts the state down to 1 rather than to 0.
  npc.m_NormalState[NormalState::kHidden].Time = std::max(1, attrib.Value[1]);
}
void poisonDrainsMana(KNpc& npc, KMagicAttrib& attrib) {
  NpcNormalState& state = npc.m_NormalState[NormalState::kPoisonDrainsMana];
  const auto& [amount, ticks, unused] = attrib.Value;
  // A running drain is neither replaced nor prolonged; the first one counts until its time is
  // over. A negated copy has an amount below 1 and changes nothing.
  if (state.Time > 0 || ticks < 1 || amount < 1) return;
  state.Value[0] = amount;
  state.Value[1] = 2 * ticks;
  state.Time = ticks;
}
void moreExperience(KNpc& npc, KMagicAttrib& attrib) {
  // Overwrites the whole state, so a second one replaces the first. The time is twice the second
  // value: 300 gives 600.
  npc.m_NormalState[NormalState::kExperience] = {0, attrib.Value, 2 * attrib.Value[1]};
}
void scriptState(KNpc& npc, KMagicAttrib& attrib) {
  // Unlike moreExperience, this takes the time from the third value and doesn't double it.
  npc.m_NormalState[NormalState::kScript] = {0, attrib.Value, attrib.Value[2]};
}
void fear(KNpc& npc, KMagicAttrib& attrib) {
  int& time = npc.m_NormalState[NormalState::kFear].Time;
  // Fear adds up: 20 on top of 30 gives 50. A value below 1 ends it at once, including what other
  // attributes have added.
  time = attrib.Value[1] >= 1 ? time + attrib.Value[1] : 0;
  NpcAI->Setscpos(npc.m_Index, 0, 0);
}
void returnSkill(KNpc& npc, KMagicAttrib& attrib) {
  // Both values must be at least 1, otherwise both are cleared. The state's Time isn't touched
  // here.
  const bool on = attrib.Value[0] >= 1 && attrib.Value[1] >= 1;
  auto& value = npc.m_NormalState[NormalState::kReturnSkill].Value;
  value[0] = on ? attrib.Value[0] : 0;
  value[1] = on ? attrib.Value[1] : 0;
}
void deathSkill(KNpc& npc, KMagicAttrib& attrib) {
  const bool on = attrib.Value[0] >= 1;
  NpcNormalState& state = npc.m_NormalState[NormalState::kDeathSkill];
  // The order differs between the two sides: the attribute's second value is the time and its
  // third becomes the state's second.
  state.Value[0] = on ? attrib.Value[0] : 0;
  state.Value[1] = on ? attrib.Value[2] : 0;
  state.Time = on ? attrib.Value[1] : 0;
}
void ignoreNegativeState(KNpc& npc, KMagicAttrib& attrib) {
  // -1 leaves both fields as they are, while 0 and the other negative values clear them.
  if (attrib.Value[0] == -1) return;
  const bool on = attrib.Value[0] >= 1;
  npc.m_IgnoreNegativeStateArg = on ? attrib.Value[0] : 0;
  npc.m_IgnoreNegativeState = on ? attrib.Value[1] : 0;
}

// The local player's values
template <auto change>
void changePoints(KNpc& npc, KMagicAttrib& attrib) {
  // Other kinds of characters, and players without an index of at least 1, have no KPlayer to
  // change.
  if (npc.m_Kind == NpcKind::kPlayer && npc.m_PlayerIdx >= 1)
    (Player[npc.m_PlayerIdx].*change)(attrib.Value[0]);
}
void lucky(KNpc& npc, KMagicAttrib& attrib) {
  // Other characters keep a plain sum. For the local player the value is a percentage, held in
  // KPlayer.
  if (!npc.IsPlayer()) {
    npc.m_Lucky += attrib.Value[0];
    return;
  }
  KPlayer& player = Player[1];
  player.m_nLuckyAddPercent = std::max(0, player.m_nLuckyAddPercent + attrib.Value[0]);
  // Computed afresh from m_nLucky each time, so bonuses don't compound: 20 with 50 percent gives
  // 30, and 20 again when the percentage is back at 0.
  player.m_nCurLucky = player.m_nLucky * (player.m_nLuckyAddPercent + 100) / 100;
}
void moreExperiencePercent(KNpc& npc, KMagicAttrib& attrib) {
  if (!npc.IsPlayer()) return;
  // The cut value is written back into the attribute. 6000 becomes 100, so its negated copy later
  // takes away 100 and not 6000.
  if (attrib.Value[0] > 5000) attrib.Value[0] = 100;
  Player[1].m_nExpAddPercent = std::max(0, Player[1].m_nExpAddPercent + attrib.Value[0]);
}

void changeCamp(KNpc& npc, KMagicAttrib& attrib) {
  const int camp = attrib.Value[0];
  // Camps 1 to 8 are taken over. Other numbers, including negated ones, put the character back
  // into its own camp m_Camp. Players keep theirs.
  if (npc.m_Kind != NpcKind::kPlayer) npc.m_CurrentCamp = camp >= 1 && camp <= 8 ? camp : npc.m_Camp;
}
void slowMissle(KNpc& npc, KMagicAttrib& attrib) { npc.m_SlowMissle = attrib.Value[0] > 0; }
// The value counts in hundredths and the rest is cut off: 250 adds 2, and anything between -100
// and 100 adds nothing.
void staticMagicShield(KNpc& npc, KMagicAttrib& attrib) { npc.m_StaticMagicShield += attrib.Value[0] / 100; }

void fastWalkRun(KNpc& npc, KMagicAttrib& attrib) {
  const int percents = attrib.Value[0];
  if (!percents) return;
  npc.m_CurrentWalkRunPercent += percents;
  // Works on the absolute value and restores the sign afterwards, so opposite percentages give
  // opposite steps. From half a unit up to one it counts as 1, above that the rest is cut off. At
  // a base speed of 6, 5 percent gives 0, 10 percent gives 1 and 40 percent gives 2.
  const auto step = [&](int base) {
    const int part = std::abs(percents) * base;
    const int size = part >= 50 && part <= 100 ? 1 : part / 100;
    return percents > 0 ? size : -size;
  };
  npc.m_CurrentWalkSpeed += step(npc.m_WalkSpeed);
  npc.m_CurrentRunSpeed += step(npc.m_RunSpeed);
  // The floors hold for the final speeds, 10 for running and 5 for walking. Once one has applied,
  // the way back ends higher: running at 12, -5 gives 10 instead of 7, and +5 then gives 15.
  if (npc.m_CurrentRunSpeed <= 9) npc.m_CurrentRunSpeed = 10;
  if (npc.m_CurrentWalkSpeed <= 5) npc.m_CurrentWalkSpeed = 5;
}
void fastHitRecover(KNpc& npc, KMagicAttrib& attrib) {
  const int percents = attrib.Value[0];
  if (!percents) return;
  const int part = std::abs(percents) * npc.m_HitRecover;
  // Rounds to the nearest unit, halves upwards, unlike fastWalkRun: a base of 6 and 25 percent
  // make 150, which gives 2 here and 1 there.
  const int size = part >= 50 && part <= 100 ? 1 : part / 100 + (part % 100 >= 50);
  npc.m_CurrentHitRecover += percents > 0 ? size : -size;
}

// Skills
void addPoints(KSkillList::Entry& entry, int points) {
  entry.nAddPoint = std::max(0, entry.nAddPoint + points);
}
void enhance(KSkillList::Entry& entry, int value) {
  entry.nEnChance += value;
  // A sum below 0 clears the applied value too, so that the two don't disagree.
  if (entry.nEnChance < 0) entry.nEnChance = entry.nEnChanceApplied = 0;
}

// Calls `change` for one skill, or for every learned one except the basic attacks if `skill` is 0.
template <class Change>
void forSkills(KNpc& npc, int skill, Change change) {
  if (skill) {
    // A negated attribute has a negated skill number as well. The absolute value makes sure that
    // taking it back finds the same skill.
    const auto slot = static_cast<size_t>(npc.m_SkillList.FindSame(std::abs(skill)));
    KSkillList::Entry& entry = npc.m_SkillList.m_Skills[slot];
    // Slot 0 stands for a skill that wasn't found, and a level below 1 for one that isn't learned;
    // neither is changed.
    if (slot && entry.nCurLevel >= 1) change(entry);
    return;
  }
  for (KSkillList::Entry& entry : npc.m_SkillList.m_Skills)
    if (entry.nSkillId && !KSkillList::isBasic(entry.nSkillId) && entry.nCurLevel >= 1) change(entry);
}
void allSkills(KNpc& npc, KMagicAttrib& attrib) {
  // The third value picks the skill, with 0 for all learned ones, and the first is the number of
  // points.
  if (npc.IsPlayer())
    forSkills(npc, attrib.Value[2], [&](auto& entry) { addPoints(entry, attrib.Value[0]); });
}
template <int series>
void seriesSkills(KNpc& npc, KMagicAttrib& attrib) {
  // An attribute for another series has no effect, and nothing is kept for later.
  if (!npc.IsPlayer() || npc.m_Series != series) return;
  forSkills(npc, 0, [&](auto& entry) {
    // Skills that CheckNoSkill reports under this key get no points from a series bonus, though
    // allSkills still reaches them.
    if (!npc.m_SkillList.CheckNoSkill("NoCanXiSui", entry.nSkillId)) addPoints(entry, attrib.Value[0]);
  });
}
void skillDamage(KNpc& npc, KMagicAttrib& attrib) {
  // Here the skill is in the first value and the amount in the third. It isn't restricted to the
  // local player.
  forSkills(npc, attrib.Value[0], [&](auto& entry) { enhance(entry, attrib.Value[2]); });
}
template <auto field>
void skillEnhance(KNpc& npc, KMagicAttrib& attrib) {
  if (!npc.IsPlayer()) return;
  npc.*field += attrib.Value[0];
  const int left = Player[1].m_nLeftListIdx;
  // The bonus also goes to the skill that is on the left at this moment. Its level is asked for
  // first, so the index is used on the array only for a learned skill.
  if (attrib.Value[0] && npc.m_SkillList.GetCurrentLevelByIdx(left) >= 1)
    enhance(npc.m_SkillList.m_Skills[static_cast<size_t>(left)], attrib.Value[0]);
}
void appendSkill(KNpc& npc, KMagicAttrib& attrib) {
  // The sign decides: 120 enters skill 120, and -120 clears the entry that holds it.
  const int skill = attrib.Value[0];
  npc.m_AppendSkillFlag = skill >= 1;
  for (auto& entry : npc.m_AppendSkill) {
    if (skill <= 0) {
      if (entry.skill == -skill) entry = {};
    } else if (entry.skill == skill) {
      // A skill that is met before a free entry isn't entered twice. If the list is full, the loop
      // ends and the new skill is dropped.
      return;
    } else if (!entry.skill) {
      entry = {skill, npc.m_SkillList.FindSame(skill), attrib.Value[1]};
      return;
    }
  }
}

struct Row {
  int id;  // place in MAGIC_ATTRIB_STRING
  Handler handler;
};
// The order of the rows has no meaning, as each is placed by its id. Several ids may share a
// handler, such as 70, 71, 146 and 152, which then add to one sum. An id without a row has no
// effect on the character.
constexpr Row kRows[] = {
    {30, add<&KNpc::m_CurrentDefend, atLeast0>},
    {56, add<&KNpc::m_CurrentAttackRating>},
    {57, addPercentOf<&KNpc::m_CurrentAttackRating, &KNpc::m_AttackRating>},
    {58, add<&KNpc::m_IgnoreDefensePercent, percent>},
    {59, physicsDamage},
    {60, coldDamage},
    {61, damageRange<&KNpc::m_FireMagic>},
    {62, damageRange<&KNpc::m_LightingMagic>},
    {63, poisonDamage},
    {65, damageRange<&KNpc::m_NeiPhysicsEnhance>},
    {66, add<&KNpc::m_StealLifePercent>},
    {67, add<&KNpc::m_StealManaPercent>},
    {68, add<&KNpc::m_StealStaminaPercent>},
    {69, add<&KNpc::m_KnockBackPercent>},
    {70, add<&KNpc::m_DeadlyStrikePercent>},
    {71, add<&KNpc::m_DeadlyStrikePercent>},
    {80, add<&KNpc::m_AddCreatNpc>},
    {82, add<&KNpc::m_SeriesDamagePercent>},
    {85, add<&KNpc::m_CurrentLifeMax, positive>},
    {86, addPercentOf<&KNpc::m_CurrentLifeMax, &KNpc::m_LifeMax, positive>},
    {87, add<&KNpc::m_CurrentLife>},
    {88, add<&KNpc::m_CurrentLifeReplenish>},
    {89, add<&KNpc::m_CurrentManaMax, positive>},
    {90, addPercentOf<&KNpc::m_CurrentManaMax, &KNpc::m_ManaMax, positive>},
    {91, add<&KNpc::m_CurrentMana>},
    {92, add<&KNpc::m_CurrentManaReplenish>},
    {93, add<&KNpc::m_CurrentStaminaMax>},
    {94, addPercentOf<&KNpc::m_CurrentStaminaMax, &KNpc::m_StaminaMax>},
    {95, add<&KNpc::m_CurrentStamina>},
    {96, add<&KNpc::m_CurrentStaminaGain>},
    {97, changePoints<&KPlayer::ChangeCurStrength>},
    {98, changePoints<&KPlayer::ChangeCurDexterity>},
    {99, changePoints<&KPlayer::ChangeCurVitality>},
    {100, changePoints<&KPlayer::ChangeCurEngergy>},
    {101, resist<Element::Poison>},
    {102, resist<Element::Fire>},
    {103, resist<Element::Lighting>},
    {104, resist<Element::Physics>},
    {105, resist<Element::Cold>},
    {106, add<&KNpc::m_FreezeTimeReducePercent>},
    {107, add<&KNpc::m_BurnTimeReducePercent>},
    {108, add<&KNpc::m_PoisonTimeReducePercent, above99>},
    {109, reducePoison},
    {110, add<&KNpc::m_StunTimeReducePercent, above199>},
    {111, fastWalkRun},
    {112, add<&KNpc::m_CurrentVisionRadius>},
    {113, add<&KNpc::m_CurrentHitRecover>},
    {114, resistAll},
    {117, add<&KNpc::m_MeleeDamageReturn>},
    {118, add<&KNpc::m_MeleeDamageReturnPercent, atLeast0>},
    {119, add<&KNpc::m_RangeDamageReturn>},
    {120, add<&KNpc::m_RangeDamageReturnPercent, atLeast0>},
    {121, add<&KNpc::m_AddPhysicsDamage, notNegative>},
    {122, add<&KNpc::m_AddFireDamage, notNegative>},
    {123, add<&KNpc::m_AddColdDamage, notNegative>},
    {124, add<&KNpc::m_AddLightingDamage, notNegative>},
    {125, add<&KNpc::m_AddPoisonDamage, notNegative>},
    {126, add<&KNpc::m_AddPhysicsDamagePercent, above99>},
    {127, slowMissle},
    {128, changeCamp},
    {129, armor<NormalState::kPhysicsArmor>},
    {130, armor<NormalState::kColdArmor>},
    {131, armor<NormalState::kFireArmor>},
    {132, armor<NormalState::kPoisonArmor>},
    {133, armor<NormalState::kLightingArmor>},
    {134, add<&KNpc::m_Damage2ManaPercent>},
    {135, lucky},
    {136, add<&KNpc::m_StealLifePercent>},
    {137, add<&KNpc::m_StealManaPercent>},
    {138, add<&KNpc::m_StealStaminaPercent>},
    {139, allSkills},
    {140, seriesSkills<0>},
    {141, seriesSkills<1>},
    {142, seriesSkills<2>},
    {143, seriesSkills<3>},
    {144, seriesSkills<4>},
    {145, add<&KNpc::m_KnockBackPercent>},
    {146, add<&KNpc::m_DeadlyStrikePercent>},
    {148, shortenBadStates},
    {149, armor<NormalState::kManaShield>},
    {150, add<&KNpc::m_CurrentDefend, atLeast0>},
    {152, add<&KNpc::m_DeadlyStrikePercent>},
    {153, potion<NormalState::kLifePotion>},
    {154, potion<NormalState::kManaPotion>},
    {155, resistMax<Element::Physics>},
    {156, resistMax<Element::Cold>},
    {157, resistMax<Element::Fire>},
    {158, resistMax<Element::Lighting>},
    {159, resistMax<Element::Poison>},
    {160, resistMaxAll},
    {161, add<&KNpc::m_ColdEnhancePercent, above99Or90>},
    {162, add<&KNpc::m_FireEnhancePercent>},
    {163, add<&KNpc::m_LightingEnhancePercent, atLeast0>},
    {164, add<&KNpc::m_PoisonEnhancePercent, above99>},
    {166, add<&KNpc::m_AttackRatingEnhance>},
    {167, add<&KNpc::m_AttackRatingEnhancePercent, above99>},
    {168, add<&KNpc::m_AddPhysicsMagic, notNegative>},
    {169, add<&KNpc::m_AddColdMagic, notNegative>},
    {170, add<&KNpc::m_AddFireMagic, notNegative>},
    {171, add<&KNpc::m_AddLightingMagic, notNegative>},
    {172, add<&KNpc::m_AddPoisonMagic, notNegative>},
    {174, skillDamage},
    {175, skillDamage},
    {176, moreExperiencePercent},
    {177, skillDamage},
    {178, skillDamage},
    {179, skillDamage},
    {180, skillDamage},
    {181, add<&KNpc::m_DynamicMagicShield, atLeast0>},
    {183, add<&KNpc::m_CurrentLifeReplenishPercent, above99>},
    {184, add<&KNpc::m_IgnoreSkillPercent>},
    {185, add<&KNpc::m_PoisonDamageReturn>},
    {186, add<&KNpc::m_PoisonDamageReturnPercent>},
    {187, add<&KNpc::m_ReturnSkillPercent>},
    {190, poisonDrainsMana},
    {191, appendSkill},
    {192, hide},
    {194, add<&KNpc::m_ReturnResistPercent>},
    {209, add<&KNpc::m_BlockRate, atLeast0>},
    {210, add<&KNpc::m_EnhanceHitRate, atLeast0>},
    {211, add<&KNpc::m_AntiBlockRate, atLeast0>},
    {212, add<&KNpc::m_AntiEnhanceHitRate, atLeast0>},
    {213, add<&KNpc::m_SorbDamagePercent>},
    {214, add<&KNpc::m_AntiPoisonResist>},
    {215, add<&KNpc::m_AntiFireResist>},
    {216, add<&KNpc::m_AntiLightingResist>},
    {217, add<&KNpc::m_AntiPhysicsResist>},
    {218, add<&KNpc::m_AntiColdResist>},
    {219, add<&KNpc::m_NotAddPKValuePercent>},
    {220, add<&KNpc::m_AddBossDamage>},
    {221, add<&KNpc::m_FiveElementsEnhance>},
    {222, add<&KNpc::m_FiveElementsResist>},
    {223, skillEnhance<&KNpc::m_SkillEnhance>},
    {224, add<&KNpc::m_AntiAllResist>},
    {226, add<&KNpc::m_AutoReviveRate>},
    {227, add<&KNpc::m_AddPhysicsMagicPercent, above99>},
    {228, add<&KNpc::m_AddCreatNpc>},
    {235, returnSkill},
    {236, skillEnhance<&KNpc::m_ManaToSkillEnhance>},
    {237, add<&KNpc::m_AddAllDamage>},
    {238, skillDamage},
    {239, add<&KNpc::m_IgnoreAttackRating>},
    {240, add<&KNpc::m_AllJiHuo>},
    {241, moreExperience},
    {242, scriptState},
    {243, addElementDamage<0>},
    {244, addElementDamage<1>},
    {245, addElementDamage<2>},
    {246, addElementDamage<3>},
    {247, addElementDamage<4>},
    {248, addElementDamage<5>},
    {249, addElementDamage<6>},
    {250, addElementDamage<7>},
    {251, addElementDamage<8>},
    {252, addElementDamage<9>},
    {253, add<&KNpc::m_CurrentManaReplenishPercent, above99>},
    {254, fastHitRecover},
    {255, add<&KNpc::m_StunRankPercent, above99>},
    {256, add<&KNpc::m_SorbDamage>},
    {257, scriptState},
    {258, fear},
    {260, shortenPoison},
    {263, deathSkill},
    {265, staticMagicShield},
    {266, ignoreNegativeState},
    {289, add<&KNpc::m_AntiHitRecover, atLeast0>},
    {290, add<&KNpc::m_DoHurtPercent>},
    {293, add<&KNpc::m_AntiPoisonTimeReducePercent>},
    {294, add<&KNpc::m_AntiStunTimeReducePercent>},
    {295, skillDamage},
    {296, skillDamage},
    {297, skillDamage},
};

constexpr auto kHandlers = [] {
  // Starts with null handlers, which ModifyAttrib skips. As this is evaluated at compile time, an
  // id outside the array stops the build. If an id were listed twice, the later row would win.
  std::array<Handler, kMagicAttributes> handlers{};
  for (const Row& row : kRows) handlers[static_cast<size_t>(row.id)] = row.handler;
  return handlers;
}();

int divided(int64_t value, int64_t by) { return by ? static_cast<int>(value / by) : 0; }

}  // namespace

void KNpcAttribModify::ModifyAttrib(KNpc* npc, KMagicAttrib* attrib, int) const {
  // The type is used as an index below, so both ends of its range must be checked first.
  if (!npc || !attrib || attrib->Type < 0 || attrib->Type >= kMagicAttributes) return;
  if (const Handler handler = kHandlers[static_cast<size_t>(attrib->Type)]) handler(*npc, *attrib);
}

void KNpcAttribModify::MixPoisonDamage(KMagicAttrib* target, const KMagicAttrib* added) {
  // A poison without a first or third value counts as empty, and the other one is taken over
  // whole. This and the next check also keep the divisors t3 and b3 from being zero.
  if (!target->Value[0] || !target->Value[2]) {
    *target = *added;
    return;
  }
  if (!added->Value[0] || !added->Value[2]) return;
  // Widened to 64 bits, since products of three values are formed below.
  const auto [t1, t2, t3] = std::to_array<int64_t>({target->Value[0], target->Value[1], target->Value[2]});
  const auto [b1, b2, b3] = std::to_array<int64_t>({added->Value[0], added->Value[1], added->Value[2]});
  const int64_t half = t3 + b3;
  // Both amounts are brought to the mean of the third values and added. {10, 60, 10} and {20, 30,
  // 10} give (20 + 40) / 2 = 30. The second value is a mean weighted by amount per third value:
  // (6000 + 6000) / 300 = 40.
  target->Value = {static_cast<int>((t1 * half / t3 + b1 * half / b3) / 2),
                   divided(t2 * t1 * b3 + b2 * t3 * b1, t1 * b3 + t3 * b1), static_cast<int>(t3 + half / 2)};
}
