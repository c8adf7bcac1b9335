#pragma once
#include <cstdint>

// Measures milliseconds since it was started. Not affected by changes of the system clock.
class KTimer {
 public:
  void Start();
  void Reset() { Start(); }
  void Stop();
  int64_t GetElapse() const;
  bool Passed(int64_t ms);  // restarts the timer when it returns true
  bool GetFPS(int& out);    // call every frame; returns true once a second, with that second's frame count
  int GetElapseFrequency() const { return 0; }
  int GetInterval() const { return 0; }

 private:
  int64_t m_start = 0, m_stop = 0;  // microseconds
  int m_frames = 0;
};
