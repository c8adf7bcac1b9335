#pragma once
// How the player has come by his things, and which ones he has thrown away himself. Automatic play asks here
// before it picks up, throws away or sells one. Items have their ids on the server.
#include <cstdint>
#include <unordered_map>

#include "older/world/shell/Deadline.h"

enum class ItemNote {
  None,             // he had it when he entered the game, or has picked it up
  ThrownAway,       // by himself
  AskedByHand,      // to pick it up: it may come any moment
  AskedByAutoPlay,  // the same
  Loot,             // of automatic play, which hasn't judged it yet
  Kept              // bought, given, taken off or taken out of the storage: it is never sold as junk
};

class ItemNotes {
 public:
  ItemNote of(uint32_t item) const {
    const auto found = m_notes.find(item);
    return found == m_notes.end() || isOver(found->second) ? ItemNote::None : found->second.note;
  }
  void set(uint32_t item, ItemNote note) {
    std::erase_if(m_notes, [](const auto& former) { return isOver(former.second); });
    if (item) m_notes[item] = {note, Deadline::now()};
  }
  // What was his before stays his: a friend may have left it lying, or he has lost it when he died.
  void asksFor(uint32_t item, ItemNote asked) {
    const ItemNote before = of(item);
    if (before != ItemNote::ThrownAway && before != ItemNote::Kept) set(item, asked);
  }
  void arrived(uint32_t item) {  // from the ground or from somebody else
    const ItemNote before = of(item);
    set(item, before == ItemNote::AskedByAutoPlay ? ItemNote::Loot
              : before == ItemNote::AskedByHand   ? ItemNote::None
                                                  : ItemNote::Kept);
  }

 private:
  struct Entry {
    ItemNote note = ItemNote::None;
    int64_t sinceMs = 0;
  };
  // What automatic play hasn't got by then, a friend may have taken and given to him. The player's own wish
  // holds on a line that pauses, too.
  static bool isOver(const Entry& entry) {
    constexpr int64_t kArrives = 5000, kWished = 15000;  // ms
    const int64_t age = Deadline::now() - entry.sinceMs;
    return entry.note == ItemNote::None || (entry.note == ItemNote::AskedByAutoPlay && age > kArrives) ||
           (entry.note == ItemNote::AskedByHand && age > kWished);
  }

  std::unordered_map<uint32_t, Entry> m_notes;
};
