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

struct RaceCardGiven {  // server → client
  static constexpr MessageId kId{Command::Race, 5};
  stNullUserCmd head;
  int32_t baseId;
};

struct RaceState {  // server → client
  static constexpr MessageId kId{Command::Race, 6};
  stNullUserCmd head;
  uint32_t running;
};

struct RaceWaypoint {  // server → client: where the arrow points
  static constexpr MessageId kId{Command::Race, 7};
  stNullUserCmd head;
  int32_t x, y;  // cell
  int32_t hidden;
};
#pragma pack(pop)
static_assert(sizeof(RaceCardRequest) == 54 && sizeof(RaceCardGiven) == 10 && sizeof(RaceState) == 10 &&
              sizeof(RaceWaypoint) == 18);
