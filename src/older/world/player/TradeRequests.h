#pragma once
// What windows ask about trading with another player; see shell/CoreShell.h.
#include <cstdint>
#include <string>

namespace request {

struct AskToTrade {
  int npc = 0;  // a slot in `Npc`
};
struct AnswerTrade {
  uint32_t npcId = 0;  // who wants to trade
  bool accept = false;
};
struct OfferMoney {
  int amount = 0;
};
struct SwitchTradeSign {  // tells everybody around that the player wants to trade, or no longer does
  std::string text;       // what he offers
};
struct LockOffer {
  bool lock = true;
};
struct ConfirmTrade {};  // or takes that back
struct CancelTrade {};

}  // namespace request

namespace query {

struct TradeState {
  struct Answer {
    bool isOffered = false;  // by the sign over the character
    bool ownLock = false, ownConfirmed = false, partnerLock = false;
  };
};

}  // namespace query
