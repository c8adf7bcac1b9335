#include "sandbox/hours/Twins.h"
#include "sandbox/tour/NewerOccasions.h"
#include "sandbox/tour/RandomGames.h"

namespace {

void logOut(tour::Player&, tour::RandomGame& game) { game.changeCharacter(); }

}  // namespace

TwinGame newerTwins() {
  TwinGame game{.create = tour::newerGame,
                .characterCommand = "character",
                .occasions = {"hunts", "dies", "meets the partner", "talks to a townsperson"},
                .exits = {{"logs out", logOut}},
                .pairs = {{"any"}, {.name = "hunter", .begun = "hunts"}}};
  for (const tour::NewerOccasion& one : tour::newerOccasions()) game.occasions.emplace_back(one.name);
  return game;
}
