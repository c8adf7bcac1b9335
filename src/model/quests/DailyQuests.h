#pragma once
// The built-in catalogue of daily activities, and the rules that give each one its status.
#include <array>
#include <cstdint>
#include <map>
#include <string>
#include <string_view>

#include "engine/base/Geometry.h"

class ZELTask;

inline constexpr int kDailyRowCount = 21;

struct DailyQuestRow {
  const char* name;
  std::array<uint32_t, 16> questIds;  // the first 0 ends the list
  bool isTracked() const { return questIds[0] != 0; }
};
extern const std::array<DailyQuestRow, kDailyRowCount> g_dailyQuestRows;
extern const std::array<const char*, kDailyRowCount> g_dailyGuides;  // shown until the server sends one

struct DailyNpcLine {
  uint32_t questId;
  const char* paragraph;  // with a link to the NPC who gives the quest
};
extern const std::array<DailyNpcLine, 6> g_dailyNpcLines;

enum DailyStatus { kDailyNotTaken, kDailyInProgress, kDailyReady, kDailyDone, kDailyUntracked };
inline constexpr std::array<const char*, 5> g_dailyStatusTexts{"Chưa nhận", "Đang làm", "Chờ trả thưởng",
                                                               "Đã hoàn thành", "Không theo dõi"};
inline constexpr std::array<engine::Color3B, 5> g_dailyStatusColors{
    {{150, 150, 150}, {255, 220, 120}, {120, 200, 255}, {120, 230, 120}, {130, 130, 130}}};

// What is known about the player's daily activities. Rows outside the catalogue give 0.
struct DailyProgress {
  const ZELTask* quests;                              // may be null
  const std::map<uint32_t, int32_t>& reportedStates;  // by quest id

  DailyStatus statusOf(int row) const;  // never kDailyUntracked
  uint32_t questIdFor(int row) const;   // the quest whose guide the row opens
  int doneCount() const;
};

int defaultDailyLevel(int row, uint32_t questId);  // for a text without a level; 0: none
// A server's guide without a link gets the paragraph that leads to the quest's NPC.
std::string withDailyNpcLine(std::string guide, uint32_t questId);
