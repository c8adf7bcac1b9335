#include <gtest/gtest.h>

#include "older/windows/OlderGame.h"
#include "protocol/older/Scripts.h"
#include "protocol/older/Windows.h"

namespace {

struct KuiDialogTest : testing::Test {
  KuiDialogTest() { game.enter(); }
  OlderSampleGame game;
};

TEST_F(KuiDialogTest, TheTappedAnswerIsSentAndTheQuestionCloses) {
  const std::string data = "Đi đâu?|Về nhà|Ra đồng";
  game.feed(PLAYER_SCRIPTACTION_SYNC{.kind = ScriptActionKind::kQuestion,
                                     .count = 2,
                                     .answered = 1,
                                     .dataLength = static_cast<int32_t>(data.size())},
            data);
  ASSERT_TRUE(game.tap("Ra đồng")) << game.screenTexts();
  EXPECT_EQ(game.sent.back(), olderBytes(PLAYER_SELECTUI_COMMAND{.option = 1}));
  EXPECT_FALSE(game.sees("Ra đồng"));
}

TEST_F(KuiDialogTest, TheTappedRewardIsAskedFor) {
  game.feed(OpenReward{.values = {1, 2, 3}, .title = fixedText<256>("Hãy chọn")});
  ASSERT_TRUE(game.tap("reward_2")) << game.screenTexts();
  EXPECT_EQ(game.sent.back(), olderBytes(AnswerReward{.first = 2, .second = -1}));
  EXPECT_FALSE(game.sees("Hãy chọn"));
}

TEST_F(KuiDialogTest, RewardsCanOnlyBeChosenIfAllAreSeen) {
  constexpr int kWithoutPicture = 999;
  game.feed(OpenReward{.values = {1, 2, kWithoutPicture}, .title = fixedText<256>("Hãy chọn")});
  ASSERT_TRUE(game.sees("Hãy chọn"));
  EXPECT_FALSE(game.tap("reward_1"));
}

}  // namespace
