/*
 * Turns each frame's observation into a verdict and into events that are reported once. `update`
 * handles a return from the background before it calls `judge`, which weighs dropped messages
 * first, then the socket, then the silence. The members carry the silence, the socket's down time,
 * the grace time and the reported loss from frame to frame.
 */
#include "scene/connection/ConnectionWatch.h"

#include <algorithm>
#include <utility>

namespace {

constexpr int64_t kWeakSilenceMs = 3000, kLostSilenceMs = 15000;
constexpr int64_t kLostSocketMs = 2000;
// After a time in the background the connection gets this long to show that it is alive.
constexpr int64_t kGraceMs = 15000;
constexpr size_t kBacklogMessages = 50;

}  // namespace

ConnectionWatch::Result ConnectionWatch::update(const Observation& seen) {
  Result result;
  if (!m_lastMessageMs) m_lastMessageMs = seen.nowMs;
  if (seen.lastForegroundMs != 0 && seen.lastForegroundMs != m_lastForegroundSeenMs) {
    m_lastForegroundSeenMs = seen.lastForegroundMs;
    m_lastMessageMs = seen.nowMs;
    m_graceUntilMs = seen.nowMs + kGraceMs;
    m_lossHandled = false;
    result.resumed = true;
  }
  result.verdict = judge(seen);
  if (result.verdict == Verdict::Lost) {
    // The exchange returns the old flag, so a loss that lasts many frames is new in the first one
    // only.
    result.newlyLost = !std::exchange(m_lossHandled, true);
  } else if (seen.connected) {
    m_lossHandled = false;
  }
  return result;
}

ConnectionWatch::Verdict ConnectionWatch::judge(const Observation& seen) {
  if (seen.overflowed) {  // the client no longer knows the state of the world
    m_graceUntilMs = 0;
    return Verdict::Lost;
  }
  if (!seen.connected) {
    if (!m_socketDownSinceMs) m_socketDownSinceMs = seen.nowMs;
    if (seen.nowMs - *m_socketDownSinceMs >= kLostSocketMs) return Verdict::Lost;
  } else {
    m_socketDownSinceMs.reset();
  }

  // The later time counts, so a message that the socket thread has received ends the silence
  // before `noteMessage` is called for it.
  const int64_t silenceMs = seen.nowMs - std::max(seen.lastReceiveMs, m_lastMessageMs.value_or(0));
  const bool alive = seen.connected && silenceMs < kWeakSilenceMs;
  const bool inGrace = seen.nowMs < m_graceUntilMs;
  // This ends the grace time from the next frame on; `inGrace` keeps its value here, so a backlog
  // still gives Waiting now.
  if (inGrace && alive) m_graceUntilMs = 0;
  if (inGrace && seen.connected && seen.queuedMessages > kBacklogMessages) return Verdict::Waiting;
  if (!inGrace && silenceMs >= kLostSilenceMs) return Verdict::Lost;
  return alive ? Verdict::Healthy : Verdict::Waiting;
}
