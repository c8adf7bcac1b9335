#include <gtest/gtest.h>

#include "older/windows/OlderGame.h"
#include "older/windows/game/GameLoop.h"
#include "older/windows/login/KuiWarnInfo.h"
#include "older/world/figures/KNpc.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"
#include "protocol/older/Login.h"

namespace {

struct GameLoopTest : testing::Test, OlderGame {
  uint32_t ticks() { return shell.GetSubGameTime(); }
  bool offersToConnect() {
    const auto* const box = world().dialog<KuiWarnInfo>(slot::kMessageBox);
    return box && box->relinks();
  }
};

TEST_F(GameLoopTest, TicksEighteenTimesASecondAndDoesNotCatchUpAfterTheBackground) {
  test.run(0.5f);
  uint32_t before = ticks();
  test.run(1);
  EXPECT_NEAR(ticks() - before, 18, 1);
  bSkipBreatheOnce = true;
  before = ticks();
  test.frame(100);
  EXPECT_EQ(ticks(), before);
  test.run(1);
  EXPECT_NEAR(ticks() - before, 18, 1);
}

TEST_F(GameLoopTest, ALongSilenceOffersToConnectAgain) {
  g_ScenePlace->m_nSkippedPaints = 179;
  test.frame();
  EXPECT_FALSE(offersToConnect());
  g_ScenePlace->m_nSkippedPaints = 180;
  test.frame();
  EXPECT_TRUE(offersToConnect());
}

TEST_F(GameLoopTest, AnOrderToAServerThatIsNotThereOnlyTellsThePlayer) {
  EXPECT_FALSE(world().m_loop->ProcessSwitchGameSvrMsg({.address = {127, 0, 0, 1}, .port = 0}));
  EXPECT_TRUE(world().isOpen(slot::kMessageBox));
  EXPECT_FALSE(offersToConnect());
}

TEST(GameLoop, AutomaticPlayStartsAgainOnlyWhereCharactersFight) {
  OlderSampleGame game;
  game.enter({.peaceful = true});
  game.run(4);
  EXPECT_FALSE(game.world().dialog(slot::kAutoPlay));
  Player[1].npc().m_FightMode = 1;
  _clientOperation = false;  // an earlier test may have left it on
  game.run(4);
  EXPECT_TRUE(game.world().dialog(slot::kAutoPlay)) << "its window is made, but hidden";
}

// Each server begins with the attack of the weapon.
TEST(GameLoop, TheChosenAttackComesBackAtAnotherServer) {
  constexpr int kFire = 11;
  OlderSampleGame game;
  game.enter({.skills = {{.skill = 1, .level = 1}, {.skill = kFire, .level = 1}}});
  game.run(3);
  game.world().setattackSprInfo(kFire, 0, "fire.spr", true);
  game.world().setUpChatChannel();
  game.feed(EntryFinished{.result = 1, .key = curMobileKey});
  EXPECT_NE(Player[1].m_nLeftSkill, kFire);
  game.run(3);
  EXPECT_EQ(Player[1].m_nLeftSkill, kFire);
}

}  // namespace
