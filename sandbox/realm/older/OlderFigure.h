#pragma once
#include <set>
#include <string>

#include "protocol/older/Entry.h"
#include "sandbox/realm/Session.h"

namespace realm {

struct OlderWorld;

// A place in the older game, in map units: a cell of the ground is 32 × 32, a pixel of the picture 1 × 2.
struct OlderPlace {
  // In map units. A cell of the obstacles; those of the sample's text maps are larger, see OlderMapPlace.
  static constexpr int kCell = 32, kRegionWidth = 512, kRegionHeight = 1024;
  int map = 0, x = 0, y = 0;
  uint32_t region() const { return static_cast<uint32_t>(y / kRegionHeight) << 16 | (x / kRegionWidth); }
  bool operator==(const OlderPlace&) const = default;
};
int distance(const OlderPlace&, const OlderPlace&);  // the longer side, in map units; huge on other maps

// What players and NPCs of the older game have in common.
class OlderFigure {
 public:
  enum Kind : uint8_t { Monster = 0, Person = 1, Talker = 3 };
  enum Doing : uint8_t { Stands = 1, Sits = 8 };

  OlderFigure(const OlderFigure&) = delete;
  bool isAlive() const { return life > 0; }
  bool isMoving() const { return goal != place; }

  OlderWorld& world;
  const uint32_t id;  // never used again, not even for the same character
  Kind kind;
  std::string name;
  uint8_t camp = 1, series = 0;  // figures of other camps are foes
  int level = 1;
  OlderPlace place, goal;
  int speed = 5;                  // map units a tick of the client, which has 18 in a second
  int life = 100, maxLife = 100;  // see OlderCombat.h
  Doing doing = Stands;
  uint8_t states = 0;  // of StateFlag
  mutable StateStore serviceState;

 protected:
  OlderFigure(OlderWorld& owner, uint32_t figure, Kind sort) : world(owner), id(figure), kind(sort) {}
  virtual ~OlderFigure() = default;
};

struct OlderNpcInfo {
  OlderFigure::Kind kind = OlderFigure::Monster;
  int row = 0;  // in "\settings\NpcS.txt", counted from 0 behind the heading
  std::string name;
  OlderPlace home;
  int level = 1;
  uint8_t camp = 5, series = 0;
  int life = 100, damage = 0;
  bool respawns = false;  // some seconds after its death, under a new id
  int gold = 0;           // with the habit "older-full-fights": its row of NpcGoldTemplate.txt, from 1
};

class OlderNpc : public OlderFigure {
 public:
  OlderNpc(OlderWorld&, uint32_t id, const OlderNpcInfo&);
  const OlderNpcInfo info;
  uint32_t foe = 0;  // the id of who struck it last
  int gold = 0;      // the row that is in force
};

// What is saved of a character of the older game, beside its name, level, experience and points.
struct OlderSheet {
  uint8_t isWoman = 0, series = 0, homeCity = 0, pkMode = 0;
  OlderPlace place;
  int life = 100, maxLife = 100, mana = 50, maxMana = 50, stamina = 100, maxStamina = 100;
  int strength = 20, dexterity = 20, vitality = 20, energy = 20, luck = 20;
  int reputation = 0, leadership = 0;
  int money = 0, storedMoney = 0, xu = 0;
  int8_t faction = -1;
};
static_assert(sizeof(OlderSheet) == 84, "it is saved like this, see State.h");

// What a character wears, as rows of the tables of pictures. Send it with `sendState`.
struct OlderLook {
  int helm = 0, armor = 0, weapon = 0, cloak = 0;
  int horse = -1;  // -1: on foot
  int mask = 0;    // the template whose look he takes; 0: his own
};

// A character in the older game, played by a client or by the realm (a bot).
class OlderPlayer : public OlderFigure {
 public:
  OlderPlayer(OlderWorld&, uint32_t id, Account&, Character&);
  ~OlderPlayer() override { store(); }
  void store() const;  // copies level, place and life into the character

  template <class Record>
  void send(const Record& record, std::string_view rest = {}) {
    sendBytes(olderBytes(record, rest));
  }
  void sendBytes(const std::string& message);

  // As if the client had sent it; for bots.
  template <class Record>
  void request(const Record& record, std::string_view rest = {}) {
    requestBytes(olderBytes(record, rest));
  }
  void requestBytes(const std::string& message);

  void after(Clock::duration delay, std::function<void(OlderPlayer&)>);  // not called if he has left by then

  Account& account;
  Character& character;  // name, level, experience, freePoints, skillPoints
  OlderSheet& sheet;
  Session* session = nullptr;  // null for bots
  std::set<uint32_t> inSight;  // the figures that the client knows
  OlderLook look;
  bool playsItself = false;  // automatic play is on
  OlderPlace movedFrom;      // before the realm last moved him
  Clock::time_point moved;
  Clock::time_point strikesUntil;  // a blow of his own is on its way
  std::string guild, stall;        // the names that others see; "": none
  int guildRank = 0;               // 0: member, 1: captain, 2: elder, 3: master
  TeamRole teamRole = TeamRole::None;
};

}  // namespace realm
