/*
 * Handles trades with another player, from the first offer to the result. The requests check the
 * local state and send a message; a trade begins or ends here only through the s2c methods.
 * s2cTradeChangeState opens the trade and backs up money and items, and s2cTradeDecision closes
 * it, restoring the backup if the trade failed. Both work on m_Trade, m_MenuState and the rooms of
 * m_ItemList, which have to change together.
 */
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/WalkTo.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/Notices.h"
#include "older/world/shell/PlayerTexts.h"
#include "older/world/shell/Records.h"
#include "protocol/older/SendOlder.h"
#include "protocol/older/Trades.h"

namespace {

// Rooms of the item list
constexpr int kOwnOffer = 6, kBackup = 7, kPartnerOffer = 8;

KUiPlayerItem partnerItem(const KNpc& npc) {
  KUiPlayerItem item;
  std::string_view(npc.m_Name).substr(0, sizeof item.name - 1).copy(item.name, sizeof item.name - 1);
  item.id = npc.m_ID;
  item.index = npc.m_Index;
  return item;
}

}  // namespace

// ---- Requests

void KPlayer::TradeApplyOpen(const char* text, int length) {
  if (CheckTrading()) return;
  if (npc().m_IsStall == 1) return showBox("Ban khong the giao dich khi dang bay ban!");
  constexpr int kLongest = 255;
  // Without a text the offer is empty. The length is clamped to 0 to 255, and within that range
  // the caller must not give more than the text holds.
  const std::string_view offer(text ? text : "",
                               text ? static_cast<size_t>(std::clamp(length, 0, kLongest)) : 0);
  m_MenuState.m_szText = offer;
  m_MenuState.m_nPartner = -1;
  sendOlder(OfferTrade{}, offer);
}
void KPlayer::TradeApplyClose() { sendOlder(CloseTradeOffer{}); }

void KPlayer::TradeApplyStart(int target) {
  if (!Npc->isSlot(target)) return;
  if (npc().m_IsStall == 1) return showBox("Ban khong the giao dich khi dang bay ban!");
  sendOlder(AskTrade{.value = Npc[target].m_ID});
  tellPlayer(coreText("MSG_TRADE_SEND_APPLY") + " - " + Npc[target].m_Name);
}

int KPlayer::TradeMoveMoney(int amount) {
  // The limit is the money backed up when the trade began: with 500 then, 500 may be offered and
  // 501 returns 0. An amount of 0 is allowed, which takes an offer back. After the lock nothing
  // can be changed.
  if (!CheckTrading() || amount < 0 || m_Trade.m_nTradeLock || amount > m_Trade.m_nBackupMoney) return 0;
  sendOlder(OfferMoney{.value = amount});
  return 1;
}

void KPlayer::TradeDecision(int decision) {
  // The window's decision is the index: 0 cancels, 1 confirms, 2 withdraws. The range is checked
  // before the table is read.
  constexpr uint8_t kAnswers[] = {TradeAnswer::kCancel, TradeAnswer::kConfirm, TradeAnswer::kWithdraw};
  if (CheckTrading() && decision >= 0 && decision < 3) sendOlder(DecideTrade{.value = kAnswers[decision]});
}
void KPlayer::TradeApplyLock(bool lock) {
  if (CheckTrading()) sendOlder(DecideTrade{.value = lock ? TradeAnswer::kLock : TradeAnswer::kUnlock});
}

// ---- What the server answers

void KPlayer::s2cTradeChangeState(const TradeStateChanged& changed) {
  constexpr uint8_t kNothing = 0, kOffered = 1, kBegins = 2;
  // States above kTrading belong to something other than a trade and aren't touched.
  if (m_MenuState.m_nState > MenuState::kTrading) return;
  // A trade still waiting for its result is settled as failed before the new state is looked at.
  // Its backup has to be restored before a new one overwrites it.
  if (m_Trade.m_resultDue) s2cTradeDecision(0);
  // The end of a running trade doesn't tell how it went. The trade stays open and a timer starts,
  // so that s2cTradeDecision can still find the backup.
  if (CheckTrading() && changed.answer == kNothing) {
    constexpr int64_t kPatience = 1000;  // without a result until then, the trade has failed
    return m_Trade.m_resultDue.emplace().start(kPatience);
  }
  if (m_MenuState.m_nState == MenuState::kTeamOpen) g_Team[0].SetTeamClose();
  if (changed.answer == kOffered || changed.answer == kNothing) {
    m_MenuState.SetState(changed.answer == kOffered ? MenuState::kTradeOpen : MenuState::kNone);
    return notify(notice::TradeChanged{});
  }
  if (changed.answer != kBegins) return;
  const auto partnerId = static_cast<int>(changed.partner);
  if (CheckTrading()) {  // begins anew
    m_MenuState.m_nPartner = partnerId;
    // The items of the interrupted round go back before the new backup is made; otherwise the
    // backup would lack what was on offer. Only then are both offers emptied.
    m_ItemList.RecoverTrade();
    m_ItemList.BackupTrade();
    m_ItemList.ClearRoom(kOwnOffer);
    m_ItemList.ClearRoom(kPartnerOffer);
  } else {
    halt();
    m_MenuState.SetState(MenuState::kTrading);
    m_Trade.Release();  // the last one may have ended without a result
    m_Trade.StartTrade(partnerId, 0, 0);
    // These two sums serve twice: TradeMoveMoney limits offers by the first, and a failed trade
    // puts both back.
    m_Trade.m_nBackupMoney = m_ItemList.GetEquipmentMoney();
    m_Trade.m_nBackupStorage = m_ItemList.m_Room[1].m_nMoney;
    m_ItemList.StartTrade();
  }
  const int slot = NpcSet->SearchID(changed.partner);
  notify(notice::TradeStarts{partnerItem(Npc[slot])});
  if (npc().m_Doing == Doing::kSit) npc().SendSerCommand(NPCCMD::Stand);
}

void KPlayer::s2cTradeMoneySync(int amount) {
  m_ItemList.SetRoomMoney(kPartnerOffer, amount);
  notify(notice::PartnerOffer{{.kind = UiObject::kMoney, .index = amount}});
}

// Ends the trade for result 0 or 1; other values are ignored and leave it open. A failure without
// a running trade restores nothing but still runs the clearing below.
void KPlayer::s2cTradeDecision(int result) {
  constexpr int kFailed = 0, kDone = 1;
  if (result == kDone) {
    tellPlayer(coreText("MSG_TRADE_SUCCESS", m_Trade.m_szName));
  } else if (result != kFailed) {
    return;
  } else if (CheckTrading()) {
    tellPlayer(coreText("MSG_TRADE_FAIL", m_Trade.m_szName));
    m_ItemList.RecoverTrade();
    m_ItemList.SetClient(m_Trade.m_nBackupMoney, m_Trade.m_nBackupStorage, 0);
    m_ItemList.ClearRoom(kOwnOffer);
  }
  // Success and failure share this end. Release comes after the messages and the restoring, which
  // need the partner's name and the backed up sums.
  m_ItemList.RemoveAllInOneRoom(kPartnerOffer);
  m_ItemList.ClearRoom(kBackup);
  m_Trade.Release();
  m_MenuState.SetState(MenuState::kNone);
  notify(notice::TradeEnds{});
}

void KPlayer::s2cTradeApplyStart(const TradeRequested& requested) {
  const int slot = NpcSet->SearchID(requested.npc);
  if (!Npc->isSlot(slot)) return;
  KUiPlayerItem asker = partnerItem(Npc[slot]);
  // The index set by partnerItem is replaced with the value from the request, so it isn't a
  // figure's slot in this notice.
  asker.index = static_cast<int>(requested.value);
  tellPlayer(Npc[slot].m_Name + " " + coreText("MSG_TRADE_GET_APPLY"),
             {.kind = 0, .subKind = 12, .third = 3, .parameter = MessageStyle::kAnswered}, &asker);
}
