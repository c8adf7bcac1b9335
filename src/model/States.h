#pragma once
// Ids of the server states that mean something to the client. All others are buffs that the state table
// describes.
#include <cstdint>
#include <initializer_list>

// Plain constants rather than an enum, because any number from the server is a valid state.
struct State {
  static constexpr uint32_t Dead = 0;
  static constexpr uint32_t PurpleName = 6;
  static constexpr uint32_t QuestMarkFirst = 77, QuestMarkSecond = 78, QuestMarkLast = 79;
  static constexpr uint32_t Riding = 81;
  static constexpr uint32_t Seated = 105;
  static constexpr uint32_t GreenName = 113;
  static constexpr uint32_t Stall = 254;
  static constexpr uint32_t Bike = 333;
  static constexpr uint32_t VipFirst = 379, VipLast = 388;  // VIP levels 1 to 10
  static constexpr uint32_t Spa = 578;
  static constexpr uint32_t HorseFootEffect = 1998;
};

constexpr bool isQuestMarkState(uint32_t state) {
  return state >= State::QuestMarkFirst && state <= State::QuestMarkLast;
}

// 0 for a state that is no VIP level.
constexpr int vipLevelOfState(uint32_t state) {
  return state >= State::VipFirst && state <= State::VipLast ? static_cast<int>(state - State::VipFirst) + 1
                                                             : 0;
}

struct StateRange {
  uint32_t first, last;
};

// States whose effects are shown at the height of the head.
inline constexpr StateRange kHeadStates[] = {{1608, 1620}, {1701, 1720}, {1801, 1820}};

constexpr bool isHeadState(uint32_t state) {
  for (const StateRange& range : kHeadStates)
    if (state >= range.first && state <= range.last) return true;
  return false;
}

// The server gives the duration of these states in minutes, of all others in seconds.
constexpr bool isTimedInMinutes(uint32_t state) {
  for (const uint32_t id : {282, 302, 303, 304, 392, 393, 394, 616, 797})
    if (state == id) return true;
  return false;
}
