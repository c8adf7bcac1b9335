/*
 * Pairs a packed request naming the receiver with a scan of the item map for either flower.
 */
#pragma once
// Giving flowers to another player.
#include <algorithm>
#include <map>

#include "protocol/ItemRecord.h"
#include "protocol/MessageId.h"

#pragma pack(push, 1)
struct GiveFlowers {  // client → server, which takes them from the bag
  static constexpr MessageId kId{Command::Property, 61};
  stNullUserCmd head;
  uint8_t kind = 1;
  uint32_t receiverId;
};
#pragma pack(pop)
// 6 bytes of head, 1 of kind and 4 of receiver id, with no padding.
static_assert(sizeof(GiveFlowers) == 11);

inline bool hasFlowersInBag(const std::map<uint32_t, _Object>& items) {
  constexpr uint32_t kRose = 1100, kBouquet = 1328;
  // Stops at the first match; an empty map gives false.
  return std::ranges::any_of(items, [](const auto& entry) {
    const _Object& item = entry.second;
    return item.location.isInBag() && (item.baseId == kRose || item.baseId == kBouquet);
  });
}
