/*
 * Pins the number sequence that a seed produces and the bounds of the range function.
 */
#include "core/Random.h"

#include <gtest/gtest.h>

namespace {

TEST(Random, ASeedGivesItsSequence) {
  // Holds only while nothing in this process has drawn a number or set a seed before, as the seed
  // is global.
  EXPECT_EQ(g_GetRandomSeed(), 42u);
  EXPECT_EQ(g_Random(100), 7u);
  EXPECT_EQ(g_GetRandomSeed(), 192'407u);
  // A limit of 0 gives 0 and doesn't advance the seed.
  EXPECT_EQ(g_Random(0), 0u);
  EXPECT_EQ(g_GetRandomSeed(), 192'407u);
  g_RandomSeed(42);
  EXPECT_EQ(g_Random(100), 7u);
}

TEST(Random, KeepsItsBounds) {
  EXPECT_EQ(RandomNum(10, 10), 0u);
  const struct Case {
    // The bounds may come in either order; the lower one is included, the upper one is not.
    uint32_t a, b;
  } cases[] = {{20, 10}, {0, 1}, {5, 4'000'000'000}};
  for (const auto& c : cases)
    for (int i = 0; i < 100; ++i) {
      const uint32_t number = RandomNum(c.a, c.b);
      EXPECT_GE(number, std::min(c.a, c.b));
      EXPECT_LT(number, std::max(c.a, c.b));
    }
}

}  // namespace
