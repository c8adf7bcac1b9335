/*
 * Checks what the client makes of ranking lists, of the timed work at the temple and of a script's
 * request for text. Lists are fed as messages and read back from the ranks manager or from the
 * board on screen. The work is timed by progress bars that send a report when they run out. The
 * requests are mostly compared byte by byte, so the tests also fix their layout.
 */
#include "gui/ZELGameGuiManager.h"
#include "gui/windows/character/ZELGuiCharacterProperty.h"
#include "gui/windows/rankings/ZELGuiProgressBarDlg.h"
#include "gui/windows/rankings/ZELGuiTopDialog.h"
#include "protocol/ScriptInput.h"
#include "scene/entities/ZELMainPlayer.h"
#include "support/GameTest.h"

namespace {

using RankingsTest = GameTest;

// The row names a guild but carries no guild id, which the board has to show as having no guild.
PlayerRankInfo rowOf(uint32_t id, const char* name) {
  return {.charId = id, .name = fixedText<33>(name), .unionName = fixedText<32>("Bang")};
}

TEST_F(RankingsTest, AListIsCutToItsCountItsMessageAndAHundredRows) {
  // The smallest of the announced count, the rows received and 100 wins: 5 announced with 2
  // received keeps 2, and a negative count keeps none. Each message replaces the former list, so
  // 100 rows are followed by 2.
  const struct Case {
    int32_t count;
    int rows, kept;
  } cases[] = {{150, 150, 100}, {5, 2, 2}, {1, 3, 1}, {-1, 3, 0}};
  for (const auto& c : cases) {
    feed(MessageBuilder(LevelRanking{.count = c.count}).addAll(std::vector(c.rows, rowOf(1, "An"))));
    EXPECT_EQ(GetRanksMgr()->GetLevelupNum(), c.kept) << c.count;
  }
}

TEST_F(RankingsTest, DefendersAreSplitByDayAndTemplesSortedByBricks) {
  // A value of 2 for today puts the row in the list that is read with false.
  feed(MessageBuilder(DefenderRanking{.today = 2, .count = 1}).add(HeroAltarInfo{}));
  EXPECT_EQ(GetRanksMgr()->GetHeroNum(false), 1);
  EXPECT_EQ(GetRanksMgr()->GetHeroNum(true), 0);

  MessageBuilder temples(TempleRanking{.count = 3});
  // 4,000,000,000 is above the signed 32-bit limit of 2,147,483,647, so a signed comparison would
  // sort it last.
  for (const uint32_t bricks : {5u, 4'000'000'000u, 7u}) temples.add(LoongAltarInfo{.bricks = bricks});
  feed(temples);
  std::vector<uint32_t> order;
  // The number of rows collected so far is the next index, and the loop ends when the manager has
  // no row there.
  for (LoongAltarInfo row{}; GetRanksMgr()->GetLoongPearlInfo(static_cast<int>(order.size()), row);)
    order.push_back(+row.bricks);
  EXPECT_EQ(order, (std::vector<uint32_t>{4'000'000'000u, 7, 5}));
}

TEST_F(RankingsTest, TheBoardAsksForItsTabAndViewsTheSelectedPlayer) {
  // Must be set before the player's data is fed. It returns in the request of the defenders' tab
  // as 04030201, lowest byte first.
  ownData.rankingKey = 0x01020304;
  feedOwnData();
  ASSERT_TRUE(tap("Rankings"));
  EXPECT_EQ(lastSentHex(), "310a00000000");
  EXPECT_TRUE(sees("Chưa có dữ liệu xếp hạng"));
  feed(MessageBuilder(LevelRanking{.count = 2}).add(rowOf(7, "Trúc")).add(rowOf(kOwnId, "Tôi")));
  // The rank is the position of the player's own id in the list.
  EXPECT_TRUE(sees("Bạn hiện xếp hạng 2"));
  EXPECT_TRUE(sees("Không có")) << "a guild name without a guild id";
  EXPECT_FALSE(sees("Xem trang bị"));
  ASSERT_TRUE(tap("Trúc"));
  // The selected player moves from the first row to the second. The selection must follow the id,
  // so the request still asks for player 7 and not for 8.
  feed(MessageBuilder(LevelRanking{.count = 2}).add(rowOf(8, "Mai")).add(rowOf(7, "Trúc")));
  ASSERT_TRUE(tap("Xem trang bị"));
  EXPECT_EQ(lastSentHex(), "041d000000000107000000");
  feed(MessageBuilder(LevelRanking{.count = 1}).add(rowOf(kOwnId, "Tôi")));
  // For the player's own row the character window opens.
  ASSERT_TRUE(tap("Tôi") && tap("Xem trang bị"));
  auto* const own = ZELGameGuiManager::getInstance()->window<ZELGuiCharacterProperty>();
  ASSERT_TRUE(own && own->isVisible());
  own->close();

  // Changing the tab drops the selection, and the button goes with it.
  ASSERT_TRUE(tap("Hộ Quốc Hôm Nay"));
  EXPECT_EQ(lastSentHex(), "3108000000000403020101");
  EXPECT_FALSE(sees("Xem trang bị"));
}

TEST_F(RankingsTest, TheTempleWorkIsReportedOnlyWhenItsTimeRunsOut) {
  ZELGameGuiManager& windows = *ZELGameGuiManager::getInstance();
  windows.AddDlgProgressBar(PROGRESSBAR_DISMANTLE)->StartCountDown(3);
  // A single frame of one second leaves 2 of the 3 seconds.
  test.frame(1);
  EXPECT_TRUE(sees("2.0 giây"));
  test.run(4);
  windows.AddDlg2ProgressBar(PROGRESSBAR_REPLACE)->StartCountDown(3);
  test.run(4);
  // Only ranking requests are kept, so that the exact comparison below isn't disturbed by others.
  std::erase_if(sent,
                [](const std::string& request) { return request[0] != static_cast<char>(Command::Ranking); });
  EXPECT_EQ(sent, (std::vector{fromHex("3101 00000000"), fromHex("3105 00000000")}));

  windows.AddDlgProgressBar(PROGRESSBAR_DISMANTLE)->StartCountDown(3);
  ASSERT_TRUE(tap("Hủy"));
  windows.AddDlg2ProgressBar(PROGRESSBAR_REPLACE)->StartCountDown(3);
  // The start of a step on a path is enough to break off the work.
  player().onPathNodeStarted({64, 0});
  test.run(4);
  // The one report is from the completed run above; the cancelled one adds none.
  EXPECT_EQ(allSent<TempleDismantled>().size(), 1u) << "cancelled";
  EXPECT_EQ(allSent<TempleBricksReplaced>().size(), 1u) << "walked away";

  windows.AddDlgProgressBar(PROGRESSBAR_DISMANTLE)->StartCountDown(3);
  feed(StateStarts{.type = MapEntityType::Character, .tempId = kOwnId, .state = State::Dead});
  test.run(4);
  EXPECT_EQ(allSent<TempleDismantled>().size(), 1u) << "has fallen";
}

TEST_F(RankingsTest, AScriptGetsTheTypedTextWithItsToken) {
  feed(ScriptInput{.token = fixedText<200>("t1"), .text = fixedText<50>("Mã?")});
  // In UTF-8 the last letter takes 3 bytes, so 48 + 3 = 51 exceed the field of 50.
  ASSERT_TRUE(fill("Chạm để nhập...", std::string(48, 'a') + "ấ"));
  test.pressReturn();
  EXPECT_TRUE(sent.empty()) << "it doesn't fit, and can still be changed";
  test.pressKey(engine::Key::SelectAll);
  test.type("ab");
  test.pressReturn();
  ASSERT_EQ(sent.size(), 1u);
  // Both texts are filled up with zeros to their full size: 2 + 198 = 200 and 2 + 48 = 50.
  EXPECT_EQ(sent[0], fromHex("3601 00000000") + "t1" + std::string(198, '\0') + "ab" + std::string(48, '\0'));
}

}  // namespace
