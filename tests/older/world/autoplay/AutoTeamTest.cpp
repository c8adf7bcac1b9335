/*
 * Checks automatic play in a team, both as a member who helps and follows his captain and as a
 * captain who invites, admits and expels. An OlderTeam message makes the team, and the place of
 * the player's m_ID in it decides which role he has. MHParty looks after the membership, MHMove
 * follows and MHAttack picks the target. They remember times, invited players and the captain
 * between calls, so the order of calls within a test matters.
 */
#include "older/world/autoplay/AutoPlayTest.h"

#include "older/world/Entry.h"
#include "older/world/autoplay/KScenePlaceCVN.h"
#include "older/world/unused/SetAutoPlay.h"
#include "protocol/older/Teams.h"

namespace {

TEST_F(AutoPlayTest, HelpsItsCaptain) {
  const int captain = addFigure(NpcKind::kPlayer, 50);
  feedBytes(OlderTeam{.captain = Npc[captain].m_ID, .members = {own.m_ID}}.message());
  // A captain without a target becomes the target himself, while one who fights 7 hands that
  // target on.
  for (const int enemy : {0, 7}) {
    Npc[captain].m_TargetNpc = enemy;
    ask(request::SetAutoPlay{29, 1});
    EXPECT_EQ(own.m_TargetNpc, enemy ? enemy : captain);
  }
}

TEST_F(AutoPlayTest, LeavesASmallTeamAfterSomeMinutes) {
  autoOptions->set(Auto::TuRoiNhomCK, true);  // of fewer than three, for three minutes
  const auto leaves = [&](std::initializer_list<uint32_t> members) {
    feedBytes(OlderTeam{.captain = 300, .members = members}.message());
    // These calls come at 0, 60, 120 and 180 seconds, and the last one at 240: after exactly three
    // minutes it still stays.
    for (int minute = 0; minute <= 3; ++minute) {
      autoPlay->MHParty();
      EXPECT_EQ(count(kLeaveTeam), 0);
      test.frame(60);
    }
    autoPlay->MHParty();
    return count(kLeaveTeam) > 0;
  };
  // The captain counts too: 300, the player and 301 are three, which is enough.
  EXPECT_FALSE(leaves({own.m_ID, 301}));
  EXPECT_TRUE(leaves({own.m_ID}));
}

TEST_F(AutoPlayTest, ExpelsWhoIsAbsentWhileTheCaptainIsThere) {
  autoOptions->set(Auto::TuKichMemCK, true);  // after three minutes
  // No figure has the id 300, so this member is absent from the start.
  feedBytes(OlderTeam{.captain = own.m_ID, .members = {300}}.message());
  sent.clear();
  const auto expels = [&](bool inField, int minutes) {
    own.m_FightMode = inField;
    for (int minute = 0; minute < minutes; ++minute) {
      autoPlay->MHParty();
      test.frame(60);
    }
    return !newlySent().empty();
  };
  EXPECT_FALSE(expels(true, 2));
  EXPECT_FALSE(expels(false, 5));
  EXPECT_FALSE(expels(true, 3)) << "he has been in town himself";
  // These two calls come 180 and 240 seconds after the first one back in the field. The stay in
  // town has started the time anew, or the three minutes before would have been enough.
  EXPECT_TRUE(expels(true, 2));
}

TEST_F(AutoPlayTest, InvitesEachPlayerOnce) {
  autoOptions->set(Auto::TuDongMoiCK, true);
  autoOptions->set(Auto::AutoInvite, std::string("Luôn luôn"));
  strCoreInfo["AutoInvite2"] = "Luôn luôn";
  std::vector<uint32_t> members;
  const auto invited = [&](uint32_t id) {
    feedBytes(OlderTeam{.captain = own.m_ID, .members = members}.message());
    feed(TeamOpened{.value = 1});
    sent.clear();
    // Three calls, one request: a player who hasn't answered yet isn't asked again.
    for (int call = 0; call < 3; ++call) autoPlay->MHParty();
    return sent == std::vector<std::string>{olderBytes(InviteToTeam{.value = id})};
  };
  for (int i = 0; i < 4; ++i) {
    const uint32_t newcomer = Npc[addFigure(NpcKind::kPlayer, 60)].m_ID;
    EXPECT_TRUE(invited(newcomer)) << i;
    if (i % 2) members.push_back(newcomer);  // the others refuse
  }
  members.clear();  // the captain has expelled them
  // Only the calls matter here, not the result. All four figures are still near and outside the
  // team, but each has had his invitation.
  invited(0);
  EXPECT_TRUE(sent.empty());
}

TEST_F(AutoPlayTest, FollowsItsCaptainAtADistance) {
  autoOptions->set(Auto::TheoSauDTCK, true);
  autoOptions->set(Auto::KhoangCachTheoSauEdit, std::string("150"));
  const int captain = addFigure(NpcKind::kPlayer, 0);
  feedBytes(OlderTeam{.captain = Npc[captain].m_ID, .members = {own.m_ID}}.message());
  const auto follows = [&](int distance) {
    own.SetPos(SmallMap::kX - distance, SmallMap::kY);
    // Cleared so that the check below shows MHMove itself choosing the captain.
    own.m_TargetNpc = 0;
    sent.clear();
    autoPlay->MHMove();
    return count(kRun) > 0;
  };
  EXPECT_FALSE(follows(150));
  EXPECT_TRUE(follows(160));
  EXPECT_EQ(own.m_TargetNpc, captain);

  // Beside his captain he stays and fights, wherever he used to.
  g_ScenePlaceVN->LoadDataMap(SmallMap::kId);
  // Route and origin both lie 1000 units to the left, so a run request would betray that the way
  // of moving had won over the captain, who is within the 150.
  g_ScenePlaceVN->LoadNode(textf("%d,%d", SmallMap::kX - 1000, SmallMap::kY));
  autoOptions->m_aroundPoint.map = SmallMap::kId;
  own.m_OriginX = SmallMap::kX - 1000;
  own.m_OriginY = SmallMap::kY;
  own.SetPos(SmallMap::kX - 100, SmallMap::kY);
  const int monster = addFigure(NpcKind::kMonster, 30);
  for (const Auto way : {Auto::DCNgauNhienCK, Auto::QuanhDiemCK, Auto::DanhTheoToaDoCK}) {
    *autoPlay = {};
    autoOptions->set(way, true);
    own.m_TargetNpc = 0;
    sent.clear();
    for (int call = 0; call < 3; ++call) autoPlay->MHMove();
    EXPECT_EQ(count(kRun), 0) << static_cast<int>(way);
    autoPlay->MHAttack();
    EXPECT_EQ(own.m_TargetNpc, monster) << static_cast<int>(way);
  }

  // This way gives no run orders of its own, so a run could only be meant for the captain.
  autoOptions->set(Auto::DCNgauNhienCK, true);
  EXPECT_FALSE(follows(1300)) << "he has lost him";
}

// The figures have other slots there.
TEST_F(AutoPlayTest, OnANewMapItDoesNotLookForMonstersWhereItsCaptainWas) {
  autoOptions->set(Auto::TheoSauDTCK, true);
  const int captain = addFigure(NpcKind::kPlayer, 0);
  feedBytes(OlderTeam{.captain = Npc[captain].m_ID, .members = {own.m_ID}}.message());
  // Lets it take note of its captain before the map changes.
  autoPlay->MHMove();
  g_ScenePlaceVN->LoadDataMap(SmallMap::kId);
  // The old slot now stands 700 units away with a monster on the same spot. A search around it
  // would take that one instead of the monster 60 units from the player.
  Npc[captain].SetPos(SmallMap::kX + 700, SmallMap::kY);
  addFigure(NpcKind::kMonster, 700);
  const int near = addFigure(NpcKind::kMonster, 60);
  autoPlay->MHAttack();
  EXPECT_EQ(own.m_TargetNpc, near);
}

TEST_F(AutoPlayTest, ACaptainLetsInWhoApplies) {
  struct : RecordingLayer {
    uint32_t takeWaitingQuestion(int kind) override { return kind == 8 ? 300 : 0; }
  } asked;
  strCoreInfo["AutoInvite2"] = "Luôn luôn";
  autoOptions->set(Auto::AutoInvite, std::string("Luôn luôn"));
  feedBytes(OlderTeam{.captain = own.m_ID}.message());
  // Whether it invites others makes no difference to somebody who applies. No other player is
  // near, so the single request is the answer to 300.
  for (const bool invites : {false, true}) {
    autoOptions->set(Auto::TuDongMoiCK, invites);
    sent.clear();
    autoPlay->MHParty();
    EXPECT_EQ(sent.size(), 1u) << invites;
  }
}

}  // namespace
