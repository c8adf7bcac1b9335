#pragma once
// VIP levels, and the texts of the offline experience.
#include <cstdint>
#include <string>

inline constexpr int kMaxVipLevel = 10, kVipPointsPerLevel = 10;

int vipLevelOf(uint32_t points);
uint32_t vipPointsInLevel(uint32_t points);  // `kVipPointsPerLevel` at the highest level
uint32_t rewardItemIdOf(int vipLevel);       // the daily reward; 0: none

std::string offlineDurationText(uint32_t minutes);  // "2 giờ 15 phút"
std::string offlinePriceText(uint32_t gold);        // "5 lượng vàng"
std::string groupedDigits(uint64_t number);         // "1.234.567"
