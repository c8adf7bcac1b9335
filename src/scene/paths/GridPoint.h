/*
 * Integer cell coordinates with the conversions, distances and directions that the path search is
 * built on.
 */
#pragma once
#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "engine/base/Geometry.h"

// A map cell. Rows grow downwards.
struct GridPoint {
  static constexpr float kWidth = 64, kHeight = 32;  // in points

  int x = 0, y = 0;

  // Drops the fraction towards zero, unlike nearestTo, which rounds.
  static GridPoint of(engine::Vec2 cell) { return {static_cast<int>(cell.x), static_cast<int>(cell.y)}; }
  // The inverse of mapPoint, with y negated because map points grow upwards. The point (100, -50)
  // gives the cell (2, 2), whose own point is (128, -64).
  static GridPoint nearestTo(engine::Vec2 point) {
    return {static_cast<int>(std::floor(point.x / kWidth + 0.5f)),
            static_cast<int>(std::floor(0.5f - point.y / kHeight))};
  }
  engine::Vec2 toVec2() const { return {static_cast<float>(x), static_cast<float>(y)}; }
  engine::Vec2 mapPoint() const { return {static_cast<float>(x) * kWidth, static_cast<float>(y) * -kHeight}; }

  bool operator==(const GridPoint&) const = default;
  GridPoint operator+(GridPoint other) const { return {x + other.x, y + other.y}; }
  GridPoint operator*(int factor) const { return {x * factor, y * factor}; }

  // The number of steps in the eight directions (Chebyshev distance).
  int stepsTo(GridPoint other) const { return std::max(std::abs(other.x - x), std::abs(other.y - y)); }
  int manhattanTo(GridPoint other) const { return std::abs(other.x - x) + std::abs(other.y - y); }
  // The sign of each difference: from (0,0) to (5,-2) it is (1,-1), and (0,0) for equal cells.
  GridPoint directionTo(GridPoint other) const {
    return {(other.x > x) - (other.x < x), (other.y > y) - (other.y < y)};
  }
};
