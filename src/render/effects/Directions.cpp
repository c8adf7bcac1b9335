/*
 * Turns a step into one of 8 or 16 directions by counting the slope bounds that lie above its
 * slope.
 */
#include "render/effects/Directions.h"

#include <algorithm>
#include <span>

namespace {

// Slopes between neighboring directions of the eastern half, from north to south.
constexpr float kBounds8[] = {2.4142137f, 0.41421357f, -0.41421357f, -2.4142137f};
constexpr float kBounds16[] = {5.0273418f,   1.4966059f,   0.66817862f, 0.19891237f,
                               -0.19891237f, -0.66817862f, -1.4966059f, -5.0273418f};

int directionOf(float dx, float dyUp, std::span<const float> bounds) {
  // The tiny divisor keeps a vertical step finite: up gives 0, down gives the half count.
  const float slope = 2 * dyUp / (dx == 0 ? 0.00001f : dx);
  const int half = static_cast<int>(bounds.size());
  const auto band =
      static_cast<int>(std::ranges::count_if(bounds, [&](float bound) { return slope < bound; }));
  // Opposite steps share a slope, so western ones turn by half a circle: (-1, 0) has band 2 and
  // gives 6 of 8.
  return dx < 0 ? (band + half) % (2 * half) : band;
}

}  // namespace

int directionOf8(float dx, float dyUp) { return directionOf(dx, dyUp, kBounds8); }
int directionOf16(float dx, float dyUp) { return directionOf(dx, dyUp, kBounds16); }
