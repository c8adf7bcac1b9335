#pragma once
// Words, colors and kind sets that the tooltips of item types and of owned items share.
#include <array>
#include <cstdint>
#include <string_view>

#include "model/items/KindSets.h"

extern const std::array<std::string_view, 96> c_itemTipWords;

// Where each list begins in `c_itemTipWords`.
namespace TipWord {
enum : size_t {
  Levels = 0,
  LevelCount = 15,
  GearTypes = 15,
  Elements = 33,
  EquipSlots = 40,
  OwnedGearTypes = 49,
  DaggerTypes = 67,
  BannerTypes = 70,
  SpearTypes = 77,
  SkillSeries = 79,
  ChainBonuses = 85,
};
}  // namespace TipWord

namespace TipColor {
enum : uint32_t {
  White = 0xFFFFFFFF,
  Gray = 0xFF9C9C9C,
  Blue = 0xFF0056EA,
  Cyan = 0xFF00FFFF,
  Green = 0xFF00FF00,
  Mint = 0xFF00FF89,
  SeaGreen = 0xFF2AF68A,
  PriceGreen = 0xFF96E24C,
  Yellow = 0xFFFFFF00,
  Gold = 0xFFFFDE03,
  Amber = 0xFFFF7100,
  Orange = 0xFFFF6100,
  Brown = 0xFF796424,
  Red = 0xFFFF0000,
  Magenta = 0xFFFF00FF,
  Pink = 0xFFFF00EA,
  Purple = 0xFFD600EF,
  DeepPurple = 0xFFD300ED,
};
}  // namespace TipColor

// The name color of materials of level 0 to 9.
inline constexpr std::array<uint32_t, 10> kLevelColors{
    TipColor::White,      TipColor::Blue,       TipColor::Gold,       TipColor::Green,
    TipColor::DeepPurple, TipColor::DeepPurple, TipColor::DeepPurple, TipColor::DeepPurple,
    TipColor::DeepPurple, TipColor::White};

inline constexpr IdSet kNoRequirementKinds{15, 17, 19, 20, 23, 30, 31, 33, 58, 62, 72, 292, 293};
inline constexpr IdSet kNoAttackKinds{23, 30, 41, 45};
inline constexpr IdSet kPotionKinds{ItemKind::Potion, ItemKind::Food};
inline constexpr IdSet kTimeLimitedKinds{{66, 68}, 74};
inline constexpr IdSet kSpecialStoneIds{680, 681, {748, 751}, {790, 792}, 794, 795, 799, 1170, 4300};

// A potion's life value is its sub-type. Some sub-types hide the line that they would repeat.
inline constexpr IdSet kLifePotionTypes{8, 9}, kManaPotionTypes{10, 11};

std::string_view levelWord(uint32_t level);  // " Cấp 1" for level 0; empty above 14
// `firstGearWord`: TipWord::GearTypes or OwnedGearTypes. Empty for kinds that are not character gear.
std::string_view gearTypeWord(uint32_t kind, size_t firstGearWord);
int mountLookFrame(uint32_t baseId);  // in group 20 of the icons; -1: not a mount look
