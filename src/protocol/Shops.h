#pragma once
// Buying from NPCs.
#include "protocol/MessageId.h"

#pragma pack(push, 1)

struct BuyObjectRequest {  // client → server
  static constexpr MessageId kId{Command::Trade, 11};
  static constexpr uint32_t kStorageChest = 695;  // buying this object opens another chest
  stNullUserCmd head;
  uint32_t objectId;
  uint32_t count;
  uint8_t level;
};

#pragma pack(pop)
static_assert(sizeof(BuyObjectRequest) == 15);
