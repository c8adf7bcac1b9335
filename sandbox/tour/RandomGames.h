#pragma once
// Both games for the random player.
#include <memory>

#include "sandbox/tour/RandomPlayer.h"
#include "sandbox/tour/Scenario.h"

namespace tour {

std::unique_ptr<RandomGame> newerGame(Player&, RandomRole);
std::unique_ptr<RandomGame> olderGame(Player&, RandomRole);

}  // namespace tour
