#pragma once
// Compares what the client knows of its own character with what the realm knows: one comparison for each
// game.
#include "sandbox/realm/Facts.h"
#include "sandbox/tour/Player.h"

namespace tour {

class Comparison {
 public:
  explicit Comparison(Player& player) : m_player(player) {}

  // Remembers since when a fact differs. Call it after each action, so that reports can name the cause.
  void look(const std::string& after);
  // Watches for some seconds, and returns a line for each fact on which both never agreed meanwhile.
  std::vector<std::string> differences();

 private:
  struct Difference {
    std::string known, wanted, since;
  };
  struct Watched {
    std::string known, wanted;
    int jumps = 0;
  };
  void countJumps(const std::string& fact, const std::string& client, const std::string& server);

  Player& m_player;
  std::string m_looks;  // his own
  std::map<std::string, Watched> m_watched;
  std::map<std::string, Difference> m_open;  // by fact
};

realm::Facts knownFacts();     // that the client knows of its character and those around him
bool isInGame();               // whether there is anything to compare
void checkAgreement(Player&);  // a checkpoint

}  // namespace tour
