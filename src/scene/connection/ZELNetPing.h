#pragma once
#include <atomic>
#include <cstdint>

// Measures the echo time of the game connection every two seconds.
class ZELNetPing {
 public:
  static constexpr int kTimeoutMs = 5000;
  static constexpr float kIntervalSeconds = 2;
  static ZELNetPing* getInstance();

  void update(float dt);
  void pingSoon() { m_elapsed = kIntervalSeconds; }  // to learn early that something has arrived
  void sendPing();
  void onEchoReceived();  // any thread
  void reset();

  int64_t reachedMs() const { return m_reachedMs; }  // all that was sent before then has reached the server

  std::atomic<int32_t> m_rttMs{-1};  // -1 before the first echo; kTimeoutMs after a time-out
  std::atomic<bool> m_timedOut{false};

 private:
  std::atomic<bool> m_awaitingEcho{false};
  std::atomic<int64_t> m_sentAtMs{0}, m_reachedMs{0};
  float m_elapsed = 0;  // since the last ping
};
