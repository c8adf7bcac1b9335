#pragma once
#include "engine/base/Clock.h"

// Calls `handleNext` until it returns false or a frame's 12 ms for messages are used up, but at least once.
// The remaining messages wait for the next frame.
void handleWithinBudget(const engine::Clock& clock, const auto& handleNext) {
  constexpr int64_t kBudgetMicros = 12000;
  const int64_t deadline = clock.steadyMicros() + kBudgetMicros;
  while (handleNext() && clock.steadyMicros() < deadline) {
  }
}
