#include "older/world/figures/KNpc.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Calls.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/Records.h"

namespace {

KPlayer& player() { return Player[1]; }

int answer(int inviter, int accept) {
  KTrade::ReplyInvite(inviter, accept);
  return 1;
}
int offerMoney(KUiObjAtRegion* money) {
  if (money && money->kind == UiObject::kMoney) player().TradeMoveMoney(money->index);
  return 1;
}
// Tells everybody around that the player wants to trade, or no longer does.
int seek(const char* text, int length) {
  if (player().npc().GetMenuState() == MenuState::kTradeOpen) {  // the sign over the character
    KPlayer::TradeApplyClose();
  } else {
    player().TradeApplyOpen(text, length);
  }
  return 1;
}
int lockOffer(int, int lock) {
  player().TradeApplyLock(lock != 0);
  return 1;
}
int confirm() {
  enum { Confirm = 1, Withdraw = 2 };
  const KTrade& trade = player().m_Trade;
  if (trade.m_nTradeLock && trade.m_nTradeDestLock)
    player().TradeDecision(trade.m_nTradeState ? Withdraw : Confirm);
  return 1;
}
int cancel() {
  player().TradeDecision(0);
  return 1;
}

constexpr CallRow kRequests[] = {
    row<answer>(Request::AnswerTrade),   row<offerMoney>(Request::OfferMoney),
    row<seek>(Request::SeekTrade),       row<lockOffer>(Request::LockOffer),
    row<confirm>(Request::ConfirmTrade), row<cancel>(Request::CancelTrade),
};

int flag(int which) {
  const KTrade& trade = player().m_Trade;
  switch (which) {
    case 0: return player().m_MenuState.m_nState == MenuState::kTradeOpen;
    case 1: return trade.m_nTradeLock;
    case 2: return trade.m_nTradeState;
    case 3: return trade.m_nTradeDestLock;
    default: return 0;
  }
}

constexpr CallRow kQueries[] = {row<flag>(Query::TradeFlag)};

}  // namespace

extern const std::span<const CallRow> kTradeRequests = kRequests;
extern const std::span<const CallRow> kTradeQueries = kQueries;
