#include "engine/widget/Finder.h"
#include "older/windows/game/KgameWorld.h"
#include "sandbox/hours/Twins.h"
#include "sandbox/tour/OlderOccasions.h"
#include "sandbox/tour/OlderSteps.h"
#include "sandbox/tour/RandomGames.h"

namespace {

using tour::Player, tour::RandomGame;

void beKickedOut(Player& player, RandomGame& game) { player.tell("older-expel " + game.name()); }

// Presses these keys in turn until he is out. A stall may hide them all; then he leaves otherwise.
void leaveBy(Player& player, RandomGame& game, const std::vector<const char*>& keys) {
  constexpr float kOpens = 0.3f, kTakes = 10;  // seconds
  const float end = player.seconds() + kTakes;
  while (g_GameWorld && player.seconds() < end)
    for (const char* const key : keys) {
      if (const Node* const found = engine::findOnScreen(key)) player.tapAt(engine::centerOf(*found));
      player.input.wait(kOpens);
    }
  if (game.isPlaying()) beKickedOut(player, game);
}

void logOut(Player& player, RandomGame& game) {
  leaveBy(player, game, {"caidat", "Đăng xuất", "system", "\\spr\\ui3\\older\\system_quit.spr"});
}

void changeCharacter(Player& player, RandomGame& game) {
  constexpr float kLogin = 5;  // seconds
  leaveBy(player, game, {"system", "\\spr\\ui3\\older\\system_characters.spr"});
  if (player.holdsWithin(kLogin, [&] { return player.sees(tour::older::kErase); }))
    player.tap(tour::older::kCancel);
}

// Before the client has connected again.
void giveUpLine(Player& player, RandomGame& game) {
  player.tell("drop");
  leaveBy(player, game, {"outgame"});
}

void giveUpSwitch(Player& player, RandomGame& game) {
  player.tell("older-switch " + game.name() + " " + player.tell("older-where " + game.name()));
  player.input.wait(0.1f);
  giveUpLine(player, game);
}

}  // namespace

TwinGame olderTwins(bool isPlain) {
  TwinGame game{.create = tour::olderGame,
                .characterCommand = "older-character",
                .occasions = {"hunts", "dies", "meets the partner", "talks to a townsperson"},
                .exits = {{"logs out", logOut},
                          {"gives a cut line up", giveUpLine},
                          {"is kicked out", beKickedOut},
                          {"gives up between two servers", giveUpSwitch}},
                .exceptions = {},
                .pairs = {{"any"}, {"hunter", "hunts", "logs out", "another account"}}};
  for (const tour::OlderOccasion& one : tour::olderOccasions()) game.occasions.emplace_back(one.name);
  if (isPlain) game.exits.push_back({"changes the character", changeCharacter});
  return game;
}
