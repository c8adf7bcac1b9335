#pragma once
// How many frames per second the game draws.
#include <algorithm>
#include <cstdint>

// A fixed frame rate. It counts only between 30 and 120; otherwise the display decides.
inline float _LimitFPS = 0;

inline float targetFrameRate(float limit, float displayRefreshRate) {
  if (limit >= 30 && limit <= 120) return limit;
  return displayRefreshRate >= 85 ? 120 : 60;
}

// Saves power while the player does nothing.
inline float frameRateAfterIdling(float target, int64_t idleMs) {
  return idleMs >= 60000 ? std::min(target, 30.f) : target;
}
