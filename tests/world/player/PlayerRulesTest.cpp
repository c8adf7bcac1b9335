/*
 * Plays server messages into the client's player and checks the state that results and the bytes
 * the client sends back. The fixture enters a peaceful world for every test; feed stands for the
 * server's side, while sent gathers what goes out. Because sent keeps growing, a test clears it
 * just before the action it measures, or relies on an unchanged size to show that nothing was
 * sent.
 */
#include <algorithm>

#include "protocol/older/Figures.h"
#include "protocol/older/PlayerValues.h"
#include "protocol/older/Scripts.h"
#include "protocol/older/Teams.h"
#include "world/SampleWorld.h"
#include "world/figures/KNpc.h"
#include "world/player/KPlayer.h"
#include "world/shell/CoreShell.h"

namespace {

struct PlayerRulesTest : SampleWorldTest {
  PlayerRulesTest() { enter({.peaceful = true}); }
  KPlayer& player = Player[1];

  // The captain has a field of its own and only the first member slot is filled, so this team
  // counts as two people.
  TeamReceived teamOf(uint32_t captain, uint32_t member) {
    TeamReceived team{.captain = captain, .number = 7, .captainLevel = 30};
    team.members[0] = member;
    team.memberLevels[0] = 12;
    return team;
  }
  // A failed GetInfo means no team and is reported as 0, so the unfilled structure is never read.
  int members() {
    KUiPlayerTeam team;
    return player.m_cTeam.GetInfo(&team) ? team.members : 0;
  }
  // The text holds the question and then the answers, parted by '|'. The count is fixed at 2, so
  // data must carry two answers; its length is in bytes, not letters.
  void ask(uint8_t answered, std::string_view data) {
    feed(PLAYER_SCRIPTACTION_SYNC{.kind = ScriptActionKind::kQuestion,
                                  .count = 2,
                                  .answered = answered,
                                  .dataLength = static_cast<int32_t>(data.size())},
         data);
  }
};

TEST_F(PlayerRulesTest, PkValueHasBounds) {
  feed(PkValueChanged{.value = 15});
  EXPECT_EQ(player.m_cPK.GetPKValue(), 10);
  feed(PkValueChanged{.value = -3});
  EXPECT_EQ(player.m_cPK.GetPKValue(), 0);
}

TEST_F(PlayerRulesTest, TeamFollowsTheServer) {
  feed(teamOf(OlderEntry::kOwnId, 200));
  EXPECT_TRUE(player.m_cTeam.isCaptain());
  EXPECT_EQ(members(), 2);
  feed(TeamMemberAdded{.level = 5, .npc = 201, .name = fixedText<64>("TiểuMai")});
  EXPECT_EQ(members(), 3);
  feed(TeamMemberLeft{.value = 200});
  EXPECT_EQ(members(), 2);
  feed(TeamCaptainChanged{.captain = 201, .oldCaptain = OlderEntry::kOwnId});
  EXPECT_FALSE(player.m_cTeam.isCaptain());
  // The player's own departure ends the whole team on this client: the count drops from 2 to 0,
  // not to 1.
  feed(TeamMemberLeft{.value = OlderEntry::kOwnId});
  EXPECT_EQ(members(), 0);
}

TEST_F(PlayerRulesTest, OnlyTheCaptainInvitesAndKicks) {
  feed(teamOf(200, OlderEntry::kOwnId));
  sent.clear();
  player.TeamInviteAdd(300);
  EXPECT_TRUE(sent.empty());
}

TEST_F(PlayerRulesTest, WhoIsInvitedFirstIsAskedWhenTheTeamIsThere) {
  feed(FigureShown{.camp = 1, .kind = NpcKind::kPlayer, .x = OlderEntry::kX, .y = OlderEntry::kY, .npc = 300},
       "TiểuMai");
  // No team exists yet, so the invitation has to wait until TeamOpened arrives.
  player.TeamInviteAdd(300);
  feed(TeamCreated{.value = 7});
  sent.clear();
  feed(TeamOpened{.value = 1});
  EXPECT_EQ(std::ranges::count(sent, olderBytes(InviteToTeam{.value = 300})), 1);
  sent.clear();
  // The first opening used up the waiting invitation, so a second one must not repeat it.
  feed(TeamOpened{.value = 1});
  EXPECT_TRUE(sent.empty());
}

TEST_F(PlayerRulesTest, AnswersGoToWhoAsked) {
  ask(1, "Đi đâu?|Về nhà|Ra đồng");
  sent.clear();
  shell.OperationRequest(static_cast<unsigned>(Request::ChooseAnswer), 0, 1, 0, nullptr);
  ASSERT_EQ(sent.size(), 1u);
  EXPECT_EQ(sent[0], olderBytes(PLAYER_SELECTUI_COMMAND{.option = 1}));
  // sent is not cleared here: a size still at 1 proves that this answer stayed in the client.
  ask(0, "Xem gì?|Bản đồ|Túi");  // a script of the client
  shell.OperationRequest(static_cast<unsigned>(Request::ChooseAnswer), 0, 1, 0, nullptr);
  EXPECT_EQ(sent.size(), 1u);
}

TEST_F(PlayerRulesTest, ANewLevelBringsPointsAndLife) {
  feed(LevelReached{.level = 21,
                    .attributePoints = 10,
                    .skillPoints = 3,
                    .lifeMax = 600,
                    .staminaMax = 210,
                    .manaMax = 350});
  EXPECT_EQ(player.npc().m_Level, 21);
  EXPECT_EQ(player.m_nAttributePoint, 10);
  EXPECT_EQ(player.m_nSkillPoint, 3);
  EXPECT_EQ(player.npc().m_CurrentLifeMax, 600);
}

TEST_F(PlayerRulesTest, StatesOutliveANewCalculation) {
  constexpr int kSkill = 1, kTicks = 500, kAttackRating = 56;
  feed(RecomputeValues{});
  const int rating = player.npc().m_CurrentAttackRating;
  const StateAttribute more{kAttackRating, {50, 0, 0}};
  feed(OwnStateEffect{.skill = kSkill, .level = 1, .time = kTicks},
       {reinterpret_cast<const char*>(&more), sizeof more});
  EXPECT_EQ(player.npc().m_CurrentAttackRating, rating + 50);
  // The effect must be counted exactly once after recalculating: neither lost (rating) nor doubled
  // (rating + 100).
  feed(RecomputeValues{});
  EXPECT_EQ(player.npc().m_CurrentAttackRating, rating + 50);
  EXPECT_EQ(player.npc().GetSkillLeftTime(kSkill), kTicks);
}

TEST_F(PlayerRulesTest, PointsAreSpentOneRequestAtATime) {
  sent.clear();
  player.ApplyAddBaseAttribute(0, 3);
  ASSERT_EQ(sent.size(), 1u);
  EXPECT_EQ(sent[0], olderBytes(SpendAttribute{.kind = 0, .points = 3}));
  // Kind 4, zero points and 255 points must each leave sent at the single request made above.
  player.ApplyAddBaseAttribute(4, 3);
  player.ApplyAddBaseAttribute(0, 0);
  player.ApplyAddBaseAttribute(0, 255);
  EXPECT_EQ(sent.size(), 1u);
  EXPECT_EQ(player.ApplyAddSkillLevel(1, 3), 0);  // two points are left
}

}  // namespace
