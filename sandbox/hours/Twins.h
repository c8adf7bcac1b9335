#pragma once
// Pairs of clients that must not differ. In one of them, somebody else has played before; or it has lost its
// line and has come back by itself. Each game has a table of its own; what both share is here.
#include <set>

#include "sandbox/realm/Facts.h"
#include "sandbox/tour/RandomGame.h"
#include "sandbox/tour/Simulation.h"

// What is left out is chosen by the seed. `begun` and `afterwards` are names in `TwinGame::acts` or
// `RandomGame::occasions`. In `realm`, ANY is a number that the seed chooses: "enter without ANY" leaves one
// kind of message out.
struct Twins {
  std::string name;
  bool isCut = false;      // the line breaks in the middle of `begun`; nobody has played before
  std::string begun = {};  // by the former player
  bool breaksOff = false;  // he leaves that in the middle, as he mostly does if the seed has chosen it
  std::vector<std::string> formerRealm = {};  // commands before that, such as one that keeps an answer back
  std::string exit = {};                      // how he leaves; a name in `TwinGame::exits`
  std::string newcomer = {};                  // a name in `kNewcomers`
  std::vector<std::string> realm = {};        // commands before the newcomer enters
  std::vector<std::string> afterwards = {};   // the newcomer's, after his usual course or the lost line
};

struct TwinGame {
  struct Act {
    const char* name;
    std::function<void(tour::Player&, tour::RandomGame&)> begin;
  };
  // What may differ after a lost line.
  struct Exception {
    const char *fact, *reason;  // the beginning of its name
    bool onlyInFights = false;
  };
  std::unique_ptr<tour::RandomGame> (*create)(tour::Player&, tour::RandomRole);
  std::string characterCommand;        // the realm's, which adds a character to an account
  std::vector<std::string> occasions;  // to choose from
  std::vector<Act> acts, exits;
  std::vector<Exception> exceptions;
  std::vector<Twins> pairs;
  // What the player has chosen and what his character does, beside `tour::knownFacts`.
  realm::Facts (*choices)() = nullptr;
  // Called before the newcomer enters, if there is one: undoes what the former player has changed for all on
  // purpose.
  void (*prepare)() = nullptr;
};
TwinGame newerTwins();
TwinGame olderTwins(bool isPlain);  // of the plain edition

// Each plays in a process of its own. Prints the first difference, and returns whether there is none.
bool playTwins(const TwinGame&, const Twins&, const tour::Simulation&, engine::Application&);
