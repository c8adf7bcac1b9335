/*
 * Checks the texts for offline time and prices, the requests for the offline experience report,
 * its claim window and the VIP panel. Requests and claims depend on time, so these tests advance
 * the clock in small steps and count what was sent; a declined offer is remembered in
 * KeptForNextEntry.
 */
#include "core/Singleton.h"
#include "engine/widget/Finder.h"
#include "gui/KeptForNextEntry.h"
#include "gui/windows/welfare/ZELGuiOfflineExp.h"
#include "model/welfare/WelfareRules.h"
#include "support/GameTest.h"

namespace {

using WelfareTest = GameTest;

TEST(WelfareRules, WriteDurationsPricesAndExperience) {
  // Parts that are zero are left out: 60 minutes give no minutes and 500 gives only 5 lượng. A
  // price of 0 still needs a unit and keeps its đĩnh.
  const std::pair<std::string, const char*> cases[] = {
      {offlineDurationText(59), "59 phút"},
      {offlineDurationText(60), "1 giờ"},
      {offlineDurationText(135), "2 giờ 15 phút"},
      {offlinePriceText(12345), "1 đĩnh 23 lượng 45 đồng vàng"},
      {offlinePriceText(0), "0 đĩnh vàng"},
      {offlinePriceText(500), "5 lượng vàng"},
      {groupedDigits(999), "999"},
      {groupedDigits(1234567), "1.234.567"}};
  for (const auto& [text, expected] : cases) EXPECT_EQ(text, expected);
}

TEST_F(WelfareTest, AsksThreeTimesAfterTheMapIsShownUnlessAnswered) {
  enterMap("dongjiao", 30, 50);
  // Returns the total so far, not the number of new requests.
  const auto asksAfter = [&](int seconds) {
    for (int i = 0; i < 2 * seconds; ++i) test.frame(0.5f);
    return allSent<OfflineExpRequest>().size();
  };
  EXPECT_EQ(asksAfter(1), 0u);
  EXPECT_EQ(asksAfter(2), 1u);
  EXPECT_EQ(asksAfter(6), 1u);
  EXPECT_EQ(asksAfter(2), 2u);
  // The second request came at most 10 seconds after the first; at that pace a fourth would fall
  // within these 20 seconds.
  EXPECT_EQ(asksAfter(20), 3u);
  ZELGuiOfflineExp::startAsking();
  feedBytes(fromHex("3f05"));
  EXPECT_EQ(asksAfter(4), 3u);
}

TEST_F(WelfareTest, ADeclinedOfferDoesNotComeAgainAfterAReconnect) {
  enterMap("dongjiao", 30, 50);
  feed(stOfflineExpInfoCmd{.minutes = 60, .percent = {100, 0, 200}});
  ASSERT_TRUE(tap("Để sau"));
  const auto asks = [&] {
    sent.clear();
    ZELGuiOfflineExp::startAsking();
    for (int i = 0; i < 8; ++i) test.frame(0.5f);
    return !allSent<OfflineExpRequest>().empty();
  };
  EXPECT_FALSE(asks());
  // Clearing the kept state forgets the refusal, so asking starts again.
  singleton<KeptForNextEntry>() = {};
  EXPECT_TRUE(asks());
}

TEST_F(WelfareTest, AClaimGoesOutOnceAndTheNextReportClosesTheWindow) {
  // A year of 365 days has 525,600 minutes; a report of one minute more opens no window.
  feed(stOfflineExpInfoCmd{.minutes = 525601});
  EXPECT_FALSE(sees("Ủy thác offline"));
  feed(stOfflineExpInfoCmd{.minutes = 60, .sealed = 1, .percent = {100, 0, 200}});
  test.run(0.6f);
  tap("claim0");
  EXPECT_TRUE(sent.empty());

  feed(stOfflineExpInfoCmd{.minutes = 60, .percent = {100, 0, 200}});
  EXPECT_FALSE(sees("claim1"));
  for (const char* const name : {"claim0", "Để sau", "close"}) {
    Node* const button = find(name);
    ASSERT_TRUE(button) << name;
    test.press(engine::centerOf(*button));
    test.lift();
  }
  EXPECT_TRUE(sent.empty() && sees("Ủy thác offline")) << "the window has only just opened below the finger";
  test.run(0.6f);
  // Two quick clicks may send only one claim; after the pause another can go out.
  test.doubleClick(engine::centerOf(*find("claim2")));
  EXPECT_EQ(sent, std::vector{fromHex("3f03 00000000 02")});
  test.run(1.6f);
  tap("claim0");
  EXPECT_EQ(sent.back(), fromHex("3f03 00000000 00"));
  feed(stOfflineExpInfoCmd{});
  EXPECT_FALSE(sees("Ủy thác offline"));
}

TEST_F(WelfareTest, TheVipPanelFollowsThePoints) {
  ASSERT_TRUE(tap("PhucloiVIP"));
  const struct Case {
    uint32_t points;
    // Levels lie ten points apart here: 57 is VIP 5 and lacks 3 of the 60 for VIP 6.
    std::vector<std::string> texts;
  } cases[] = {{9, {"Điểm 9  (9/10)", "Thăng cấp VIP1 cần 1 điểm", "Chưa đạt cấp VIP"}},
               {10, {"Điểm 10  (0/10)", "Lễ bao VIP 1"}},
               {57, {"Thăng cấp VIP6 cần 3 điểm", "Lễ bao VIP 5"}},
               {250, {"Điểm 250  (10/10)", "Cấp của bạn là Siêu VIP", "Lễ bao VIP tối cao"}}};
  for (const auto& c : cases) {
    ownData.vipPoints = c.points;
    feedOwnData();
    for (const std::string& text : c.texts) EXPECT_TRUE(sees(text)) << text;
  }
  ASSERT_TRUE(tap("Nhận thưởng"));
  EXPECT_EQ(lastSentHex(), "164f00000000");
  EXPECT_FALSE(sees("PHÚC LỢI HẰNG NGÀY"));
}

}  // namespace
