#pragma once
// What windows ask about the character's skills; see shell/CoreShell.h.
#include <vector>

#include "older/world/skills/KSkillList.h"

namespace query {

struct Skills {
  enum Which { All, ForLeftKey, ForRightKey };
  using Answer = std::vector<KUiSkillData>;
  Which which = All;
};
struct AddedSkillLevel {  // by gear and states
  using Answer = int;
  int skill = 0;
};

}  // namespace query
