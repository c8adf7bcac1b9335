#pragma once
#include "older/world/player/ServiceRequests.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/PlayerTexts.h"

// For keys that ask the server to move something: they do nothing for three seconds after a press. The second
// half of a double click is ignored, but who tries to move another item is told to wait.
class PressGuard {
 public:
  bool accepts(int item = 0) {  // its slot; 0: the key isn't about an item
    constexpr int kSeconds = 3;
    const int now = ask(query::WorldSeconds{});
    if (m_last && now - m_last < kSeconds) {
      if (item != m_item) replaceBox(coreText("Item_To_Many_Interact_Error"));
      return false;
    }
    m_last = now;
    m_item = item;
    return true;
  }

 private:
  int m_last = 0;  // of the world's clock; 0: never
  int m_item = 0;
};
