// What a member may do in his guild's window, and what he asks of the server.
#include "older/world/Entry.h"
#include "older/world/WorldTest.h"
#include "older/world/figures/KNpc.h"
#include "older/world/player/GuildRequests.h"
#include "older/world/player/GuildRights.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/KPlayerSet.h"
#include "older/world/shell/NoticeRecords.h"
#include "protocol/older/Guilds.h"

namespace {

TEST(GuildRightsTest, FollowRankAndRights) {
  // The sixth right is the one for taking money out; kAllButMoney lacks just that. Figures run
  // from 0 for a member to 3 for the master, and -1 is no guild.
  constexpr std::array<uint8_t, 10> kAll{1, 1, 1, 1, 1, 1}, kNone{};
  constexpr std::array<uint8_t, 10> kAllButMoney{1, 1, 1, 1, 1, 0};
  const struct {
    GuildView view;
    GuildRole role;
    bool allowed;
    const char* why;
  } cases[] = {
      {{.ownFigure = 0}, GuildRole::Leave, true, "a member leaves"},
      {{.ownFigure = 3}, GuildRole::Leave, false, "the master can't"},
      {{.ownFigure = -1, .isOwnGuild = false}, GuildRole::Leave, false, "he has no guild"},
      {{.ownFigure = -1, .isOwnGuild = false}, GuildRole::DeclareWar, false, "he has no guild"},
      {{.ownFigure = 2, .rights = kAll, .selectedFigure = 0}, GuildRole::Kick, true, ""},
      {{.ownFigure = 2, .rights = kAll, .selectedFigure = 2}, GuildRole::Kick, false, "an equal"},
      {{.ownFigure = 3, .rights = kNone, .selectedFigure = 2},
       GuildRole::Kick,
       true,
       "also without the right"},
      {{.ownFigure = 3, .rights = kAll}, GuildRole::Appoint, false, "nobody is selected"},
      {{.ownFigure = 2, .rights = kAll, .selectedFigure = 2}, GuildRole::Appoint, false, "an equal"},
      {{.ownFigure = 2, .rights = kAll, .selectedFigure = 1}, GuildRole::Appoint, true, ""},
      {{.ownFigure = 2, .rights = kAll}, GuildRole::TakeOut, true, ""},
      {{.ownFigure = 2, .rights = kAllButMoney}, GuildRole::TakeOut, false, "without the right"},
      {{.ownFigure = 3, .rights = kAll, .selectedFigure = 2}, GuildRole::Rights, true, ""},
      {{.ownFigure = 3, .rights = kAll, .isOwnGuild = false}, GuildRole::PayIn, false, "another guild"},
      {{.ownFigure = 3, .rights = kAll, .isOwnGuild = false}, GuildRole::DeclareWar, true, "another guild"},
  };
  for (const auto& c : cases)
    EXPECT_EQ(rolesOf(c.view)[static_cast<size_t>(c.role)], c.allowed) << static_cast<int>(c.role) << c.why;
}

// Plays the server's part: join() gives the player a rank in a guild whose fund holds 1000. What
// was sent by then is cleared, so the counts in the tests start at zero.
struct GuildTest : WorldTest {
  void join(int figure) {
    feedBytes(OlderGuild{.figure = TongFigure{figure}, .money = 1000}.message());
    sent.clear();
  }
  KPlayerTong& guild() { return Player[1].m_cTong; }
};

TEST_F(GuildTest, AsksForMembers) {
  join(3);
  // The number is too large for a positive int, so the cast keeps its bits. They go out with the
  // low byte first, as 32 2E CD ED.
  guild().ApplyInfo(3, static_cast<int>(0xEDCD2E32), 0, 20, 0);
  ASSERT_EQ(sent.size(), 1u);
  EXPECT_EQ(sent[0], std::string("\xFE\x14\0\x04\x03\x32\x2E\xCD\xED\0\0\0\0\x14\0\0\0\0\0\0\0", 21));
}

// A rank can be given only if it is below the giver's, and rank 1 can't give any. The last case
// fails for its place alone: rank 1 is below 3, and place 3 of that rank was accepted before, but
// 7 is too high.
TEST_F(GuildTest, RanksAreGivenOnlyBelowTheOwn) {
  const struct {
    uint8_t own;
    int from, to, index;
    bool sent;
  } cases[] = {{2, 0, 2, 1, false}, {2, 0, 1, 3, true},  {3, 0, 2, 1, true},
               {3, 0, 3, 0, false}, {1, 0, 1, 1, false}, {3, 0, 1, 7, false}};
  for (const auto& c : cases) {
    join(c.own);
    EXPECT_EQ(guild().ApplyInstate(c.from, 0, c.to, c.index, "name"), c.sent) << int{c.own} << c.from << c.to;
    // The return value must agree with what really went out.
    EXPECT_EQ(sent.size(), c.sent ? 1u : 0u);
  }
}

// It takes rank 2 or more and an amount from 1 to the 1000 in the fund, the whole fund included.
TEST_F(GuildTest, LeadersTakeWhatTheFundHas) {
  const struct {
    uint8_t own;
    uint32_t amount;
    bool sent;
  } cases[] = {{1, 10, false}, {2, 1000, true}, {2, 1001, false}, {3, 1000, true}, {3, 0, false}};
  for (const auto& c : cases) {
    join(c.own);
    EXPECT_EQ(guild().ApplyGetMoney(c.amount), c.sent) << &c - cases;
    // Asking doesn't lower the fund on the client: 1000 can be asked for again right after the
    // first request.
    EXPECT_EQ(guild().ApplySndMoney(c.amount), c.sent) << &c - cases;
  }
  Player[1].m_ItemList.Init(1);
  // He carries 50, and only these can be paid in. The 900 don't count, or 51 would pass.
  Player[1].m_ItemList.SetClient(50, 900, 0);
  EXPECT_TRUE(guild().ApplySaveMoney(50));
  EXPECT_FALSE(guild().ApplySaveMoney(51)) << "he doesn't carry that";
}

// Expelling needs rank 2 or more and a member of lower rank. An equal is refused even to the
// master.
TEST_F(GuildTest, MembersAreExpelledByTheirBetters) {
  const struct {
    uint8_t own;
    int member;
    bool sent;
  } cases[] = {{1, 0, false}, {2, 1, true}, {2, 2, false}, {3, 2, true}, {3, 3, false}};
  for (const auto& c : cases) {
    join(c.own);
    EXPECT_EQ(guild().ApplyKick(c.member, 0, "Lan"), c.sent) << &c - cases;
    EXPECT_EQ(sent.size(), c.sent ? 1u : 0u) << &c - cases;
  }
}

TEST_F(GuildTest, LeadersStayAndPayForAnotherCamp) {
  for (const uint8_t own : {0, 1, 2, 3}) {
    join(own);
    EXPECT_EQ(guild().ApplyLeave(), own < 2) << int{own};
    // The fee may use up the whole fund of 1000. One more, as set below, stops the leaders as
    // well.
    PlayerSet->m_TongCreate.campFee = 1000;
    EXPECT_EQ(ask(request::ChangeGuildCamp{2}), own >= 2) << int{own};
    EXPECT_EQ(ask(request::ChangeGuildAnnouncement{"Chào"}), own >= 2) << int{own};
    PlayerSet->m_TongCreate.campFee = 1001;
    EXPECT_FALSE(ask(request::ChangeGuildCamp{2})) << int{own};
  }
}

TEST_F(GuildTest, JoiningTakesALevelAndNoOtherTies) {
  KNpc& own = Player[1].npc();
  own.m_CurrentCamp = 4;  // as without a guild
  own.m_Level = 59;
  EXPECT_FALSE(guild().ApplyAddTong(300));
  // Level 60 is just enough, and 59 was one short.
  own.m_Level = 60;
  EXPECT_TRUE(guild().ApplyAddTong(300));
  // Now he is in a team led by someone else and no longer in camp 4. His level is still 60, so the
  // refusal must come from these ties, as its text confirms.
  feedBytes(OlderTeam{.captain = 300}.message());
  own.m_CurrentCamp = 2;  // the captain's
  strCoreInfo["MSG_TONG_APPLY_ADD_ERROR3"] = "leave your team";
  EXPECT_FALSE(guild().ApplyAddTong(300));
  EXPECT_EQ(client.texts.back(), "leave your team");
}

TEST_F(GuildTest, TheFundGrowsWithWhatOthersPayIn) {
  join(3);
  GuildInfoReceived info{.money = 5000};
  info.name.set("Another");
  feed(info);
  // News about a guild of another name must not touch the own fund, which still holds 1000.
  EXPECT_FALSE(guild().ApplyGetMoney(5000));
  info.name.set(guild().GetTongName());
  // 3,000,000,000 doesn't fit a signed 32-bit number. Read as one it would be negative, and 5000
  // would be refused.
  for (const uint32_t fund : {5000u, 3'000'000'000u}) {
    info.money = fund;
    feed(info);
    EXPECT_TRUE(guild().ApplyGetMoney(5000)) << fund;
  }
}

TEST_F(GuildTest, ListsShowAllWhoAreInThem) {
  const auto names = [](const std::vector<KTongMemberItem>& people) {
    std::string all;
    for (const KTongMemberItem& one : people) all += one.name + " ";
    return all;
  };
  // The master in the first place isn't counted among the directors, so one director makes two
  // leaders to show.
  GuildInfoReceived info{.directors = 1};
  info.leaders[0].name.set("Lan");
  info.leaders[1].name.set("Mai");
  feed(info);
  EXPECT_EQ(names(client.all<notice::GuildMembers>().at(0).members), "Lan Mai ");

  GuildAnswer answer{.kind = 5};
  answer.list = {.count = 2};
  answer.list.entries[0].name.set("Hoa");
  answer.list.entries[1].name.set("Vy");
  feed(answer);
  EXPECT_EQ(names(client.all<notice::GuildReplyList>().at(0).list.entries), "Hoa Vy ");
}

TEST_F(GuildTest, LeavingClearsTheRecord) {
  join(0);
  EXPECT_EQ(guild().GetTongName(), "Thanh Long");
  // An empty record from the server means that he has no guild. It clears the name and puts him
  // back in camp 4, the camp of those without one.
  feed(TONG_SELF_INFO_SYNC{});
  EXPECT_FALSE(guild().IsInTong());
  EXPECT_EQ(guild().GetTongName(), "");
  EXPECT_EQ(Player[1].npc().m_CurrentCamp, 4);
}

}  // namespace
