/*
 * Derives random factors and directions from std::rand, so they follow the C library's seed.
 */
#pragma once
#include <cstdlib>
#include <numbers>

#include "engine/engine.h"

inline constexpr float kFullTurn = 2 * std::numbers::pi_v<float>;

// Between -1 and 1, more often near 0.
inline float randomFactor() {
  const int first = std::rand();
  // The scale fits a RAND_MAX of 2^31 - 1; a smaller one keeps results nearer 0.
  return static_cast<float>(first - std::rand()) * 0x1p-31f;
}

inline Vec2 unitVector(float radians) { return {std::cos(radians), std::sin(radians)}; }
inline Vec2 randomUnitVector() { return unitVector(randomFactor() * kFullTurn); }
