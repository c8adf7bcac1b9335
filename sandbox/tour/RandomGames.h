#pragma once
// Both games for the random player.
#include <memory>

#include "sandbox/tour/RandomPlayer.h"
#include "sandbox/tour/Scenario.h"

namespace tour {

struct RandomRole {
  std::vector<std::string> accounts;  // the first one begins; the others are for a change of character
  std::string partner;                // whom this one meets; may be a character of another client
};

std::unique_ptr<RandomGame> newerGame(Player&, RandomRole);
std::unique_ptr<RandomGame> olderGame(Player&, RandomRole);

}  // namespace tour
