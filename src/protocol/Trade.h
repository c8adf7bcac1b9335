#pragma once
// Trade between two players, and street stalls. Players are named by their temporary ids.
#include "protocol/ItemRecord.h"
#include "protocol/ValueMessage.h"

#pragma pack(push, 1)

// ---- Trade

struct TradeRequest {  // client → server, which passes it on to the player who is asked
  static constexpr MessageId kId{Command::Trade, 0};
  stNullUserCmd head;
  uint32_t askerId;
  uint32_t askedId;
};

struct TradeAnswer {  // client → server; repeats the ids of the request
  static constexpr MessageId kId{Command::Trade, 1};
  stNullUserCmd head;
  uint8_t accept;
  uint32_t askerId;
  uint32_t askedId;
};

struct stBeginTradeUserCmd {  // server → both clients
  static constexpr MessageId kId{Command::Trade, 2};
  stNullUserCmd head;
  uint32_t firstId;
  uint32_t secondId;
};

using TradeConfirmed = NumberMessage<Command::Trade, 5>;      // both ways: who confirms
using CancelTradeRequest = NumberMessage<Command::Trade, 6>;  // client → server: who cancels
using TradeCancelled = EmptyMessage<Command::Trade, 6>;       // server → client
using TradeCompleted = EmptyMessage<Command::Trade, 7>;       // server → client

struct TradeOffer {  // client → server → partner. Silver is offered as an item whose count is the amount.
  static constexpr MessageId kId{Command::Trade, 8};
  stNullUserCmd head;
  uint32_t ownerId;
  _Object item;
  uint8_t column, row;
};

struct TradeWithdrawal {  // client → server → partner
  static constexpr MessageId kId{Command::Trade, 9};
  stNullUserCmd head;
  uint32_t ownerId;
  uint32_t itemId;
};

// ---- The own stall

using OpenStallRequest = EmptyMessage<Command::Trade, 16>;  // sent again after the goods list
using ClearStallRequest = EmptyMessage<Command::Trade, 17>;
using OpenStallAnswer = ByteMessage<Command::Trade, 23>;  // 0: accepted

struct StallGoodsList {  // client → server; `count` StallPrices follow
  static constexpr MessageId kId{Command::Trade, 29};
  stNullUserCmd head;
  uint16_t count;
};

struct StallPrice {
  uint32_t itemId;
  uint32_t price;  // of the whole stack
  uint8_t column, row;
};

// ---- Another player's stall

using ViewStallRequest = NumberMessage<Command::Trade, 20>;  // the owner
using StallLoaded = EmptyMessage<Command::Trade, 16>;        // server → client: all goods have been sent
using StallItemGone = NumberMessage<Command::Trade, 19>;     // server → client: the item's id

struct StallItem {
  _Object item;
  uint32_t price;
  uint8_t column, row;
};

struct stAddObjectSellUserCmd {  // server → client
  static constexpr MessageId kId{Command::Trade, 18};
  stNullUserCmd head;
  StallItem goods;
};

struct stAddObjectSellListUserCmd {  // server → client; `count` StallItems follow
  static constexpr MessageId kId{Command::Trade, 28};
  stNullUserCmd head;
  uint16_t count;
};

struct StallBuyRequest {  // client → server
  static constexpr MessageId kId{Command::Trade, 21};
  stNullUserCmd head;
  uint32_t ownerId;
  uint32_t itemId;
};

#pragma pack(pop)
static_assert(sizeof(TradeRequest) == 14 && sizeof(TradeAnswer) == 15 && sizeof(stBeginTradeUserCmd) == 14);
static_assert(sizeof(TradeOffer) == 1520 && sizeof(TradeWithdrawal) == 14);
static_assert(sizeof(StallGoodsList) == 8 && sizeof(StallPrice) == 10 && sizeof(StallItem) == 1514);
static_assert(sizeof(stAddObjectSellUserCmd) == 1520 && sizeof(StallBuyRequest) == 14);
