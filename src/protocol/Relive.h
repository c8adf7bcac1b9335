#pragma once
// Command 12: death and the return to life.
#include "protocol/MessageId.h"

enum class ReliveOption : uint8_t {
  InTown = 0,
  Here = 1,
  HereHealed = 2,
  ArrestOneMinute = 4,
  ArrestFiveMinutes = 5,
  ArrestTenMinutes = 6,
};

#pragma pack(push, 1)

struct CharacterDied {  // server → client
  static constexpr MessageId kId{Command::Relive, 1};
  stNullUserCmd head;
  uint32_t tempId;
  uint32_t arrestChoice;  // not 0: the arrest options are offered too
};

struct CharacterRelived {  // server → client
  static constexpr MessageId kId{Command::Relive, 2};
  stNullUserCmd head;
  uint32_t tempId;
  uint32_t x, y;
};

struct ReliveRequest {  // client → server
  static constexpr MessageId kId{Command::Relive, 3};
  stNullUserCmd head;
  uint32_t tempId;
  ReliveOption option;
};
static_assert(sizeof(CharacterDied) == 14 && sizeof(CharacterRelived) == 18 && sizeof(ReliveRequest) == 11);

#pragma pack(pop)
