#pragma once
// The bicycle race.
#include "protocol/MessageId.h"

#pragma pack(push, 1)
struct RaceCardRequest {  // client → server: play a card
  static constexpr MessageId kId{Command::Race, 4};
  static constexpr uint32_t kTicketKind = 99;  // the race ticket, which has no targets
  stNullUserCmd head;
  uint32_t cardKind;
  uint32_t targets[10];
  uint32_t thisId;  // of the card
};
#pragma pack(pop)
static_assert(sizeof(RaceCardRequest) == 54);
