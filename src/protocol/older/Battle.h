#pragma once
// The report of a battle between two camps, which the server sends with the ranking entries.
#include <cstdint>

#include "core/text/FixedText.h"

#pragma pack(push, 1)
struct KUiBattleReport {  // how it stands, and what the player has done
  struct Item {
    int32_t count, grade;
  };
  FixedText<36> title;
  int32_t leftCount, rightCount;  // fighters of the two camps
  int32_t timeLeft;               // ticks
  int32_t unused[2], selfGrade, selfDeaths;
  Item items[5];  // for the rows 1, 2, 5, 3 and 4 of the page
  int32_t unused2[2];
};
struct KUiBattleTopEntry {  // one of the ten best
  uint8_t side;             // 1 or 2
  FixedText<67> name;
  int32_t valid, unused, grade, deaths, killPlayer, killNpc, unused2[2], getFlag, unused3, maxKill, unused4,
      getItem, unused5[3];
};
#pragma pack(pop)
static_assert(sizeof(KUiBattleReport) == 112 && sizeof(KUiBattleTopEntry) == 132);
