// The damage that the character window shows for a skill.
#include "older/world/figures/KNpc.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/GameLayer.h"
#include "older/world/shell/Globals.h"
#include "older/world/skills/KSkill.h"
#include "older/world/skills/KSkillManager.h"
#include "older/world/skills/SkillAttribute.h"

namespace {

using namespace SkillAttribute;

// A poison value is multiplied by this before it is counted as damage: 10 becomes 60.
constexpr int kPoisonHits = 6;

struct Range {
  double low = 0, high = 0;
  Range& operator+=(Range other) {
    low += other.low;
    high += other.high;
    return *this;
  }
  Range operator*(double factor) const { return {low * factor, high * factor}; }
};

// Finds a skill's attributes by kind; the first match counts. A kind that the skill lacks yields 0
// to 0, so callers can add it without asking `has`. It keeps a reference, so the skill must
// outlive it.
class SkillDamage {
 public:
  explicit SkillDamage(const KSkill& skill) : m_skill(skill) {}
  bool has(int kind) const { return find(kind) != nullptr; }
  Range operator()(int kind) const {
    const KMagicAttrib* const found = find(kind);
    if (!found) return {};
    return {static_cast<double>(found->Value[0]), static_cast<double>(found->Value[2])};
  }
  double first(int kind) const { return (*this)(kind).low; }

 private:
  const KMagicAttrib* find(int kind) const {
    for (const KMagicAttrib& attribute : m_skill.m_DamageProps)
      if (attribute.Type == kind) return &attribute;
    return nullptr;
  }
  const KSkill& m_skill;
};

// Of a skill that uses no weapon.
Range magicDamage(const SkillDamage& skill, const KNpc& npc, double factor) {
  // The two sums stay apart because `factor` scales only the skill's share. A skill of 10 to 20, a
  // factor of 1.5 and a character's 5 to 8 give 20 to 38.
  Range fromSkill, fromNpc{static_cast<double>(npc.m_PhysicsDamage.Value[0]),
                           static_cast<double>(npc.m_PhysicsDamage.Value[2])};
  const auto addMagic = [&](int value) {
    fromNpc += {static_cast<double>(value), static_cast<double>(value)};
  };
  if (skill.has(kPhysics)) {
    const double value = skill.first(kPhysics);
    fromSkill += {value, value};
    addMagic(npc.m_AddPhysicsMagic);
  }
  const std::pair<int, int> elements[] = {
      {kCold, npc.m_AddColdMagic}, {kFire, npc.m_AddFireMagic}, {kLighting, npc.m_AddLightingMagic}};
  for (const auto& [kind, added] : elements) {
    // The character's bonus to an element counts only if the skill deals that element itself.
    if (!skill.has(kind)) continue;
    fromSkill += skill(kind);
    addMagic(added);
  }
  if (skill.has(kPoison)) {
    const double poison = kPoisonHits * skill.first(kPoison);
    fromSkill += {poison, poison};
    addMagic(npc.m_AddPoisonMagic);
  }
  Range damage = fromSkill * factor;
  return damage += fromNpc;
}

// Of a blow or a shot.
Range weaponDamage(const SkillDamage& skill, const KNpc& npc, int enhancement) {
  Range elements = skill(kCold);
  elements += skill(kFire);
  elements += skill(kLighting);
  const double added = npc.m_AddFireDamage + npc.m_AddColdDamage + npc.m_AddLightingDamage;
  const double poison = kPoisonHits * skill.first(kPoison), skillPercent = skill.first(kPhysicsPercent);
  const double extra = 2 * kPoisonHits * npc.m_AddPoisonDamage;
  // Works out one end of the range. With weapon 100, inner 20, skill percent 50, element 10,
  // enhancement 10 and nothing else, it is 100 * 1.7 + 10 = 180, plus 10 percent of 150 + 10,
  // which makes 196.
  const auto one = [&](int weapon, int inner, double element) {
    const double base = weapon + npc.m_AddPhysicsDamage;
    const double percent = inner + npc.m_AddPhysicsDamagePercent + skillPercent;
    return base * (percent / 100 + 1) + added + element + extra +
           static_cast<int>(enhancement * (base * (skillPercent / 100 + 1) + poison + element) / 100);
  };
  return {one(npc.m_PhysicsDamage.Value[0], npc.m_NeiPhysicsEnhance.Value[0], elements.low),
          one(npc.m_PhysicsDamage.Value[2], npc.m_NeiPhysicsEnhance.Value[2], elements.high)};
}

}  // namespace

// Each early return leaves `*min` and `*max` as they were, so the caller has to set them
// beforehand. Besides filling these, a full run stores the attack rating in
// `m_nSkillAttackRating`.
void KPlayer::GetEchoDamage(int* min, int* max, int auxiliary) {
  if (!min || !max || !hasNpc()) return;
  const KNpc& own = npc();
  const int id = auxiliary ? own.m_ActiveSkillId : m_nLeftSkill;
  if (id < 1 || (auxiliary && !gameLayer().InAuxiliary(id))) return;
  const KSkillList::Entry& entry = own.m_SkillList.entry(own.m_SkillList.FindSame(id));
  // Only levels from 1 to `kMaxLevel` may reach `ordinary`.
  if (entry.nCurLevel < 1 || entry.nCurLevel > KSkillList::kMaxLevel) return;
  const KSkill* const skill = g_SkillManager->ordinary(id, entry.nCurLevel);
  if (!skill) return;

  const SkillDamage damage(*skill);
  // An `nEnChance` of 20 makes this 1.2. `weaponDamage` takes the plain percentage instead, since
  // it applies it to a part of its sum only.
  const double factor = entry.nEnChance / 100.0 + 1;
  // The skill's percentage raises the character's rating: 30 on a rating of 200 gives 260. It is 0
  // for a skill without the attribute, so nothing is left over from the skill shown before.
  m_nSkillAttackRating =
      damage.has(kAttackRatingPercent)
          ? static_cast<int>((damage.first(kAttackRatingPercent) + 100) * own.m_AttackRating / 100)
          : 0;
  const Range range =
      skill->IsPhysical() ? weaponDamage(damage, own, entry.nEnChance) : magicDamage(damage, own, factor);
  *min = static_cast<int>(range.low);
  *max = static_cast<int>(range.high);
  // Lifts the minimum towards the maximum: at 50 percent, 100 to 200 becomes 150 to 200. It has to
  // come before the fire step, which raises `*max` and would widen the gap used here.
  if (own.m_LightingEnhancePercent > 0)
    *min = static_cast<int>(own.m_LightingEnhancePercent * (*max - *min) / 100.0 + *min);
  // Only the skill's own fire damage counts: 40 at a factor of 1.5 and 10 percent adds 6.
  if (own.m_FireEnhancePercent > 0)
    *max = static_cast<int>(factor * damage(kFire).high * own.m_FireEnhancePercent / 100 + *max);
}
