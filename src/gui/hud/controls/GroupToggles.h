#pragma once
#include "engine/engine.h"

class ZELGuiMain;

// The two arrows that swap or hide groups of laid-out buttons.
class GroupToggles {
 public:
  explicit GroupToggles(ZELGuiMain& hud);
  void toggleFunctionGroup();  // between the function buttons and the item cells
  void toggleTopHeaderGroup();

 private:
  struct Toggle {
    Widget* button = nullptr;
    float baseRotation = 0;
    bool turned = false;
    bool turn();  // returns the new state
  };

  Toggle attach(const char* name, void (GroupToggles::*clicked)());
  void showGroup(const char* label, bool shown);

  ZELGuiMain& m_hud;
  Toggle m_functions, m_top;
};
