/*
 * Byte-packed records under one command, told apart by the parameter in `kId`. The three
 * directions of use share no state: the client's requests set `kStamped`, so `send` writes the
 * message clock into their headers, while the server's report is unstamped.
 */
#pragma once
// Asset protection: a numeric code that guards risky actions.
#include "protocol/MessageId.h"

#pragma pack(push, 1)

struct SetSafety {  // client → server
  static constexpr MessageId kId{Command::Safety, 1};
  static constexpr bool kStamped = true;
  stNullUserCmd head;
  uint32_t code;
  uint8_t enable;
};

struct SafetyReport {  // server → client
  static constexpr MessageId kId{Command::Safety, 2};
  stNullUserCmd head;
  uint8_t state;
  uint8_t flags;
};

struct TempUnlock {  // client → server
  static constexpr MessageId kId{Command::Safety, 3};
  static constexpr bool kStamped = true;
  stNullUserCmd head;
  uint32_t code;
};

struct SetSafetyDetail {  // client → server
  static constexpr MessageId kId{Command::Safety, 4};
  static constexpr bool kStamped = true;
  stNullUserCmd head;
  uint32_t code;
  uint8_t flags;
};

struct ChangeSafetyCode {  // client → server
  static constexpr MessageId kId{Command::Safety, 5};
  static constexpr bool kStamped = true;
  stNullUserCmd head;
  uint32_t loginId;
  // Here the codes travel as two 32-byte texts, not as the `uint32_t` of the other requests.
  FixedText<32> oldCode, newCode;
};

#pragma pack(pop)
// With the 6-byte header, SetSafety is 6 + 4 + 1 = 11; padding would break the layout.
static_assert(sizeof(SafetyReport) == 8 && sizeof(SetSafety) == 11 && sizeof(TempUnlock) == 10);
static_assert(sizeof(SetSafetyDetail) == 11 && sizeof(ChangeSafetyCode) == 74);
