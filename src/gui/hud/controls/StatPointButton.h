#pragma once
#include "engine/engine.h"

class ZELGuiMain;

// The pulsing button that is shown while the player has attribute points to spend.
class StatPointButton {
 public:
  StatPointButton(ZELGuiMain& hud, const Node* pkButton);  // stands beside the PK button; none without it
  void refresh();

 private:
  void buildStatPointButton(ZELGuiMain& hud, Vec2 origin, float scale);

  Button* m_button = nullptr;
};
