#pragma once
// What automatic play has picked up by itself since the player entered the game. It sells nothing else: all
// the rest is the player's, and so is what it isn't sure of. Items have their ids on the server.
#include <cstdint>
#include <unordered_map>

#include "older/world/shell/Deadline.h"

enum class ItemNote : uint8_t {
  None,        // it has never been in his bag
  Own,         // the player's, also if automatic play brings it back to him
  ThrownAway,  // by the player: it stays on the ground until he taps it
  Asked,       // by automatic play, to pick it up: it may come any moment
  NewLoot,     // of automatic play, which hasn't judged it yet
  Loot
};

class ItemNotes {
 public:
  ItemNote of(uint32_t item) const {
    constexpr int64_t kArrives = 5000;  // ms; later, a friend may have taken it and given it to him
    const auto found = m_notes.find(item);
    if (found == m_notes.end()) return ItemNote::None;
    const Entry& entry = found->second;
    const bool isLate = entry.note == ItemNote::Asked && Deadline::now() - entry.askedAtMs > kArrives;
    return isLate ? ItemNote::None : entry.note;
  }
  bool isLoot(uint32_t item) const { return of(item) == ItemNote::NewLoot || of(item) == ItemNote::Loot; }
  void set(uint32_t item, ItemNote note) {
    if (item) m_notes[item].note = note;
  }

  void asksFor(uint32_t item) {  // automatic play
    if (of(item) != ItemNote::Own) m_notes[item] = {.note = ItemNote::Asked, .askedAtMs = Deadline::now()};
  }
  // `isEntry`: he had it already. After a lost connection loot stays loot, but its id may be another item's.
  void arrived(uint32_t item, uint32_t randomSeed, bool isEntry) {
    Entry& entry = m_notes[item];
    if (isEntry && isLoot(item) && entry.randomSeed == randomSeed) return;
    const bool isNew = !isEntry && of(item) == ItemNote::Asked;
    entry = {.note = isNew ? ItemNote::NewLoot : ItemNote::Own, .randomSeed = randomSeed};
  }

 private:
  struct Entry {
    ItemNote note = ItemNote::None;
    uint32_t randomSeed = 0;
    int64_t askedAtMs = 0;
  };
  std::unordered_map<uint32_t, Entry> m_notes;
};
