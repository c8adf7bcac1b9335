#pragma once
// The part of the map that is on the screen.
#include "engine/engine.h"

struct MapView {
  static MapView at(Vec2 center, float scale) {
    constexpr float kMargin = 384, kMaxMargin = 1152;
    if (scale <= 0) scale = 1;
    const Size visible = app().screen.visibleSize();
    return {center, visible.width / scale / 2, visible.height / scale / 2,
            scale < 1 ? std::min(kMargin / scale, kMaxMargin) : kMargin};
  }

  // Whether a node position lies on the screen, or at most that far outside it.
  bool reaches(Vec2 position, float beyond) const {
    return std::abs(position.x - center.x) <= halfWidth + beyond &&
           std::abs(-position.y - center.y) <= halfHeight + beyond;
  }

  Vec2 center;  // in map pixels, y downwards
  float halfWidth = 0, halfHeight = 0;
  float margin = 0;  // how far beyond the screen tiles are built
};
