#pragma once
// The names of guilds and families, which the client asks for by id.
#include "protocol/MessageId.h"

#pragma pack(push, 1)

template <Command command, uint8_t parameter>
struct NameRequest {  // client → server
  static constexpr MessageId kId{command, parameter};
  static constexpr bool kStamped = true;
  stNullUserCmd head;
  uint32_t id;
};
using UnionNameRequest = NameRequest<Command::Union, 27>;
using SeptNameRequest = NameRequest<Command::Sept, 25>;

template <Command command, uint8_t parameter>
struct NameAnswer {  // server → client
  static constexpr MessageId kId{command, parameter};
  stNullUserCmd head;
  uint32_t id;
  FixedText<32> name;
};
using UnionNameAnswer = NameAnswer<Command::Union, 28>;
using SeptNameAnswer = NameAnswer<Command::Sept, 26>;
static_assert(sizeof(UnionNameRequest) == 10 && sizeof(UnionNameAnswer) == 42);

#pragma pack(pop)
