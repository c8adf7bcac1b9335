// The guild's window over the sample data.
#include <gtest/gtest.h>

#include <cstring>
#include <utility>

#include "core/files/Paths.h"
#include "engine/widget/Finder.h"
#include "older/windows/OlderGame.h"
#include "older/windows/login/KuiWarnInfo.h"
#include "older/windows/vn/guild/KuiTongInfoVN.h"
#include "older/world/figures/KNpc.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/Globals.h"
#include "protocol/older/GuildRequests.h"
#include "protocol/older/Guilds.h"

namespace {

// Opens the guild's window the way the game does: the guild's message comes first, then the
// callback opens the window, and UpdateInfo names the guild. The world owns the window; the
// pointer here only refers to it.
struct GuildWindowTest : testing::Test {
  GuildWindowTest() {
    game.enter();
    game.feedBytes(OlderGuild{}.message());
    // These two texts are labels in the window. The test of the announcement finds the rows above
    // and below it by them.
    strCoreInfo["Guild_Money_Reserve"] = "in reserve";
    strCoreInfo["Guild_Self_Money"] = "own payments";
    g_GameWorld->mFactionCallback(nullptr);
    window = g_GameWorld->dialog<KuiTongInfoVN>(slot::kGuild);
    window->UpdateInfo({.name = "Thanh Long", .master = "Minh", .members = 30});
    game.sent.clear();
    constexpr int kManagers = 1;
    // Sent requests were cleared just before, so what this empty list brings about is the first
    // thing a test sees: the window goes on to ask for members 0 to 20.
    window->UpdateMemberList({.kind = kManagers}, {}, -1);
  }

  // Takes all sent messages away, so each call tells only of requests made since the last one.
  // Each pair is the first member asked for and the end of the range, as in {20, 40}. Calling it
  // also hides those messages from game.requests().
  std::vector<std::pair<int, int>> askedPages() {  // of members by rank, since the last time
    std::vector<std::pair<int, int>> pages;
    for (const std::string& bytes : std::exchange(game.sent, {}))
      if (const auto asked = readRecord<AskGuild>({bytes.data(), bytes.size()});
          asked && bytes.size() == sizeof(AskGuild) && asked->what == 4) {
        int values[4];
        std::memcpy(values, asked->values, sizeof values);
        pages.emplace_back(values[1], values[2]);
      }
    return pages;
  }

  OlderSampleGame game;
  KuiTongInfoVN* window = nullptr;
};

// No guild message is fed here, unlike in the fixture, so the window has only its hint to show.
TEST(GuildWindow, SaysThatHeHasNoGuild) {
  OlderSampleGame game;
  game.enter();
  strCoreInfo["MSG_TONG_GUIDE_TALK"] = "no guild yet";
  g_GameWorld->mFactionCallback(nullptr);
  game.run(0.1f);
  const std::string texts = engine::textsOnScreen();
  EXPECT_NE(texts.find("no guild yet"), std::string::npos) << texts;
}

// Two changes of the guild in quick succession bring each page twice.
TEST_F(GuildWindowTest, ListsEachMemberOnce) {
  std::vector<KTongMemberItem> members(20);
  // The dot at the end keeps "Member1." from being found within "Member10." and the like.
  for (size_t i = 0; i < members.size(); ++i) members[i].name = "Member" + std::to_string(i + 1) + ".";
  window->UpdateMemberList({.kind = 0}, members, -1);
  window->UpdateMemberList({.kind = 0}, members, -1);
  game.run(0.1f);
  const std::string texts = engine::textsOnScreen();
  EXPECT_NE(texts.find("Member1."), std::string::npos) << texts;
  // The first and the last find are at the same place only if the name is on the screen once.
  EXPECT_EQ(texts.find("Member1."), texts.rfind("Member1.")) << texts;
  // The first pair comes from the fixture's empty list, the second from the full page of twenty.
  // The repeated page must not ask for anything more.
  EXPECT_EQ(askedPages(), (std::vector<std::pair<int, int>>{{0, 20}, {20, 40}}));
  members.resize(3);
  for (KTongMemberItem& member : members) member.name += "last";
  window->UpdateMemberList({.kind = 0}, members, -1);
  EXPECT_TRUE(askedPages().empty()) << "a page that isn't full is the last one";

  window->UpdateInfo({.name = "Thanh Long"});
  window->UpdateMemberList({.kind = 2}, {}, -1);
  window->UpdateMemberList({.kind = 0}, members, -1);  // asked for before the change
  // The names ending in "last" belong to the list before UpdateInfo, so the late page must not
  // bring them back.
  EXPECT_EQ(game.screenTexts().find("last"), std::string::npos);
}

TEST_F(GuildWindowTest, AChangeOfTheGuildKeepsTheChosenOrder) {
  constexpr int kByLevel = 1, kSortedMembers = 8;
  // The last argument is the order of the list: -1 in the other tests is by rank, and here it is
  // by level. UpdateInfo must then ask for the sorted list again, with that order in values[3],
  // and not for the ranks.
  window->UpdateMemberList({.kind = 0}, {}, kByLevel);
  window->UpdateInfo({.name = "Thanh Long"});
  const AskGuild asked = game.requests<AskGuild>().back();
  EXPECT_EQ(int{asked.what}, kSortedMembers);
  EXPECT_EQ(int{asked.values[3]}, kByLevel);
}

// Some servers give each page the number 0, as if the list began anew.
TEST_F(GuildWindowTest, ASortedListIsReadToItsEnd) {
  // 45 members at 20 a page make three pages of 20, 20 and 5.
  constexpr int kSortedMembers = 8, kByLevel = 1, kByOnline = 2, kPages = 3, kAll = 45;
  std::vector<KTongMemberItem> members(kAll);
  for (size_t i = 0; i < members.size(); ++i) members[i].name = "Member" + std::to_string(i + 1) + ".";
  const std::vector<int> cases[] = {{kByOnline}, {kByOnline, kByOnline}, {kByLevel, kByOnline}};
  for (const std::vector<int>& chosen : cases) {  // before the first answer
    window->UpdateMemberList({.kind = 2}, {}, -1);
    game.sent.clear();
    for (const int order : chosen) {
      game.run(1);
      // The order by who is online has its own key, while the order by level goes through the
      // search box, where it is already chosen.
      if (order == kByOnline) {
        ASSERT_TRUE(game.tap("onoff")) << game.screenTexts();
      } else {
        ASSERT_TRUE(game.tap("search") && game.tap("confirm")) << game.screenTexts();
      }
    }
    size_t answered = 0;
    // Answers the requests in the order they were sent, and each answer may add new ones to the
    // list. The limit of 20 ends the loop should the window ask forever.
    for (; answered < 20 && answered < game.requests<AskGuild>().size(); ++answered) {
      const AskGuild asked = game.requests<AskGuild>()[answered];
      ASSERT_EQ(int{asked.what}, kSortedMembers);
      // The last page is asked for as 40 to 60 and must be cut to 40 to 45, or the span would
      // reach past the members.
      const int from = asked.values[1], to = std::min(int{asked.values[2]}, kAll);
      window->UpdateMemberList({.kind = 0}, std::span(members).subspan(from, to - from), asked.values[3]);
    }
    // Each tap may cost one request beyond the three pages: one tap allows 4 and two taps allow 5.
    // A window that began anew at each page would go over this.
    EXPECT_LE(answered, chosen.size() + kPages);
    for (const KTongMemberItem& member : members) EXPECT_TRUE(engine::findShown(member.name)) << member.name;
  }
}

// Going back to the ranks takes two steps: the choice asks for the facts of the guild, and only
// their arrival through UpdateInfo asks for the managers.
TEST_F(GuildWindowTest, AfterAnotherOrderTheRanksCanBeChosenAgain) {
  constexpr int kByLevel = 1, kManagers = 3, kFacts = 6;
  window->UpdateMemberList({.kind = 0}, {}, kByLevel);
  ASSERT_TRUE(game.tap("search") && game.tap("choice 0") && game.tap("confirm")) << game.screenTexts();
  EXPECT_EQ(int{game.requests<AskGuild>().back().what}, kFacts);
  window->UpdateInfo({.name = "Thanh Long"});
  EXPECT_EQ(int{game.requests<AskGuild>().back().what}, kManagers);
}

TEST_F(GuildWindowTest, TheListOfPaymentsTellsTheOwnOnes) {
  // The entry bears the player's own name, by which the window knows the payment as his. The sum
  // comes in the title.
  const std::vector<KTongMemberItem> members{{.name = Player[1].npc().m_Name, .title = "1234"}};
  constexpr int kPayments = 0;
  window->UpdateMemberList({.kind = kPayments}, members, kPayments);
  const std::string texts = game.screenTexts();
  EXPECT_NE(texts.find("1234"), texts.rfind("1234")) << "in the list and beside \"Đã góp\"\n" << texts;
}

TEST_F(GuildWindowTest, AChangeOfTheOwnGuildLeavesAnotherOneInView) {
  const std::string other = "Bach Ho";
  window->UpdateInfo({.name = other});
  game.feedBytes(OlderGuild{.money = 70}.message());
  constexpr int kFacts = 6;
  uint32_t shown = 0;
  // Keeps the guild of the last request for facts. It must be the id made from the other guild's
  // name; 0 would mean the player's own guild.
  for (const AskGuild& asked : game.requests<AskGuild>())
    if (asked.what == kFacts) shown = static_cast<uint32_t>(asked.values[0]);
  EXPECT_EQ(shown, g_FileName2Id(other.c_str()));
}

TEST_F(GuildWindowTest, AnAnnouncementOfManyLinesCoversNoOtherRow) {
  std::string text = "Monday";
  for (int line = 0; line < 20; ++line) text += "\nanother day";
  window->UpdateTongAnnounce(text);
  game.run(0.1f);
  const engine::Node* const news = engine::findShown("Monday");
  ASSERT_TRUE(news) << game.screenTexts();
  const engine::Rect area = engine::screenAreaOf(*news);
  const engine::Node* const above = engine::findShown("in reserve");
  const engine::Node* const below = engine::findShown("own payments");
  ASSERT_TRUE(above && below) << game.screenTexts();
  // y grows upwards, so y + height is the upper edge of the text. Its 21 lines must stay between
  // the middle of the row above and that of the row below.
  EXPECT_LT(area.y + area.height, engine::centerOf(*above).y);
  EXPECT_GT(area.y, engine::centerOf(*below).y);
}

TEST_F(GuildWindowTest, WhoJoinsAGuildSeesIt) {
  constexpr int kFacts = 6;
  // An empty record puts the player outside any guild, so the message further down is the moment
  // he joins one.
  game.feed(TONG_SELF_INFO_SYNC{});
  window->UpdateInfo({.name = "Bach Ho"});  // chosen among all guilds
  game.sent.clear();
  game.feedBytes(OlderGuild{}.message());
  const auto asked = game.requests<AskGuild>();
  const auto facts = std::ranges::find(asked, kFacts, [](const AskGuild& one) { return int{one.what}; });
  ASSERT_NE(facts, asked.end());
  EXPECT_EQ(int{facts->values[0]}, 0) << "his own";
}

TEST_F(GuildWindowTest, RightsSwitchedInQuickSuccessionAllHold) {
  game.feedBytes(OlderGuild{.figure = TongFigure::Master}.message());
  window->UpdateMemberList({.kind = 0}, std::vector<KTongMemberItem>{{.name = "Lan.", .figure = 2}}, -1);
  // All ten own rights are given, so that none of the keys tapped below is barred to the player.
  window->UpdatePlayerPower({1, 1, 1, 1, 1, 1, 1, 1, 1, 1});
  ASSERT_TRUE(game.tap("Lan.") && game.tap("giverole")) << game.screenTexts();
  window->UpdateMemberPower({});
  const auto rights = [this] {
    const ChangeGuildRights sent = game.requests<ChangeGuildRights>().back();
    return GuildWindow::Rights(std::to_array(sent.rights));
  };
  ASSERT_TRUE(game.tap("Guild_Appoint_Dismiss"));
  const GuildWindow::Rights first = rights();
  ASSERT_TRUE(game.tap("Guild_Switch_Side"));
  // This is the late answer to the first switch and knows nothing of the second. If it overwrote
  // the window's state, the third request would lack the second right; all three must be in it.
  window->UpdateMemberPower(first);
  ASSERT_TRUE(game.tap("Label_Change_Name"));
  EXPECT_EQ(rights(), (GuildWindow::Rights{1, 1, 1}));
}

TEST_F(GuildWindowTest, NeverHidesHowTheClientConnectsAgain) {
  g_GameWorld->ccMessageBox_new("", "", true, KgameWorld::kRelinkBox, 0, 0);
  ASSERT_TRUE(game.tap("guilds")) << game.screenTexts();
  const auto windows = g_GameWorld->children();
  const Node* const reconnect = g_GameWorld->relinkBox();
  // Children later in the list are drawn over earlier ones, so the box for connecting again must
  // come after the guild's window, even though that was opened last.
  EXPECT_GT(std::ranges::find(windows, reconnect), std::ranges::find(windows, window));
}

TEST_F(GuildWindowTest, TheMasterMovesMoneyGivesTitlesAndExpelsTheChosenMember) {
  game.feedBytes(OlderGuild{.figure = TongFigure::Master, .money = 900}.message());
  const std::vector<KTongMemberItem> members{{.name = "Mai.", .index = 3}, {.name = "Lan.", .index = 4}};
  window->UpdateMemberList({.kind = 0}, members, -1);
  window->UpdatePlayerPower({1, 1, 1, 1, 1, 1, 1, 1, 1, 1});
  game.run(0.1f);
  // Paying in and taking out send the same record and differ only in its kind, 14 or 15.
  for (const auto& [key, kind] : {std::pair{"savemoney", 14}, {"getmoney", 15}}) {
    ASSERT_TRUE(game.tap(key)) << key;
    ASSERT_TRUE(game.fill("amount", "70")) << game.screenTexts();
    ASSERT_TRUE(game.tap("confirm"));
    const auto& sent = game.requests<PayIntoGuild>();
    ASSERT_FALSE(sent.empty());
    EXPECT_EQ(int{sent.back().kind}, kind) << key;
    EXPECT_EQ(uint32_t{sent.back().amount}, 70u);
  }
  // Both titles go out as kind 11, and the value tells them apart: 0 for men and 1 for women.
  for (const auto& [key, women] : {std::pair{"renboy", 0}, {"rengirl", 1}}) {
    ASSERT_TRUE(game.tap(key) && game.fill("field", "Nghia si") && game.tap("confirm")) << key;
    const auto& sent = game.requests<ChangeGuildTitle>();
    ASSERT_FALSE(sent.empty());
    EXPECT_EQ(int{sent.back().kind}, 11) << key;
    EXPECT_EQ(int{sent.back().value}, women) << key;
  }
  ASSERT_TRUE(game.tap("Lan."));
  constexpr int kLeaders = 2;
  // The list is rebuilt after Lan was chosen. The choice must outlast that, so that the place sent
  // is Lan's 4 and not Mai's 3.
  window->UpdateMemberList({.kind = kLeaders}, {}, -1);  // a change of the guild brings the list anew
  window->UpdateMemberList({.kind = 0}, members, -1);
  ASSERT_TRUE(game.tap("kick") && game.tap("confirm"));
  const KickFromGuild kicked = game.requests<KickFromGuild>().back();
  EXPECT_EQ(int{kicked.kind}, 6);
  EXPECT_EQ(int{kicked.index}, 4);
}

}  // namespace
