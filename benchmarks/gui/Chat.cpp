/*
 * Measures what arriving chat lines add to the cost of a frame. The open panel is first filled
 * with 200 lines; then stretches of 120 frames with new lines are compared with quiet stretches of
 * the same length.
 */
#include "protocol/Chat.h"
#include "Bench.h"
#include "gui/ZELGameGuiManager.h"
#include "support/TestGame.h"

namespace {

double busyAgainstQuietChat() {
  constexpr int kFrames = 120, kFramesPerLine = 3, kStoredLines = 200;
  TestGame game;
  game.enterMap("fenghuangcheng-main", 45, 54);
  ZELGameGuiManager::getInstance()->showChatPanel(true);
  int number = 0;
  const auto frameWithLine = [&] {
    game.feed(buildChatLine({.type = ChatType::World}, "BạchLiên",
                            textf("Ai cùng đi săn lợn rừng không? #01 Đã có %d người", ++number)));
  };
  for (int i = 0; i < kStoredLines; ++i) frameWithLine();
  const auto play = [&](bool busy) {
    for (int i = 0; i < kFrames; ++i) {
      if (busy && i % kFramesPerLine == 0) {
        // Every third frame brings a line, 40 in a stretch, which makes 20 a second at 60 frames a
        // second.
        frameWithLine();
      } else {
        game.test.frame();
      }
    }
  };
  return bench::ratio([&] { play(true); }, [&] { play(false); });
}

const bench::Row busyChat{"a frame while 20 chat lines a second arrive into the full, open window", 2,
                          busyAgainstQuietChat};

}  // namespace
