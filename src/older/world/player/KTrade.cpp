/*
 * Keeps the client's record of one trade with another player. StartTrade fills a fresh record,
 * SetTradeState then overwrites the locks and confirmations of both sides and announces the
 * change, and ReplyInvite sends an answer without touching the record.
 */
#include "older/world/player/KTrade.h"

#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/Notices.h"
#include "older/world/shell/PlayerTexts.h"
#include "protocol/older/SendOlder.h"
#include "protocol/older/Trades.h"

int KTrade::StartTrade(int partnerId, int a, int b) {
  // A start during a running trade is refused, so its partner and locks stay as they are.
  if (partnerId < 0 || m_nIsTrading) return 0;
  *this = {};
  m_nIsTrading = 1;
  m_nTradeDest = partnerId;
  m_nValue1 = a;
  m_nValue2 = b;
  const int slot = NpcSet->SearchID(static_cast<uint32_t>(partnerId));
  if (Npc->isSlot(slot)) m_szName = Npc[slot].m_Name;
  return 1;
}

void KTrade::Lock(int on) {
  // Unlocking also drops the partner's lock, while locking leaves it alone.
  m_nTradeLock = on ? 1 : 0;
  if (!on) m_nTradeDestLock = 0;
}

void KTrade::SetTradeState(int ownLock, int partnerLock, int ownOk, int partnerOk) {
  // The old locks must be compared before they are overwritten below, so that a message appears
  // only on a real change.
  if ((ownLock != 0) != (m_nTradeLock != 0))
    tellPlayer(coreText(ownLock ? "MSG_TRADE_SELF_LOCK" : "MSG_TRADE_SELF_UNLOCK"));
  if ((partnerLock != 0) != (m_nTradeDestLock != 0))
    tellPlayer(coreText(partnerLock ? "MSG_TRADE_DEST_LOCK" : "MSG_TRADE_DEST_UNLOCK", m_szName));
  m_nTradeLock = ownLock != 0;
  m_nTradeDestLock = partnerLock != 0;
  m_nTradeState = ownOk != 0;
  m_nTradeDestState = partnerOk != 0;
  notify(notice::TradeChanged{});
}

void KTrade::ReplyInvite(int inviterId, int answer) {
  if (inviterId < 0) return;
  // In this case only the box appears and no answer goes out, whether it was yes or no.
  if (NpcSet->GetNPCBaiTan(Player[1].m_nNpcIndex) == 1)
    return showBox("Ban khong the giao dich khi dang bay ban!");
  sendOlder(AnswerTradeRequest{.accept = answer ? uint8_t{1} : uint8_t{0}, .npc = inviterId});
}
