// Both games, played at random. A scenario fails only where the client crashes, leaks or hangs, or sends what
// the realm doesn't know.
#include "sandbox/tour/RandomPlayer.h"

#include "engine/widget/Finder.h"
#include "older/windows/game/KgameWorld.h"
#include "older/world/shell/ClientValues.h"
#include "sandbox/tour/OlderSteps.h"
#include "sandbox/tour/Steps.h"
#include "scene/ZELGameScene.h"

namespace tour {
namespace {

void begin(Player& player, const RandomPlayer::Run& run) {
  player.check("begins with " + run.text(), true);  // reported now, as a crash leaves no later chance
}

// ---- The newer game

constexpr char kQuitQuestion[] = "quit question";

bool isPlaying() { return ZELGameScene::getInstance() && !gameScene().isLeaving(); }

template <unsigned character>
void playAtRandom(Player& player) {
  const RandomPlayer::Run run = RandomPlayer::run();
  begin(player, run);
  RandomPlayer random(player, run.seed * 3 + character, [] { return gameScene().m_worldLayer; });
  for (unsigned i = 0; i < run.steps && isPlaying(); ++i) {
    // Answering this question would end the run.
    if (Node* const question = engine::findShown(kQuitQuestion)) question->removeFromParent();
    random.step();
  }
  player.check("is still in the game after " + run.text(), isPlaying());
}

std::vector<Launch> launches() {
  std::vector<Launch> all{inGame(playAtRandom<0>)};
  if (RandomPlayer::run().isChosen) {
    all.push_back(inGame(playAtRandom<1>, {.name = "TânThủ", .preset = "beginner", .player = 2}));
    all.push_back(inGame(playAtRandom<2>, {.name = "QuốcVương", .preset = "king", .player = 3}));
  }
  return all;
}

const Scenario kRandomPlayer{950, "random-player", launches()};

// ---- The older game: whoever leaves it logs in again

bool isPlayingOlder() { return m_bIsPlayerInGame && g_GameWorld; }

Launch olderAtRandom(Game edition, const char* account, unsigned number) {
  return {.play =
              [=](Player& player) {
                const RandomPlayer::Run run = RandomPlayer::run();
                begin(player, run);
                RandomPlayer random(player, run.seed * 6 + number, [] { return nullptr; });
                for (unsigned i = 0; i < run.steps; ++i) {
                  if (!isPlayingOlder()) older::enterWorld(player, account);
                  random.step();
                }
                player.check("is well after " + run.text(), true);
              },
          .game = edition,
          .currentData = true};
}

std::vector<Launch> olderLaunches() {
  std::vector<Launch> all{olderAtRandom(Game::Older, "veteran", 0)};
  if (RandomPlayer::run().isChosen)
    for (const Game edition : {Game::Older, Game::OlderPlain})
      for (const char* account : {"beginner", "veteran", "king"})
        if (edition != Game::Older || account != std::string("veteran"))
          all.push_back(olderAtRandom(edition, account, static_cast<unsigned>(all.size())));
  return all;
}

const Scenario kOlderRandomPlayer{951, "older-random-player", olderLaunches()};

}  // namespace
}  // namespace tour
