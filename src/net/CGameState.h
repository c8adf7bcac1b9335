#pragma once

// State shared by the login messages and the trade window. Main thread.
struct CGameState {
  enum Trade { kNoTrade, kTradeAsked, kTradeOpen };
  // 1: login errors show no box. 2: the next character list closes all windows and sets 1.
  int m_nPhase = 0;
  int m_nTrade = kNoTrade;
};

CGameState& GetGameState();
