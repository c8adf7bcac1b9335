#pragma once
// Other players' cartoon pets that wait for adoption.
#include "protocol/ValueMessage.h"

using AdoptCartoonRequest = NumberMessage<Command::Cartoon, 6>;   // the pet's id
using ReturnCartoonRequest = NumberMessage<Command::Cartoon, 7>;  // the pet's id
using WaitingCartoonsRequest = EmptyMessage<Command::Cartoon, 13>;

#pragma pack(push, 1)

struct stAddWaitingCartoonCmd {  // server → client
  static constexpr MessageId kId{Command::Cartoon, 11};
  static constexpr uint8_t kAdopted = 3;  // a `state`
  stNullUserCmd head;
  uint32_t id, npcId;
  FixedText<32> name, owner;
  uint8_t state;
  uint32_t termSeconds;
};

struct stRemoveWaitingCartoonCmd {  // server → client
  static constexpr MessageId kId{Command::Cartoon, 12};
  stNullUserCmd head;
  uint32_t id;
};

#pragma pack(pop)
static_assert(sizeof(stAddWaitingCartoonCmd) == 83 && sizeof(stRemoveWaitingCartoonCmd) == 10);
