/*
 * Measures intervals against one stored time, which only IR_UpdateTime moves.
 */
#include "older/world/shell/FrameClock.h"

#include "engine/base.h"

namespace {

uint32_t l_Time = 0;

}  // namespace

void IR_UpdateTime() { l_Time = static_cast<uint32_t>(app().clock.steadyMs()); }
uint32_t IR_GetCurrentTime() { return l_Time; }

bool IR_IsTimePassed(uint32_t interval, uint32_t& last) {
  // Unsigned subtraction stays right when the clock wraps: from 4294967291 to 5 is 10 ms.
  if (l_Time - last < interval) return false;
  last += interval;
  return true;
}

uint32_t IR_GetRemainTime(uint32_t interval, uint32_t start) {
  const uint32_t elapsed = l_Time - start;
  return interval >= elapsed ? interval - elapsed : 0;
}

// Catches up on missed frames: 250 ms at an interval of 100 moves two frames and keeps 50 ms. On
// wrapping to frame 0 the remainder is dropped.
void IR_NextFrame(int& frame, int frames, uint32_t interval, uint32_t& time) {
  if (frames < 2 || interval == 0) return;
  while (l_Time - time >= interval) {
    time += interval;
    if (++frame < frames) continue;
    frame = 0;
    time = l_Time;
    return;
  }
}
