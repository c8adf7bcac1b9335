#pragma once
#include <algorithm>

// Steps that come 60 times a second, whatever the frame rate. A long frame has a few of them, not all.
class SteadySteps {
 public:
  int due(float seconds) {
    constexpr float kPerSecond = 60, kMost = 15;
    m_due = std::min(m_due + kPerSecond * seconds, kMost);
    const int steps = static_cast<int>(m_due);
    m_due -= static_cast<float>(steps);
    return steps;
  }

 private:
  float m_due = 0;
};
