#pragma once
#include "older/windows/game/WorldTouches.h"

// Acts when the finger is lifted, and walks only from the middle of the screen, where no keys are.
class WorldTouchesVN : public WorldTouches {
 public:
  using WorldTouches::WorldTouches;
  static bool isTouchInSpecificArea(Vec2 world);

 private:
  bool onTouchesBegan(const Touch&) override;
  void onTouchesEnded(const Touch&) override;
  void chooseCharacter(int x, int y) override;
  void chooseObject(int x, int y) override;
};
