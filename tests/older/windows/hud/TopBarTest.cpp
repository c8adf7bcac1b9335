#include <gtest/gtest.h>

#include <climits>

#include "engine/widget/Finder.h"
#include "older/windows/OlderGame.h"
#include "older/world/figures/KNpc.h"
#include "older/world/player/KPlayer.h"

namespace {

// The server may send any number. Its bar works with floats, which can't hold the largest whole one.
TEST(TopBar, ShowsTheLargestLife) {
  OlderSampleGame game;
  game.enter();
  Player[1].npc().m_CurrentLife = Player[1].npc().m_CurrentLifeMax = INT_MAX;
  game.run(0.2f);
  EXPECT_NE(engine::textsOnScreen().find("2147483648/2147483648"), std::string::npos)
      << engine::textsOnScreen();
}

}  // namespace
