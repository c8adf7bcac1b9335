#pragma once
#include "protocol/Properties.h"

// What the main screen, the character window and the rankings show as a character's strength.
inline int combatPowerOf(const t_MainUserData& data) {
  constexpr int64_t kLeastSum = 36, kDivisor = 18;
  const int64_t sum = int64_t{data.attackMax} + data.magicAttackMax + data.defence + data.magicDefence;
  return sum < kLeastSum ? 0 : static_cast<int>(sum / kDivisor);
}
