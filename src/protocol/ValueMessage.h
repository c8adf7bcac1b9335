/*
 * Builds a record from the header and one packed value, with aliases for a byte, a 32-bit number
 * and a 32-byte name.
 */
#pragma once
// Messages that are a header and one value: `using JoinRequest = NumberMessage<Command::Union, 25>;`
#include "protocol/MessageId.h"

#pragma pack(push, 1)
// Aliases with equal arguments are the same type, so overloads can't tell them apart.
template <Command command, uint8_t parameter, class Value, bool stamped = false>
struct ValueMessage {
  static constexpr MessageId kId{command, parameter};
  static constexpr bool kStamped = stamped;
  stNullUserCmd head;
  Value value;
};
#pragma pack(pop)

template <Command command, uint8_t parameter, bool stamped = false>
using ByteMessage = ValueMessage<command, parameter, uint8_t, stamped>;
template <Command command, uint8_t parameter, bool stamped = false>
using NumberMessage = ValueMessage<command, parameter, uint32_t, stamped>;
template <Command command, uint8_t parameter, bool stamped = false>
using NameMessage = ValueMessage<command, parameter, FixedText<32>, stamped>;

// The value directly follows the 6-byte header: 6 + 1 = 7, 6 + 4 = 10, 6 + 32 = 38.
static_assert(sizeof(ByteMessage<Command::Trade, 0>) == 7 && sizeof(NumberMessage<Command::Trade, 0>) == 10 &&
              sizeof(NameMessage<Command::Trade, 0>) == 38);
