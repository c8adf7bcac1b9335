#pragma once
// What automatic play may sell: gear that lay in the bag when the player entered the game, and what it has
// picked up by itself since. All else is the player's: what he has bought, been given, taken off or taken out
// of the storage.
#include <cstdint>
#include <string>
#include <unordered_map>
#include <vector>

#include "older/world/shell/Deadline.h"

class KItem;
class KObj;

enum class ItemNote : uint8_t {
  Own,
  NewLoot,  // of automatic play, which may still throw it away
  Loot
};

class ItemNotes {
 public:
  ItemNote of(uint32_t item) const;
  bool isLoot(uint32_t item) const { return of(item) != ItemNote::Own; }
  void set(uint32_t item, ItemNote note) { m_notes[item] = note; }

  void asksFor(const KObj&);  // automatic play has asked for it: it may come any moment
  void playerAsks() { m_byPlayer.start(kArrivesMs); }  // so whatever comes now is his
  // `isEntry`: it lies in the bag as he enters. What is there again keeps its note: after a lost connection,
  // or when automatic play has brought it back.
  void arrived(const KItem&, bool isEntry);

  void throwsAway(const KItem&);
  void appears(KObj&);  // on the ground: what has just been thrown away stays there until the player taps it

 private:
  static constexpr int64_t kArrivesMs = 5000;
  struct Asked {
    int objectKind = 0;
    Deadline end;
  };
  struct Thrown {
    std::string name;
    Deadline end;
  };

  std::unordered_map<uint32_t, ItemNote> m_notes;  // by the server's number
  std::vector<Asked> m_asked;
  std::vector<Thrown> m_thrown;
  Deadline m_byPlayer;
};
