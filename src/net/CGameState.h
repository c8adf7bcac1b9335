#pragma once

// State shared by the login messages and the trade window. Main thread.
struct CGameState {
  enum Trade { kNoTrade, kTradeAsked, kTradeOpen };
  enum Phase {
    kStarting = 0,
    kLoggingIn = 1,  // login errors show no box
    kInGame = 2,     // the next character list closes all windows and leads back to kLoggingIn
  };
  int m_nPhase = kStarting;
  int m_nTrade = kNoTrade;
};

CGameState& GetGameState();
