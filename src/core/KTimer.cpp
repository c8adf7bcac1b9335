/*
 * Counts from the engine's steady clock in microseconds and reports whole milliseconds. Passed
 * restarts from the current time, so time beyond the limit isn't carried over.
 */
#include "core/KTimer.h"

#include "engine/base.h"

static int64_t now() { return engine::app().clock.steadyMicros(); }

void KTimer::Start() { m_start = now(); }
void KTimer::Stop() { m_stop = now(); }
int64_t KTimer::GetElapse() const { return (now() - m_start) / 1000; }

bool KTimer::Passed(int64_t ms) {
  if (GetElapse() < ms) return false;
  Start();
  return true;
}

bool KTimer::GetFPS(int& out) {
  if (!Passed(1000)) {
    ++m_frames;
    return false;
  }
  out = m_frames;
  m_frames = 0;
  return true;
}
