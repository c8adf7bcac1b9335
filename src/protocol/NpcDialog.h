#pragma once
// Talking to an NPC.
#include "protocol/MessageId.h"

#pragma pack(push, 1)

struct NpcTalkRequest {  // client → server
  static constexpr MessageId kId{Command::Trade, 10};
  stNullUserCmd head;
  uint32_t npcId;  // temporary id
  uint8_t unused[2];
};

struct NpcScript {  // server → client; the text of the dialogue's script follows
  static constexpr MessageId kId{Command::Trade, 10};
  stNullUserCmd head;
  uint32_t npcId;
  uint8_t show;  // 0: the NPC has nothing to say
};

#pragma pack(pop)
static_assert(sizeof(NpcTalkRequest) == 12 && sizeof(NpcScript) == 11);
