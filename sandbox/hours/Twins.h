#pragma once
// Pairs of clients that must not differ: in one of them, somebody else has played before. Each game has a
// table of its own; what both share is here.
#include <span>

#include "sandbox/tour/RandomGame.h"
#include "sandbox/tour/Simulation.h"

// What is left out is chosen by the seed. The former player does `begun`, and the newcomer `deeds` after his
// usual course; both are names in `RandomGame::occasions`.
struct Twins {
  std::string name;
  std::string begun = {};                     // and not finished
  std::vector<std::string> formerRealm = {};  // commands before that, such as one that keeps an answer back
  std::string exit = {};                      // how the former player leaves; a name in `TwinGame::exits`
  std::string newcomer = {};                  // a name in `kNewcomers`
  std::vector<std::string> realm = {};        // commands before the newcomer enters
  std::vector<std::string> deeds = {};        // five in all
};

struct TwinGame {
  struct Exit {
    const char* name;
    std::function<void(tour::Player&, tour::RandomGame&)> leave;
  };
  // Lines with this text may differ.
  struct Exception {
    const char *text, *reason;
  };
  std::unique_ptr<tour::RandomGame> (*create)(tour::Player&, tour::RandomRole);
  std::string characterCommand;        // the realm's, which adds a character to an account
  std::vector<std::string> occasions;  // to choose from
  std::vector<Exit> exits;
  std::vector<Exception> exceptions;
  std::vector<Twins> pairs;
  // Called before the newcomer enters, if there is one: undoes what the former player has changed for all on
  // purpose, such as the settings of the device.
  void (*prepare)() = nullptr;
};
TwinGame newerTwins();
TwinGame olderTwins(bool isPlain);  // of the plain edition

// Each plays in a process of its own. Prints the first difference, and returns whether there is none.
bool playTwins(const TwinGame&, const Twins&, const tour::Simulation&, engine::Application&);
