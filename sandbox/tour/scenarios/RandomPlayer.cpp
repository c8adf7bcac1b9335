// Both games, played at random.
#include "sandbox/tour/RandomPlayer.h"

#include <list>

#include "sandbox/realm/world/Ids.h"
#include "sandbox/tour/RandomGames.h"

namespace tour {
namespace {

using MakeGame = std::unique_ptr<RandomGame> (*)(Player&, RandomRole);

// One player of a launch list: the edition to start and the role handed to its game. In the newer
// pair each role names the other's character as its partner: player1 plays LạcHà and looks to
// BạchVân, who belongs to player2.
struct Role {
  Game edition;
  RandomRole role;
};

// The lambda runs long after this call, so it captures copies, the role included. Number 0 becomes
// player 1 and starts alone; higher numbers start alongside it.
Launch atRandom(MakeGame make, const Role& role, int number, bool onBadLine) {
  return {.play =
              [=](Player& player) {
                const RandomPlayer::Run run = RandomPlayer::run();
                player.check("begins with " + run.text(), true);  // now, as a crash leaves no later chance
                const std::unique_ptr<RandomGame> game = make(player, role.role);
                game->enter();
                player.patience = 8;
                // Players of one run get different seeds, and runs with neighbouring seeds do not
                // overlap for up to six players: seed 7 gives 42 and 43 to a pair, seed 8 starts
                // at 48.
                RandomPlayer(player, *game, run.seed * 6 + static_cast<unsigned>(number),
                             {.isBad = onBadLine})
                    .play(run.steps);
                player.check("is well after " + run.text(), true);
              },
          .player = number + 1,
          .alongside = number > 0,
          .game = role.edition};
}

// The list of roles must not be empty, since its first entry decides the edition. A role's number
// is the size of the list before it is added, so numbering starts at 0.
std::vector<Launch> launches(MakeGame make, const std::vector<Role>& roles, bool onBadLine = false) {
  std::vector<Launch> all;
  all.reserve(roles.size());
  for (const Role& role : roles) all.push_back(atRandom(make, role, static_cast<int>(all.size()), onBadLine));
  // The characters are prepared once, by the first launch, for both players of a pair.
  if (roles.front().edition == Game::Newer)
    all.front().commands = {"character player1 LạcHà veteran", "character other1 TânThủ beginner",
                            "character player2 BạchVân king", "character other2 MinhChâu beginner"};
  return all;
}

const Role kNewer{Game::Newer, {{"player1", "other1"}, realm::kPartnerName}};
const std::vector<Role> kNewerPair{{Game::Newer, {{"player1", "other1"}, "BạchVân"}},
                                   {Game::Newer, {{"player2", "other2"}, "LạcHà"}}};
const Role kOlder{Game::Older, {{"veteran", "beginner"}, realm::kPartnerName}};
const std::vector<Role> kOlderPair{{Game::Older, {{"veteran", "beginner"}, "ThiênVũ"}},
                                   {Game::OlderPlain, {{"king"}, "PhongVân"}}};

const Scenario kRandomPlayer{950, "random-player", launches(newerGame, {kNewer})};
const Scenario kOlderRandomPlayer{951, "older-random-player", launches(olderGame, {kOlder})};

// These only run when they are asked for.
std::list<Scenario> longScenarios() {
  std::list<Scenario> all;
  if (!RandomPlayer::run().isChosen) return all;
  all.emplace_back(952, "random-pair", launches(newerGame, kNewerPair));
  all.emplace_back(953, "random-bad-line", launches(newerGame, kNewerPair, true));
  all.emplace_back(954, "older-random-pair", launches(olderGame, kOlderPair));
  all.emplace_back(955, "older-random-bad-line", launches(olderGame, kOlderPair, true));
  return all;
}
// A std::list does not move its elements, so each scenario stays at the address where it was
// built.
const std::list<Scenario> kLong = longScenarios();

}  // namespace
}  // namespace tour
