// Fights between players, teams and friends, as far as the client decides.
#include "older/world/Entry.h"
#include "older/world/items/OwnItemsTest.h"
#include "older/world/player/FriendStore.h"
#include "older/world/player/KPlayerSet.h"
#include "older/world/player/PlayerRequests.h"
#include "older/world/player/TeamRequests.h"
#include "older/world/shell/Core.h"
#include "protocol/older/Friends.h"
#include "protocol/older/Guilds.h"
#include "protocol/older/Teams.h"

namespace {

using Sent = std::vector<std::string>;

struct PeopleTest : OwnItemsTest {
  KPlayer& player = Player[1];

  // Puts the player into a team by a message of the server. The captain is not repeated among the
  // members. What was sent so far is dropped, so a test then sees just its own requests.
  void team(uint32_t captain, const std::vector<uint32_t>& members) {
    feedBytes(OlderTeam{.captain = captain, .members = members}.message());
    sent.clear();
  }
};

TEST_F(PeopleTest, AnEnemyStaysTheOneWhoWasNamedFirst) {
  const KPlayerPK& pk = player.m_cPK;
  feed(EnmityChanged{.state = KPlayerPK::kCountDown, .npc = 300}, "Lan");
  // An id of 0 names nobody, so the target and the name from the countdown must survive the step
  // to the fight. An id other than 0, as 301 below, does replace the target.
  feed(EnmityChanged{.state = KPlayerPK::kFighting, .npc = 0});
  EXPECT_EQ(pk.m_nEnmityTarget, 300);
  EXPECT_EQ(pk.m_szEnmityName, "Lan");
  feed(EnmityChanged{.state = KPlayerPK::kFighting, .npc = 301});
  EXPECT_EQ(pk.m_nEnmityTarget, 301);
  feed(ExerciseChanged{.state = 1, .npc = 302}, "Mai");
  EXPECT_EQ(pk.m_nEnmityState, KPlayerPK::kNoEnmity) << "a duel ends the other fight";
  EXPECT_EQ(pk.m_nExerciseTarget, 302);
  // State 0 ends the duel although the message still names 302, so the target has to be reset by
  // the state and not copied from the message.
  feed(ExerciseChanged{.state = 0, .npc = 302}, "Mai");
  EXPECT_EQ(pk.m_nExerciseTarget, 0);
}

TEST_F(PeopleTest, OnlyTheCaptainDecidesAboutMembers) {
  // The same three requests are made in both roles. A plain member's must end in the client, while
  // the captain's go out in the order in which they were made.
  for (const bool captain : {false, true}) {
    if (captain)
      team(OlderEntry::kOwnId, {300});
    else
      team(300, {OlderEntry::kOwnId});
    ask(request::KickFromTeam{300});
    ask(request::MakeCaptain{300});
    player.ApplyTeamDismiss();
    const Sent all{olderBytes(KickTeamMember{.value = 300}), olderBytes(ChangeCaptain{.value = 300}),
                   olderBytes(DismissTeam{})};
    EXPECT_EQ(newlySent(), captain ? all : Sent{});
  }
}

TEST_F(PeopleTest, AnApplicantIsAcceptedOrForgotten) {
  team(OlderEntry::kOwnId, {300});
  // The same applicant stands in two places, because he is answered twice below: refused first,
  // then accepted.
  player.m_cTeam.m_sApplyList[0].id = player.m_cTeam.m_sApplyList[1].id = 301;
  ask(request::AnswerApplicant{.npcId = 301, .accept = false});
  // A refusal is settled in the client; the server hears of an applicant when he is accepted.
  EXPECT_EQ(newlySent(), Sent{});
  ask(request::AnswerApplicant{.npcId = 301, .accept = true});
  ask(request::LeaveTeam{});
  EXPECT_EQ(newlySent(), (Sent{olderBytes(AcceptApplicant{.value = 301}), olderBytes(LeaveTeam{})}));
}

TEST_F(PeopleTest, AFullTeamStaysClosed) {
  // The first leadership level allows 2 members. The captain is not counted: with 300 alone the
  // team may still open, with 300 and 301 it is full.
  folder.write("settings/npc/player/level_lead_exp.txt", "level\texp\tmembers\r\n1\t100\t2\r\n");
  folder.write("settings/npc/player/level_exp.txt", "level\texp\r\n1\t48\r\n");
  folder.write("settings/npc/player/level_add.txt", "series\ta\r\nmetal\t5\r\n");
  for (const std::vector<uint32_t>& members : {std::vector<uint32_t>{300}, {300, 301}}) {
    team(OlderEntry::kOwnId, members);
    EXPECT_EQ(ask(request::OpenTeam{true}), members.size() < 2) << members.size();
    // Closing has no such limit and must work for a full team too.
    EXPECT_TRUE(ask(request::OpenTeam{false}));
  }
}

TEST_F(PeopleTest, OnlyNewcomersJoinANewcomersTeam) {
  Npc[2].m_ID = 300;
  Npc[2].SetMenuState(MenuState::kTeamOpen);
  // Camp 0 is that of the newcomers. A newcomer may apply to either captain, but a player of camp
  // 1 is turned away by a captain of camp 0, so the rule works in one direction.
  const struct {
    int own, captain;
    bool applies;
  } cases[] = {{0, 0, true}, {0, 1, true}, {1, 0, false}, {1, 1, true}};
  for (const auto& c : cases) {
    npc().m_Camp = c.own;
    Npc[2].m_Camp = c.captain;
    client.texts.clear();
    // The request names the place of the figure in Npc, which is 2, while the message to the
    // server carries its id, 300. Mixing them up would address somebody else.
    ask(request::JoinTeamOf{2});
    EXPECT_EQ(client.texts.size(), 1u) << "the player is told what happens";
    EXPECT_EQ(newlySent(), c.applies ? Sent{olderBytes(JoinTeam{.value = 300})} : Sent{}) << &c - cases;
  }
}

TEST_F(PeopleTest, WhoGetsNoAnswerFromACaptainIsToldSoOnce) {
  Npc[2].m_ID = 300;
  Npc[2].SetMenuState(MenuState::kTrading);  // his team may be open nevertheless
  // A figure shows one sign at a time, so the sign of a trade says nothing about the team. The
  // application goes out instead of being refused here.
  player.ApplyAddTeam(2);
  EXPECT_EQ(newlySent(), Sent{olderBytes(JoinTeam{.value = 300})});
  client.texts.clear();
  // The wait for an answer runs out somewhere within these ticks. One text in all of them shows
  // that it ends the waiting as well and is not told again on later ticks.
  for (int tick = 0; tick < 1000; ++tick) player.Active();
  EXPECT_EQ(client.texts.size(), 1u);
}

TEST_F(PeopleTest, WhoAsksToJoinAnotherTeamIsToldToLeaveHis) {
  Npc[2].m_ID = 300;
  Npc[2].SetMenuState(MenuState::kTeamOpen);
  // A team without further members is enough to keep its captain from applying elsewhere.
  team(OlderEntry::kOwnId, {});
  newlySent();
  client.texts.clear();
  player.ApplyAddTeam(2);
  EXPECT_EQ(newlySent(), Sent{});
  EXPECT_EQ(client.texts.size(), 1u);
}

TEST_F(PeopleTest, WhoAsksToJoinAClosedTeamIsToldSo) {
  // No menu state is set, so no open team is shown. The text must come for a newcomer as well as
  // for others, and once, not together with a second one about the camp.
  Npc[2].m_ID = 300;
  for (const int camp : {0, 1}) {
    npc().m_Camp = camp;
    client.texts.clear();
    player.ApplyAddTeam(2);
    EXPECT_EQ(client.texts.size(), 1u) << camp;
  }
}

TEST_F(PeopleTest, InvitationsAreAnsweredByItselfIfThePlayerWants) {
  const auto invite = [&] {
    feed(TEAM_INVITE_ADD_SYNC{.npc = 300}, "Lan");
    return newlySent();
  };
  EXPECT_EQ(invite(), Sent{}) << "the player is asked";
  // From here on the refusal stays switched on. The last step shows that the two other switches
  // together go before it: the answer is then 1 instead of 0.
  player.m_cTeam.SetAutoRefuseInvite(1);
  EXPECT_EQ(invite(), Sent{olderBytes(AnswerTeamInvitation{.accept = 0, .npc = 300})});
  UnofferedOptions& options = player.setUnoffered();
  options.m_cTeamSwitch1 = options.m_cTeamSwitch2 = 1;
  EXPECT_EQ(invite(), Sent{olderBytes(AnswerTeamInvitation{.accept = 1, .npc = 300})});
}

TEST_F(PeopleTest, TheAnswerGoesToWhoAsked) {
  strCoreInfo["MSG_CHAT_GET_FRIEND_APPLY"] = strCoreInfo["MSG_TONG_TRANSFER_ADD_APPLY"] = "from %s";
  feed(FriendApplies{.npc = 300, .name = fixedText<64>("Lan")});
  EXPECT_EQ(client.texts.back(), "from Lan");
  EXPECT_EQ(client.asker.index, 300);
  // Both kinds of question share one asker, so the later one replaces 300 by 301. The name ends
  // before the last four bytes, which leaves Mai of the seven characters.
  feed(GuildApplication{.npc = 301}, "MaiABCD");  // four bytes follow the name
  EXPECT_EQ(client.texts.back(), "from Mai");
  EXPECT_EQ(client.asker.index, 301);
}

TEST_F(PeopleTest, FriendsAreListedOnce) {
  AddList("friend", "Lan", 0);
  // A name that is already listed is not added again, even when the last argument differs.
  AddList("friend", "Lan", 1);
  AddList("blacklist", "Lan", 0);
  EXPECT_EQ(friendStore->m_brothers.size(), 1u);
  // Erasing goes by the name and reaches both lists, so nothing of Lan is left in the black list
  // either.
  EraseFriend("Lan");
  EXPECT_TRUE(friendStore->m_brothers.empty() && friendStore->m_blackList.empty());
}

// The last byte: 0 accepted, 1 refused.
TEST_F(PeopleTest, AFriendGetsTheRightAnswer) {
  for (const bool accepts : {false, true}) {
    ask(request::AnswerFriend{"Lan", accepts});
    const Sent answer = newlySent();
    ASSERT_EQ(answer.size(), 1u);
    // The length is given because the third byte is zero, which would otherwise end the string
    // there. The name follows the first six bytes, which makes nine.
    EXPECT_EQ(answer[0].substr(0, 9), std::string("\xFC\x46\0\7\1\xFFLan", 9));
    EXPECT_EQ(answer[0].back(), accepts ? '\0' : '\1');
  }
}

}  // namespace
