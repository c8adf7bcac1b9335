#pragma once
#include "older/world/player/KPlayer.h"
#include "older/world/player/ServiceRequests.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"

// For keys that ask the server to move something: for three seconds after a press, the same item isn't asked
// for again.
class PressGuard {
 public:
  bool accepts(int item = 0) {  // its slot; 0: the key isn't about an item
    if (Player[1].m_ItemList.m_bLockOperation)
      return true;  // nothing is sent now, so it may be pressed again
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
