#include "older/world/player/TradeRequests.h"

#include "older/world/figures/KNpc.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Calls.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

KPlayer& player() { return Player[1]; }

bool askToTrade(const request::AskToTrade& wanted) {
  if (!Npc->isSlot(wanted.npc) || player().CheckTrading()) return false;
  if (Npc[wanted.npc].GetMenuState() != MenuState::kTradeOpen) {
    tellPlayer("Lỗi chưa bật giao dịch!");
    return false;
  }
  player().TradeApplyStart(wanted.npc);
  return true;
}
void answer(const request::AnswerTrade& wanted) {
  KTrade::ReplyInvite(static_cast<int>(wanted.npcId), wanted.accept);
}
void offerMoney(const request::OfferMoney& wanted) { player().TradeMoveMoney(wanted.amount); }
void switchSign(const request::SwitchTradeSign& wanted) {
  if (player().npc().GetMenuState() == MenuState::kTradeOpen) {
    KPlayer::TradeApplyClose();
  } else {
    player().TradeApplyOpen(wanted.text.c_str(), static_cast<int>(wanted.text.size()));
  }
}
void lockOffer(const request::LockOffer& wanted) { player().TradeApplyLock(wanted.lock); }
void confirm(const request::ConfirmTrade&) {
  enum { Confirm = 1, Withdraw = 2 };
  const KTrade& trade = player().m_Trade;
  if (trade.m_nTradeLock && trade.m_nTradeDestLock)
    player().TradeDecision(trade.m_nTradeState ? Withdraw : Confirm);
}
void cancel(const request::CancelTrade&) { player().TradeDecision(0); }

query::TradeState::Answer state(const query::TradeState&) {
  const KTrade& trade = player().m_Trade;
  return {.isOffered = player().m_MenuState.m_nState == MenuState::kTradeOpen,
          .ownLock = trade.m_nTradeLock != 0,
          .ownConfirmed = trade.m_nTradeState != 0,
          .partnerLock = trade.m_nTradeDestLock != 0};
}

constexpr AskRow kRows[] = {on<askToTrade>(), on<answer>(),  on<offerMoney>(), on<switchSign>(),
                            on<lockOffer>(),  on<confirm>(), on<cancel>(),     on<state>()};

}  // namespace

extern const std::span<const AskRow> kTradeRequests = kRows;
