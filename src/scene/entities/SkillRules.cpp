/*
 * Derives timing, targeting and weapon rules from a skill's table row, and picks a free cell near
 * a target. The functions keep no state, so they can be called in any order. Those that take a row
 * by pointer accept null and give a default answer; those that take a reference need an existing
 * row.
 */
#include "scene/entities/SkillRules.h"

#include <charconv>

#include "protocol/Skills.h"
#include "res/tables/GameTables.h"

namespace {

constexpr uint32_t kActiveType = 0, kHealingType = 1, kLastingType = 2, kPassiveType = 3;
constexpr uint32_t kBlades = 1, kArchers = 2, kSlowSchool = 8;
constexpr uint32_t kHostileFlags = SkillFlag::NeverSelf | SkillFlag::NeedsEnemy;

}  // namespace

bool isBuiltInSkill(uint32_t skill) {
  return skill == kSkillAttackButton || skill == kSkillGather || skill == kSkillPlainAttack ||
         skill == kSkillBowAttack;
}

uint32_t plainAttackFor(uint32_t skill, bool holdsBow) {
  if (skill != kSkillAttackButton && skill != kSkillPlainAttack) return skill;
  return holdsBow ? kSkillBowAttack : kSkillPlainAttack;
}

uint32_t skillCooldownMs(const _SkillBase* row) {
  return row && row->cooldownMs != 0 ? row->cooldownMs : 500;
}

// Attack speed scales a time, so a larger percent means a longer wait: a kBlades skill at 80 gives
// 80 * 1360 / 100 = 1088 ms. Gathering ignores it.
uint32_t skillPaceMs(uint32_t skill, const _SkillBase* row, uint32_t attackSpeed) {
  if (skill == kSkillGather) return 100;
  const uint32_t school = row ? row->school : 0;
  const bool quick =
      school == kBlades || school == kArchers || skill == kSkillPlainAttack || skill == kSkillBowAttack;
  const uint32_t baseMs = quick ? 1360 : school == kSlowSchool ? 1920 : 1600;
  return (attackSpeed != 0 ? attackSpeed : 100) * baseMs / 100;
}

bool isHeal(const _SkillBase& row) { return row.type == kHealingType; }

bool mayHelpAnyPlayer(const _SkillBase& row) {
  return (row.type == kHealingType || row.type == kLastingType) &&
         (row.flags & (SkillFlag::Friendly | SkillFlag::NeedsEnemy)) == 0;
}

bool isRepeatedSkill(const _SkillBase* row) {
  if (!row) return true;
  const bool onlyFriendly =
      (row->flags & (SkillFlag::Friendly | SkillFlag::NeedsEnemy)) == SkillFlag::Friendly;
  return row->type != kLastingType && row->type != kPassiveType && !onlyFriendly;
}

bool needsEnemyTarget(const _SkillBase* row) {
  return row && (row->flags & (SkillFlag::Friendly | SkillFlag::NeedsEnemy)) == SkillFlag::NeedsEnemy;
}

// Lasting and passive skills are already ruled out by the first test; a heal passes only with
// NeverSelf or NeedsEnemy set.
bool suitsTraining(const _SkillBase& row) {
  return isRepeatedSkill(&row) && (row.type == kActiveType || (row.flags & kHostileFlags) != 0);
}

// Reads the decimal numbers in the text one by one, whatever separates them, until one fits. A
// list without numbers allows any weapons.
bool fitsWeapons(const _SkillBase& row, uint32_t leftHandKind, uint32_t rightHandKind) {
  const std::string_view list = row.weaponKinds.view();
  const char* const end = list.data() + list.size();
  bool anyListed = false;
  for (const char* at = list.data(); at != end;) {
    uint32_t kind = UINT32_MAX;  // stays when the number is too large
    const char* const next = std::from_chars(at, end, kind).ptr;
    if (next == at) {
      ++at;
      continue;
    }
    if (kind == 0 || kind == rightHandKind || (kind == leftHandKind && row.school != kArchers)) return true;
    // A number too large for 32 bits counts as listed too, so it can't turn the list into one
    // without limits.
    anyListed = true;
    at = next;
  }
  return !anyListed;
}

engine::Vec2 approachCell(engine::Vec2 own, engine::Vec2 target, int range,
                          const std::function<bool(int x, int y)>& isBlocked) {
  constexpr int kMaxRadius = 12;
  const int radius = std::min(range, kMaxRadius);
  const auto targetX = static_cast<int>(target.x), targetY = static_cast<int>(target.y);
  // Stays the result when each cell is blocked, and also for a range of 0 or less, where no other
  // cell is tried.
  engine::Vec2 best = target;
  int64_t lowestCost = INT64_MAX;
  for (int y = targetY - radius; y <= targetY + radius; ++y) {
    for (int x = targetX - radius; x <= targetX + radius; ++x) {
      if ((x == targetX && y == targetY) || isBlocked(x, y)) continue;
      const int64_t dx = std::abs(x - static_cast<int>(own.x)), dy = std::abs(y - static_cast<int>(own.y));
      // The larger axis distance weighs most and the squares break ties: offsets (3, 0) cost 3009
      // and (3, 3) cost 3018, so the straighter one wins.
      const int64_t cost = 1000 * std::max(dx, dy) + dx * dx + dy * dy;
      if (cost >= lowestCost) continue;
      lowestCost = cost;
      best = {static_cast<float>(x), static_cast<float>(y)};
    }
  }
  return best;
}
