#pragma once
// Trade between two players.
#include "protocol/older/PlayerValues.h"

namespace TradeAnswer {
inline constexpr uint8_t kCancel = 0, kConfirm = 1, kLock = 2, kUnlock = 3, kWithdraw = 4;
}

#pragma pack(push, 1)
struct TradeStateChanged {  // server → client
  static constexpr ToClient kId{135};
  uint8_t id;
  uint8_t answer;  // 2: the trade begins, 1: offered, 0: nothing
  uint32_t partner;
};
struct MenuStateChanged {  // server → client; the offer's text follows
  static constexpr ToClient kId{136};
  uint8_t id;
  uint16_t length;
  uint32_t npc;
  uint8_t state;  // of MenuState
};
using TradeMoneyChanged = OneValue<137>;  // what the partner offers
using TradeResult = OneByte<138>;         // 1: done
struct TradeLocks {                       // server → client
  static constexpr ToClient kId{142};
  uint8_t id;
  uint8_t ownLock, partnerLock, ownOk, partnerOk;
};
struct TradeRequested {  // server → client
  static constexpr ToClient kId{156};
  uint8_t id;
  uint32_t value;  // the realm sends the player's id here too
  uint32_t npc;
};

// ---- client → server
struct OfferTrade {  // a text follows
  static constexpr ToServer kId{113};
  uint8_t id;
  uint16_t length;
};
using CloseTradeOffer = SendBare<114>;
using AskTrade = SendValue<115, uint32_t>;
using OfferMoney = SendValue<116>;
using DecideTrade = SendValue<117, uint8_t>;  // of TradeAnswer
struct AnswerTradeRequest {
  static constexpr ToServer kId{134};
  uint8_t id;
  uint8_t accept;
  int32_t npc;
};
#pragma pack(pop)
static_assert(sizeof(TradeStateChanged) == 6 && sizeof(MenuStateChanged) == 8 && sizeof(TradeLocks) == 5 &&
              sizeof(TradeRequested) == 9 && sizeof(OfferTrade) == 3 && sizeof(AnswerTradeRequest) == 6);
