/*
 * Feeds the values of the player's own character as server messages and looks for them on the
 * screen, with life at the largest int and with a reputation that falls back to zero.
 */
#include <gtest/gtest.h>

#include <climits>

#include "engine/widget/Finder.h"
#include "older/windows/OlderGame.h"
#include "protocol/older/PlayerValues.h"

namespace {

TEST(TopBar, ShowsTheLargestLife) {
  OlderSampleGame game;
  game.enter();
  game.feed(OwnVitals{.life = INT_MAX, .lifeMax = INT_MAX});
  game.run(0.2f);
  EXPECT_NE(engine::textsOnScreen().find("2147483647/2147483647"), std::string::npos)
      << engine::textsOnScreen();
}

TEST(TopBar, FollowsTheReputation) {
  OlderSampleGame game;
  game.enter();
  // 0 comes second, so it must replace a number already shown.
  for (const int value : {815, 0}) {
    game.feed(ReputeChanged{.value = value});
    game.run(0.2f);
    EXPECT_EQ(game.sees("815"), value == 815) << game.screenTexts();
  }
}

}  // namespace
