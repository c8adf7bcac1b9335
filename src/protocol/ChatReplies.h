#pragma once
// The detail of an item that was linked in chat, and the answers to invitations that come as system notices.
#include "protocol/ItemRecord.h"
#include "protocol/MessageId.h"

#pragma pack(push, 1)
struct ChatItemDetail {  // server → client; answers ChatItemDetailRequest
  static constexpr MessageId kId{Command::Chat, 13};
  stNullUserCmd head;
  FixedText<32> owner;
  _Object item;
};
#pragma pack(pop)
static_assert(sizeof(ChatItemDetail) == 1546);

// Client → server: take the player to the event.
using JoinImperialCityEvent = EmptyMessage<Command::Property, 87, true>;
using JoinTreasurePalaceEvent = EmptyMessage<Command::Property, 88, true>;
using JoinBikeRaceEvent = EmptyMessage<Command::Property, 108, true>;
