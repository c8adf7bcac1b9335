#pragma once
// What a character needs to learn a skill or to raise it.
#include <map>
#include <optional>
#include <string>

#include "model/items/ItemStore.h"

struct _SkillBase;

inline constexpr uint32_t kMaxSkillLevel = 7;

// Why a character of this school can't learn another school's skill. Empty for a negative school.
std::string wrongSchoolText(int ownSchool);

// What the rules need to know of the character.
struct SkillLearner {
  struct Skill {
    uint32_t level = 0, bonusLevel = 0;
    uint32_t total() const { return level + bonusLevel; }
  };

  const ItemStore& items;
  int school = 0;  // 0: none chosen
  uint32_t level = 0;
  uint32_t freePoints = 0;
  std::map<uint32_t, Skill> skills = {};

  Skill skill(uint32_t id) const;  // level 0 if the character doesn't have it
  // The levels learned in the school's basic tree and in `tree` together. Only skills with an icon count.
  int GetSerialSkillPoints(int school, int tree) const;
  bool hasTreePointsFor(const _SkillBase&) const;
  // Whether the icon of a skill that isn't learned yet is lit.
  bool isSkillLearnable(const _SkillBase*) const;
  // Why the next level can't be asked for; none: it can. An empty text refuses without a message.
  std::optional<std::string> refusalToLearn(const _SkillBase&) const;
};
