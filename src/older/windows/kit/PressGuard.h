#pragma once
#include <utility>

#include "engine/engine.h"
#include "older/world/player/ServiceRequests.h"
#include "older/world/shell/CoreShell.h"

// For keys that ask the server to move something: for three seconds after a press, the same item isn't asked
// for again.
class PressGuard {
 public:
  bool accepts(int item = 0) {  // its slot; 0: the key isn't about an item
    constexpr int kSeconds = 3;
    const int now = ask(query::WorldSeconds{});
    if (m_last && now - m_last < kSeconds && item == m_item) return false;
    m_last = now;
    m_item = item;
    return true;
  }

 private:
  int m_last = 0;  // of the world's clock; 0: never
  int m_item = 0;
};

// For keys whose second press takes back or repeats what the first one did.
class DoubleClickGuard {
 public:
  bool isSecondClick() {
    constexpr int64_t kDoubleClickMs = 500;
    const int64_t now = engine::app().clock.steadyMs();
    return now - std::exchange(m_pressedMs, now) < kDoubleClickMs;
  }

 private:
  int64_t m_pressedMs = -1000;  // long ago
};
