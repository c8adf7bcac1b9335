#pragma once
#include "model/PlayerOptions.h"

class ZELGuiSettings {
 public:
  // Keeps the screen on unless the player allows the device to lock it.
  static void applyScreenLockSetting();
};
