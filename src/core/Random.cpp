/*
 * g_Random steps a shared 32-bit seed that wraps on overflow, while RandomNum draws from std::rand
 * and leaves that seed alone.
 */
#include "core/Random.h"

#include <algorithm>
#include <cstdlib>

static uint32_t s_seed = 42;

void g_RandomSeed(uint32_t seed) { s_seed = seed; }
uint32_t g_GetRandomSeed() { return s_seed; }

uint32_t g_Random(uint32_t n) {
  if (n == 0) return 0;
  // From seed 42 this gives 192407, so n = 100 returns 7. A zero n leaves the seed unchanged.
  s_seed = s_seed * 3'877 + 29'573;
  return s_seed % n;
}

uint32_t RandomNum(uint32_t a, uint32_t b) {
  const auto [low, high] = std::minmax(a, b);
  const uint32_t range = high - low;
  if (range == 0) return 0;
  const auto roll = static_cast<uint32_t>(std::rand());
  return low + (range <= 32'766 ? roll % range : static_cast<uint32_t>(range * (roll % 32'767 / 32'767.0)));
}
