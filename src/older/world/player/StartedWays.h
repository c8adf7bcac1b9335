#pragma once
// The goals for which the player's character has already set off. The server repeats each one, on a slow line
// long after he has passed it.
#include <algorithm>
#include <deque>

#include "older/world/figures/NpcCodes.h"

class StartedWays {
 public:
  void add(NPCCMD command, int x, int y) {
    constexpr size_t kMost = 512;  // the stick sets one in each frame
    if (m_ways.size() == kMost) m_ways.pop_front();
    m_ways.push_back({command, x, y});
  }
  // Whether the server repeats one of them. Those before it won't come any more.
  bool isRepeated(NPCCMD command, int x, int y) {
    const auto found = std::find(m_ways.begin(), m_ways.end(), Way{command, x, y});
    if (found == m_ways.end()) return false;
    m_ways.erase(m_ways.begin(), found + 1);
    return true;
  }

 private:
  struct Way {
    NPCCMD command;
    int x, y;
    bool operator==(const Way&) const = default;
  };
  std::deque<Way> m_ways;
};
