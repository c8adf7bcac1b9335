/*
 * Turns a way into one of eight directions, on the ground through directionOf8, on the screen by
 * its angle.
 */
#include "scene/entities/Facing.h"

#include <numbers>

#include "render/effects/Directions.h"

int directionOnGround(engine::Vec2 way) { return directionOf8(way.x, way.y); }

int directionOnScreen(engine::Vec2 way) {
  const double degrees = std::atan2(way.y, way.x) * 180 / std::numbers::pi;
  const int eighthsFromEast = static_cast<int>(std::floor((degrees + 22.5) / 45));  // counterclockwise
  // East, 0, gives 2; up, 2, gives 0; down, -2, gives 12 % 8 = 4. Starting from 10 keeps the
  // remainder from going negative.
  return (10 - eighthsFromEast) % 8;
}
