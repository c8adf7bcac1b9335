#pragma once
// Descriptions of skills as windows show them: colored lines, from top to bottom.
#include <vector>

#include "older/world/items/ItemLines.h"

struct SkillView {
  int id = 0;
  int level = 0;          // 0: not learned yet
  int added = 0;          // of these levels, how many come from equipment
  int enhancement = 0;    // per cent, from other skills
  bool fromKeys = false;  // not from the skill window: without experience and the next level
};

bool isHighest(const SkillView&);  // no more points can be spent on it

// Empty for an unknown skill.
std::vector<ItemLine> describeSkill(const SkillView&);
std::vector<ItemLine> describeSkillVN(const SkillView&);  // of the Vietnamese edition
