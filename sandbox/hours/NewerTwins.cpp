/*
 * Describes the newer game for the twin comparison: what a player can do, how he can leave, which
 * facts may differ afterwards and why, and which pairs are played. The functions for acts and
 * exits drive one game through the player's commands and taps, and the longer exits end in
 * giveUpLine() or logOut(). newerTwins() gathers them in tables under short texts. Pairs refer to
 * acts, occasions and exits by these texts alone, so a text changed in one place must be changed
 * in the others.
 */
#include "gui/hud/autoplay/ZELGuiAutoAttack.h"
#include "sandbox/hours/Twins.h"
#include "sandbox/realm/world/Ids.h"
#include "sandbox/tour/Controls.h"
#include "sandbox/tour/NewerOccasions.h"
#include "sandbox/tour/RandomGames.h"
#include "sandbox/tour/Steps.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

using tour::Player, tour::RandomGame;

constexpr char kHunts[] = "plays automatically", kHuntsPlayers[] = "looks for players first",
               kFollows[] = "follows a friend", kLosesLine[] = "loses his line";
constexpr float kReturns = 5;  // seconds, within which the login is there

// ---- Ways to leave

void logOut(Player&, RandomGame& game) { game.changeCharacter(); }

void beKickedOut(Player& player, RandomGame& game) {
  player.tell("expel " + game.name());
  player.input.wait(1);
}

void giveUpLine(Player& player, RandomGame&) {
  constexpr char kCancel[] = "Hủy";
  player.tell("drop");
  // A button with this text may also be in a window of the running game, so the scene must be gone
  // before it counts. If that doesn't happen within kReturns, nothing is tapped.
  const auto mayCancel = [&] { return !ZELGameScene::getInstance() && player.sees(kCancel); };
  if (player.holdsWithin(kReturns, mayCancel)) player.tap(kCancel);
}

void giveUpJourney(Player& player, RandomGame& game) {
  // The target is always a map he isn't on: the field from town, and town from everywhere else. A
  // place on the same map would bring no journey to interrupt.
  const bool isInTown = tour::gameScene().m_mapFileName == realm::kTown;
  player.tell("place " + game.name() + " " + (isInTown ? realm::kEastField : realm::kTown));
  // Just long enough for the move to begin; a longer wait could let him arrive before the line is
  // cut.
  player.input.wait(0.1f);
  giveUpLine(player, game);
}

void giveUpEntry(Player& player, RandomGame& game) {
  game.changeCharacter();
  game.logIn();
  player.tap(game.entryKey());
  // The scene's existence shows that the entry has begun, and the line is cut a moment later. If
  // no scene appears in time, the line is cut all the same.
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

// ---- What goes on after a lost line

void loseLine(Player& player, RandomGame& game) {
  player.tell("drop");
  // The loss has to be seen first. Right after "drop" the game may still count as playing, and the
  // second wait would then end at once, before he has come back.
  player.holdsWithin(kReturns, [&] { return !game.isPlaying(); });
  player.holdsWithin(kReturns, [&] { return game.isPlaying(); });
}

void hunt(Player&, RandomGame& game) { game.beginHunt(); }

void huntPlayers(Player& player, RandomGame& game) {
  game.beginHunt();
  player.tap("NextPlayer");
}

void follow(Player& player, RandomGame& game) {
  const std::string partner = realm::kPartnerName;
  tour::tellAbout(player, "near", std::to_string(realm::npc::Elder));
  // The answer to "where" goes straight into "place", so the partner lands exactly where he
  // stands, whichever map that is.
  player.tell("place " + partner + " " + player.tell("where " + game.name()));
  player.input.wait(1);  // until both are there
  // The tap below acts on the selected figure, so the partner has to be there and selected before
  // it.
  tour::gameScene().selectEntityAsTarget(tour::gameScene().FindCharacterByName(partner));
  player.tap("Theo sau");
}

// Outside the game there are no facts, as scene and main player can't be asked.
realm::Facts choices() {
  if (!tour::isInGame()) return {};
  const ZELGameScene& scene = tour::gameScene();
  const ZELGuiAutoAttack& autoPlay = *ZELGuiAutoAttack::getInstance();
  // An id whose figure isn't in the scene gives null, so "follows" then says "nobody", just as
  // without an id.
  const ZELEntity* const leader =
      scene.m_followTargetId ? scene.FindCharacterByID(scene.m_followTargetId) : nullptr;
  return {{"plays", std::to_string(autoPlay.isPlaying())},
          {"attacks", std::to_string(autoPlay.isAttacking())},
          {"fights by himself", std::to_string(tour::mainPlayer().isAutoTraining())},
          {"skill", std::to_string(autoPlay.m_autoTrainSkill)},
          {"in place", std::to_string(autoPlay.auto_begin_origin)},
          {"radius", std::to_string(autoPlay.auto_begin_range ? autoPlay.auto_range_r : -1)},
          {"casts by itself", std::to_string(autoPlay.auto_use_magic)},
          {"picks up", std::to_string(autoPlay.auto_picup)},
          {"drinks below", std::to_string(autoPlay.auto_need_hp)},
          {"kind of target", std::to_string(static_cast<int>(scene.m_autoTargetMode))},
          {"follows", leader ? leader->m_name : "nobody"},
          {"rides", std::to_string(tour::mainPlayer().m_riding)}};
}

std::vector<TwinGame::Exception> exceptions() {
  static constexpr char kMoves[] = "everybody goes his own way", kRecovers[] = "he recovers",
                        kFinds[] = "he has met other monsters, and found other things";
  std::vector<TwinGame::Exception> all{{"cell", kMoves},
                                       {"looks of", kMoves},
                                       {"life", kRecovers},
                                       {"mana", kRecovers},
                                       {"looks", "the server closes a stall, and who sat stands"},
                                       {"map", "the server has the dead back in town"}};
  // All of these share one reason and, unlike the six above, set the third field.
  for (const char* const fact :
       {"level", "experience", "most ", "attack", "magic attack", "defence", "constitution", "strength",
        "agility", "intelligence", "spirit", "skill points", "attribute points", "item ", "silver", "quest "})
    all.push_back({fact, kFinds, true});
  return all;
}

}  // namespace

TwinGame newerTwins() {
  TwinGame game{
      .create = tour::newerGame,
      .characterCommand = "character",
      .occasions = {"hunts", "dies", "meets the partner", "talks to a townsperson"},
      .acts = {{kHunts, hunt}, {kHuntsPlayers, huntPlayers}, {kFollows, follow}, {kLosesLine, loseLine}},
      .exits = {{"logs out", logOut},
                {"is kicked out", beKickedOut},
                {"gives a cut line up", giveUpLine},
                {"gives up on the way to another map", giveUpJourney},
                {"gives up while he enters", giveUpEntry},
                {"logs out after a reconnect", comeBackAndLogOut}},
      .exceptions = exceptions(),
      .pairs = {{"any"},
                {.name = "told-less", .realm = {"enter without ANY"}},
                {.name = "slow", .realm = {"line 2500"}},
                {.name = "hunter", .begun = kHunts},
                {.name = "trader",
                 .begun = "is asked to trade",
                 .breaksOff = true,
                 .exit = "logs out",
                 .afterwards = {"is asked to trade"}},
                {.name = "kicked-out", .exit = "is kicked out", .afterwards = {kLosesLine}},
                {.name = "any-cut", .isCut = true},
                {.name = "cut-hunter", .isCut = true, .begun = kHunts},
                {.name = "cut-enemy", .isCut = true, .begun = kHuntsPlayers},
                {.name = "cut-follower", .isCut = true, .begun = kFollows}},
      .choices = choices};
  // A lost line closes the wheel's window, and only who closes it himself gets the prize.
  constexpr std::string_view kWheel = "spins the wheel";
  // The others join the four occasions above. The "trader" pair depends on this: "is asked to
  // trade" is neither among those four nor among the acts.
  for (const tour::NewerOccasion& one : tour::newerOccasions())
    if (one.name != kWheel) game.occasions.emplace_back(one.name);
  return game;
}
