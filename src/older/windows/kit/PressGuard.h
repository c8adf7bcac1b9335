#pragma once
#include "older/world/player/ServiceRequests.h"
#include "older/world/shell/CoreShell.h"

// For keys that ask the server to move something: a second press within three seconds is ignored.
class PressGuard {
 public:
  bool accepts() {
    constexpr int kSeconds = 3;
    const int now = ask(query::WorldSeconds{});
    if (m_last && now - m_last < kSeconds) return false;
    m_last = now;
    return true;
  }

 private:
  int m_last = 0;  // of the world's clock; 0: never
};
