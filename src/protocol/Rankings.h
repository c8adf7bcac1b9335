/*
 * Defines the requests for ranking lists and the rows that come back. Most requests are a bare
 * header; an answer is a short record with a count, followed by that many packed rows of its `Row`
 * type. The parameter of a list is one above that of its request, as with 10 and 11 for levels.
 * Parameter 5 serves both directions, so the id alone does not tell TempleBricksReplaced from
 * TempleRanking.
 */
#pragma once
// Ranking lists, and the bricks of the Imperial Temple.
#include "protocol/MessageId.h"

#pragma pack(push, 1)

// ---- Rows

struct PlayerRankInfo {
  // The four aliases below are this same type, so overloads cannot tell them apart; the message
  // that brought a row decides what `value` means.
  FixedText<32> countryName;
  uint32_t charId;
  FixedText<33> name;
  uint32_t value;    // level, combat power, points or kill streak
  uint32_t unionId;  // 0: no guild
  FixedText<32> unionName;
};
using LevelupAltarInfo = PlayerRankInfo;
using ZhanLiAltarInfo = PlayerRankInfo;
using TicketupAltarInfo = PlayerRankInfo;
using LianZhanAltarInfo = PlayerRankInfo;

struct FlowerAltarInfo {
  FixedText<32> countryName;
  uint32_t charId;
  FixedText<33> name;
  uint32_t flowerExtra1;
  uint32_t roses;
  uint32_t flowerExtra2;
  FixedText<32> flowerText;
};

struct HeroAltarInfo {  // a defender of the country
  FixedText<33> name;
  FixedText<32> unionName;
  uint32_t kills;
};

struct LoongAltarInfo {  // a country's temple
  FixedText<32> countryName;
  uint32_t bricks;
  uint8_t reserved;
  uint32_t extra;
};

// ---- Client → server

using TempleDismantled = EmptyMessage<Command::Ranking, 1>;
using TempleRankingRequest = EmptyMessage<Command::Ranking, 4>;
using TempleBricksReplaced = EmptyMessage<Command::Ranking, 5>;
using CombatPowerRankingRequest = EmptyMessage<Command::Ranking, 6>;
using LevelRankingRequest = EmptyMessage<Command::Ranking, 10>;
using TicketRankingRequest = EmptyMessage<Command::Ranking, 12>;
using FlowerRankingRequest = EmptyMessage<Command::Ranking, 14>;
using KillStreakRankingRequest = EmptyMessage<Command::Ranking, 16>;
struct DefenderRankingRequest {
  static constexpr MessageId kId{Command::Ranking, 8};
  stNullUserCmd head;
  uint32_t rankingKey;  // from the player's data
  uint8_t today;        // 1: today, 0: yesterday
};

// ---- Server → client; `count` rows follow

template <uint8_t parameter, class RowType>
struct Ranking {
  // The rows start at offset 10, right after the count. A LevelRanking with 3 rows thus takes 10 +
  // 3 * 109 = 337 bytes.
  static constexpr MessageId kId{Command::Ranking, parameter};
  using Row = RowType;
  stNullUserCmd head;
  int32_t count;
};
using TempleRanking = Ranking<5, LoongAltarInfo>;
using CombatPowerRanking = Ranking<7, ZhanLiAltarInfo>;
using LevelRanking = Ranking<11, LevelupAltarInfo>;
using TicketRanking = Ranking<13, TicketupAltarInfo>;
using FlowerRanking = Ranking<15, FlowerAltarInfo>;
using KillStreakRanking = Ranking<17, LianZhanAltarInfo>;
// Not a Ranking, because the `today` byte moves the count to offset 7 and the rows to 11.
struct DefenderRanking {
  static constexpr MessageId kId{Command::Ranking, 9};
  using Row = HeroAltarInfo;
  stNullUserCmd head;
  uint8_t today;  // 1: today, anything else: yesterday
  int32_t count;
};

#pragma pack(pop)
static_assert(sizeof(PlayerRankInfo) == 109 && sizeof(FlowerAltarInfo) == 113 && sizeof(HeroAltarInfo) == 69);
static_assert(sizeof(LoongAltarInfo) == 41 && sizeof(DefenderRankingRequest) == 11 &&
              sizeof(DefenderRanking) == 11);
