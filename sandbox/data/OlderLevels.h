#pragma once
// What levels take and give in the older game. The client's tables are made of it, and the realm counts with
// the same numbers.
#include <array>
#include <cstdint>

namespace olderLevel {

inline constexpr int kHighest = 500;
constexpr int experience(int level) {  // to reach the next level
  const int64_t needed = 60 + 40LL * level * level + int64_t{level} * level * level / 4;
  return static_cast<int>(needed < 2'000'000'000 ? needed : 2'000'000'000);
}

// By series: metal, wood, water, fire, earth.
struct Growth {
  int life, stamina, mana;  // each level
  int lifePerVitality, staminaPerVitality, manaPerEnergy;
  int leadershipShare;
  std::array<int, 5> resist;  // fire, cold, poison, lightning, physical; percent of the level
};
inline constexpr std::array<Growth, 5> kGrowth{{{14, 3, 6, 4, 1, 2, 20, {5, 10, 15, 10, 25}},
                                                {12, 3, 8, 3, 1, 3, 20, {5, 15, 25, 10, 10}},
                                                {11, 3, 10, 3, 1, 3, 20, {10, 25, 10, 15, 5}},
                                                {13, 3, 8, 3, 1, 2, 20, {25, 5, 10, 15, 10}},
                                                {12, 3, 9, 3, 1, 3, 20, {10, 15, 10, 25, 5}}}};
struct Attributes {
  int strength, dexterity, vitality, energy, luck;
};
inline constexpr std::array<Attributes, 5> kNewcomers{{{35, 25, 25, 15, 0},
                                                       {25, 35, 20, 20, 0},
                                                       {20, 20, 25, 35, 0},
                                                       {30, 20, 30, 20, 0},
                                                       {20, 15, 30, 35, 0}}};

inline constexpr int kAttributePoints = 5, kSkillPoints = 1;  // each level

}  // namespace olderLevel
