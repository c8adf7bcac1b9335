/*
 * Feeds chat lines into the mini chat and checks what it stores, shows and saves. Lines come in
 * through receive() or addLine(); the checks then read lines(), which holds what is stored, or the
 * screen, often after a run of 0.3 seconds. Taps on named nodes switch tabs and open the chat, the
 * settings and the emotions. A tab's node name carries its chat type, while the saved
 * minichat_tab_idx is a position in the tab list.
 */
#include "ChatTest.h"
#include "engine/widget/Finder.h"
#include "gui/hud/minichat/MiniChatTabs.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELEntity.h"

namespace {

using MiniChatTest = ChatTest;

// Duplicates and unknown types are dropped, other separators than commas are accepted, and only
// the first five tabs stay. 4294967298 is 2^32 + 2, and the minus of -3 is read over. If nothing
// usable is left, the default tabs come back.
TEST(MiniChatTabs, AreCleanedWhenRead) {
  const std::pair<const char*, const char*> cases[] = {
      {"12,12,99,26", "12,26"}, {"3;7|10", "3,7,10"},    {"2,3,4,6,7,10,12", "2,3,4,6,7"},
      {"4294967298,-3", "3"},  // not 2, which it would be after an overflow
      {"", "0,12,26,3,10"},     {"x,99", "0,12,26,3,10"}};
  for (const auto& [stored, tabs] : cases)
    EXPECT_EQ(formatMiniChatTabs(parseMiniChatTabs(stored)), tabs) << stored;
}

TEST_F(MiniChatTest, DropsRepeatedLines) {
  const auto stores = [&](const char* text) {
    const size_t before = miniChat().lines().size();
    receive(ChatType::System, "", text);
    return miniChat().lines().size() > before;
  };
  EXPECT_TRUE(stores("a"));
  EXPECT_FALSE(stores("a"));
  for (const char* const speaker : {"An", "Mai"}) receive(ChatType::Team, speaker, "ok");
  EXPECT_EQ(miniChat().lines().size(), 3u) << "two people may say the same";
  receive(ChatType::Private, "Mai", "ok");
  EXPECT_EQ(miniChat().lines().size(), 4u) << "not to everybody";
  EXPECT_TRUE(stores("đại thần"));
  // Four newer lines lie in between, so the first "a" no longer counts as a repeat.
  EXPECT_TRUE(stores("a"));
  test.run(4);
  EXPECT_FALSE(stores("đại thần"));
  // Six seconds after it was stored the line is accepted again; the refused try at four seconds
  // did not restart the wait.
  test.run(2);
  EXPECT_TRUE(stores("đại thần"));
}

// Sender and text are the same each time, so the link must be compared too: the second line with
// id 2 is the only repeat.
TEST_F(MiniChatTest, ShowsEachOfSeveralLinkedItems) {
  for (const uint32_t id : {1, 2, 2})
    miniChat().addLine(
        {.type = ChatType::Nearby, .senderName = "An", .text = "\x03", .links = {{id, 581, ""}}});
  EXPECT_EQ(miniChat().lines().size(), 2u);
}

TEST_F(MiniChatTest, ShowsTheNewestLinesOfItsTab) {
  receive(ChatType::Team, "", "đội");
  for (int i = 0; i < 59; ++i) receive(ChatType::Nearby, "", textf("dòng %02d", i));
  test.run(0.3f);
  ASSERT_TRUE(sees("dòng 58") && sees("dòng 57"));
  EXPECT_LT(find("dòng 58")->position().y, find("dòng 57")->position().y);
  EXPECT_FALSE(sees("dòng 50"));
  ASSERT_TRUE(tap("miniChatTab3"));
  EXPECT_TRUE(sees("[Tổ đội] đội"));
  EXPECT_FALSE(sees("dòng 58"));
  EXPECT_EQ(app().store.number("minichat_tab_idx", 0), 3);
  // The team line and 59 nearby lines fill the limit of 60, so this one pushes out the oldest, the
  // team line.
  receive(ChatType::Nearby, "", "dòng thứ 61");
  EXPECT_FALSE(sees("[Tổ đội] đội"));

  ASSERT_TRUE(tap("miniChatTab0"));
  receive(ChatType::System, "", "một\nhai\nba\nbốn");
  test.run(0.3f);
  const engine::Node& last = *find("bốn");
  EXPECT_GE(last.toWorld({0, 2}).y, find("miniChatBg")->toWorld({0, 0}).y) << "four rows fit";
}

TEST_F(MiniChatTest, PrivateLinesOutlastLootAndReconnects) {
  receive(ChatType::Private, "Lan", "đi phụ bản không?");
  const auto hunt = [&] {
    for (int i = 0; i < 10; ++i) receive(ChatType::System, "", textf("Bạn nhận được %d đồng", i), 12 + i % 7);
    test.run(0.3f);
  };
  hunt();
  EXPECT_TRUE(sees("đi phụ bản")) << screenTexts();
  enterAgain(true);
  EXPECT_TRUE(sees("đi phụ bản")) << screenTexts();
  test.run(61);
  // The texts equal those of the first hunt, which is by now too long ago for them to be dropped
  // as repeats.
  hunt();
  EXPECT_TRUE(sees("nhận được 9 đồng")) << screenTexts();

  receive(ChatType::World, "Mai", "ai rảnh ghé quán trà\nở đầu chợ nhé!");
  receive(ChatType::System, "", "Bạn nhận được vật phẩm\nNanh lợn rừng", 12);
  test.run(0.3f);
  EXPECT_TRUE(sees("Nanh lợn rừng")) << "the world always talks";
}

TEST_F(MiniChatTest, ABusyWorldPushesOutNoPrivateLine) {
  receive(ChatType::Private, "Lan", "còn bán ngọc không?");
  for (int i = 0; i < 61; ++i) receive(ChatType::World, "Mai", textf("dòng %02d", i));
  EXPECT_EQ(miniChat().lines().size(), 61u);
  ASSERT_TRUE(tap("miniChatTab10"));
  EXPECT_TRUE(sees("còn bán ngọc")) << screenTexts();
}

TEST_F(MiniChatTest, ShowsAWhisperBesideTheOpenChat) {
  open(ChatType::Guild);
  receive(ChatType::Private, "Lan", "đi phụ bản không?");
  test.run(0.3f);
  EXPECT_TRUE(sees("đi phụ bản")) << screenTexts();
  ASSERT_TRUE(tap("miniChatEmotions"));
  EXPECT_FALSE(chat().isVisible()) << "it would cover them";
  EXPECT_TRUE(sees("emotion1002"));
  open(ChatType::Guild);
  // The emotions are still open behind the chat, so this tap must hide the chat and not close
  // them.
  ASSERT_TRUE(tap("miniChatEmotions"));
  EXPECT_FALSE(chat().isVisible());
  EXPECT_TRUE(sees("emotion1002")) << "they were only covered";
}

TEST_F(MiniChatTest, OpensTheChatOnTheTabThatWasOpenThere) {
  ASSERT_TRUE(tap("miniChatTab12"));
  ASSERT_TRUE(tap("miniChatBox"));
  test.type("chào");
  test.pressReturn();
  ASSERT_EQ(allSent<ChatRequest>().size(), 1u);
  EXPECT_EQ(+allSent<ChatRequest>()[0].type, ChatType::Nearby);
}

TEST_F(MiniChatTest, SavesOneToFiveTabsInTheOrderOfTheCells) {
  // An ASSERT in a lambda leaves only the lambda, so after a failed tap the test itself runs on.
  const auto toggle = [&](std::initializer_list<int> types) {
    for (const int type : types) ASSERT_TRUE(tap(textf("tabChoice%d", type)));
  };
  ASSERT_TRUE(tap("miniChatTab10"));
  ASSERT_TRUE(tap("miniChatSettings"));
  toggle({6});
  EXPECT_TRUE(sees("Tối đa 5 thẻ"));
  // Removes all five in turn; the last one, 10, is refused and stays. Then 12 and 0 are added in
  // that order, yet saved as 0,12,10, which moves tab 10 from index 4 to 2.
  toggle({0, 12, 26, 3, 10});
  EXPECT_TRUE(sees("ít nhất một thẻ"));
  toggle({12, 0});
  ASSERT_TRUE(tap("Lưu"));
  EXPECT_EQ(app().store.text("minichat_tabs", ""), "0,12,10");
  EXPECT_EQ(app().store.number("minichat_tab_idx", -1), 2) << "the same channel stays open";
  EXPECT_FALSE(sees("miniChatTab26"));
}

TEST_F(MiniChatTest, AnEmotionGoesToWhoeverItIsDroppedOn) {
  enterMap("fenghuangcheng-main", 45, 54);
  const Rect box = addCharacter(7, "An", 48, 54).getTouchBoundingBox();
  const Vec2 onOther = scene().m_entityLayer->toWorld({box.x + box.width / 2, box.y + box.height / 2});
  ASSERT_TRUE(tap("miniChatEmotions"));
  const Vec2 icon = engine::centerOf(*find("emotion1002"));
  ASSERT_TRUE(tap("closeEmotions"));
  ZELEntity& hidden = addCharacter(8, "Mai", 45, 58);
  const Rect body = hidden.getTouchBoundingBox();
  // Puts the middle of Mai's touch box right under the icon: a drop on the icon must not reach her
  // through the window.
  hidden.setPosition(hidden.position() + scene().m_entityLayer->toOwn(icon) -
                     Vec2{body.x + body.width / 2, body.y + body.height / 2});
  test.run(0.5f);  // the next tap on the key is no double click
  for (const auto& [point, name] :
       {std::pair<Vec2, std::string>{onOther, "An"}, {{900, 450}, kOwnName}, {icon, kOwnName}}) {
    ASSERT_TRUE(tap("miniChatEmotions"));
    ASSERT_TRUE(sees("emotion1002"));
    test.press(icon);
    test.drag(point);
    test.lift();
    // ea030000 is 1002 in little-endian order, the number in the icon's name. Zeros pad these 26
    // bytes to 63, where a name field of 256 bytes starts, 319 in all.
    std::string expected = fromHex("0e01 00000000 18000000 ea030000 00000000 00000000 64000000");
    expected.resize(63);
    (expected += name).resize(319);
    EXPECT_EQ(lastSentHex(), toHex(expected));
    EXPECT_FALSE(sees("emotion1002"));
    test.run(0.5f);
  }
}

}  // namespace
