/*
 * Fills two tables with 64 unit vectors at startup and searches one of them to turn a vector into
 * a direction. `g_nSin` is the y part and comes from the cosine, because direction 0 looks down;
 * `g_nCos` is the negated sine, because 16 looks left.
 */
#include "older/world/map/Directions.h"

#include <cmath>
#include <cstdint>
#include <numbers>

namespace {

std::array<int, kDirections> table(double (*function)(double), int factor) {
  std::array<int, kDirections> values{};
  for (size_t i = 0; i < values.size(); ++i) {
    const double value = factor * function(static_cast<double>(i) * std::numbers::pi / 32);
    values[i] = static_cast<int>(value + (value < 0 ? -1e-6 : 1e-6));  // 1024 must not become 1023
  }
  return values;
}

}  // namespace

const std::array<int, kDirections> g_nSin = table([](double a) { return std::cos(a); }, 1024);
const std::array<int, kDirections> g_nCos = table([](double a) { return std::sin(a); }, -1024);

int g_GetNewDirIndex(int dx, int dy) {
  const float x = static_cast<float>(dx), y = static_cast<float>(dy);
  const auto length = static_cast<int64_t>(std::sqrt(x * x + y * y));
  if (length == 0) return -1;
  const int sine = static_cast<int>(static_cast<int64_t>(dy) * 1024 / length);
  size_t i = 31;
  while (i > 0 && g_nSin[i] < sine) --i;
  if (g_nSin[i] - sine > sine - g_nSin[i + 1]) ++i;
  const int direction = static_cast<int>(i);
  // The search covers 0 to 32, the left half, and the right half mirrors it: (-100, 0) gives 16
  // and (100, 0) gives 64 - 16 = 48. Direction 0 is kept, as 64 would be out of range.
  return direction == 0 || dx < 0 ? direction : kDirections - direction;
}
