#include "sandbox/hours/Twins.h"
#include "sandbox/realm/world/Ids.h"
#include "sandbox/tour/NewerOccasions.h"
#include "sandbox/tour/RandomGames.h"
#include "scene/ZELGameScene.h"

namespace {

using tour::Player, tour::RandomGame;

constexpr float kReturns = 5;  // seconds, within which the login is there

void logOut(Player&, RandomGame& game) { game.changeCharacter(); }

void beKickedOut(Player& player, RandomGame& game) {
  player.tell("expel " + game.name());
  player.input.wait(1);
}

void giveUpLine(Player& player, RandomGame&) {
  constexpr char kCancel[] = "Hủy";
  player.tell("drop");
  if (player.holdsWithin(kReturns, [&] { return player.sees(kCancel); })) player.tap(kCancel);
}

void giveUpJourney(Player& player, RandomGame& game) {
  const bool isInTown = ZELGameScene::getInstance()->m_mapFileName == realm::kTown;
  player.tell("place " + game.name() + " " + (isInTown ? realm::kEastField : realm::kTown));
  player.input.wait(0.1f);
  giveUpLine(player, game);
}

void giveUpEntry(Player& player, RandomGame& game) {
  game.changeCharacter();
  game.logIn();
  player.tap(game.entryKey());
  player.holdsWithin(kReturns, [] { return ZELGameScene::getInstance() != nullptr; });
  player.input.wait(0.1f);
  giveUpLine(player, game);
}

void comeBackAndLogOut(Player& player, RandomGame& game) {
  player.tell("drop");
  player.input.wait(1);
  game.enter();
  logOut(player, game);
}

}  // namespace

TwinGame newerTwins() {
  TwinGame game{.create = tour::newerGame,
                .characterCommand = "character",
                .occasions = {"hunts", "dies", "meets the partner", "talks to a townsperson"},
                .exits = {{"logs out", logOut},
                          {"is kicked out", beKickedOut},
                          {"gives a cut line up", giveUpLine},
                          {"gives up on the way to another map", giveUpJourney},
                          {"gives up while he enters", giveUpEntry},
                          {"logs out after a reconnect", comeBackAndLogOut}},
                .pairs = {{"any"},
                          {.name = "told-less", .realm = {"enter without ANY"}},
                          {.name = "slow", .realm = {"line 2500"}},
                          {.name = "hunter", .begun = "hunts"}}};
  for (const tour::NewerOccasion& one : tour::newerOccasions()) game.occasions.emplace_back(one.name);
  return game;
}
