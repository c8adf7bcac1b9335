#pragma once
// What automatic play may sell: what lay in the bag when the player entered the game, and what it has picked
// up by itself since. All else is the player's: what he has bought, been given, taken off or taken out of the
// storage.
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
  NewLoot,  // of automatic play, which may still throw it away
  Loot
};

class ItemNotes {
 public:
  ItemNote of(uint32_t item) const;
  bool isLoot(uint32_t item) const { return of(item) != ItemNote::Own; }
  void set(uint32_t item, ItemNote note) { m_notes[item].note = note; }

  void asksFor(const KObj&, bool byPlayer);  // to pick it up: it may come any moment
  // `isEntry`: it lies in the bag as he enters. After a lost connection, it keeps its note.
  void arrived(const KItem&, bool isEntry);

  void throwsAway(const KItem&);
  void appears(const KObj&);             // on the ground
  bool isThrownAway(const KObj&) const;  // it stays there until the player taps it

 private:
  struct Kind {  // tells items apart that have had the same number. Some servers leave the seed at 0
    int genre = 0, detail = 0, particular = 0, level = 0, series = 0;
    uint32_t randomSeed = 0;
    bool operator==(const Kind&) const = default;
  };
  struct Note {
    ItemNote note = ItemNote::Own;
    Kind kind;
  };
  struct Thing {
    int object = 0;     // its number on the ground; 0: it hasn't appeared yet
    uint32_t item = 0;  // 0: the server hasn't said it
    int objectKind = 0;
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
