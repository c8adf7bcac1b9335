#pragma once
// What windows ask about trading with another player; see shell/CoreShell.h.
#include <cstdint>
#include <string>

namespace request {

struct AskToTrade {
  int npc = 0;  // a slot in `Npc`
};
bool carryOut(const AskToTrade&);
struct AnswerTrade {
  uint32_t npcId = 0;  // who wants to trade
  bool accept = false;
};
void carryOut(const AnswerTrade&);
struct OfferMoney {
  int amount = 0;
};
void carryOut(const OfferMoney&);
struct SwitchTradeSign {  // tells everybody around that the player wants to trade, or no longer does
  std::string text;       // what he offers
};
void carryOut(const SwitchTradeSign&);
struct LockOffer {
  bool lock = true;
};
void carryOut(const LockOffer&);
struct ConfirmTrade {};  // or takes that back
void carryOut(const ConfirmTrade&);
struct CancelTrade {};
void carryOut(const CancelTrade&);

}  // namespace request

namespace query {

struct TradeState {
  struct Answer {
    bool isOffered = false;  // by the sign over the character
    bool ownLock = false, ownConfirmed = false, partnerLock = false;
  };
};
TradeState::Answer answer(const TradeState&);

}  // namespace query
