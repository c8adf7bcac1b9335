#pragma once
#include "older/world/figures/KNpc.h"

// What some fields of a character hold.

namespace NpcText {  // keys of m_StrInfo
inline constexpr int kScript = 1, kOwner = 6, kStall = 8;
}
namespace HonorMark {  // m_RankFF of characters that aren't players
inline constexpr int kCart = 88, kCompanion = 99;
}

inline POINT placeOf(const KNpc& npc) {  // in map units
  int x = 0, y = 0;
  npc.GetMpsPos(&x, &y);
  return {x, y};
}

inline bool isGone(const KNpc& npc) {  // dying, or waiting to be revived
  return npc.m_Doing == Doing::kDeath || npc.m_Doing == Doing::kRevive;
}
