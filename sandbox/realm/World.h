#pragma once
#include <list>
#include <map>
#include <random>

#include "sandbox/realm/Habits.h"
#include "sandbox/realm/Player.h"

namespace realm {

struct OlderWorld;

// What the login server hands over to the gateway. It is valid once, for a minute.
struct Ticket {
  Account* account;
  DesKey key;
  Clock::time_point ends;
};

// Everything that services work on. One thread runs them, so nothing here is locked.
struct World {
  static constexpr std::chrono::milliseconds kTick{100};

  Player& enter(Character&, Session*);  // without a session, as a bot
  void leave(Player&);
  Player* findPlayer(uint32_t id);  // null if the character isn't in the game
  Player* findPlayer(std::string_view name);

  // Each takes a record or a MessageBuilder. Onlookers are the other players whose clients show the figure.
  void sendToOnlookers(const Figure& figure, const auto& message) {
    broadcast(figure.id, false, messageBytes(message));
  }
  void sendToSelfAndOnlookers(const Figure& figure, const auto& message) {
    broadcast(figure.id, true, messageBytes(message));
  }
  void sendToAll(const auto& message) {
    for (Player& player : players) player.send(message);
  }
  void broadcast(uint32_t id, bool includingSelf, const std::string& message);

  void after(Clock::duration delay, std::function<void()>);
  void runTimers();
  int random(int lowest, int highest) { return std::uniform_int_distribution(lowest, highest)(generator); }
  void save();  // throws if the file can't be written
  // For services. The realm also saves regularly, when a player leaves and when it stops.
  void saveSoon() { mustSave = true; }

  struct Timer {
    std::function<void()> function;
    const Player* owner = nullptr;
  };

  Accounts accounts;
  fs::path data;  // laid out as build/data/
  uint16_t gatewayPort = 0;
  std::list<Session> sessions;
  std::list<Player> players;
  std::map<std::pair<uint32_t, uint32_t>, Ticket> tickets;  // by the account's id and a secret number
  std::multimap<Clock::time_point, Timer> timers;
  std::minstd_rand generator;
  bool mustSave = false;  // both games, at the end of this round
  bool isFrozen = false;  // for scenarios: monsters and bots stand still, and nobody recovers
  Habits habits;
  std::vector<MessageId> unhandled;  // requests that had no handler
  size_t presses = 0;                // of a simulation's player, also on keys; 0: unknown
  OlderWorld* older = nullptr;       // the older game
};

// The kinds of prepared character. The last two are bots.
enum class Preset { Beginner, Veteran, King, Partner, Walker };
inline bool isExperienced(Preset preset) { return preset == Preset::Veteran || preset == Preset::King; }

// Adds a character to the account and lets the services equip it (events::created).
Character& createCharacter(World&, Account&, Character, Preset);

}  // namespace realm
