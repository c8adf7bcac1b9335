#pragma once
// An errand that the server does for one item after the other: selling, storing, repairing. Its answer may
// take a while, and an item that it refuses is passed over.
#include <algorithm>
#include <string>
#include <vector>

#include "core/text/Format.h"
#include "core/text/Translate.h"
#include "older/world/autoplay/OwnItems.h"
#include "older/world/shell/Deadline.h"
#include "older/world/shell/PlayerTexts.h"

class AskedItems {
 public:
  // Calls `ask(item, entry)` for the next wanted item. Once that isn't wanted any more, the server has done
  // it, and the player reads `done`, a format with its name. False: nothing is left to do.
  template <class IsWanted, class Ask>
  bool askForNext(IsWanted isWanted, Ask ask, const char* done = nullptr) {
    constexpr int64_t kAnswers = 3000;  // ms
    constexpr int kMostTimes = 3;
    const bool isOpen = findOwnItem([&](const KItem& item, const ItemListEntry& at) {
      return item.ServerId == m_item && isWanted(item, at);
    });
    if (isOpen && !m_patience.isOver()) return true;
    if (m_item && !isOpen && done) tellPlayer(textf(done, m_name.c_str()));
    m_item = 0;
    const ItemListEntry* const next = findOwnItem([&](const KItem& item, const ItemListEntry& at) {
      return isWanted(item, at) && std::ranges::count(m_asked, item.ServerId) < kMostTimes;
    });
    if (!next) return false;
    if (Player[1].m_ItemList.m_bLockOperation) return true;  // nothing would be sent
    const KItem& item = Item[next->nIdx];
    m_item = item.ServerId;
    m_name = translate(item.Name.c_str());
    m_asked.push_back(m_item);
    m_patience.start(kAnswers);
    ask(item, *next);
    return true;
  }

 private:
  uint32_t m_item = 0;  // that was asked for last; 0: it is settled
  std::string m_name;
  Deadline m_patience;
  std::vector<uint32_t> m_asked;  // once for each time
};
