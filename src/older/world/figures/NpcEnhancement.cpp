// What strengthens a character's skills. Nothing calls the functions about missiles, hits and damage, which
// the server works out.
#include "core/Random.h"
#include "older/world/figures/KNpc.h"
#include "older/world/items/KItemList.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/Globals.h"
#include "older/world/skills/KSkill.h"
#include "older/world/skills/SkillAttribute.h"

namespace {

// Works out how much a character's skills are enhanced and mixes its own damage into that of a
// skill. NewSetNpcEnChance clears nEnChance in the whole list and builds it up again through
// ReWhereSkillEnhance, which adds to what is there; ReFullManaSkillEnhance sets a total instead.
// Both end here, where a negative total clears nEnChanceApplied as well. AppendSkillEffect and
// GetTongBanDamage do their sums with Range, and the second takes nEnChance as a percentage on the
// result.
void enhance(KSkillList::Entry& entry, int value) {
  entry.nEnChance = value;
  if (value < 0) entry.nEnChance = entry.nEnChanceApplied = 0;
}

// A damage from `least` to `most`, as attributes hold it
struct Range {
  int least = 0, most = 0;
  explicit Range(const KMagicAttrib& damage) : least(damage.Value[0]), most(damage.Value[2]) {}
  Range(int a, int b) : least(a), most(b) {}
  Range operator+(const Range& other) const { return {least + other.least, most + other.most}; }
  Range operator+(int value) const { return {least + value, most + value}; }
  // The value comes on top of 100, so 0 changes nothing and -100 leaves nothing. Division drops
  // the fraction: 55 with 10 percent gives 60.
  Range percent(int value) const { return {least * (value + 100) / 100, most * (value + 100) / 100}; }
};

}  // namespace

// The second part counts only while mana is full, so the result can differ from one call to the
// next.
int KNpc::skillBonus() const {
  return m_SkillEnhance + (m_CurrentMana >= m_CurrentManaMax ? m_ManaToSkillEnhance : 0);
}

// Starts from nEnChanceApplied and not from nEnChance, so repeated calls don't pile up: a bonus of
// 10 on an applied 5 gives 15 each time. A slot below 1 means that the skill is looked up.
void KNpc::ReFullManaSkillEnhance(int skill, int slot) {
  const int bonus = skillBonus();
  if (!IsPlayer() || !bonus) return;
  if (slot < 1) slot = m_SkillList.FindSame(skill);
  if (!m_SkillList.entry(slot).nSkillId) return;
  KSkillList::Entry& entry = m_SkillList.m_Skills[static_cast<size_t>(slot)];
  enhance(entry, bonus + entry.nEnChanceApplied);
}

// The bonus is that of the moment of the call, so adding and removing cancel out only if
// skillBonus() is the same both times.
void KNpc::ReSkillEnhance(int skill, int add) {
  if (IsPlayer()) ReWhereSkillEnhance(skill, skillBonus(), add);
}

// An `add` above 0 adds the amount, 0 takes it away and a negative one does nothing. Taking 10
// from an nEnChance of 5 gives -5, which enhance() turns into 0.
void KNpc::ReWhereSkillEnhance(int skill, int amount, int add) {
  const int slot = m_SkillList.FindSame(skill);
  if (!amount || !slot || add < 0) return;
  KSkillList::Entry& entry = m_SkillList.m_Skills[static_cast<size_t>(slot)];
  enhance(entry, entry.nEnChance + (add ? amount : -amount));
}

void KNpc::NewSetNpcEnChance() {
  // Has to come first: the calls below add to nEnChance, so without this each run would count the
  // bonuses once more.
  for (KSkillList::Entry& entry : m_SkillList.m_Skills) entry.nEnChance = entry.nEnChanceApplied = 0;
  m_SkillList.ReEnChance();
  // The general bonus goes to the left skill alone, while the map below holds amounts for skills
  // by number.
  if (IsPlayer()) ReWhereSkillEnhance(Player[1].m_nLeftSkill, skillBonus(), 1);
  for (const auto& [skill, value] : m_SkillEnhanceMap)
    if (skill > 0) ReWhereSkillEnhance(skill, value, 1);
}

int KNpc::ModifyMissleCollsion(int forced) const {
  if (forced) return 1;
  return m_MissileCollision >= 0 && static_cast<int>(g_Random(100)) < m_MissileCollision;
}

int KNpc::CheckHitTarget(int attackRating, int defence, int ignorePercent, int reduce) {
  const int defended = defence * (100 - ignorePercent);
  // `defended` is in hundredths, so this is less than one point of defence: a sure hit, and no
  // draw with a range of 0.
  if (defended < 100) return 1;
  // A rating used up by `reduce` becomes 10. Defence 50 with 20 percent ignored gives 4000 and so
  // a range of 40 for the other draw.
  const int rating = attackRating - reduce > 0 ? attackRating - reduce : 10;
  return g_Random(static_cast<uint32_t>(rating)) >= g_Random(static_cast<uint32_t>(defended / 100));
}

// A skill's damage as this character deals it. `in` has one record for each kind of damage.
void KNpc::AppendSkillEffect(int magic, int withEnhance, int, const KMagicAttrib* in,
                             KMagicAttrib* out) const {
  if (!in || !out) return;
  const int added = magic ? m_AddPhysicsMagic : m_AddPhysicsDamage;
  const int percent = magic ? m_AddPhysicsMagicPercent : m_AddPhysicsDamagePercent;
  Range base = Range(m_PhysicsDamage) + Range(m_PhysicsMagic) + m_AddPhysicsDamage;
  // The weapon's percentage scales the character's own damage only; what the skill brings is added
  // later.
  if (IsPlayer()) base = base.percent(Player[1].m_ItemList.GetWeaponPhysicDamagePoint());
  const auto set = [](KMagicAttrib& to, int type, const Range& range, int time = 0) {
    to = {type, {range.least, time, range.most}};
  };
  using namespace SkillAttribute;
  for (size_t i = 0; i < KSkill::kDamageProps; ++i) {
    const KMagicAttrib& skill = in[i];
    // A record whose type belongs at another place is passed over, and out[i] keeps what the
    // caller had in it.
    if (damagePlace(skill.Type) != static_cast<int>(i)) continue;
    const Range own(skill);
    const auto& [a, b, c] = skill.Value;
    switch (skill.Type) {
      case kAttackRating: out[i] = {kAttackRating, {m_AttackRating + a, 0, 0}}; break;
      case kAttackRatingPercent: out[i] = {kAttackRating, {m_AttackRating * (a + 100) / 100, 0, 0}}; break;
      case kPhysics: set(out[i], kPhysics, (base + own + added).percent(percent)); break;
      case kCold: {
        const int cold = magic ? m_AddColdMagic : m_AddColdDamage;
        // A sum of -2 stands apart and gives no time. Otherwise half the damage is added: 10 with
        // a = 4, c = 8 and cold = 2 gives 17.
        const int time = m_ColdEnhancePercent + m_ColdMagic.Value[1];
        set(out[i], kCold, base + own + Range(m_ColdMagic) + cold,
            time == -2 ? 0 : time + (a + c + cold) / 2);
        break;
      }
      case kFire: {
        const int fire = magic ? m_AddFireMagic : m_AddFireDamage;
        // The percentage raises the upper end only: 100 + 20 with 50 percent gives 180, while the
        // lower end stays a plain sum.
        const int most = (base.most + c) * (m_FireEnhancePercent + 100) / 100;
        set(out[i], kFire, Range(base.least + a, most) + Range(m_FireMagic) + fire);
        break;
      }
      case kLighting:
        set(out[i], kLighting,
            base + own + Range(m_LightingMagic) + (magic ? m_AddLightingMagic : m_AddLightingDamage));
        break;
      case kPoison:
        // Poison leaves out the physical base. A third value below 1 counts as 18 before the
        // character's own is added.
        out[i] = {kPoison,
                  {a + m_PoisonMagic.Value[0] + (magic ? m_AddPoisonMagic : m_AddPoisonDamage),
                   b + m_PoisonMagic.Value[1], (c < 1 ? 18 : c) + m_PoisonMagic.Value[2]}};
        break;
      case kMagic: set(out[i], kMagic, base + own); break;
      case kPhysicsPercent: set(out[i], kPhysicsPercent, (base.percent(a) + added).percent(percent)); break;
      case kStealStamina:
      case kKnockBack: out[i] = {skill.Type, {}}; break;
      case kDeadlyStrike:
        out[i] = {kDeadlyStrike, {a + (withEnhance ? m_DeadlyStrikePercent : 0), 0, 0}};
        break;
      case kStun: out[i] = {kStun, {a, b, 0}}; break;
      case kCapture:
      case kAutoAttack: out[i] = skill; break;
      case kSeries: out[i] = {kSeries, {a + (withEnhance ? m_SeriesDamagePercent : 0), 0, 0}}; break;
      default: out[i] = {skill.Type, {a, 0, 0}};
    }
  }
}

// The damage of the active skill, as the companion's window shows it.
void KNpc::GetTongBanDamage(int* min, int* max) const {
  *min = *max = 0;
  const auto* const skill = dynamic_cast<KSkill*>(GetActiveSkillByIndex());
  if (!skill) return;
  const bool magic = !skill->IsPhysical();
  const int added = magic ? m_AddPhysicsMagic : m_AddPhysicsDamage;
  const int percent = magic ? m_AddPhysicsMagicPercent : m_AddPhysicsDamagePercent;
  // Unlike in AppendSkillEffect, one sum runs through all records, so their order matters: 100
  // with 20 cold and then 50 percent gives 180, the other way round 170, further additions aside.
  Range sum = Range(m_PhysicsDamage) + Range(m_PhysicsMagic);
  for (const KMagicAttrib& damage : skill->m_DamageProps) {
    const Range own(damage);
    using namespace SkillAttribute;
    switch (damage.Type) {
      case kPhysicsPercent: sum = (sum.percent(damage.Value[0]) + added).percent(percent); break;
      case kCold: sum = sum + own + Range(m_ColdMagic) + (magic ? m_AddColdMagic : m_AddColdDamage); break;
      case kFire:
        sum = sum + Range(own.least, own.most * (m_FireEnhancePercent + 100) / 100) + Range(m_FireMagic) +
              (magic ? m_AddFireMagic : m_AddFireDamage);
        break;
      case kLighting:
        sum = sum + own + Range(m_LightingMagic) + (magic ? m_AddLightingMagic : m_AddLightingDamage);
        break;
      case kPoison:
        sum = sum + own + Range(m_PoisonMagic) + (magic ? m_AddPoisonMagic : m_AddPoisonDamage);
        break;
      case kMagic: sum = sum + own; break;
      case kPhysics: sum = sum + (own + added).percent(percent); break;
      default: break;
    }
  }
  sum = sum.percent(m_SkillList.entry(m_ActiveSkillIdx).nEnChance);
  *min = sum.least;
  *max = sum.most;
}
