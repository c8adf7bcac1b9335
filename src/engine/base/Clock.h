#pragma once
#include <cstdint>

namespace engine {

// Wall time for stamps and the server, steady time for durations. Any thread.
class Clock {
 public:
  virtual ~Clock() = default;
  virtual int64_t wallMs() const;  // Unix time
  virtual int64_t steadyMs() const;
  virtual int64_t steadyMicros() const;  // never jump
};

}  // namespace engine
