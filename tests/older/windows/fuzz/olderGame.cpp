// A stream of the server's messages into the running older game, a frame after each, then a second of play.
// The saved files "realm-*" hold what the realm really sends; tools/fuzz-seeds writes them.
#include "older/windows/OlderGame.h"

#ifdef ZEL_FUZZ
constexpr int kInputsPerGame = 20;  // starting a game takes far longer than most inputs
#else
constexpr int kInputsPerGame = 1;
#endif

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  static OlderSampleGame* game = nullptr;  // not destroyed at exit, when the engine's statics are gone
  static int inputs = 0;
  if (!game) {
    game = new OlderSampleGame;
    game->enter();
  }
  constexpr int kMostMessages = 200;
  int count = 0;
  eachMessage({data, size}, [&](const Message& message) {
    game->feedBytes({reinterpret_cast<const char*>(message.bytes().data()), message.size()});
    return ++count < kMostMessages;
  });
  game->run(1);
  game->sent.clear();
  if (++inputs < kInputsPerGame) return 0;
  delete std::exchange(game, nullptr);
  inputs = 0;
  return 0;
}
