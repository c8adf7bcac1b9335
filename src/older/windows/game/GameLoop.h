#pragma once
// What keeps the older world alive: the server's messages, 18 ticks a second and the watch over a silent
// server. Main thread.
#include <cstddef>
#include <cstdint>
#include <optional>

#include "engine/engine.h"
#include "net/Connecting.h"
#include "older/windows/game/SteadySteps.h"
#include "protocol/older/Login.h"

class KgameWorld;

class GameLoop {
 public:
  explicit GameLoop(KgameWorld&);
  void receive();  // hands all messages that have arrived to the world
  void tick();     // the ticks that are due
  // A lost connection, the end of an entry, automatic play that shall start again.
  void watch(float seconds);
  void reconnect();
  // A picture covers the world until the own character stands in it. Then he has his sign for trades again,
  // or reads that his stall has closed.
  void beginEntry(bool wantsTrade, bool hadStall);
  void noteReport(bool isFresh);  // of the own character; the world stays in sight without one
  bool isServerSilent() const;    // so long that the player sees a spinner; what is sent now may be lost
  bool ProcessSwitchGameSvrMsg(const GameServerSwitch&);  // false: there is no such server

 private:
  static constexpr int kAutoPlaySteps = 180;
  void interruptAutoPlay();
  void watchConnection();
  void finishSwitch();
  void finishEntry();
  void coverEntry();

  KgameWorld& m_world;
  int64_t m_nLogicTicks = 0;  // since `timerStart` was last started
  SteadySteps m_steps;
  int m_unpaintedSteps = 0;
  int m_nAutoPlayCountdown = kAutoPlaySteps;
  int m_staleReports = 0;         // in a row
  bool m_playedByItself = false;  // the character, when the connection ended
  bool m_hadStall = false;        // likewise
  int64_t m_heardMs, m_openMs;    // when the server was last heard, and its connection last open
  WeakPtr<Node> m_spinner;        // while it is silent
  int64_t m_entryMs;              // when the entry began
  int64_t m_relinkMs;             // when it last tried to connect again
  int64_t m_relinkPauseMs;        // until the next attempt
  int m_relinks = 0;              // since the connection was lost
  bool m_entering = true, m_wantsTrade = false;
  WeakPtr<Node> m_cover;                   // while the entry lasts
  int64_t m_uncoveredAtMs = 0;             // once the character stands in the world; 0: not yet
  std::optional<Connecting> m_connecting;  // to another game server
  GameServerTicket m_ticket{};
  std::string m_address;
};
