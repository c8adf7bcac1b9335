#pragma once
// The server's clock, and the ping.
#include "protocol/MessageId.h"

#pragma pack(push, 1)

struct stGameTimeTimerUserCmd {  // server → client
  static constexpr MessageId kId{Command::Time, 1};
  stNullUserCmd head;
  uint64_t gameTime;  // seconds
  uint64_t realTime;  // seconds since 1970
};

using TimeRequest = EmptyMessage<Command::Time, 2>;  // server → client

struct stGameTimeConfirmUserCmd {  // client → server: the answer to a TimeRequest
  static constexpr MessageId kId{Command::Time, 3};
  stNullUserCmd head;
  uint32_t tempId;  // of the player's character; 0: none
  uint64_t gameTime;
};

using Ping = EmptyMessage<Command::Time, 4>;  // client → server, echoed

#pragma pack(pop)
static_assert(sizeof(stGameTimeTimerUserCmd) == 22 && sizeof(stGameTimeConfirmUserCmd) == 18);
