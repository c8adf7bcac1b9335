#pragma once
#include <algorithm>

#include "older/world/map/KSubWorldSet.h"
#include "older/world/shell/Deadline.h"
#include "older/world/shell/Globals.h"

// How long an answer may take on this line if it takes `patience` without one, in ms.
inline int64_t longestAnswer(int64_t patience = 2000) {
  constexpr int kSlowest = 5000;  // half a round trip, as `m_nPing`
  return patience + 2 * std::clamp(g_SubWorldSet->m_nPing, 0, kSlowest);
}

// Something that only the server switches on or off. Until it answers, what the player has asked for counts.
class AskedSwitch {
 public:
  void ask(bool isOn, bool wanted, int64_t patience = 2000) {
    m_wasOn = isOn;
    m_wanted = wanted;
    m_patience.start(longestAnswer(patience));
  }
  bool isWaiting(bool isOn) const { return isOn == m_wasOn && isOn != m_wanted && !m_patience.isOver(); }
  bool wanted(bool isOn) const { return isOn != isWaiting(isOn); }

 private:
  Deadline m_patience;
  bool m_wasOn = false, m_wanted = false;
};
