/*
 * Reads the standard clocks as whole units since their epoch; steadyMs() is derived from
 * steadyMicros(), so a subclass that overrides only the latter changes both.
 */
#include "engine/base/Clock.h"

#include <chrono>

namespace engine {
namespace {

template <class Unit, class Source>
int64_t since() {
  return std::chrono::duration_cast<Unit>(Source::now().time_since_epoch()).count();
}

}  // namespace

int64_t Clock::wallMs() const { return since<std::chrono::milliseconds, std::chrono::system_clock>(); }
int64_t Clock::steadyMs() const { return steadyMicros() / 1000; }
int64_t Clock::steadyMicros() const { return since<std::chrono::microseconds, std::chrono::steady_clock>(); }

}  // namespace engine
