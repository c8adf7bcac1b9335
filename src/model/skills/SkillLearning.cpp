/*
 * Decides whether a learner may put a point into a skill. isSkillLearnable gives a yes or no for
 * the very row it is passed, while refusalToLearn looks up the next level's row itself and returns
 * the text of the first rule that fails. Both rely on fitsSchool, lacks and hasTreePointsFor, but
 * the maximum level and the book are checked in refusalToLearn alone.
 */
#include "model/skills/SkillLearning.h"

#include "engine/base.h"
#include "model/skills/SkillTrees.h"
#include "res/tables/ZELTableManager.h"

namespace {

const ZELTableManager& tables() { return *ZELTableManager::getInstance(); }

// A learner of the special school fits skills of every school.
bool fitsSchool(int ownSchool, const _SkillBase& row) {
  return ownSchool == kSpecialSchool || ownSchool == static_cast<int>(row.school);
}

// Id 0 stands for no requirement. A skill absent from the map is lacking even if the needed level
// is 0.
bool lacks(const SkillLearner& learner, uint32_t skill, uint32_t level) {
  return skill != 0 && (!learner.skills.contains(skill) || learner.skill(skill).level < level);
}

}  // namespace

std::string wrongSchoolText(int ownSchool) {
  if (ownSchool < 0) return {};
  if (ownSchool == 0 || ownSchool > std::ssize(kSchoolNames))
    return "Chưa chọn Hệ phái, không thể học kỹ năng!";
  // Schools count from 1 and the names from 0; the checks above keep the index in range.
  return textf("Hệ phái là %s, không thể học hệ khác!", kSchoolNames[ownSchool - 1]);
}

SkillLearner::Skill SkillLearner::skill(uint32_t id) const {
  const auto found = skills.find(id);
  return found == skills.end() ? Skill{} : found->second;
}

int SkillLearner::GetSerialSkillPoints(int ofSchool, int tree) const {
  int points = 0;
  for (const auto& [id, learned] : skills) {
    const _SkillBase* row = tables().getSkillBase(id);
    // Skills without a row, of another school or without an icon place add no points.
    if (!row || static_cast<int>(row->school) != ofSchool || !SkillIconPlaces::shared().find(*row)) continue;
    const int ownTree = static_cast<int>(row->branch);
    // Basic points count for every tree. With 5 basic points, 3 in the asked tree and 4 in
    // another, the result is 8; asking for the basic tree gives 5.
    if (ownTree == kBasicTree || (ownTree == tree && tree > kBasicTree && tree <= kTreesPerSchool))
      points += static_cast<int>(learned.level);
  }
  return points;
}

bool SkillLearner::hasTreePointsFor(const _SkillBase& row) const {
  return GetSerialSkillPoints(static_cast<int>(row.school), static_cast<int>(row.branch)) >=
         static_cast<int>(row.branchPoints);
}

bool SkillLearner::isSkillLearnable(const _SkillBase* row) const {
  if (!row || row->school == kSpecialSchool || freePoints == 0) return false;
  if (!fitsSchool(school, *row) || row->reqLevel > level) return false;
  for (const auto& needed : row->needed)
    if (lacks(*this, needed.id, needed.level)) return false;
  return hasTreePointsFor(*row);
}

// The order of the checks decides which reason the player sees; nullopt means that none was found.
std::optional<std::string> SkillLearner::refusalToLearn(const _SkillBase& row) const {
  if (row.school == kSpecialSchool) return "Kỹ năng đặc biệt không thể học qua cây kỹ năng!";
  if (!fitsSchool(school, row)) return wrongSchoolText(school);
  if (skill(row.id).level >= kMaxSkillLevel) return "Kỹ năng đã đạt cấp tối đa";
  if (freePoints == 0) return "Không đủ điểm kỹ năng!";

  const _SkillBase* next = tables().getSkillLevelBase(row.id, skill(row.id).level + 1);
  if (!next) return std::nullopt;  // the server decides
  if (next->reqLevel > level) return textf("Cần đạt cấp %u mới có thể học!", next->reqLevel);
  for (size_t i = 0; i < std::size(row.needed); ++i) {
    // The ids come from the given row and the levels from the next one, so both rows have to list
    // their needed skills in the same order.
    if (!lacks(*this, row.needed[i].id, next->needed[i].level)) continue;
    const _SkillBase* needed = tables().getSkillBase(row.needed[i].id);
    return textf("Cần %s đạt cấp %u!", needed ? needed->name.text().c_str() : "kỹ năng tiền đề",
                 next->needed[i].level);
  }
  if (!hasTreePointsFor(*next)) return textf("Cần đầu tư ít nhất %u điểm vào hệ này!", next->branchPoints);
  if (next->bookItem != 0 && countInBags(items, next->bookItem) == 0) {
    const _ObjectBase* book = tables().getObjectBase(next->bookItem);
    return book ? textf("Cần bí kíp %s!", book->name.text().c_str()) : "Cần bí kíp để học kỹ năng này!";
  }
  return std::nullopt;
}
