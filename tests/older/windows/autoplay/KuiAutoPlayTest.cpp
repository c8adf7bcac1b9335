#include "older/windows/autoplay/KuiAutoPlay.h"

#include <gtest/gtest.h>

#include "older/windows/OlderGame.h"
#include "older/world/autoplay/AutoPlay.h"
#include "older/world/figures/KNpc.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"

namespace {

struct KuiAutoPlayTest : testing::Test {
  KuiAutoPlayTest() {
    game.enter();
    Node* const key = make<Node>();
    dialog = OlderLayer::world().autoCallback(key, false);
  }
  OlderSampleGame game;
  Node* dialog;
};

TEST_F(KuiAutoPlayTest, OneWayToMoveIsAlwaysChosen) {
  ASSERT_TRUE(game.tap("Khác")) << game.screenTexts();
  ASSERT_TRUE(game.tap("DCNgauNhienCK"));
  EXPECT_TRUE(autoOptions->on(Auto::DCNgauNhienCK));
  ASSERT_TRUE(game.tap("QuanhDiemCK"));
  EXPECT_FALSE(autoOptions->on(Auto::DCNgauNhienCK));
  EXPECT_TRUE(game.sees("200/200  ["));
  ASSERT_TRUE(game.tap("QuanhDiemCK"));
  EXPECT_FALSE(autoOptions->on(Auto::QuanhDiemCK));
}

TEST_F(KuiAutoPlayTest, AChoiceOpensItsRows) {
  ASSERT_TRUE(game.tap("TPFullResposEdit")) << game.screenTexts();
  ASSERT_TRUE(game.tap("3"));
  EXPECT_EQ(autoOptions->text(Auto::TPFullResposEdit), "3");
}

TEST_F(KuiAutoPlayTest, ClosingKeepsItAtWork) {
  Player[1].npc().m_AutoFight = 1;  // as the server answers
  ASSERT_TRUE(game.tap("Đóng lại"));
  EXPECT_FALSE(dialog->isVisible());
  autoState->g_RunningTimer = 0;
  game.run(1);
  EXPECT_GT(autoState->g_RunningTimer, 10u);
}

}  // namespace
