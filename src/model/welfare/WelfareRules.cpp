/*
 * Turns VIP points into levels and daily rewards, and formats durations, prices and large numbers
 * for display.
 */
#include "model/welfare/WelfareRules.h"

#include <algorithm>

#include "engine/base.h"
#include "model/text/Money.h"

int vipLevelOf(uint32_t points) {
  return static_cast<int>(std::min<uint32_t>(points / kVipPointsPerLevel, kMaxVipLevel));
}

// With 37 points the level is 3 and this returns 7. From 100 points on, it stays at 10, so a
// progress bar remains full.
uint32_t vipPointsInLevel(uint32_t points) {
  return vipLevelOf(points) == kMaxVipLevel ? kVipPointsPerLevel : points % kVipPointsPerLevel;
}

uint32_t rewardItemIdOf(int vipLevel) {
  constexpr uint32_t kFirstLevelReward = 2023211, kRewardBase = 202320;
  if (vipLevel <= 0) return 0;
  return vipLevel == 1 ? kFirstLevelReward : kRewardBase + std::min(vipLevel, kMaxVipLevel);
}

std::string offlineDurationText(uint32_t minutes) {
  if (minutes < 60) return textf("%u phút", minutes);
  return minutes % 60 == 0 ? textf("%u giờ", minutes / 60)
                           : textf("%u giờ %u phút", minutes / 60, minutes % 60);
}

std::string offlinePriceText(uint32_t gold) {
  return (gold == 0 ? "0 đĩnh" : formatMoneyString(gold)) + " vàng";
}

std::string groupedDigits(uint64_t number) {
  std::string text = std::to_string(number);
  // Going from right to left keeps the remaining positions valid: "1234567" becomes "1234.567",
  // then "1.234.567". Stopping at 0 avoids a leading dot in "123".
  for (auto at = std::ssize(text) - 3; at > 0; at -= 3) text.insert(at, ".");
  return text;
}
