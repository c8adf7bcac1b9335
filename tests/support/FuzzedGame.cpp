#include "support/FuzzedGame.h"

#ifdef ZEL_FUZZ
constexpr bool kKeepsGames = true;
#else
constexpr bool kKeepsGames = false;
#endif

void playFuzzInput(int inputsPerGame, const std::function<void(TownGame&)>& play) {
  static TownGame* game = nullptr;  // not destroyed at exit, when the engine's statics are gone
  static int inputs = 0;
  if (!game) game = new TownGame;
  play(*game);
  game->sent.clear();
  if (kKeepsGames && ++inputs < inputsPerGame && game->isPlaying()) return;
  delete std::exchange(game, nullptr);
  inputs = 0;
}
