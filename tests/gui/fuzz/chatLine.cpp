// A chat line from the server, with its faces, links and voice tokens, in the open chat window and the mini
// chat.
#include "gui/ZELGameGuiManager.h"
#include "support/FuzzedGame.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* bytes, size_t length) {
  playFuzzInput(500, [&](TownGame& game) {
    ZELGameGuiManager::getInstance()->showChatPanel(true);
    game.feedBytes(fromHex("0e01 00000000") + std::string(textOf({bytes, length})));
    game.test.frame(0.25f);
  });
  return 0;
}
