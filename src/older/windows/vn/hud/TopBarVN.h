#pragma once
#include "older/windows/hud/KuiStateSkillControl.h"
#include "older/windows/hud/KuiTopControl.h"

// Portrait, three bars, the level and one more number, in the upper left corner.
class KuiTopControlVN : public KuiTopControl {
 public:
  static KuiTopControlVN* create_(int);
};

// Rows of ten under the top bar, each state with its time left.
class KuiStateSkillControlVN : public KuiStateSkillControl {
 public:
  static KuiStateSkillControlVN* create_(int);
};
