#pragma once
#include "engine/engine.h"

// A bar along the lower edge of the screen, as wide as it.
struct ZELBottomProgressBar {
  static constexpr float kTextGap = 8;  // from the bar's top to the text above it

  Sprite* background = nullptr;  // null: its picture is missing
  Gauge* progress = nullptr;     // the same; empty at first
  float top = 0;                 // in the parent's space

  static ZELBottomProgressBar build(Node* parent, int z);
};
