#pragma once
#include <cstdint>
#include <string>

#include "model/items/CObjectBase.h"

struct _SkillBase;
struct stAddUserSkillPropertyUserCmd;

// One skill in the player's list. `GetID` is the skill's id.
class CRoleSkill : public CObjectBase {
 public:
  bool SetAttrib(const stAddUserSkillPropertyUserCmd&);  // false: the skill table has no such skill
  std::string GetName() const;
  const _SkillBase* row() const;  // null: the skill table has no such skill
  uint32_t totalLevel() const { return level + bonusLevel; }
  const _SkillBase* levelRow() const;  // of the present level, else as `row`
  uint32_t manaCost() const;
  bool isLearned() const { return totalLevel() != 0; }

  uint32_t level = 0, bonusLevel = 0;
  uint64_t extra = 0;
};
