/*
 * Queues the character's steps and hands them out one at a time, when the planned time has come
 * and few enough answers are open. The caller adds moves, asks takeDue for the next one and
 * reports answers with noteAnswer. Each move sent sets the earliest time for its successor.
 */
#include "scene/entities/MovePacer.h"

#include "scene/entities/Cells.h"

namespace {

constexpr size_t kMaxPending = 9;
constexpr int kMaxUnanswered = 13, kMaxInFlight = 4;
constexpr uint32_t kLongestWaitMs = 2000;  // a later send time means that the clock was set back
constexpr uint32_t kCatchUpMs = 500, kLostAnswerMs = 2500, kUnknownIntervalMs = 500;

// The cap keeps the conversion to 32 bits in range when a tiny speed gives a huge time.
uint32_t roundedUp(double ms) { return static_cast<uint32_t>(std::min(std::ceil(ms), 1e9)); }

}  // namespace

// With 640 ms per cell, one cell takes 300 + 4 ms on foot and 200 + 4 ms riding.
uint32_t MovePace::minGapMs(int cells) const {
  constexpr uint32_t kMarginPerCellMs = 4;
  if (cells <= 0 || msPerCell <= 0) return 0;
  const double atNormalSpeed = riding ? 200 : bathing ? 600 : 300;
  return roundedUp(msPerCell * atNormalSpeed / 640 * cells) + kMarginPerCellMs * static_cast<uint32_t>(cells);
}

uint32_t MovePace::intervalMs(int cells) const {
  if (!isValid()) return kUnknownIntervalMs;
  return std::max(roundedUp(1000.0 * cells * kMapCellWidth / pixelsPerSecond), minGapMs(cells));
}

// Two moves, plus one for each started cell time within the round trip: at 300 ms per cell and a
// round trip of 100, 130 / 300 rounds up to 1, which gives 3. takeDue caps the result at
// kMaxInFlight.
int MovePace::maxOutstanding(int roundTripMs) const {
  constexpr int kAlways = 2, kJitterMs = 30;
  if (!isValid()) return kAlways;
  const double cellMs = 1000.0 * kMapCellWidth / pixelsPerSecond;
  return kAlways + static_cast<int>(std::clamp(std::ceil((roundTripMs + kJitterMs) / cellMs), 0.0, 4.0));
}

std::optional<MovePacer::PendingMove> MovePacer::takeDue(uint32_t now, const MovePace& pace,
                                                         int maxOutstanding) {
  if (m_nextSendMs > now + kLongestWaitMs) m_nextSendMs = now;
  if (m_pending.empty() || m_nextSendMs > now || m_unanswered >= std::min(maxOutstanding, kMaxInFlight))
    return std::nullopt;

  // If moves in between were dropped, the server sees a longer step, which needs more time.
  const PendingMove move = m_pending.front();
  if (m_lastTarget && m_lastSendMs) {
    const int jump = stepsBetween(cellOfPoint(*m_lastTarget), cellOfPoint(move.target));
    if (jump > move.cells && now - *m_lastSendMs < pace.minGapMs(jump)) return std::nullopt;
  }

  m_pending.pop_front();
  m_lastTarget = move.target;
  m_lastSendMs = now;
  ++m_unanswered;
  scheduleNextSend(now, move.intervalMs, move.gapMs);
  return move;
}

// Counting from the planned time rather than from now keeps late frames from adding up.
void MovePacer::scheduleNextSend(uint32_t now, uint32_t intervalMs, uint32_t gapMs) {
  // takeDue has made sure that the planned time isn't after now, so the unsigned difference can't
  // wrap. Planned for 1000 and sent at 1016 with an interval of 300, the next move is due at 1300,
  // not 1316, unless the gap demands more.
  const bool onSchedule = m_nextSendMs != 0 && now - m_nextSendMs <= kCatchUpMs;
  m_nextSendMs = std::max((onSchedule ? m_nextSendMs : now) + intervalMs, now + gapMs);
}

bool MovePacer::hasRoom() const { return m_pending.size() < kMaxPending && m_unanswered < kMaxUnanswered; }

// The server also answers unasked.
void MovePacer::noteAnswer() { m_unanswered = std::max(m_unanswered - 1, 0); }

// The wait is timed from the first frame that sees an open answer, and a frame without any ends
// it.
void MovePacer::forgetLostAnswers(uint32_t now) {
  if (m_unanswered == 0) {
    m_unansweredSinceMs.reset();
  } else if (!m_unansweredSinceMs) {
    m_unansweredSinceMs = now;
  } else if (now - *m_unansweredSinceMs >= kLostAnswerMs) {
    m_unanswered = 0;
  }
}

void MovePacer::notePlacement(engine::Vec2 point, uint32_t nextSendMs) {
  m_pending.clear();
  // The length of the next step is measured from here. Open answers still count.
  m_lastTarget = point;
  m_nextSendMs = nextSendMs;
}

void MovePacer::reset() {
  m_pending.clear();
  // Without a last target, the next move skips the check for a longer step.
  m_lastTarget.reset();
  m_unanswered = 0;
}
