/*
 * Lays out a guild donation request without padding: a 6-byte header, then the 4-byte amount.
 */
#pragma once
#include "protocol/MessageId.h"

#pragma pack(push, 1)
struct GuildDonation {  // client → server
  static constexpr MessageId kId{Command::Union, 22};
  stNullUserCmd head;
  uint32_t amount;  // đồng
};
#pragma pack(pop)
static_assert(sizeof(GuildDonation) == 10);
