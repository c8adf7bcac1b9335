#pragma once
#include "sandbox/realm/World.h"
#include "sandbox/realm/older/OlderFigure.h"

namespace realm {

// The older game: its accounts, characters and figures are its own. Clocks and sessions are those of `base`.
struct OlderWorld {
  static constexpr size_t kMostCharacters = 3;  // of an account
  OlderWorld(World& base, const fs::path& accountsFile);

  OlderPlayer& enter(Account&, Character&, Session*);  // without a session, as a bot
  void leave(OlderPlayer&);
  void leaveAll();
  OlderNpc& addNpc(const OlderNpcInfo&);
  void removeNpc(uint32_t id);
  uint32_t newId() { return ++m_lastId; }  // for figures and things on the ground

  OlderPlayer* findPlayer(uint32_t id);  // each returns null if there is none
  OlderPlayer* findPlayer(std::string_view name);
  OlderNpc* findNpc(uint32_t id);
  OlderFigure* findFigure(uint32_t id);

  // Moves the figure at once, also to another map, and tells those who see it.
  void teleport(OlderFigure&, const OlderPlace&);

  // Onlookers are the other players whose clients show the figure.
  template <class Record>
  void sendToOnlookers(const OlderFigure& figure, const Record& record, std::string_view rest = {}) {
    broadcast(figure.id, false, olderBytes(record, rest));
  }
  template <class Record>
  void sendToSelfAndOnlookers(const OlderFigure& figure, const Record& record, std::string_view rest = {}) {
    broadcast(figure.id, true, olderBytes(record, rest));
  }
  template <class Record>
  void sendToAll(const Record& record, std::string_view rest = {}) {
    for (OlderPlayer& player : players) player.send(record, rest);
  }
  void broadcast(uint32_t id, bool includingSelf, const std::string& message);

  void after(Clock::duration delay, std::function<void()> function) {
    base.after(delay, std::move(function));
  }
  int random(int lowest, int highest) { return base.random(lowest, highest); }
  void save();  // throws if the file can't be written
  void saveSoon() { base.saveSoon(); }

  struct Ticket {
    Account* account;
    Character* character;
    Clock::time_point ends;
  };

  World& base;
  Accounts accounts;
  std::array<uint8_t, 4> address{127, 0, 0, 1};  // of both servers
  uint16_t gamePort = 0;
  std::list<OlderPlayer> players;
  std::list<OlderNpc> npcs;
  std::map<std::string, Ticket> tickets;

 private:
  uint32_t m_lastId;
};

OlderSheet& sheetOf(Character&);

// Adds a character to the account and lets the services equip it (events::older::created).
Character& createCharacter(OlderWorld&, Account&, const std::string& name, const OlderSheet&, Preset,
                           uint32_t level = 1);

}  // namespace realm
