#pragma once
// Decides when each step is sent: not before the character can have walked the last one, and only while few
// are unanswered. Times are the low 32 bits of the millisecond clock.
#include <cstdint>
#include <deque>
#include <optional>

#include "engine/base/Geometry.h"

// How fast the character is at the moment.
struct MovePace {
  float msPerCell = 0;        // at speed level 1
  float pixelsPerSecond = 0;  // as it really walks
  bool riding = false, bathing = false;

  bool isValid() const { return msPerCell > 0 && pixelsPerSecond > 0; }
  uint32_t minGapMs(int cells) const;    // the least time that the server accepts for that distance
  uint32_t intervalMs(int cells) const;  // the time to walk it, and at least that
  int maxOutstanding(int roundTripMs) const;
};

class MovePacer {
 public:
  struct PendingMove {
    engine::Vec2 target;  // pixels
    uint32_t intervalMs, gapMs;
    int cells;
    int direction;
  };

  void add(const PendingMove& move) { m_pending.push_back(move); }
  // The oldest move if it may go now; it then counts as sent.
  std::optional<PendingMove> takeDue(uint32_t now, const MovePace&, int maxOutstanding);
  bool hasRoom() const;  // for the character to start another step

  void noteAnswer();
  void forgetLostAnswers(uint32_t now);                         // every frame
  void notePlacement(engine::Vec2 point, uint32_t nextSendMs);  // the server put the character there
  void discardPending() { m_pending.clear(); }
  void reset();  // after a jump

 private:
  void scheduleNextSend(uint32_t now, uint32_t intervalMs, uint32_t gapMs);

  std::deque<PendingMove> m_pending;
  uint32_t m_nextSendMs = 0;
  std::optional<uint32_t> m_lastSendMs, m_unansweredSinceMs;
  std::optional<engine::Vec2> m_lastTarget;
  int m_unanswered = 0;
};
