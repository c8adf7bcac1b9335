#pragma once
#include <chrono>
#include <ctime>

#include "engine/base/Clock.h"

namespace realm {

// The time that all services see: the machine's, or that of a simulation.
struct Clock {
  using duration = std::chrono::microseconds;
  using rep = duration::rep;
  using period = duration::period;
  using time_point = std::chrono::time_point<Clock>;
  static constexpr bool is_steady = true;

  static time_point now() { return time_point(duration(source->steadyMicros())); }
  static std::time_t wallSeconds() { return source->wallMs() / 1000; }

  static inline const engine::Clock machine;
  static inline const engine::Clock* source = &machine;  // set it before the realm starts
};

}  // namespace realm
