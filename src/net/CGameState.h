#pragma once

// What the login messages and the trade window know of each other. Main thread.
struct CGameState {
  enum Trade { kNoTrade, kTradeAsked, kTradeOpen };
  int m_nPhase =
      0;  // 1: in the game, so that login errors show no box; 2: the next character list closes all windows
  int m_nTrade = kNoTrade;
};

CGameState& GetGameState();
