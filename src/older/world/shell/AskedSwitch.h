#pragma once
#include <algorithm>

#include "older/world/map/KSubWorldSet.h"
#include "older/world/shell/Deadline.h"

// Something that only the server switches on or off. Until it answers, what the player has asked for counts.
class AskedSwitch {
 public:
  void ask(bool isOn, bool wanted) {
    constexpr int64_t kPatience = 2000;
    constexpr int kSlowest = 5000;  // ms; half a round trip, as `m_nPing`
    m_wasOn = isOn;
    m_wanted = wanted;
    m_patience.start(kPatience + 2 * std::clamp(g_SubWorldSet->m_nPing, 0, kSlowest));
  }
  bool isWaiting(bool isOn) const { return isOn == m_wasOn && isOn != m_wanted && !m_patience.isOver(); }
  bool wanted(bool isOn) const { return isOn != isWaiting(isOn); }

 private:
  Deadline m_patience;
  bool m_wasOn = false, m_wanted = false;
};
