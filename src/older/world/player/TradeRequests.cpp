/*
 * Carries the steps of a trade from the windows to the player: asking, offering money, locking,
 * confirming, cancelling. What is allowed at a step is read from m_Trade and the menu state, which
 * TradeState also reports to the windows. A confirmation counts only after both sides have locked.
 */
#include "older/world/player/TradeRequests.h"

#include "core/text/Format.h"
#include "older/world/autoplay/OwnItems.h"
#include "older/world/figures/KNpc.h"
#include "older/world/items/Loot.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

int offeredMedicine() {  // by the partner
  int pieces = 0;
  // Adds up pieces, not stacks: medicine in stacks of 20 and 5 gives 25. The visitor answers false
  // for each item, also for those it has counted.
  findOwnItem([&](const KItem& item, const ItemListEntry& at) {
    if (Place{at.nPlace} == Place::PartnerOffer && item.Genre == ItemGenre::kMedicine)
      pieces += item.StackCount;
    return false;
  });
  return pieces;
}

}  // namespace

bool request::carryOut(const AskToTrade& wanted) {
  if (!Npc->isSlot(wanted.npc) || player().CheckTrading()) return false;
  if (Npc[wanted.npc].m_IsStall) {
    tellPlayer("Người này đang bày bán.");
    return false;
  }
  player().TradeApplyStart(wanted.npc);
  return true;
}
void request::carryOut(const AnswerTrade& wanted) {
  KTrade::ReplyInvite(static_cast<int>(wanted.npcId), wanted.accept);
}
void request::carryOut(const OfferMoney& wanted) { player().TradeMoveMoney(wanted.amount); }
void request::carryOut(const SwitchTradeSign& wanted) {
  AskedSwitch& sign = player().m_Trade.m_sign;
  const bool isOn = player().npc().GetMenuState() == MenuState::kTradeOpen, wasWanted = sign.wanted(isOn);
  // The new wish is the opposite of what sign.wanted() gives, which need not be what the menu
  // state shows. It is noted before the call goes out.
  sign.ask(isOn, !wasWanted);
  if (wasWanted) {
    KPlayer::TradeApplyClose();
  } else {
    player().TradeApplyOpen(wanted.text.c_str(), static_cast<int>(wanted.text.size()));
  }
}
void request::carryOut(const LockOffer& wanted) { player().TradeApplyLock(wanted.lock); }
void request::carryOut(const ConfirmTrade&) {
  enum { Confirm = 1, Withdraw = 2 };
  const KTrade& trade = player().m_Trade;
  if (!trade.m_nTradeLock || !trade.m_nTradeDestLock) return;
  // Confirming again withdraws: this sends 2 instead of 1 and returns before the warning about
  // medicine.
  if (trade.m_nTradeState) return player().TradeDecision(Withdraw);
  player().TradeDecision(Confirm);
  warnOfMedicine(offeredMedicine());
}
void request::carryOut(const CancelTrade&) { player().TradeDecision(0); }

query::TradeState::Answer query::answer(const TradeState&) {
  const KTrade& trade = player().m_Trade;
  return {.isOffered = player().m_MenuState.m_nState == MenuState::kTradeOpen,
          .ownLock = trade.m_nTradeLock != 0,
          .ownConfirmed = trade.m_nTradeState != 0,
          .partnerLock = trade.m_nTradeDestLock != 0};
}
