#pragma once
// What windows ask about the character's skills; see shell/CoreShell.h.
#include <vector>

#include "older/world/skills/KSkillList.h"

namespace query {

struct Skills {
  enum Which { All, ForLeftKey, ForRightKey };
  Which which = All;
};
std::vector<KUiSkillData> answer(const Skills&);
struct AddedSkillLevel {  // by gear and states
  int skill = 0;
};
int answer(const AddedSkillLevel&);

}  // namespace query
