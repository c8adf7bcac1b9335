#pragma once
#include <cstdint>
#include <optional>

#include "older/world/shell/Deadline.h"

// For how long something has been so, in real time: how often the steps of automatic play run depends on the
// frame rate.
class AutoLasting {
 public:
  // Whether it has now lasted longer than that. If so, it counts from the beginning again.
  bool isOver(int64_t ms, bool isSo) {
    if (!isSo) m_since.reset();
    if (isSo && !m_since) m_since = Deadline::now();
    if (!m_since || Deadline::now() - *m_since <= ms) return false;
    m_since.reset();
    return true;
  }

 private:
  std::optional<int64_t> m_since;
};
