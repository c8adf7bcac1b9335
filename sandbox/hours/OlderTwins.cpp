#include "engine/widget/Finder.h"
#include "older/windows/game/KgameWorld.h"
#include "older/world/autoplay/AutoPlay.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/items/KItemSet.h"
#include "older/world/items/KSellItem.h"
#include "older/world/items/KViewItem.h"
#include "older/world/map/KSubWorldSet.h"
#include "older/world/objects/KObjSet.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/PlayerRequests.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/skills/KMissleSet.h"
#include "sandbox/hours/Twins.h"
#include "sandbox/realm/older/OlderPlaces.h"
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
  // A slot that is free again is used first, so who has played before changes their order.
  NpcSet->Init();
  ObjSet->Init();
  MissleSet->Init();
  *ItemSet = KItemSet();
  ::Player[1].m_ItemList.Init(1);
  // The world's clock doesn't run while nobody plays.
  constexpr uint32_t kTicks = 10'000;  // more than the former player's
  while (g_SubWorldSet->GetGameTime() < kTicks) g_SubWorldSet->MainLoop();
  ::Player[1].m_enteredAt = kTicks;
}

constexpr char kHunts[] = "plays automatically", kWaits[] = "lets automatic play wait in town",
               kGoesOut[] = "goes out by hand";

void hunt(Player&, RandomGame& game) { game.beginHunt(); }

void waitInTown(Player& player, RandomGame& game) {
  player.tell("older-visit " + game.name() + " elder");
  player.input.wait(1);
  if (!AutoPlay::isWanted()) g_GameWorld->startOpenAuto(nullptr);
}

void goOut(Player& player, RandomGame& game) {
  game.canWalk();
  const realm::OlderPlace field = realm::olderPlaceOf(realm::kOlderField, {30, 62});
  player.tell(textf("older-place %s %d %d %d", game.name().c_str(), field.map, field.x, field.y));
}

realm::Facts choices() {
  const KPlayer& player = ::Player[1];
  const KNpc& own = player.npc();
  realm::Facts facts{{"left skill", std::to_string(player.m_nLeftSkill)},
                     {"right skill", std::to_string(player.m_nRightSkill)},
                     {"runs", std::to_string(player.m_bRunMode)},
                     {"rides", std::to_string(own.m_RideHorse)},
                     {"fights others", std::to_string(ask(query::PkMode{}))},
                     {"wants to trade", std::to_string(own.GetMenuState())}};
  for (size_t i = 0; i < player.m_nItemRef.size(); ++i)
    facts[textf("quick item %zu", i)] = std::to_string(player.m_nItemRef[i]);
  for (const AutoOption& option : autoOptionTable())
    facts[std::string("option ") + option.key] = autoOptions->text(option.id);
  return facts;
}

std::vector<TwinGame::Exception> exceptions() {
  constexpr char kMoves[] = "everybody goes his own way", kRecovers[] = "he recovers",
                 kFinds[] = "he has met other monsters, and found other things";
  std::vector<TwinGame::Exception> all{{"place", kMoves},
                                       {"looks of", kMoves},
                                       {"life", kRecovers},
                                       {"mana", kRecovers},
                                       {"stamina", kRecovers},
                                       {"looks", "the server closes a stall, and who sat stands"},
                                       {"team-mate", "the realm's own characters don't wait for him"},
                                       {"map", "the server revives the dead at home"}};
  for (const char* const fact : {"level", "experience", "attribute points", "skill points", "leadership",
                                 "most ", "rides", "item ", "money", "stored money"})
    all.push_back({fact, kFinds, true});
  return all;
}

std::vector<Twins> pairs(bool isPlain) {
  std::vector<Twins> all{
      {"any"},
      {.name = "told-less", .realm = {"older-enter without ANY"}},
      {.name = "any-cut", .isCut = true},
      {.name = "cut-hunter", .isCut = true, .begun = kHunts},
      {.name = "cut-in-town", .isCut = true, .begun = kWaits, .afterwards = {kGoesOut}},
      {.name = "walker", .begun = "walks by the map", .realm = {"older-enter slow 2000"}},
      {.name = "captain",
       .begun = "invites somebody",
       .formerRealm = {"older-team-create silent"},
       .afterwards = {"invites the partner"}},
  };
  if (isPlain) all.push_back({.name = "seller", .begun = "sells for Xu", .afterwards = {"keeps a stall"}});
  return all;
}

}  // namespace

TwinGame olderTwins(bool isPlain) {
  TwinGame game{
      .create = tour::olderGame,
      .characterCommand = "older-character",
      .occasions = {"hunts", "dies", "meets the partner", "talks to a townsperson", "walks by the map"},
      .acts = {{kHunts, hunt}, {kWaits, waitInTown}, {kGoesOut, goOut}},
      .exits = {{"logs out", logOut},
                {"gives a cut line up", giveUpLine},
                {"is kicked out", beKickedOut},
                {"gives up between two servers", giveUpSwitch}},
      .exceptions = exceptions(),
      .pairs = pairs(isPlain),
      .choices = choices,
      .prepare = prepare};
  for (const tour::OlderOccasion& one : tour::olderOccasions()) game.occasions.emplace_back(one.name);
  if (isPlain) game.exits.push_back({"changes the character", changeCharacter});
  return game;
}
