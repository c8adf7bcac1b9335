/*
 * Taps through the skill window of a running sample game and looks at the screen, the attack keys
 * and the sent messages. The fixture enters with two skills and opens the window, so its tests
 * start there. Spending a point sends SpendSkill, and the test then feeds SkillLevelChanged as the
 * server's answer before it looks for the new level. The last test builds its own game, because it
 * needs a plain KgameWorld.
 */
#include "legacy/ui/skills/Kuiskill.h"

#include <gtest/gtest.h>

#include "legacy/OlderGame.h"
#include "legacy/game/AttackKeys.h"
#include "protocol/older/PlayerValues.h"

namespace {

constexpr int kFire = 11;

struct KuiskillTest : testing::Test {
  KuiskillTest() {
    game.enter({.skills = {{.skill = 1, .level = 1}, {.skill = kFire, .level = 3}}});
    OlderLayer::world().mSkillsCallback(nullptr);
  }
  OlderSampleGame game;
};

TEST_F(KuiskillTest, ATappedSkillIsDescribedAndPutOnAKey) {
  ASSERT_TRUE(game.tap("Liệt hỏa chưởng")) << game.screenTexts();
  ASSERT_TRUE(game.sees("Quả cầu lửa")) << game.screenTexts();
  ASSERT_TRUE(game.tap("extra"));
  // 0 is the first key; the skill was on none when the test began to tap.
  EXPECT_EQ(OlderLayer::world().m_attackKeys->getIndexBySkillID(kFire), 0);
  EXPECT_TRUE(game.sees("Quả cầu lửa"));  // several points can be spent in a row
}

TEST_F(KuiskillTest, SpendsAPointOnTheChosenSkill) {
  ASSERT_TRUE(game.tap("Liệt hỏa chưởng"));
  // Entering has already sent messages, so the test compares with this number: the tap must add
  // exactly one.
  const size_t before = game.sent.size();
  ASSERT_TRUE(game.tap("add point"));
  ASSERT_EQ(game.sent.size(), before + 1);
  EXPECT_EQ(game.sent.back(), olderBytes(SpendSkill{.first = kFire, .second = 1}));
  game.feed(SkillLevelChanged{.skill = kFire, .level = 4});
  EXPECT_TRUE(game.sees("Cấp 4")) << game.screenTexts();
}

TEST(PlainSkills, SpendAPointOnTheChosenOne) {
  OlderSampleGame game(OlderSampleGame::kDefaultScreen, false, [] { return make<KgameWorld>(); });
  game.enter({.skills = {{.skill = 1, .level = 1}, {.skill = kFire, .level = 3}}});
  game.world().mSkillsCallback(nullptr);
  ASSERT_TRUE(game.tap("Liệt hỏa chưởng")) << game.screenTexts();
  if (!game.tap("add point")) game.tap("add point");  // a first tap only closes the description
  ASSERT_FALSE(game.requests<SpendSkill>().empty());
  EXPECT_EQ(game.sent.back(), olderBytes(SpendSkill{.first = kFire, .second = 1}));
}

}  // namespace
