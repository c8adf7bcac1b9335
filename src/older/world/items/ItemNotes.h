#pragma once
// What automatic play has picked up by itself since the player entered the game. It sells nothing else: all
// the rest is the player's, and so is what it isn't sure of.
//
// The server numbers items. A number may have been another item's before, and some servers give it only when
// the item comes into a bag, so a thing on the ground is also known by its name.
#include <cstdint>
#include <string>
#include <unordered_map>
#include <vector>

class KItem;
class KObj;

enum class ItemNote : uint8_t {
  Own,      // the player's, also if automatic play brings it back to him
  NewLoot,  // of automatic play, which hasn't judged it yet
  Loot
};

class ItemNotes {
 public:
  ItemNote of(uint32_t item) const;
  bool isLoot(uint32_t item) const { return of(item) != ItemNote::Own; }
  void set(uint32_t item, ItemNote note) { m_notes[item].note = note; }

  void asksFor(const KObj&, bool byPlayer);  // to pick it up: it may come any moment
  // `isEntry`: he had it already. After a lost connection loot stays loot, but its number may be another
  // item's.
  void arrived(const KItem&, bool isEntry);

  void throwsAway(const KItem&);
  void appears(const KObj&);             // on the ground
  bool isThrownAway(const KObj&) const;  // it stays there until the player taps it

 private:
  struct Note {
    ItemNote note = ItemNote::Own;
    uint32_t randomSeed = 0;
  };
  struct Thing {
    int object = 0;     // its number on the ground; 0: it hasn't appeared yet
    uint32_t item = 0;  // 0: the server hasn't said it
    std::string name;
    bool byPlayer = false;
    int64_t sinceMs = 0;
    bool isFresh() const;
    bool hasNumber(uint32_t number) const { return number && item == number && isFresh(); }
  };
  static Thing thingOf(const KObj&);
  std::vector<Thing>::iterator findAsked(const KItem&);

  std::unordered_map<uint32_t, Note> m_notes;
  std::vector<Thing> m_asked, m_thrown;
};
