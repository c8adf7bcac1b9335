#pragma once
// What the client asks the gateway about the account's characters. The list itself is in Login.h.
#include <cstdint>

#include "protocol/MessageId.h"

#pragma pack(push, 1)

struct stCreateCharUserCmd {  // client → gateway
  static constexpr MessageId kId{Command::Select, 2};
  stNullUserCmd head;
  FixedText<32> name;
  uint16_t face;  // odd: male, even: female
  uint8_t hairStyle;
  uint32_t hairColour;  // 0x00RRGGBB
  uint16_t countryId;
  uint16_t one;  // always 1
};

struct stSelectCharUserCmd {  // client → gateway: enters the game
  static constexpr MessageId kId{Command::Select, 3};
  stNullUserCmd head;
  uint32_t index;
  uint8_t reserved[7];
};

struct stDeleteCharUserCmd {  // client → gateway
  static constexpr MessageId kId{Command::Select, 4};
  stNullUserCmd head;
  uint32_t index;
  FixedText<16> code;  // of the account's protection; empty when none is asked
};

struct stCheckCharNameUserCmd {  // client → gateway and back
  static constexpr MessageId kId{Command::Select, 5};
  stNullUserCmd head;
  FixedText<32> name;
  uint8_t result;  // 0: free, 1: taken, else: not allowed
};

#pragma pack(pop)
static_assert(sizeof(stCreateCharUserCmd) == 49 && sizeof(stSelectCharUserCmd) == 17);
static_assert(sizeof(stDeleteCharUserCmd) == 26 && sizeof(stCheckCharNameUserCmd) == 39);
