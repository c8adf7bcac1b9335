/*
 * Tests the country windows: diplomacy, changing country, battlefields, the war query, armies,
 * travel scrolls and questions from the server. Incoming messages are partly written as hex, which
 * also allows rows that are cut off or counts that don't match. The answers are compared with
 * lastSentHex, so the exact bytes matter. The fixture fills the shared CCountry singleton for each
 * test and empties it afterwards, because the windows take names and alliances from it.
 */
#include <cstdlib>
#include <ctime>

#include "gui/ZELGameGuiManager.h"
#include "gui/windows/country/ZELGuiKingSelectDialog.h"
#include "model/countries/CCountry.h"
#include "protocol/CountryWars.h"
#include "protocol/Travel.h"
#include "scene/ZELGameScene.h"
#include "support/GameTest.h"

namespace {

std::string hex(std::string_view text) { return toHex(fromHex(text)); }
// Writes a text as the hex of a fixed field filled up with zeros. The text mustn't be longer than
// size, since the difference is unsigned and would wrap round.
std::string field(std::string text, size_t size) { return toHex(text.append(size - text.size(), '\0')); }
ZELGameGuiManager& gui() { return *ZELGameGuiManager::getInstance(); }

class CountryWindowsTest : public GameTest {
 protected:
  // The player belongs to country 1. Country 6 is the neutral one, which the tests expect to be
  // left out of choices.
  CountryWindowsTest() {
    *CCountry::Singleton = {};
    for (const auto& [id, name] : {std::pair{1u, "Tề"}, {2u, "Sở"}, {3u, "Yên"}, {6u, "Khu Trung Lập"}})
      CCountry::Singleton->m_countries.push_back({id, 1, 1, fixedText<128>(name)});
    ownLook.countryId = 1;
    feedOwnData();
  }
  ~CountryWindowsTest() override { *CCountry::Singleton = {}; }

  void feedHex(const std::string& text) { feedBytes(fromHex(text)); }
  // Selects a country and confirms. Where a question follows, it is still open afterwards.
  void choose(const char* country) {
    ASSERT_TRUE(tap(country)) << screenTexts();
    ASSERT_TRUE(tap("Đồng ý")) << screenTexts();
  }
  // The count goes into the head of the message, followed by one field of 128 bytes per entry. The
  // frame lets the new window be laid out before it is tapped.
  void offerScroll(const std::vector<std::string>& entries) {
    MessageBuilder message(
        stScroll2MapPropertyUserCmd{.scrollId = 7, .count = static_cast<uint32_t>(entries.size())});
    for (const std::string& entry : entries) message.add(fixedText<128>(entry));
    feed(message);
    test.frame();
  }
  // The expected request repeats the scroll id 7 from offerScroll. The cell is eight bytes of hex,
  // four for each coordinate.
  static std::string flight(const char* cell, const char* name) {
    return hex(std::string("044e 00000000 07000000") + cell + "01000000" + field(name, 128));
  }
};

TEST_F(CountryWindowsTest, DiplomacyFollowsItsLatestUsage) {
  gui().AddAntiDareCountryDlg(COUNTRYLIST_ALLY);
  choose("Sở");
  EXPECT_EQ(lastSentHex(), hex("2d01 00000000 00000000 02000000 00"));
  // The window is asked for again with another purpose, and both the title and the request of the
  // next choice have to follow it.
  gui().AddAntiDareCountryDlg(COUNTRYLIST_ANTI_DARE);
  EXPECT_TRUE(sees("Yêu cầu phản công quốc chiến:"));
  choose("Yên");
  EXPECT_EQ(lastSentHex(), hex("161f 00000000 03000000"));
  EXPECT_FALSE(sees("Ngoại giao quốc gia"));
}

TEST_F(CountryWindowsTest, ChangingTheCountryAsksFirst) {
  gui().AddChangeCountryDialog();
  EXPECT_FALSE(sees("Khu Trung Lập"));
  sent.clear();
  choose("Sở");
  // Cancelling closes just the question. The first of the next two presses therefore asks again,
  // and the second sends.
  ASSERT_TRUE(tap("Hủy"));
  EXPECT_TRUE(sent.empty());
  ASSERT_TRUE(tap("Đồng ý")) << "the selection stays";
  ASSERT_TRUE(tap("Đồng ý"));
  EXPECT_EQ(lastSentHex(), hex("1601 00000000 02000000"));
  EXPECT_FALSE(sees("Chuyển quốc gia"));
}

TEST_F(CountryWindowsTest, EverybodyIsToldThePrice) {
  // Neutral players of country 6 are told the price just like those of an ordinary country.
  for (const uint32_t country : {1, 6}) {
    ownLook.countryId = country;
    feedOwnData();
    gui().AddChangeCountryDialog();
    EXPECT_TRUE(sees("Rời bỏ quốc gia sẽ mất 20 đĩnh vàng")) << country;
    choose("Sở");
    EXPECT_TRUE(sees("tiêu tốn 20 đĩnh vàng để gia nhập [Sở]")) << country;
    ASSERT_TRUE(tap("Hủy"));
  }
}

TEST_F(CountryWindowsTest, BattlefieldListsReachTheirOwnWindow) {
  gui().AddChangeWarFieldDialog();
  // The byte after the count says which window the list is for: 01 isn't for this one, so it still
  // has no country to offer.
  feedHex("1603 00000000 01000000 01 0200000001");
  EXPECT_TRUE(sees("Chưa có quốc gia nào để chọn."));
  // The count of 9 is larger than the rows present, so reading has to end with the data. 63 is
  // country 99, which isn't in the list of countries.
  feedHex("1603 00000000 09000000 00 6300000001 0300000001 020000");  // one unknown, one whole, one cut
  EXPECT_FALSE(sees("Sở"));
  choose("Yên");
  EXPECT_EQ(lastSentHex(), hex("1604 00000000 03000000"));
}

TEST_F(CountryWindowsTest, NoWarIsDeclaredOnTheAlly) {
  const stUpdateCountryAlly ally{.countryId = 2};
  CCountry::Singleton->SetAllyCountry(&ally);
  gui().AddChoiceWarFieldDialog();
  feedHex("1603 00000000 02000000 01 0200000001 0300000001");
  sent.clear();
  // The ally is listed and can be tapped, but confirming sends nothing.
  choose("Sở");
  EXPECT_TRUE(sent.empty());
  choose("Yên");
  EXPECT_EQ(lastSentHex(), hex("1605 00000000 03000000"));
}

TEST_F(CountryWindowsTest, TheWarQueryShowsWhatHasArrived) {
  gui().AddCountryWarQueryDialog();
  EXPECT_TRUE(sees("Đang tải dữ liệu..."));
  feed(WarPlanList{});
  EXPECT_TRUE(sees("Không có dữ liệu"));
  // Four rows are announced and one arrives, which has to be shown all the same. Country 77 is
  // unknown and appears with its number.
  feed(MessageBuilder(WarResultList{.count = 4}).add(WarResultList::Row{0, 2, 77, 7, fixedText<32>("Lan")}));
  ASSERT_TRUE(tap("Kết quả các trận"));
  for (const char* cell : {"Sở (Lan)", "Quốc gia 77", "Phòng thủ phản công"}) EXPECT_TRUE(sees(cell)) << cell;
  EXPECT_FALSE(sees("()"));
  // Opened again, the window is back at the plans and waits for new data instead of showing the
  // old.
  gui().AddCountryWarQueryDialog();
  EXPECT_TRUE(sees("Nước tấn công"));
  EXPECT_TRUE(sees("Đang tải dữ liệu..."));
}

TEST_F(CountryWindowsTest, ABattleIsOnTheNextDayOfTheLocalZone) {
  const char* const zone = std::getenv("TZ");
  // Copied, because the pointer from getenv may no longer be valid after setenv.
  const std::optional<std::string> former = zone ? std::optional<std::string>(zone) : std::nullopt;
  gui().AddCountryWarQueryDialog();
  // The time is 14 November 2023, 22:13 UTC, so the battle is on the 15th. In POSIX notation UTC-7
  // is seven hours ahead: it is already the 15th there, and the battle is on the 16th.
  for (const auto& [name, date] :
       {std::pair{"UTC-7", "20:00 ngày 16/11/2023"}, {"UTC0", "20:00 ngày 15/11/2023"}}) {
    setenv("TZ", name, 1);
    // Makes the C library take over the changed variable before the message is shown.
    tzset();
    feed(MessageBuilder(WarPlanList{.count = 1}).add(WarPlanList::Row{1'700'000'000, 2, 3}));
    EXPECT_TRUE(sees(date)) << screenTexts();
  }
  // The zone belongs to the whole process, so it is put back for the tests that follow.
  if (former) {
    setenv("TZ", former->c_str(), 1);
  } else {
    unsetenv("TZ");
  }
  tzset();
}

TEST_F(CountryWindowsTest, AnArmyNeedsANameAndAGeneral) {
  gui().AddCreateArmy();
  test.pressReturn();
  EXPECT_TRUE(sees("Hãy nhập tên quân đội!"));
  test.type("Hổ");  // at once
  test.pressReturn();
  EXPECT_TRUE(sees("Hãy chọn một Tướng quân!"));
  // Two generals arrive, ids 5 and 6, the second without a name.
  feedHex("2902 00000000 02000000 05000000" + field("Lan", 32) + "06000000" + field("", 32));
  sent.clear();
  // A name of blanks counts as none.
  ASSERT_TRUE(fill("input", "  "));
  ASSERT_TRUE(tap("Thành lập"));
  EXPECT_TRUE(sees("Hãy nhập tên quân đội!"));
  ASSERT_TRUE(fill("input", " ốốố "));
  ASSERT_TRUE(tap("Thành lập"));
  ASSERT_TRUE(tap("Lan"));
  ASSERT_TRUE(tap("Thành lập"));
  EXPECT_TRUE(sent.empty()) << "three letters of three bytes; the message holds eight";
  EXPECT_TRUE(sees("Nội dung đã quá dài!"));
  // Without the blanks these are 3 + 3 + 1 + 1 = 8 bytes, just enough. The field of 9 has room for
  // the final zero.
  ASSERT_TRUE(fill("input", " ốốaa "));
  ASSERT_TRUE(tap("Thành lập"));
  EXPECT_EQ(lastSentHex(), hex("2901 00000000" + field("ốốaa", 9) + field("Lan", 32)));

  gui().AddCreateArmy();
  test.pressKey(engine::Key::Escape);
  EXPECT_FALSE(sees("Thành lập quân đội"));
}

TEST_F(CountryWindowsTest, TheScrollReadsTheTypedCell) {
  // 64 is 100 and c8 is 200. A dot or a comma with blanks separates the numbers, and a single
  // number gives the cell 0, 0 rather than half a cell.
  for (const auto& [typed, cell] : {std::pair{"100.200", "64000000 c8000000"},
                                    {"100 , 200", "64000000 c8000000"},
                                    {"100", "00000000 00000000"}}) {
    offerScroll({"Đông Giao", "Nam Giao"});
    ASSERT_TRUE(tap("Nam Giao"));
    ASSERT_TRUE(fill("vd: 100,200", typed));
    ASSERT_TRUE(tap("Đi"));
    EXPECT_EQ(lastSentHex(), flight(cell, "Nam Giao")) << typed;
    EXPECT_EQ(gui().window<ZELGuiKingSelectDialog>(), nullptr);
  }
}

TEST_F(CountryWindowsTest, TheScrollLeadsToAnEnemyWithACell) {
  offerScroll({"Hoa,5", "Lan, 5, 6"});
  sent.clear();
  // One number after the name isn't a cell, so the tap sends nothing. With two, the tap sends at
  // once, and the name goes out without them.
  ASSERT_TRUE(tap("Hoa,5"));
  EXPECT_TRUE(sent.empty());
  ASSERT_TRUE(tap("Lan, 5, 6"));
  EXPECT_EQ(lastSentHex(), flight("05000000 06000000", "Lan"));
}

TEST_F(CountryWindowsTest, NamesTheWeakCountries) {
  feedHex("1635 00000000 ffff");
  EXPECT_TRUE(sees("Hiện tại không có quốc gia yếu!"));
  // Bit n stands for country n, and a cleared bit means weak. 0a has bits 1 and 3 set, which
  // leaves country 2 and the neutral 6, and the latter isn't named.
  feedHex("1635 00000000 0a00");  // the neutral country's bit is 0 too
  EXPECT_TRUE(sees("Quốc gia yếu nhất hiện tại: Sở")) << screenTexts();
}

TEST_F(CountryWindowsTest, ARefusalNamesItsReason) {
  // Code 2 gives neither message, code 1 is about entering and code 0 about registering.
  feedHex("161d 00000000 02000000");
  EXPECT_FALSE(sees("Quốc gia này tạm thời"));
  feedHex("161d 00000000 01000000");
  EXPECT_TRUE(sees("Quốc gia này tạm thời không thể vào!"));
  feedHex("161d 00000000 00000000");
  EXPECT_TRUE(sees("Quốc gia này tạm thời không thể đăng ký!"));
}

TEST_F(CountryWindowsTest, KeepsOnlyTheTreasuryOfTheMapsCountry) {
  scene().m_mapCountryNames = "Sở";
  // More than 32 bits can hold, so a narrower field on the way would change the amount.
  feed(stFiskCountryUserCmd{.countryId = 2, .silver = 5'000'000'000});
  // Country 3 isn't the one of the current map, so its silver mustn't replace the first amount.
  feed(stFiskCountryUserCmd{.countryId = 3, .silver = 1});
  EXPECT_EQ(CCountry::Singleton->m_treasury.silver, 5'000'000'000u);
}

TEST_F(CountryWindowsTest, QuestionsGoBackWithTheirOwnAnswerCodes) {
  // The place is 264 hex digits, that is 132 bytes. They have to come back unchanged.
  const std::string place(264, 'a'), army = field("", 32) + field("Kim", 40);
  const struct {
    std::string question;
    const char* button;
    std::string answer;
  } cases[] = {{"1c0a 01020304 07000000 01 00" + place, "Đồng ý", "1c0a 01020304 07000000 01 02" + place},
               {"1c0a 01020304 07000000 02 00" + place, "Hủy", "1c0a 01020304 07000000 02 01" + place},
               {"290c 00000000" + army + "00", "Đồng ý", "290c 00000000" + army + "01"},
               {"290c 00000000" + army + "00", "Từ chối", "290c 00000000" + army + "02"}};
  for (const auto& c : cases) {
    feedHex(c.question);
    ASSERT_TRUE(tap(c.button));
    EXPECT_EQ(lastSentHex(), hex(c.answer));
  }
  // The player's own call for help comes back to him too and mustn't ask him to help himself.
  feed(HelpCall{.callerId = kOwnId});
  EXPECT_FALSE(sees("cần sự trợ giúp"));
}

}  // namespace
