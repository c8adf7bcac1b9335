#pragma once
// Prize events.
#include "protocol/ValueMessage.h"

using GiftListRequest = EmptyMessage<Command::Gift, 1>;
// The value of these three is the event's id.
using GiftDetailRequest = NumberMessage<Command::Gift, 3>;
using GiftPrizeRequest = NumberMessage<Command::Gift, 5>;
using GiftWinnersRequest = NumberMessage<Command::Gift, 6>;

#pragma pack(push, 1)

struct stListGift {  // server → client; `count` events follow
  static constexpr MessageId kId{Command::Gift, 2};
  struct Event {
    uint32_t id;
    FixedText<33> name;
  };
  stNullUserCmd head;
  uint32_t count;
};

struct stDetailGift {  // server → client; the event's description follows
  static constexpr MessageId kId{Command::Gift, 4};
  stNullUserCmd head;
  uint32_t id;
};

struct stWinnerGift {  // server → client; `count` names of 32 bytes follow
  stNullUserCmd head;
  uint32_t count;
};

#pragma pack(pop)
static_assert(sizeof(stListGift) == 10 && sizeof(stListGift::Event) == 37);
static_assert(sizeof(stDetailGift) == 10 && sizeof(stWinnerGift) == 10);
