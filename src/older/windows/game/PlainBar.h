#pragma once
#include "engine/engine.h"

// The plain edition's chat bar. The keys of its HUD stand beside it, the chat's lines or the keys of the
// windows above it.
struct PlainBar {
  static constexpr char kPicture[] = "ui/tili.png";  // its width is the bar's
  static constexpr float kHeight = 30, kFoot = 1;

  explicit PlainBar(Size screen);
  Vec2 functions() const { return isNarrow ? Vec2{left + 150, 100} : Vec2{left + width / 2 - 12, 55}; }
  Rect lines() const {  // above the keys at both ends of the bar, if it is narrow
    constexpr Size kLines{302, 104};
    return {functions().x - kLines.width / 2, isNarrow ? 80.f : 36.f, kLines.width, kLines.height};
  }

  float left, width;
  bool isNarrow;
};
