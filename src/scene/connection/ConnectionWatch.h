#pragma once
#include <cstddef>
#include <cstdint>
#include <optional>

// Judges the game connection once a frame, from its silence and the state of its socket.
class ConnectionWatch {
 public:
  struct Observation {  // times are of the steady clock
    int64_t nowMs = 0;
    int64_t lastReceiveMs = 0;     // on the socket thread
    int64_t lastForegroundMs = 0;  // the application's last return from the background; 0: none
    bool connected = true;
    bool overflowed = false;  // received messages were dropped
    size_t queuedMessages = 0;
  };
  enum class Verdict { Healthy, Waiting, Lost };
  struct Result {
    Verdict verdict = Verdict::Healthy;
    bool newlyLost = false;  // once for each loss
    bool resumed = false;    // the first frame after a return from the background
  };

  void noteMessage(int64_t nowMs) { m_lastMessageMs = nowMs; }
  Result update(const Observation&);

 private:
  Verdict judge(const Observation&);

  std::optional<int64_t> m_lastMessageMs, m_socketDownSinceMs;
  int64_t m_graceUntilMs = 0, m_lastForegroundSeenMs = 0;
  bool m_lossHandled = false;
};
