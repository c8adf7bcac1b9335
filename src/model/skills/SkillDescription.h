#pragma once
// The text of the skill window's detail page.
#include <string>
#include <vector>

#include "model/skills/SkillLearning.h"

struct SkillLine {
  enum class Tone { Plain, Met, Unmet, Description };
  std::string text;  // empty: a blank line
  Tone tone = Tone::Plain;
};

// The skill at the character's level and at the next one, with what these require.
std::vector<SkillLine> describeSkill(const _SkillBase&, const SkillLearner&);

std::string cooldownText(uint32_t ms);  // empty for 0
