// The guide of the older game, over the sample data.
#include <gtest/gtest.h>

#include <algorithm>
#include <cstring>
#include <utility>

#include "core/StorageFolder.h"
#include "core/text/Translate.h"
#include "engine/widget/Finder.h"
#include "older/windows/OlderGame.h"
#include "older/windows/guide/KuiCometoMap.h"
#include "older/windows/guide/RankingPage.h"
#include "older/world/map/KSubWorldSet.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"
#include "older/world/shell/Ticks.h"
#include "protocol/older/Battle.h"
#include "protocol/older/PlayerValues.h"
#include "protocol/older/Windows.h"

namespace {

// Switches the language for as long as the object lives. As a base of the fixture it is built
// before the game and destroyed after it, so the game never sees the other language.
struct Vietnamese {
  ~Vietnamese() { _clientlanguage = before; }
  // Setting the new value and keeping the old one happen in the same step.
  const int32_t before = std::exchange(_clientlanguage, 2);
};

struct GuideTest : testing::Test, Vietnamese {
  GuideTest() { game.enter(); }

  // A failed ASSERT leaves only this function, which must return void for it; the test itself goes
  // on. The short run afterwards lets the windows react to the tap.
  void tap(const char* what) {
    engine::Node* const found = engine::findOnScreen(what);
    ASSERT_TRUE(found) << what << " isn't in\n" << engine::textsOnScreen();
    game.test.tap(*found);
    game.run(0.1f);
  }
  std::string asked() {  // the rankings that the server was asked for since the last time
    std::string rankings;
    // Takes the list away while reading it, so the next call reports only newer questions. Other
    // requests are skipped by their first byte.
    for (const std::string& bytes : std::exchange(game.sent, {}))
      if (const auto ask = readRecord<AskRanking>({bytes.data(), bytes.size()});
          ask && bytes[0] == static_cast<char>(AskRanking::kId))
        rankings += std::to_string(ask->value) + " ";
    return rankings;
  }
  OlderSampleGame game;
};

// Fills the entries from the first on and leaves the rest as they were initialised. There must be
// no more rows than the record has entries.
RankingReceived rankingOf(int32_t id, std::initializer_list<std::pair<const char*, int32_t>> rows) {
  RankingReceived ranking{.ranking = id};
  size_t row = 0;
  for (const auto& [name, value] : rows) {
    ranking.entries[row].name.set(name);
    ranking.entries[row++].value = value;
  }
  return ranking;
}

TEST_F(GuideTest, AsksForEachRankingOnce) {
  // Forgets what entering the game has sent.
  game.sent.clear();
  g_GameWorld->huodongCallback(nullptr);
  game.run(0.1f);
  // Opening the guide asks for its first ranking without a tap.
  EXPECT_EQ(asked(), "1 ");
  game.feed(rankingOf(1, {{"Phong", 80}}));
  EXPECT_TRUE(engine::findOnScreen("Cấp 80")) << engine::textsOnScreen();

  tap("Danh vọng");
  EXPECT_EQ(asked(), "4 ");
  tap("Cấp độ");
  EXPECT_EQ(asked(), "") << "it is known";
  EXPECT_TRUE(engine::findOnScreen("Cấp 80"));
  // This ranking isn't known yet, but only two taps of 0.1 s each have passed since the last
  // question, so a warning takes the place of the request.
  tap("Bang hội");
  EXPECT_EQ(asked(), "") << "too soon after the last question";
  EXPECT_TRUE(engine::findOnScreen("Thao tác quá nhanh"));
}

TEST_F(GuideTest, KeepsRankingsInAFileWhileItIsOpen) {
  constexpr const char* kFile = "index_and_rank_datatmp.ini";
  StorageFolder folder;
  g_GameWorld->huodongCallback(nullptr);
  // Ranking 4 arrives while 1 is shown: it has to be kept without appearing.
  game.feed(rankingOf(4, {{"Mai", 300}}));  // another one than that on the screen
  EXPECT_FALSE(engine::findOnScreen("Mai"));
  KIniFile file;
  ASSERT_TRUE(file.Load(kFile));
  EXPECT_STREQ(file.FindValue("Index", "Count"), "7");
  EXPECT_STREQ(file.FindValue("Index", "1_ID"), "65535");
  const std::string row = file.FindValue("4", "1");
  // A row is the entry's bytes in hex: the three letters of Mai, 125 zero bytes that fill the name
  // up to 128, then 3, the length of the name, and 300 as 2C 01 00 00, lowest byte first.
  EXPECT_EQ(row, "4D6169" + std::string(250, '0') + "030000002C010000");

  game.sent.clear();
  tap("Danh vọng");
  // What was kept is shown at once, and the last check finds that the server wasn't asked for it.
  EXPECT_TRUE(engine::findOnScreen("Mai")) << engine::textsOnScreen();
  game.feed(rankingOf(4, {{"Mai", 300}, {"Lan", 200}}));
  EXPECT_TRUE(engine::findOnScreen("Lan"));
  const std::string texts = engine::textsOnScreen();
  // The first and the last place are the same only if the name isn't repeated: a newer ranking
  // replaces the rows instead of adding to them.
  EXPECT_EQ(texts.find("Mai"), texts.rfind("Mai")) << "twice in\n" << texts;
  EXPECT_EQ(asked(), "");

  tap("close");
  // Closing the guide removes the file, so it can't be loaded any more.
  EXPECT_FALSE(file.Load(kFile));
}

TEST_F(GuideTest, OpensGroupsOfRankings) {
  g_GameWorld->huodongCallback(nullptr);
  game.run(0.1f);
  EXPECT_FALSE(engine::findOnScreen("Bạc"));
  // The sign is part of the text that is looked for, so this tap also checks that the group is
  // shown as closed. Opening it leaves the other group open.
  tap("+ Giàu có");
  EXPECT_TRUE(engine::findOnScreen("Bạc"));
  EXPECT_TRUE(engine::findOnScreen("Cấp độ"));
  // This is a real minus sign, not a hyphen; with a hyphen the text wouldn't be found.
  tap("− Danh tiếng");  // closes all
  EXPECT_FALSE(engine::findOnScreen("Cấp độ"));
  EXPECT_FALSE(engine::findOnScreen("Bạc"));
}

// In the first case 3 letters, 46 spaces and 6 letters end exactly at column 55. A line without a
// tab, with nothing before the tab, or with too little room, as 6 and 2 letters for column 9,
// comes back unchanged, tab included.
TEST(TDrawOutStringTest, MovesWhatFollowsTheTabToTheColumn) {
  struct Case {
    std::string line;
    int column;
    std::string aligned;
  } const cases[] = {{"abc\t12345x", 55, "abc" + std::string(46, ' ') + "12345x"},
                     {"abc", 55, "abc"},
                     {"\tabc", 55, "\tabc"},
                     {"abcdef\tgh", 9, "abcdef\tgh"}};
  for (const Case& c : cases) EXPECT_EQ(TDrawOutString(c.line, c.column, 12), c.aligned);
}

TEST_F(GuideTest, TheTimeLeftOfABattleIsShownWithoutItsSign) {
  g_GameWorld->open(slot::kGuide, KuiCometoMap::create(kGuide));
  game.run(0.1f);
  tap("Btn_Event_WarReport");
  // 754 seconds are 12 minutes and 34 seconds. Minutes aren't padded, seconds have two digits. The
  // leading space is joined to the label in the search, so a minus sign between them would make
  // -90 fail.
  const std::pair<int, const char*> cases[] = {{754, " 12:34"}, {0, " 0:00"}, {-90, " 1:30"}};
  for (const auto& [seconds, text] : cases) {
    // The report counts in ticks, not in seconds.
    const KUiBattleReport report{.timeLeft = seconds * kTicksPerSecond};
    // The player keeps the report as plain bytes; the page shows the new time after the next run.
    std::memcpy(Player[1].m_RankHeader.data(), &report, sizeof report);
    game.run(0.1f);
    EXPECT_TRUE(engine::findOnScreen((coreText("Label_Event_TimeLeft") + text).c_str()))
        << seconds << '\n'
        << engine::textsOnScreen();
  }
}

TEST_F(GuideTest, AnAwardWaitsForItsTime) {
  g_GameWorld->open(slot::kGuide, KuiCometoMap::create(kGuide));
  game.run(0.1f);
  // Opening the page may send requests of its own, which mustn't count as an answer to the tap.
  game.sent.clear();
  game.tap("AwardKind0");
  EXPECT_TRUE(game.sent.empty()) << "less than a minute online";
}

// Moves the entry 70 minutes back, which reads 01:10 and is enough for the award of an hour. After
// entering again the clock goes on, but the awards start anew. Only closing the set of worlds
// before entering brings the clock to 00:00.
TEST_F(GuideTest, TimeAndAwardsCountFromTheEntry) {
  ::Player[1].m_enteredAt -= 70 * kTicksPerMinute;
  const auto openAwards = [this] {
    g_GameWorld->open(slot::kGuide, KuiCometoMap::create(kGuide));
    game.run(0.1f);
  };
  openAwards();
  EXPECT_TRUE(engine::findOnScreen("01:10")) << engine::textsOnScreen();
  game.sent.clear();
  game.tap("AwardKind2");
  EXPECT_FALSE(game.sent.empty()) << "an award for an hour";
  game.world().enterAgain();
  game.enter();
  openAwards();
  EXPECT_TRUE(engine::findOnScreen("01:10")) << "a lost connection doesn't count";
  game.sent.clear();
  // Even the award for a minute is refused, though the clock still shows over an hour.
  for (const char* const award : {"AwardKind0", "AwardKind2"}) game.tap(award);
  EXPECT_TRUE(game.sent.empty()) << "they count from the new login";
  g_SubWorldSet->Close();
  game.enter();
  openAwards();
  EXPECT_TRUE(engine::findOnScreen("00:00")) << engine::textsOnScreen();
}

// Puts the guide straight into the scene to keep hold of it and turn its pages, then presses one
// key on each of three pages.
TEST_F(GuideTest, ItsKeysAskTheServer) {
  ::Player[1].m_nAwardValue[1] = -1;  // a minute has passed since the first award
  auto* const guide = KuiCometoMap::create(kGuide);
  app().scenes.running()->addChild(guide, 1000);
  struct Case {
    size_t page;
    const char* key;
    // Given with its length of 9, since a plain string would end at the first zero byte.
    std::string begin;  // of the request
  } const cases[] = {{0, "AwardKind0", {"\xAA\0\0\0\0\1\0\0\0", 9}},
                     {1, "Nam Giao", {"\x96\3\0\0\0\3\0\0\0", 9}},
                     {2, "join 2", {"\x96\5\0\0\0\2\0\0\0", 9}}};
  for (const Case& c : cases) {
    guide->showPage(c.page);
    game.run(0.1f);
    // Cleared after the page has run, so that only what the key sends is left.
    game.sent.clear();
    tap(c.key);
    // The request may come with others and in any order, and only its beginning is compared.
    const bool isSent =
        std::ranges::any_of(game.sent, [&c](const std::string& bytes) { return bytes.starts_with(c.begin); });
    EXPECT_TRUE(isSent) << c.key;
  }
}

}  // namespace
