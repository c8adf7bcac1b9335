#pragma once
// An errand that the server does for one item after the other: selling, storing, repairing. Its answer may
// take a while, and an item that it refuses is passed over.
#include <algorithm>
#include <vector>

#include "older/world/autoplay/OwnItems.h"
#include "older/world/shell/Deadline.h"

class AskedItems {
 public:
  // Calls `ask(item, entry)` for the next wanted item, each once. False: nothing is left to do.
  template <class IsWanted, class Ask>
  bool askForNext(IsWanted isWanted, Ask ask) {
    constexpr int64_t kAnswers = 3000;  // ms
    const bool isOpen = !m_patience.isOver() && findOwnItem([&](const KItem& item, const ItemListEntry& at) {
      return item.ServerId == m_asked.back() && isWanted(item, at);
    });
    if (isOpen) return true;
    const ItemListEntry* const next = findOwnItem([&](const KItem& item, const ItemListEntry& at) {
      return isWanted(item, at) && std::ranges::find(m_asked, item.ServerId) == m_asked.end();
    });
    if (!next) return false;
    if (Player[1].m_ItemList.m_bLockOperation) return true;  // nothing would be sent
    m_asked.push_back(Item[next->nIdx].ServerId);
    m_patience.start(kAnswers);
    ask(Item[next->nIdx], *next);
    return true;
  }

 private:
  std::vector<uint32_t> m_asked;
  Deadline m_patience;
};
