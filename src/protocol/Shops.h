#pragma once
// Buying from NPCs, repairs and storage chests.
#include "protocol/ValueMessage.h"

#pragma pack(push, 1)

struct BuyObjectRequest {  // client → server
  static constexpr MessageId kId{Command::Trade, 11};
  static constexpr uint32_t kStorageChest = 695;  // buying this object opens another chest
  stNullUserCmd head;
  uint32_t objectId;
  uint32_t count;
  uint8_t level;
};

struct RepairRequest {  // client → server
  static constexpr MessageId kId{Command::Trade, 13};
  static constexpr uint32_t kEverything = 0;
  stNullUserCmd head;
  uint32_t itemId;
  uint32_t unused;
};

using RepairByGoldRequest = NumberMessage<Command::Trade, 25>;  // client → server: the item's id, as above
using StorageChestCount = ByteMessage<Command::Trade, 15>;      // server → client

#pragma pack(pop)
static_assert(sizeof(BuyObjectRequest) == 15 && sizeof(RepairRequest) == 14);
