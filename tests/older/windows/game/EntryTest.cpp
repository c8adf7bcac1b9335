#include <gtest/gtest.h>

#include "older/windows/OlderGame.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/shell/Globals.h"

namespace {

TEST(OlderEntryTest, TheTownIsShownAfterEntering) {
  OlderSampleGame game;
  game.enter({.peaceful = true});
  game.run(3);
  EXPECT_TRUE(g_ScenePlace->isPaint());
  EXPECT_EQ(m_bIsPlayerInGame, 1);
}

}  // namespace
