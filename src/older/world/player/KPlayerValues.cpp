/*
 * Takes over a rank record as the server sends it and adjusts its value within 0 to INT32_MAX; a
 * sent value of zero or less leaves everything reset.
 */
#include "older/world/player/KPlayerValues.h"

#include "protocol/older/PlayerValues.h"

void KPlayerRank::set(const RankValues& from) {
  if (from.value == m_nValue) return;
  *this = {};
  if (from.value <= 0) return;
  m_nValue = from.value;
  std::copy(std::begin(from.block), std::end(from.block), m_Block.begin());
  // The fourth number sent moves to second place, where lifeAndManaPercent reads it: 10, 20, 30,
  // 40 is stored as 10, 40, 20, 30.
  m_Values = {from.values[0], from.values[3], from.values[1], from.values[2]};
  m_nLast = from.last;
}

void KPlayerRank::add(int value) {
  m_nValue = static_cast<int>(std::clamp<int64_t>(int64_t{m_nValue} + value, 0, INT32_MAX));
}
