/*
 * Follows a point from the tap on a skill to the request sent to the server, and checks which taps
 * spend it, put the skill on a key or merely close a description. The level on screen changes when
 * the test feeds the server's answer, not with the tap. The fixture enters the game with three
 * skills and opens their window; other tests build their own game, some with the plain world. The
 * last two need no game: they write their own skill tables and show a description by itself,
 * resetting the singletons so that those tables are read.
 */
#include "older/windows/skills/Kuiskill.h"

#include <gtest/gtest.h>

#include "core/Singleton.h"
#include "older/windows/OlderGame.h"
#include "older/windows/OlderWindowTest.h"
#include "older/windows/game/AttackKeys.h"
#include "older/windows/vn/skills/KuiSkilldescVN.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Core.h"
#include "protocol/older/PlayerValues.h"

namespace {

constexpr int kFire = 11;

struct KuiskillTest : testing::Test {
  KuiskillTest() {
    game.enter(
        {.skills = {{.skill = 1, .level = 1}, {.skill = kFire, .level = 3}, {.skill = 12, .level = 1}}});
    OlderLayer::world().mSkillsCallback(nullptr);
  }
  OlderSampleGame game;
};

TEST_F(KuiskillTest, ATappedSkillIsDescribedAndPutOnAKey) {
  // The level in the message includes what gear adds, so 7 with 2 added must read 5+2.
  game.feed(SkillLevelChanged{.skill = kFire, .level = 7, .added = 2});
  EXPECT_TRUE(game.sees("5+2")) << "learned, and added by gear: " << game.screenTexts();
  ASSERT_TRUE(game.tap("Liệt hỏa chưởng")) << game.screenTexts();
  ASSERT_TRUE(game.sees("Quả cầu lửa")) << game.screenTexts();
  ASSERT_TRUE(game.tap("extra"));
  // The list of attack keys was empty, so the skill lands in its first place, index 0.
  EXPECT_EQ(OlderLayer::world().m_attackKeys->getIndexBySkillID(kFire), 0);
  EXPECT_TRUE(game.sees("Quả cầu lửa"));  // several points can be spent in a row
  ASSERT_TRUE(game.tap("Hàn băng tiễn"));
  EXPECT_TRUE(game.sees("Năm mảnh băng")) << "the next skill is within reach: " << game.screenTexts();
}

TEST_F(KuiskillTest, SpendsAPointOnTheChosenSkill) {
  ASSERT_TRUE(game.tap("Liệt hỏa chưởng"));
  // The size is noted after the description has opened, so exactly one new message can be put down
  // to the key.
  const size_t before = game.sent.size();
  ASSERT_TRUE(game.tap("add point"));
  ASSERT_EQ(game.sent.size(), before + 1);
  EXPECT_EQ(game.sent.back(), olderBytes(SpendSkill{.first = kFire, .second = 1}));
  game.feed(SkillLevelChanged{.skill = kFire, .level = 4});
  EXPECT_TRUE(game.sees("Cấp 4")) << game.screenTexts();

  strCoreInfo["ROLE_STATE_INVALID_OVERPOINT"] = "no points";
  // Without points the key answers with the text set above. The texts are shared by the whole
  // process, so they are cleared at the end.
  Player[1].m_nSkillPoint = 0;
  ASSERT_TRUE(game.tap("add point"));
  EXPECT_TRUE(game.sees("no points")) << game.screenTexts();
  strCoreInfo.clear();
}

TEST(NewSkills, TakeSeveralPointsFromOnePlaceOfTheCursor) {
  const int letters = std::exchange(__FontSize, 14);  // as the client's start sets them
  // The window is tried at its usual place and 250 lower, as the place of the description depends
  // on the room around it.
  for (const float lowered : {0.f, 250.f}) {
    OlderSampleGame game;
    game.enter({.skills = {{.skill = 1, .level = 1}, {.skill = kFire, .level = 0}}});
    game.world().mSkillsCallback(nullptr);
    auto* const window = game.world().dialog<Kuiskill>(slot::kSkills);
    window->panel().setPosition(window->panel().position() - Vec2{0, lowered});
    ASSERT_TRUE(game.tap("Liệt hỏa chưởng") && game.find("add point")) << game.screenTexts();
    EXPECT_FALSE(game.find("main")) << "it isn't learned yet";
    // The place is taken once and not looked up again. The description changes with each level,
    // and the key must still lie under the cursor for all five presses.
    const Vec2 cursor = engine::centerOf(*game.find("add point"));
    for (uint8_t level = 1; level <= 5; ++level) {
      game.test.press(cursor);
      game.test.lift();
      // Nine points are left after each answer, so the key doesn't vanish for want of points.
      game.feed(SkillLevelChanged{.skill = kFire, .level = level, .pointsLeft = 9});
      game.run(0.2f);
    }
    EXPECT_EQ(game.requests<SpendSkill>().size(), 5u) << lowered;
    EXPECT_TRUE(game.find("main"));
  }
  __FontSize = letters;
}

TEST(PlainSkills, SpendAPointOnTheChosenOne) {
  OlderSampleGame game(OlderSampleGame::kDefaultScreen, false, [] { return make<KgameWorld>(); });
  game.enter({.skills = {{.skill = 1, .level = 1}, {.skill = kFire, .level = 3}}});
  game.world().mSkillsCallback(nullptr);
  ASSERT_TRUE(game.tap("Liệt hỏa chưởng")) << game.screenTexts();
  game.tap("add point");
  EXPECT_TRUE(game.requests<SpendSkill>().empty()) << "it only closes the description";
  ASSERT_TRUE(game.tap("add point"));
  ASSERT_FALSE(game.requests<SpendSkill>().empty());
  EXPECT_EQ(game.sent.back(), olderBytes(SpendSkill{.first = kFire, .second = 1}));
  game.feed(SkillLevelChanged{.skill = kFire, .level = 7, .added = 2});
  EXPECT_TRUE(game.sees("5+2")) << "learned, and added by gear: " << game.screenTexts();
}

TEST(PlainSkills, AfterAPressThatClosesAPopupTheNextQuickOneCounts) {
  OlderSampleGame game(OlderSampleGame::kDefaultScreen, false, [] { return make<KgameWorld>(); });
  game.enter({.skills = {{.skill = 1, .level = 1}, {.skill = kFire, .level = 3}}});
  const Vec2 key = engine::centerOf(*engine::findShown("main skills"));
  ASSERT_TRUE(game.tap("main skills"));
  game.test.pressQuickly({key});
  EXPECT_FALSE(game.world().isOpen(slot::kLeftSkills));
  ASSERT_TRUE(game.tap("main skills"));
  // The first press closes the popup and the second opens it again, so it ends open; with the
  // single press above it ended closed.
  game.test.pressQuickly({key, key});
  EXPECT_TRUE(game.world().isOpen(slot::kLeftSkills));
  game.world().close(slot::kLeftSkills);

  game.world().mSkillsCallback(nullptr);
  ASSERT_TRUE(game.tap("Liệt hỏa chưởng")) << game.screenTexts();
  const Vec2 addPoint = engine::centerOf(*engine::findShown("add point"));
  // Two presses spend one point.
  game.test.pressQuickly({addPoint, addPoint});
  EXPECT_EQ(game.requests<SpendSkill>().size(), 1u) << "the first press only closes the description";
}

TEST_F(OlderWindowTest, OffersPointsUpToASkillsHighestLevel) {
  // Two neighbours on purpose: both can be offered a point, but a tap on the key asks the world
  // only for 301.
  constexpr int kOrdinary = 301, kPracticed = 302;
  resetSingletons();
  std::string table = "SkillId\tSkillStyle\tMaxLevel\r\n";
  // The rows run without a gap from 1, so that a skill's id and its row agree up to 302. The
  // highest level is 20 for all of them.
  for (int id = 1; id <= kPracticed; ++id) table += std::to_string(id) + "\t0\t20\r\n";
  folder.write("settings/Skills.txt", table);
  fakeSprite("\\ui\\btn_skill\\addpoint.spr", {58, 26});
  // What counts is the level without the part added by gear, and it must lie below 20: 22 with 2
  // added is 20 and gets no key, 21 with 2 added is 19 and gets one.
  const struct {
    SkillView skill;
    bool isOffered, isAsked;
  } cases[] = {{{.id = kOrdinary, .level = 19}, true, true},
               {{.id = kOrdinary, .level = 20}, false, false},
               {{.id = kOrdinary, .level = 22, .added = 2}, false, false},
               {{.id = kOrdinary, .level = 21, .added = 2}, true, true},
               {{.id = kPracticed, .level = 5}, true, false}};
  for (const auto& c : cases) {
    shell.asked.clear();
    Node* const window = KuiSkilldescVN::create(c.skill, {});
    show(window);
    EXPECT_EQ(tap("add point"), c.isOffered) << &c - cases;
    EXPECT_EQ(!shell.asked.empty(), c.isAsked) << &c - cases;
    // Each description is taken away before the next is shown, or tap could hit the key of the one
    // before.
    window->removeFromParent();
  }
  resetSingletons();
}

// Twice from level 1 on: that of the level and that of the next one.
TEST_F(OlderWindowTest, ALongDescriptionLeavesTheSkillsNameAndKeysOnTheScreen) {
  constexpr int kSkill = 3, kHighest = 20;
  constexpr const char* kAddPoint = "add point";
  const int letters = std::exchange(__FontSize, 14);
  for (const std::string key : {"main", "extra", "addpoint"})
    fakeSprite("\\ui\\btn_skill\\" + key + ".spr", {58, 26});
  app().pictures.add("ui/checkbox/001.png", {180, 28, 32, true, std::vector<uint8_t>(180 * 28 * 4)});
  folder.write("settings/Skills.txt",
               "SkillId\tSkillName\tSkillStyle\tLvlSetScript\tLvlSetting1\tLvlData1\r\n1\r\n2\r\n"
               "3\tBlaze\t0\t\\script\\level.lua\tskill_desc\t1\r\n");
  for (const int rows : {5, 20, 35}) {
    // The doubled backslash puts a backslash and an n into the script, where Lua turns them into a
    // line break. Thus 35 rows make 35 lines, and 70 where the text stands twice.
    std::string text;
    for (int i = 0; i < rows; ++i) text += "row\\n";
    folder.write("script/level.lua", "function GetSkillLevelData() return \"" + text + "\" end");
    for (const int level : {0, 1, kHighest})
      for (const bool isVietnamese : {false, true}) {
        SCOPED_TRACE(testing::Message() << rows << " rows at level " << level << (isVietnamese ? " vn" : ""));
        // The script has been rewritten for this number of rows; without the reset, text loaded in
        // an earlier round could be shown.
        resetSingletons();
        const SkillView skill{.id = kSkill, .level = level};
        KuiSkilldesc* const window =
            isVietnamese ? KuiSkilldescVN::create(skill, {}) : KuiSkilldesc::create(skill, {});
        show(window);
        ASSERT_TRUE(find("Blaze"));
        // Heights grow upwards, so the middle of the name must lie below the top edge however long
        // the text is.
        EXPECT_LT(engine::centerOf(*find("Blaze")).y, app().screen.visibleSize().height);
        EXPECT_EQ(find("Hướng nhìn") != nullptr, isVietnamese && level > 0);
        // Only the Vietnamese description has keys. "main" and "extra" need a learned skill, "add
        // point" one below its highest level: level 0 has just the last, level 1 all three, level
        // 20 the first two. The comparison with kAddPoint is one of pointers, which holds because
        // the list contains that very pointer.
        for (const char* key : {"main", "extra", kAddPoint})
          EXPECT_EQ(tap(key), isVietnamese && level != (key == kAddPoint ? kHighest : 0)) << key;
        window->removeFromParent();
      }
  }
  // The font size is a global, so the old one is put back for the tests that follow.
  __FontSize = letters;
}

}  // namespace
