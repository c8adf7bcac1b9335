/*
 * Checks three conversions behind the HUD against tables of input and expected result: a stick
 * angle to a direction number, a direction number to a flight vector, and a tick count to the text
 * for a state's remaining time.
 */
#include <gtest/gtest.h>

#include "older/windows/hud/KuiMyMenu.h"
#include "older/windows/hud/KuiStateSkillControl.h"
#include "older/windows/hud/Rocker.h"

namespace {

TEST(HudPartsTest, TheStickHasEightDirections) {
  // Each sector spans 45 degrees around its direction, so the number changes at the half: 22.4
  // still gives 48, 22.5 gives 40.
  const struct {
    float degrees;
    int direction;
  } cases[] = {{0, 48},  {22.4f, 48},  {22.5f, 40},  {90, 32}, {180, 16},
               {270, 0}, {337.4f, 56}, {337.5f, 48}, {359, 48}};
  for (const auto& c : cases) EXPECT_EQ(HRocker::directionOf(c.degrees), c.direction) << c.degrees;
}

TEST(HudPartsTest, SkillsFlyWhereTheCharacterLooks) {
  const struct {
    int direction;
    Vec2 way;
  } cases[] = {{0, {0, -1}}, {4, {-0.5f, -1}}, {5, {-1, -1}}, {16, {-1, 0}},
               {32, {0, 1}}, {48, {1, 0}},     {63, {0, -1}}};
  for (const auto& c : cases)
    EXPECT_LT(KuiMyMenu::facing(c.direction).distance(c.way.normalized()), 0.001f) << c.direction;
}

TEST(HudPartsTest, StatesShowTheirTimeInItsLargestUnit) {
  constexpr int kSecond = 18;
  // The larger unit starts only past its limit: 60 seconds still read "60s", and 61 read "1m",
  // rounded down.
  const struct {
    int ticks;
    const char* text;
  } cases[] = {{kSecond, "N/A"},     {kSecond + 1, "1s"},     {60 * kSecond, "60s"},
               {61 * kSecond, "1m"}, {3600 * kSecond, "60m"}, {3601 * kSecond, "1h"}};
  for (const auto& c : cases) EXPECT_EQ(stateTime(c.ticks), c.text);
}

}  // namespace
