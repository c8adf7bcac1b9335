#pragma once
#include "older/windows/game/WorldTouches.h"

// Acts when the finger is lifted. On bare ground a finger leads him only in the middle of the screen, where
// no keys are; the mouse does everywhere.
class WorldTouchesVN : public WorldTouches {
 public:
  using WorldTouches::WorldTouches;
  static bool isTouchInSpecificArea(Vec2 world);

 private:
  bool onTouchesBegan(const Touch&) override { return canTouch(); }
  void onTouchesEnded(const Touch& touch) override { tap(touch.at); }
  Aim aimAt(Vec2 at) override;
  void visitStall(int npc) override;
};
