#include "engine/widget/Finder.h"
#include "older/windows/game/KgameWorld.h"
#include "older/world/items/KSellItem.h"
#include "older/world/items/KViewItem.h"
#include "older/world/map/KSubWorldSet.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"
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

void prepare() {
  // What the windows about other players have shown is kept until they show the next one.
  g_cViewItem->DeleteAll();
  g_cSellItem->DeleteAll(0);
  g_cSellItem->DeleteLAll(0);
  // The world's clock doesn't run while nobody plays.
  constexpr uint32_t kTicks = 10'000;  // more than the former player's
  while (g_SubWorldSet->GetGameTime() < kTicks) g_SubWorldSet->MainLoop();
  ::Player[1].m_enteredAt = kTicks;
}

std::vector<Twins> pairs(bool isPlain) {
  std::vector<Twins> all{
      {"any"},
      {.name = "walker", .begun = "walks by the map", .realm = {"older-enter slow 2000"}},
      {.name = "captain",
       .begun = "invites somebody",
       .formerRealm = {"older-team-create silent"},
       .deeds = {"invites the partner"}},
  };
  if (isPlain) all.push_back({.name = "seller", .begun = "sells for Xu", .deeds = {"keeps a stall"}});
  return all;
}

}  // namespace

TwinGame olderTwins(bool isPlain) {
  TwinGame game{
      .create = tour::olderGame,
      .characterCommand = "older-character",
      .occasions = {"hunts", "dies", "meets the partner", "talks to a townsperson", "walks by the map"},
      .exits = {{"logs out", logOut},
                {"gives a cut line up", giveUpLine},
                {"is kicked out", beKickedOut},
                {"gives up between two servers", giveUpSwitch}},
      .exceptions = {},
      .pairs = pairs(isPlain),
      .prepare = prepare};
  for (const tour::OlderOccasion& one : tour::olderOccasions()) game.occasions.emplace_back(one.name);
  if (isPlain) game.exits.push_back({"changes the character", changeCharacter});
  return game;
}
