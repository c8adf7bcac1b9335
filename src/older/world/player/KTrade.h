#pragma once
#include <optional>
#include <string>

#include "older/world/shell/AskedSwitch.h"

// The running trade with another player.
class KTrade {
 public:
  void Release() { *this = {}; }
  int StartTrade(int partnerId, int a, int b);  // 0: refused
  void SetTradeState(int ownLock, int partnerLock, int ownOk, int partnerOk);
  static void ReplyInvite(int inviterId, int answer);

  int m_nIsTrading = 0;
  int m_nTradeDest = -1;                    // the partner's id
  int m_nTradeState = 0, m_nTradeLock = 0;  // own: confirmed, locked
  int m_nValue1 = 0, m_nValue2 = 0;
  int m_nTradeDestState = 0, m_nTradeDestLock = 0;  // the partner's
  std::string m_szName;
  int m_nBackupMoney = 0, m_nBackupStorage = 0;  // before the trade
  AskedSwitch m_sign;                            // the offer over the player's head; a trade answers it
  std::optional<Deadline> m_resultDue;  // the server has ended the trade, but not yet said with what result

  // Nothing calls this.
  void Lock(int on);
};
