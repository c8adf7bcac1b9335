#include "older/world/player/TradeRequests.h"

#include "core/text/Format.h"
#include "older/world/autoplay/OwnItems.h"
#include "older/world/figures/KNpc.h"
#include "older/world/items/Loot.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/AskedSwitch.h"
#include "older/world/shell/Calls.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

bool askToTrade(const request::AskToTrade& wanted) {
  if (!Npc->isSlot(wanted.npc) || player().CheckTrading()) return false;
  if (Npc[wanted.npc].m_IsStall) {
    tellPlayer("Người này đang bày bán.");
    return false;
  }
  player().TradeApplyStart(wanted.npc);
  return true;
}
void answer(const request::AnswerTrade& wanted) {
  KTrade::ReplyInvite(static_cast<int>(wanted.npcId), wanted.accept);
}
void offerMoney(const request::OfferMoney& wanted) { player().TradeMoveMoney(wanted.amount); }
Global<AskedSwitch> tradeSign;
void switchSign(const request::SwitchTradeSign& wanted) {
  const bool isOn = player().npc().GetMenuState() == MenuState::kTradeOpen,
             wasWanted = tradeSign->wanted(isOn);
  tradeSign->ask(isOn, !wasWanted);
  if (wasWanted) {
    KPlayer::TradeApplyClose();
  } else {
    player().TradeApplyOpen(wanted.text.c_str(), static_cast<int>(wanted.text.size()));
  }
}
void lockOffer(const request::LockOffer& wanted) {
  *tradeSign = {};  // somebody has answered it, so it is on no more
  player().TradeApplyLock(wanted.lock);
}
int offeredMedicine() {  // by the partner
  int pieces = 0;
  findOwnItem([&](const KItem& item, const ItemListEntry& at) {
    if (Place{at.nPlace} == Place::PartnerOffer && item.Genre == ItemGenre::kMedicine)
      pieces += item.StackCount;
    return false;
  });
  return pieces;
}
void confirm(const request::ConfirmTrade&) {
  enum { Confirm = 1, Withdraw = 2 };
  const KTrade& trade = player().m_Trade;
  if (!trade.m_nTradeLock || !trade.m_nTradeDestLock) return;
  if (trade.m_nTradeState) return player().TradeDecision(Withdraw);
  const int offered = offeredMedicine(), room = roomForMedicine();
  if (offered > room)
    return showBox(textf("Đối phương đưa %d bình dược phẩm, bạn chỉ có thể nhận thêm %d!", offered, room));
  player().TradeDecision(Confirm);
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
