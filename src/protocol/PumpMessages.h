#pragma once
// Messages from the server that only the second message pump (`src/app/unused/`) knows.
#include <algorithm>
#include <span>

#include "protocol/MapScreen.h"
#include "protocol/ValueMessage.h"

inline constexpr auto kStockCommand = static_cast<Command>(39);

using WrongNumberPassword = EmptyMessage<Command::Select, 8>;
using VersionMergeNotice = NumberMessage<Command::Data, 53>;  // 0: the versions are the same
using GoldSuspended = EmptyMessage<Command::Gold, 10>;
using StockError = ByteMessage<kStockCommand, 2>;  // 0: none
using ReferrerRewarded = EmptyMessage<Command::Referral, 4>;
using ReferredRewarded = EmptyMessage<Command::Referral, 5>;
using HotSpringTime = NumberMessage<Command::HotSpring, 5>;  // seconds

// "The group has changed": the same parameter in the commands Union, Relation, School and Sept.
inline constexpr uint8_t kGroupChangedParameter = 11;

// For each command, the parameters that are reported as handled and have no effect.
namespace NoEffect {
inline constexpr uint8_t kLogon[] = {4}, kData[] = {30, 255}, kMapScreen[] = {50, 54, 69},
                         kTask[] = {1, 2, 4, 8}, kGold[] = {3, 5, 7, 9}, kStock[] = {4, 29},
                         kQuiz[] = {1, 3, 5, 6, 9}, kAuction[] = {3, 4}, kVote[] = {2};
}

inline bool hasParameterIn(const Message& message, std::span<const uint8_t> parameters) {
  return std::ranges::count(parameters, message.parameter()) > 0;
}

#pragma pack(push, 1)

struct LoginPassport {  // `size` bytes follow
  static constexpr MessageId kId{Command::Logon, 11};
  stNullUserCmd head;
  uint16_t size;
};

struct CharacterDataCompact {  // `stateCount` StateEntry follow
  static constexpr MessageId kId{Command::MapScreen, 68};
  stNullUserCmd head;
  MapUserInfo info;
  uint8_t stateCount;
};

struct BuildingData {
  static constexpr MessageId kId = BuildingAppears::kId;
  stNullUserCmd head;
  MapBuildingData building;
};

struct GoldExchangeResult {
  static constexpr MessageId kId{Command::Gold, 12};
  stNullUserCmd head;
  uint8_t unused, result;
};

struct EntityMessage {  // the start of any message that begins with a temp id
  stNullUserCmd head;
  uint32_t tempId;
};

#pragma pack(pop)
static_assert(sizeof(LoginPassport) == 8 && sizeof(CharacterDataCompact) == 166 &&
              sizeof(BuildingData) == 95 && sizeof(GoldExchangeResult) == 8);
