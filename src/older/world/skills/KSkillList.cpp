/*
 * Keeps the skills of one character in a fixed array and answers questions about them. Methods
 * that take an id find its index with FindSame and go on by index. Index 0 stands for no skill:
 * at() gives null for it, so changes do nothing, and entry() gives the blank entry 0, so reads
 * return its defaults. A change of level goes through IncreaseLevel, Add or the direct setters,
 * which fetch the skill object of the new level, copy its values into the entry, cast it if
 * passive and then count the enhancements anew with ReEnChance.
 */
#include "older/world/skills/KSkillList.h"

#include <algorithm>
#include <cstdlib>

#include "older/world/figures/KNpc.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/Globals.h"
#include "older/world/skills/KSkill.h"
#include "older/world/skills/KSkillManager.h"

namespace {

constexpr int kNoLevels = 64;  // levels from here on mark an entry without levels and experience

// GetSkill knows no level 0, so an entry with level 0 gives null here. Callers that also want
// skills not yet learned pass at least 1.
ISkill* skillOf(const KSkillList::Entry& entry, int level) {
  return entry.nSkillId ? g_SkillManager->GetSkill(entry.nSkillId, level) : nullptr;
}

}  // namespace

// Id 0 has to be refused because free entries hold it: FindSame(0) would otherwise return the
// first free entry as if it were a skill.
bool KSkillList::isValid(int id) { return id != 0 && id <= g_SkillManager->rowCount(); }

int KSkillList::FindSame(int id) const {
  if (!isValid(id)) return 0;
  for (int i = 1; i < kSize; ++i)
    if (entry(i).nSkillId == id) return i;
  return 0;
}

int KSkillList::FindFree() const {
  for (int i = 1; i < kSize; ++i)
    if (!entry(i).nSkillId) return i;
  return 0;
}

int KSkillList::GetCount() const {
  return static_cast<int>(
      std::count_if(m_Skills.begin() + 1, m_Skills.end(), [](const Entry& e) { return e.nSkillId != 0; }));
}

// Tells two failures apart: -1 for an id below 1, and 0 for a proper id that the character doesn't
// have.
int KSkillList::GetSkillPosition(int id) const { return id > 0 ? FindSame(id) : -1; }

int KSkillList::GetLevelByListidx(int i) const { return entry(i).nLevel < kNoLevels ? entry(i).nLevel : 0; }

int KSkillList::SetSLevelByListidx(int i, int n, int add) {
  Entry* const e = at(i);
  if (!e || e->nLevel >= kNoLevels) return 0;
  // Adds n or replaces the level by it, with 0 as the floor: level 3 with n = -5 becomes 0 when
  // adding. Unlike SetLevel this neither refreshes the entry nor casts a passive skill.
  e->nLevel = std::max(add ? e->nLevel + n : n, 0);
  e->nCurLevel = std::max(add ? e->nCurLevel + n : n, 0);
  return 1;
}

void KSkillList::SetAddPointByIndex(int i, int n) {
  if (Entry* const e = at(i)) e->nAddPoint = n;
}

void KSkillList::SetSkillEnChance(int id, int n) {
  if (Entry* const e = at(FindSame(id))) e->nEnChance = n;
}

void KSkillList::AddCEnChance(int id, int n) {
  if (Entry* const e = at(FindSame(id))) e->nEnChance += n;
}

int KSkillList::GetSkillExpByListidx(int i) const {
  return entry(i).nLevel < kNoLevels ? entry(i).nExpNeeded : 0;
}

void KSkillList::SetSkillExp(int id, int n) {
  Entry* const e = at(FindSame(id));
  if (e && e->nLevel < kNoLevels) e->nExpNeeded = n;
}

void KSkillList::SetSkillExpByListidx(int i, int n) {
  if (Entry* const e = at(i)) e->nExpNeeded = e->nLevel < kNoLevels ? n : 0;
}

int KSkillList::SetCurSkillExp(int i, int n) {
  Entry* const e = at(i);
  if (!e) return 0;
  e->nCurExp = n;
  return 1;
}

int KSkillList::AddSkillExpByListidx(int i, int n, int add) {
  Entry* const e = at(i);
  if (!e || e->nLevel >= kNoLevels) return 0;
  // Experience stops at what the next level needs: with 90 held, 100 needed and n = 30 it ends at
  // 100. Only add == 1 adds; other values replace.
  e->nCurExp = std::min(add == 1 ? e->nCurExp + n : n, e->nExpNeeded);
  return 1;
}

bool KSkillList::CanCastByIndex(int i, uint32_t now) const {
  // The index is checked first, so a skill that the character lacks (index 0) can't be cast. The
  // time on horseback is not looked at here.
  return isIndex(i) && entry(i).nCurLevel > 0 && now >= entry(i).nNextCastTime;
}

int KSkillList::GetNextCastTimeByIndex(int i) const {
  return isIndex(i) ? static_cast<int>(entry(i).nNextCastTime) : -1;
}

int KSkillList::GetHorseNextCastTimeByIndex(int i) const {
  return isIndex(i) ? static_cast<int>(entry(i).nNextHorseCastTime) : -1;
}

void KSkillList::SetNextCastTimeByIndex(int i, uint32_t t) {
  if (Entry* const e = at(i)) e->nNextCastTime = t;
}

void KSkillList::SetHorseNextCastTimeByIndex(int i, uint32_t t) {
  if (Entry* const e = at(i)) e->nNextHorseCastTime = t;
}

bool KSkillList::CheckNoSkill(const char* column, int id) { return isForbidden(column, id); }

// These values belong to the object of one level, so they have to be copied again after each
// change of level.
void KSkillList::refresh(Entry& e, const ISkill& skill) {
  e.nNextCastTime = static_cast<uint32_t>(skill.GetDelayPerCast());
  e.nNextHorseCastTime = static_cast<uint32_t>(skill.GetHorsePerCast());
  e.nStyle = skill.GetSkillStyle();
  e.nEqtLimit = skill.GetEquiptLimited();
}

void KSkillList::copyExperience(Entry& e, const ISkill& skill) {
  // The cast gives null for robbing, which is no KSkill; such an entry gains no experience and
  // needs none.
  const auto* const ordinary = dynamic_cast<const KSkill*>(&skill);
  e.bIsExp = ordinary && ordinary->IsExpSkill;
  e.nExpNeeded = ordinary ? ordinary->m_nExpNeeded : 0;
}

void KSkillList::applyPassive(ISkill& skill) const {
  const auto* const ordinary = dynamic_cast<const KSkill*>(&skill);
  if (!ordinary || ordinary->GetSkillStyle() != SkillStyle::kPassive) return;
  // A passive skill is cast by its owner on its owner, as the target (-1, slot). The check doesn't
  // stop the cast; it only chooses the wait time that Cast receives.
  const int waitTime = ordinary->NewCanCastSkill(m_nOwnerNpc, -1, m_nOwnerNpc) ? -1 : 1;
  ordinary->Cast(m_nOwnerNpc, -1, m_nOwnerNpc, waitTime, LauncherNpc);
}

int KSkillList::Add(int id, int level, int, int, int addPoint, int curExp, int) {
  if (id < 1 || level < 0 || !isValid(id)) return 0;
  level = std::min(level, kMaxLevel);
  int index = FindSame(id);
  // A skill that is already held keeps its index and is updated in place, so an id never takes up
  // two entries through this method.
  if (index) {
    Entry& held = *at(index);
    if (level > held.nLevel) {
      // Passes the difference, because IncreaseLevel adds: from level 4 to a wanted 7 it gets 3.
      // The last argument clears the experience of the old level.
      IncreaseLevel(index, level - held.nLevel, 0, 1);
    } else {
      held.nLevel = held.nCurLevel = isBasic(id) ? 1 : level;
    }
    held.nEnChance = held.nEnChanceApplied = held.nCurExp = 0;
    held.nAddPoint = addPoint;
  } else {
    index = FindFree();
    if (!index) return 0;
    Entry& e = *at(index) = {};
    e.nSkillId = id;
    e.nLevel = e.nCurLevel = isBasic(id) ? 1 : level;
    e.nAddPoint = addPoint;
    e.nEqtLimit = -2;
    e.nNextCastTime = e.nNextHorseCastTime = 180;
  }
  Entry& e = *at(index);
  // With level 0 the object of level 1 is read, so that the entry still gets its style, limits and
  // delays.
  ISkill* const skill = skillOf(e, std::max(e.nCurLevel, 1));
  if (!skill) return 0;
  refresh(e, *skill);
  copyExperience(e, *skill);
  e.nCurExp = curExp;
  // A skill at level 0 is listed but has no effect yet: it is not cast, raises no other skill and
  // shows no needed experience.
  if (e.nCurLevel <= 0) {
    e.nExpNeeded = 0;
    return index;
  }
  applyPassive(*skill);
  ReEnChance();
  return index;
}

void KSkillList::SetSkillLevel(int id, int level) {
  if (const int i = FindSame(id)) {
    SetLevel(i, level);
  } else {
    Add(id, level);
  }
}

int KSkillList::SetLevel(int i, int level) {
  if (!isIndex(i) || level > kMaxLevel) return 0;
  // The current level moves by the same difference, so levels that it has beyond the learned one
  // survive: learned 5 and current 8, set to 7, give 7 and 10.
  IncreaseLevel(i, std::max(level, 0) - entry(i).nLevel, 0, 0);
  return 1;
}

int KSkillList::IncreaseLevel(int i, int delta, int noCast, int resetExp) {
  Entry* const e = at(i);
  if (!e || !isValid(e->nSkillId)) return 0;
  // Each level is held within 0 to 63 by itself. Their distance can therefore shrink at an end: 60
  // and 62 raised by 3 become 63 and 63.
  e->nLevel = std::clamp(e->nLevel + delta, 0, kMaxLevel);
  e->nCurLevel = std::clamp(e->nCurLevel + delta, 0, kMaxLevel);
  ISkill* const skill = skillOf(*e, e->nCurLevel);
  if (!skill) return 0;
  refresh(*e, *skill);
  copyExperience(*e, *skill);
  if (resetExp) e->nCurExp = 0;
  if (!noCast) applyPassive(*skill);
  ReEnChance();
  return 1;
}

int KSkillList::SetSkillLevelDirectlyUsingId(unsigned long id, unsigned long level) {
  // The range is checked before the cast to int, since a large unsigned long could turn into some
  // other id. An id that isn't held gives index 0, which the next method refuses.
  return id <= KSkillManager::kMaxId ? SetSkillLevelDirectlyUsingIndex(
                                           static_cast<unsigned long>(FindSame(static_cast<int>(id))), level)
                                     : 0;
}

int KSkillList::SetSkillLevelDirectlyUsingIndex(unsigned long i, unsigned long level) {
  Entry* const e = i < kSize ? at(static_cast<int>(i)) : nullptr;
  if (!e || !isValid(e->nSkillId) || level > kMaxLevel) return 0;
  // Both levels get the same value, so a difference between them is lost, unlike in SetLevel.
  e->nLevel = e->nCurLevel = static_cast<int>(level);
  ISkill* const skill = skillOf(*e, e->nCurLevel);
  if (!skill) return 0;
  refresh(*e, *skill);
  const auto* const ordinary = dynamic_cast<const KSkill*>(skill);
  // Casts with wait time -1 at once, without asking NewCanCastSkill as applyPassive does.
  if (ordinary && ordinary->GetSkillStyle() == SkillStyle::kPassive)
    ordinary->Cast(m_nOwnerNpc, -1, m_nOwnerNpc, -1, LauncherNpc);
  ReEnChance();
  return 1;
}

void KSkillList::ReEnChance() {
  // All entries are cleared before the first skill adds anything. In a single loop, a later entry
  // would wipe what an earlier one had just given it.
  for (Entry& e : m_Skills) e.nEnChance = e.nEnChanceApplied = 0;
  for (Entry& e : m_Skills) {
    if (!e.nSkillId || isBasic(e.nSkillId) || e.nCurLevel <= 0) continue;
    const auto* const skill = dynamic_cast<const KSkill*>(skillOf(e, e.nCurLevel));
    if (!skill) continue;
    skill->EnChanceSkill(m_nOwnerNpc);  // raises nEnChance of the skills that it names
    e.nEnChanceApplied = e.nEnChance;
  }
}

int KSkillList::Remove(int id) {
  const int i = KSkillManager::isId(id) ? FindSame(id) : 0;
  // The entry is only blanked and the others don't move up, so indexes kept elsewhere still point
  // to the same skills.
  if (i) *at(i) = {};
  return i;
}

void KSkillList::RemoveAllSkill() {
  // Entries that CheckNoSkill reports for this column stay; the rest become free.
  for (Entry& e : m_Skills)
    if (e.nSkillId && !CheckNoSkill("NoCanXiSui", e.nSkillId)) e = {};
}

int KSkillList::GetSkillSortList(KUiSkillData* out) const {
  if (!out) return 0;
  // The whole list is blanked first, so that places after the last skill read as id 0.
  std::fill_n(out, kWindowSkills, KUiSkillData{});
  int count = 0;
  for (const Entry& e : m_Skills) {
    // A skill at level 0 is listed too, since it is looked up at level 1 and sent with its real
    // level.
    if (!e.nSkillId || isBasic(e.nSkillId) || !skillOf(e, std::max(e.nLevel, 1))) continue;
    out[count++] = {KUiSkillData::kWindow, e.nSkillId, e.nLevel};
    if (count == kWindowSkills) break;
  }
  return count;
}

int KSkillList::shortcuts(KUiSkillData* out, bool left) const {
  if (!out) return 0;
  std::fill_n(out, kShortcutSkills, KUiSkillData{});
  // The attack of the weapon in hand takes the first place, which is why the count starts at 1 and
  // the loop leaves out the basic skills.
  out[0] = {KUiSkillData::kShortcut, Npc[m_nOwnerNpc].GetCurActiveWeaponSkill(), 0};
  int count = 1;
  for (const Entry& e : m_Skills) {
    if (count == kShortcutSkills) break;
    const ISkill* const skill = e.nLevel > 0 ? skillOf(e, e.nLevel) : nullptr;
    if (!skill) continue;
    if (const auto* const ordinary = dynamic_cast<const KSkill*>(skill)) {
      // LRSkill says which hand may hold the skill: 0 fits both, 1 only the left list and 2 only
      // the right. A skill that is no KSkill goes into the right list alone.
      const int side = ordinary->LRSkill;
      if (isBasic(e.nSkillId) || ordinary->GetSkillStyle() == SkillStyle::kPassive ||
          (left ? side > 1 : side != 0 && side != 2))
        continue;
    } else if (left) {
      continue;
    }
    out[count++] = {KUiSkillData::kShortcut, e.nSkillId, e.nLevel};
  }
  return count;
}

template <class Test>
int KSkillList::pick(int n, Test test) const {
  int count = 0;
  for (const Entry& e : m_Skills) {
    if (!e.nSkillId || !e.nLevel || e.nCurLevel < 1) continue;
    const auto* const skill = dynamic_cast<const KSkill*>(skillOf(e, e.nCurLevel));
    // The count is at least 1 when compared, so with n below 1 nothing matches and the loop runs
    // on to the total. If skills 10, 20 and 30 pass the test, n = 2 gives 20, n = 0 gives 3 and n
    // = 4 gives 0.
    if (skill && test(*skill) && ++count == n) return e.nSkillId;
  }
  return n < 1 ? count : 0;
}

int KSkillList::GetNextSkillState(int n) const {
  // Auras are left out here and in the fight list, so a skill found by GetNextSkillAura turns up
  // in neither.
  return pick(n, [](const KSkill& s) {
    return !s.IsAura() &&
           (s.GetSkillStyle() == SkillStyle::kMissiles || s.GetSkillStyle() == SkillStyle::kState) &&
           s.TargetSelf;
  });
}

int KSkillList::GetNextSkillFight(int n) const {
  return pick(n, [](const KSkill& s) {
    return s.Attrib >= 2 && !s.IsAura() &&
           (s.GetSkillStyle() == SkillStyle::kMissiles || s.GetSkillStyle() == SkillStyle::kMelee) &&
           s.TargetEnemy;
  });
}

int KSkillList::GetNextSkillAura(int n) const {
  return pick(n, [](const KSkill& s) { return s.IsAura() != 0; });
}
