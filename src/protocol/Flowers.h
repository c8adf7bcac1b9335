#pragma once
// Giving flowers to another player.
#include "protocol/MessageId.h"

#pragma pack(push, 1)
struct GiveFlowers {  // client → server, which takes them from the bag
  static constexpr MessageId kId{Command::Property, 61};
  static constexpr bool isFlower(uint32_t baseId) { return baseId == 1100 || baseId == 1328; }
  stNullUserCmd head;
  uint8_t kind = 1;
  uint32_t receiverId;
};
#pragma pack(pop)
static_assert(sizeof(GiveFlowers) == 11);
