#pragma once
#include <cstdint>

// Milliseconds since it was started. Setting the device's clock doesn't disturb it.
class KTimer {
 public:
  void Start();
  void Reset() { Start(); }
  void Stop();
  int64_t GetElapse() const;
  bool Passed(int64_t ms);  // true starts it anew
  bool GetFPS(int& out);    // call it each frame: true once a second, with the frames of that second
  int GetElapseFrequency() const { return 0; }
  int GetInterval() const { return 0; }

 private:
  int64_t m_start = 0, m_stop = 0;  // microseconds
  int m_frames = 0;
};
