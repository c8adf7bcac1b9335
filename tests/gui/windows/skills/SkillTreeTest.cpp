/*
 * Drives the skill window through taps in a running game scene and compares what it sends with the
 * expected bytes. The fixture gives the player school 1 and 3 points, opens the window and empties
 * the list of sent messages, so each test starts with the window open. The server's part is played
 * by feeding messages: teach reports a new skill level, feedOwnData new points or another school.
 * A request to learn stays open until such an answer comes, and most of the timing here turns on
 * that.
 */
#include "engine/widget/Finder.h"
#include "protocol/Shortcuts.h"
#include "protocol/SkillLearning.h"
#include "protocol/Skills.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"
#include "support/GameTest.h"

namespace {

constexpr uint32_t kWindCut = 7;
constexpr int kSkillButton = 201;

class SkillTreeTest : public GameTest {
 protected:
  // The player's data has to arrive before the window opens, since the window picks its page by
  // the school. Whatever opening sends is dropped, so the tests count only their own requests.
  SkillTreeTest() {
    ownData.profession = 1;
    ownData.skillPoints = 3;
    feedOwnData();
    scene().openGuiByID(kSkillButton);
    sent.clear();
  }
  // Plays the server's answer to a request to learn. Level 0 with a bonus stands for a skill that
  // only gear provides.
  void teach(uint16_t level, uint16_t bonus = 0) {
    feed(stAddUserSkillPropertyUserCmd{.skillId = kWindCut, .level = level, .bonusLevel = bonus});
  }
};

TEST_F(SkillTreeTest, LearnsOnlyTheSkillThatThePageShows) {
  // With no skill chosen yet the button can be tapped but sends nothing.
  ASSERT_TRUE(tap("Học / Nâng cấp")) << screenTexts();
  EXPECT_TRUE(sent.empty());

  ASSERT_TRUE(tap("Phong trảm"));
  ASSERT_TRUE(tap("Pháp"));  // highlights another skill
  ASSERT_TRUE(tap("Học kỹ năng"));
  EXPECT_EQ(lastSentHex(), toHex(fromHex("0412 00000000 07000000")));

  sent.clear();
  tap("Học kỹ năng");  // waits for the answer to the first press
  EXPECT_TRUE(sent.empty());
  // Pressing by position keeps the loop independent of the button's text, which may change with
  // the level.
  const Vec2 key = centerOf(*find("Học kỹ năng"));
  test.run(0.6f);
  // The counts add up, as the list isn't emptied between presses. The second press follows the
  // first too closely and is dropped even though its answer has come; the third one goes out.
  const std::pair<uint16_t, size_t> presses[] = {{1, 1}, {2, 1}, {3, 2}};  // with an answer before each
  for (const auto& [level, requests] : presses) {
    teach(level);
    test.press(key);
    test.lift();
    EXPECT_EQ(sent.size(), requests) << "a double click counts once";
  }
}

// Neither five seconds nor a reopened window frees the button while pings stay unanswered, because
// the answer may still be on its way. Once pings are answered again and no skill has come, the
// request counts as lost and a second one may go out.
TEST_F(SkillTreeTest, NothingIsLearnedTwiceWhileTheLinePauses) {
  ASSERT_TRUE(tap("Phong trảm"));
  ASSERT_TRUE(tap("Học kỹ năng"));
  serverAnswersPings = false;
  test.run(5);
  tap("Học kỹ năng");
  ASSERT_TRUE(tap("close"));
  scene().openGuiByID(kSkillButton);
  ASSERT_TRUE(tap("Phong trảm"));
  tap("Học kỹ năng");
  EXPECT_EQ(allSent<LearnSkillRequest>().size(), 1u);
  serverAnswersPings = true;  // it has ignored the request
  test.run(5);
  tap("Học kỹ năng");
  EXPECT_EQ(allSent<LearnSkillRequest>().size(), 2u);
}

TEST_F(SkillTreeTest, ShowsTheNewLevelAndPointsAsTheyArrive) {
  ASSERT_TRUE(tap("Phong trảm"));
  teach(1);
  EXPECT_TRUE(sees("Phong trảm (1 cấp)"));
  EXPECT_TRUE(sees("Tăng cấp"));
  ownData.skillPoints = 2;
  feedOwnData();
  EXPECT_EQ(scene().find<Label>("freePoints")->text(), "2");
}

// Offsets are in the icon's own coordinates. 14 to the left of its edge is too far, so the page
// keeps its placeholder; 8 is near enough.
TEST_F(SkillTreeTest, ATapJustBesideAnIconChoosesIt) {
  Node* const icon = find("Khinh thân");
  ASSERT_TRUE(icon);
  test.tap(icon->toWorld({-14, 20}));
  EXPECT_TRUE(sees("Tên kỹ năng"));
  test.tap(icon->toWorld({-8, 20}));
  EXPECT_TRUE(sees("Đi nhanh hơn"));
}

// The same id toggles the window: the first call closes the one that the fixture opened, the
// second opens it anew. The school changes in between, so a page remembered from before would fail
// here.
TEST_F(SkillTreeTest, ItsKeyClosesItAndOpensItOnTheSchoolOfThePlayer) {
  scene().openGuiByID(kSkillButton);
  EXPECT_FALSE(sees("Điểm kỹ năng:"));
  ownData.profession = 3;
  feedOwnData();
  scene().openGuiByID(kSkillButton);
  EXPECT_TRUE(sees("Hồi xuân"));
}

TEST_F(SkillTreeTest, PutsALearnedSkillOnAKeyAndKeepsTheItemKeys) {
  // This item key from the server must come back unchanged in the list sent below, or saving a
  // skill key would wipe it.
  feed(MessageBuilder(ShortcutList{.count = 1}).add(ShortcutEntry{'1', kShortcutItem, 582, kItemKeyGroup}));
  teach(0, 2);
  ASSERT_TRUE(tap("Phím tắt"));
  ASSERT_TRUE(tap("skillSlot1"));  // nothing is chosen
  ASSERT_TRUE(tap("Phong trảm"));
  ASSERT_TRUE(tap("skillSlot1"));  // it has only bonus levels
  EXPECT_TRUE(allSent<ShortcutList>().empty());

  teach(1);
  // Without a connection the key must stay empty on the client too, or it would show a skill of
  // which the server knows nothing.
  setConnected(false);
  ASSERT_TRUE(tap("skillSlot1"));
  EXPECT_EQ(player().m_hotkeySkillIds[0], 0u);

  setConnected(true);
  ASSERT_TRUE(tap("skillSlot1"));
  EXPECT_EQ(player().m_hotkeySkillIds[0], kWindCut);
  // The whole list goes out, not just the change: 9 entries, the item key first (582 is 46020000
  // with the low byte first), then eight skill keys from 0x70 on. Skill 7 is on the first, and the
  // loop adds the seven empty ones.
  std::string expected =
      "040c 00000000 0900 00  31000000 01000000 46020000 ff  70000000 02000000 07000000 00";
  for (int slot = 1; slot < 8; ++slot) expected += textf("7%d000000 00000000 00000000 00", slot);
  EXPECT_EQ(lastSentHex(), toHex(fromHex(expected)));
}

}  // namespace
