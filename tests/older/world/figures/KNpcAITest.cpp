/*
 * Checks what the player's character does by itself, judged by the requests it sends and the
 * target it is left with. Many tests place somebody near the player, set m_TargetNpc, call
 * NpcAI->Activate for one tick and read the first byte of the last request. Others call the steps
 * of automatic play directly and set its routes and counters through Player[1]. The AI remembers
 * things from one call to the next, so the order of calls and the ticks without a target are part
 * of the tests.
 */
#include "older/world/figures/KNpcAI.h"

#include "older/world/SmallMap.h"
#include "older/world/WorldTest.h"
#include "older/world/map/FaceBook_link.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/Ticks.h"
#include "protocol/older/Figures.h"

namespace {

// As letters they are K, M and v.
constexpr char kWalk = 75, kSkill = 77, kTalk = 118;  // first bytes of requests

class KNpcAITest : public WorldTest {
 public:
  // The distances in the tests are measured against this radius: somebody at 60 can be struck at
  // once, somebody at 200 has to be approached first.
  KNpcAITest() { player.m_AttackRadius = 100; }
  SmallMap map{folder};
  KNpc& player = Npc[SmallMap::kPlayer];
  // It removes nothing from the list. A test that wants to know whether a tick sent anything must
  // clear sent before it, or it sees an earlier request again.
  char lastSent() const { return sent.empty() ? 0 : sent.back()[0]; }
};

TEST_F(KNpcAITest, TheOwnCharacterSwitchesThePictureOn) {
  g_ScenePlace->setIsPaint(false);  // as each new map does
  NpcAI->Activate(SmallMap::kPlayer);
  EXPECT_TRUE(g_ScenePlace->isPaint());
}

TEST_F(KNpcAITest, ApproachesAnEnemyAndStrikes) {
  KNpc& monster = SmallMap::place(2, NpcKind::kMonster, SmallMap::kX + 200, SmallMap::kY);
  player.m_TargetNpc = 2;
  NpcAI->Activate(SmallMap::kPlayer);
  EXPECT_EQ(lastSent(), kWalk);
  // Now it is within the radius of 100, so the same call strikes instead of walking.
  monster.SetPos(SmallMap::kX + 60, SmallMap::kY);
  NpcAI->Activate(SmallMap::kPlayer);
  EXPECT_EQ(lastSent(), kSkill);
  monster.m_Doing = Doing::kDeath;
  NpcAI->Activate(SmallMap::kPlayer);
  EXPECT_EQ(player.m_TargetNpc, 0);
}

// Behind an enemy player are his friends, who strike back.
TEST_F(KNpcAITest, WithoutManaHeStaysWhereHeIsAndKeepsHisEnemyPlayer) {
  constexpr int kSpell = 3, kOther = 2, kTooFar = 200;
  constexpr char kStop = 76;  // he runs to where he is
  // Skill 3 costs 30 mana, so 100 is enough for it and 10 is not.
  folder.write(
      "settings/Skills.txt",
      "SkillId\tSkillStyle\tCostValue\tAttackRadius\r\n1\t0\t0\t100\r\n2\t0\t0\t100\r\n3\t0\t30\t100");
  player.SetActiveSkill(player.m_SkillList.Add(kSpell, 1));
  // Against a player, the first tick without mana stops the run, the next one has nothing left to
  // stop, and with mana he walks again. If he never set out, nothing is sent at all. A monster is
  // approached even without mana.
  const struct {
    int kind;
    std::vector<int> mana;       // at each tick
    std::vector<char> requests;  // 0: none
  } cases[] = {{NpcKind::kPlayer, {100, 10, 10, 100}, {kWalk, kStop, 0, kWalk}},
               {NpcKind::kPlayer, {10, 10}, {0, 0}},
               {NpcKind::kMonster, {100, 10, 10}, {kWalk, kWalk, kWalk}}};
  for (const auto& c : cases) {
    KNpc& other = SmallMap::place(kOther, c.kind, SmallMap::kX + kTooFar, SmallMap::kY);
    other.m_FightMode = 1;
    other.m_PKFlag = PkMode::kKill;
    player.m_TargetNpc = 0;
    // A tick without a target ends the pursuit of the case before, so that each case begins with a
    // new one.
    NpcAI->Activate(SmallMap::kPlayer);
    player.m_TargetNpc = kOther;
    std::vector<char> requests;
    for (const int mana : c.mana) {
      player.m_CurrentMana = mana;
      sent.clear();
      NpcAI->Activate(SmallMap::kPlayer);
      requests.push_back(lastSent());
    }
    EXPECT_EQ(requests, c.requests) << &c - cases;
    EXPECT_EQ(player.m_TargetNpc, kOther) << &c - cases;
  }
}

TEST_F(KNpcAITest, TheAttackKeyChoosesWhomToFight) {
  constexpr int kFought = 2, kOther = 3, kFarSkill = 3, kLeft = 0, kRight = 1;
  constexpr int kMonster = NpcKind::kMonster, kHuman = NpcKind::kPlayer;
  folder.write("settings/Skills.txt",
               "SkillId\tSkillStyle\tAttackRadius\r\n1\t0\t100\r\n2\t0\t100\r\n3\t0\t300");
  // This skill reaches 300. A player at 250 is therefore within reach of the right key, while with
  // the left key he counts as one whom he can't get to.
  player.m_SkillList.Add(kFarSkill, 1);
  Player[1].m_nRightSkill = kFarSkill;
  struct Enemy {
    int kind, distance, doing = Doing::kStand;
  };
  // The key is pressed after so many seconds of pursuit, with 0 at once. One second without
  // getting nearer is too short to give up a target, three are enough, unless it comes closer or
  // flees. Another player at 60 is within the radius of 100 and draws him away from a player he is
  // still running after; one at 150 does so only if he is after a monster.
  const struct {
    const char* situation;
    Enemy fought, other;
    bool turns;  // to the other one
    int seconds = 0, comesNearer = 0, key = kLeft;
  } cases[] = {
      {"he has tapped one, and another one bites him", {kMonster, 200}, {kMonster, 40}, false},
      {"what he fights is dead", {kMonster, 40, Doing::kDeath}, {kMonster, 150}, true},
      {"the server hasn't let him go yet", {kMonster, 200}, {kMonster, 40}, false, 1},
      {"he can't get there", {kMonster, 200}, {kMonster, 40}, true, 3},
      {"he can't get there, and the next one is further away", {kMonster, 130}, {kMonster, 170}, true, 3},
      {"it comes to him", {kMonster, 200}, {kMonster, 40}, false, 3, 2},
      {"he can't get to a player", {kHuman, 250}, {kMonster, 60}, true, 3},
      {"the player flees", {kHuman, 250, Doing::kRun}, {kMonster, 60}, false, 3},
      {"the key's skill reaches the player", {kHuman, 250}, {kMonster, 60}, false, 3, 0, kRight},
      {"a player strikes him while he fights a monster", {kMonster, 70}, {kHuman, 60}, true},
      {"a monster is nearer than the other player", {kMonster, 60}, {kHuman, 70}, false},
      {"a player strikes him while he runs after a monster", {kMonster, 150}, {kHuman, 60}, true},
      {"a mage strikes him from afar while he runs after a monster", {kMonster, 200}, {kHuman, 150}, true},
      {"two players strike him", {kHuman, 70}, {kHuman, 60}, false},
      {"a player strikes him while he runs after another one", {kHuman, 200}, {kHuman, 60}, true},
      {"he runs after a player, and another one stands across the river",
       {kHuman, 200},
       {kHuman, 150},
       false},
  };
  for (const auto& c : cases) {
    for (const auto& [slot, enemy] : {std::pair{kFought, c.fought}, std::pair{kOther, c.other}}) {
      // They stand on opposite sides of him, so the way to one doesn't bring him nearer to the
      // other.
      const int side = slot == kFought ? 1 : -1;
      KNpc& npc = SmallMap::place(slot, enemy.kind, SmallMap::kX + side * enemy.distance, SmallMap::kY);
      npc.m_Doing = enemy.doing;
      npc.m_FightMode = 1;
      npc.m_PKFlag = PkMode::kKill;
    }
    // The key of the case before may have left the radius of another skill here.
    player.m_AttackRadius = 100;
    player.m_TargetNpc = 0;
    NpcAI->Activate(SmallMap::kPlayer);
    player.m_TargetNpc = kFought;
    for (int tick = 0; tick < c.seconds * kTicksPerSecond; ++tick) {
      NpcAI->Activate(SmallMap::kPlayer);
      // With 2 per tick it stands at 200, 198, 196 and so on. With 0 it is put back on the same
      // spot, so he gets no nearer by its doing.
      Npc[kFought].SetPos(SmallMap::kX + c.fought.distance - c.comesNearer * tick, SmallMap::kY);
    }
    NpcAI->mainSkillattack(SmallMap::kPlayer, c.key);
    EXPECT_EQ(player.m_TargetNpc, c.turns ? kOther : kFought) << c.situation;
  }
}

// The server would let him run on to where he was going.
TEST_F(KNpcAITest, WithoutAnEnemyTheAttackKeyStopsHimThereToo) {
  player.m_Doing = Doing::kRun;
  NpcAI->mainSkillattack(SmallMap::kPlayer, 0);
  // The only request is a run to the place where he already stands, which replaces the destination
  // that the server knows.
  EXPECT_EQ(sent, std::vector{olderBytes(::Run{.x = SmallMap::kX, .y = SmallMap::kY})});
  tick();
  EXPECT_EQ(player.m_Doing, Doing::kStand);
}

TEST_F(KNpcAITest, ASellerFollowsNobody) {
  KNpc& customer = SmallMap::place(2, NpcKind::kPlayer, SmallMap::kX + 200, SmallMap::kY);
  // Being of the same camp makes the customer somebody to follow, not an enemy. The first round
  // shows that he is followed, so that the silence of the second one is due to the stall alone.
  customer.m_CurrentCamp = player.m_CurrentCamp;
  for (const uint8_t sells : {0, 1}) {
    player.m_IsStall = sells;
    player.m_TargetNpc = 2;
    sent.clear();
    NpcAI->Activate(SmallMap::kPlayer);
    EXPECT_EQ(sent.empty(), sells);
  }
}

// He runs after somebody when the fight begins.
TEST_F(KNpcAITest, OnlyATeamMateWhoBecomesAnEnemyByThePkModesMustBeChosenAnew) {
  constexpr int kBlow = 3;
  folder.write("settings/Skills.txt",
               "SkillId\tTargetEnemy\tAttackRadius\r\n1\t1\t100\r\n2\t1\t100\r\n3\t1\t100");
  player.m_SkillList.Add(kBlow, 1);
  Player[1].m_nLeftSkill = kBlow;
  const struct {
    const char* who;
    bool isTeamMate, inDuel, isStruck;
  } cases[] = {{"a stranger of another camp", false, false, true},
               {"a duelist", false, true, true},
               {"a duelist of the own team", true, true, true},
               {"a team mate of another camp", true, false, false}};
  for (const auto& c : cases) {
    KNpc& other = SmallMap::place(2, NpcKind::kPlayer, SmallMap::kX + 60, SmallMap::kY);
    Player[1].m_cTeam.m_nFlag = c.isTeamMate;
    // The other one becomes a team mate by being captain of the team whose flag the player
    // carries.
    g_Team[0].m_Captain.id = c.isTeamMate ? static_cast<int>(other.m_ID) : 0;
    // In the same camp only the duel can make them enemies.
    if (c.inDuel) other.m_Camp = other.m_CurrentCamp = player.m_CurrentCamp;
    Player[1].m_cPK = {};
    other.m_FightMode = 0;
    // Without an active skill the blow below must fetch skill 3 from the left key, which is
    // checked after it.
    player.m_ActiveSkillId = player.m_ActiveSkillIdx = 0;
    player.m_TargetNpc = 2;
    const auto request = [this] {
      sent.clear();
      NpcAI->Activate(SmallMap::kPlayer);
      return lastSent();
    };
    // There is no enmity yet, so he merely goes after him, even at a distance of 60.
    EXPECT_EQ(request(), kWalk) << c.who;

    other.m_FightMode = 1;
    if (c.inDuel) {
      Player[1].m_cPK.m_nExerciseTarget = static_cast<int>(other.m_ID);
    } else {
      Player[1].m_cPK.SetNormalPKState(PkMode::kKill, 0);
    }
    // The target is still the one from before the fight. A stranger or a duelist is struck in the
    // same tick, but a team mate is let go without any request, so that nobody strikes a friend
    // just because the mode was switched.
    EXPECT_EQ(request(), c.isStruck ? kSkill : 0) << c.who;
    EXPECT_EQ(player.m_TargetNpc, c.isStruck ? 2 : 0) << c.who;
    if (c.isStruck) EXPECT_EQ(player.m_ActiveSkillId, kBlow) << c.who;
    // Chosen again during the fight, the team mate is struck like the others.
    player.m_TargetNpc = 2;
    EXPECT_EQ(request(), kSkill) << c.who;
  }
}

TEST_F(KNpcAITest, AimingByHandHindersOnlyAutomaticPlay) {
  // It reports aiming for the whole test. The monster is struck nevertheless, because this is an
  // ordinary tick and automatic play isn't switched on here.
  struct : RecordingLayer {
    bool isAimingByHand() override { return true; }
  } aiming;
  SmallMap::place(2, NpcKind::kMonster, SmallMap::kX + 60, SmallMap::kY);
  player.m_TargetNpc = 2;
  NpcAI->Activate(SmallMap::kPlayer);
  EXPECT_EQ(lastSent(), kSkill);
}

TEST_F(KNpcAITest, AWayThatWasBrokenOffNoLongerLeadsThroughWalls) {
  player.m_CurrentLife = 100;
  Player[1].setFindPathState(true, false);
  // This leaves the character marked as walking a found path while the path finder has none. Its
  // next tick must clear that mark.
  g_fp->setFaceBookState(0, false);
  g_fp->Activate();
  EXPECT_FALSE(Player[1].m_bFindPathState);
}

// It leaves its radius of 100 and goes back until it is within 50.
TEST_F(KNpcAITest, AnimalsStayAroundTheirHome) {
  KNpc& deer = SmallMap::place(2, NpcKind::kShow, SmallMap::kX, SmallMap::kY);
  KNpcAI::SetCurpos(2, SmallMap::kX, SmallMap::kY);
  deer.m_ActiveRadius = deer.m_CurrentActiveRadius = 100;
  // KeepActiveRange takes no argument and works on the figure in this slot, whose home was set
  // above.
  NpcAI->m_NpcIndex = 2;
  // The order of the rows matters: at 90 the deer is free on its way out but still bound for home
  // on its way back, as the answer depends on the one before.
  struct {
    int distance, goesHome;
  } const walk[] = {{90, 0}, {110, 1}, {90, 1}, {51, 1}, {50, 0}, {90, 0}};
  for (const auto& [distance, goesHome] : walk) {
    deer.SetPos(SmallMap::kX + distance, SmallMap::kY);
    EXPECT_EQ(NpcAI->KeepActiveRange(), goesHome) << distance;
  }
}

TEST_F(KNpcAITest, ARecordedRouteIsWalkedThereAndBack) {
  std::string route;
  // 300 rows whose points repeat every four: 0, 20, 40 and 60 to the right.
  for (int i = 0; i < 300; ++i) route += textf("7\t%d\t%d\r\n", SmallMap::kX + i % 4 * 20, SmallMap::kY);
  Player[1].m_Route.LoadText(route);
  Player[1].m_AutoRouteIndex = 299;
  Player[1].m_AutoRouteChosen = true;
  std::vector<int> rows;
  for (int i = 0; i < 3; ++i) {
    const int row = Player[1].m_AutoRouteIndex;
    // Rows count from 1, so row 299 lies at 298 % 4 * 20 = 40. Standing on the point of the
    // current row makes each call move on by one: from 299 to 300, there it turns, then 299 and
    // 298.
    player.SetPos(SmallMap::kX + (row - 1) % 4 * 20, SmallMap::kY);
    NpcAI->MoveJiaoBen(SmallMap::kPlayer);
    rows.push_back(Player[1].m_AutoRouteIndex);
  }
  EXPECT_EQ(rows, (std::vector<int>{300, 299, 298}));

  // The direction is still backwards from the loop above, which is why row 1 is a place to turn.
  Player[1].m_AutoRouteIndex = 1;
  player.SetPos(SmallMap::kX, SmallMap::kY);
  NpcAI->MoveJiaoBen(SmallMap::kPlayer);
  NpcAI->MoveJiaoBen(SmallMap::kPlayer);
  EXPECT_EQ(Player[1].m_AutoRouteIndex, 2) << "at the start it turns again";
}

// It leaves its radius of 100 and goes back until it is within 10.
TEST_F(KNpcAITest, AutomaticPlayComesBackToItsPlace) {
  KNpcAI::SetCurpos(SmallMap::kPlayer, SmallMap::kX, SmallMap::kY);
  player.m_CurrentActiveRadius = 100;
  const std::pair<int, int> walk[] = {{90, 0}, {110, 1}, {90, 1}, {11, 1}, {10, 0}, {90, 0}};
  for (const auto& [distance, goesBack] : walk) {
    player.SetPos(SmallMap::kX + distance, SmallMap::kY);
    // Unlike KeepActiveRange, this one is told its radius and its character. What it remembers
    // between calls works the same way: 90 gives 0 before he has left the radius and 1 while he is
    // returning.
    EXPECT_EQ(NpcAI->KeepActiveCharacter(100, SmallMap::kPlayer), goesBack) << distance;
  }
}

TEST_F(KNpcAITest, ARouteBelongsToItsMap) {
  Player[1].setUnoffered().m_AutoRouteOn = 1;
  // The own map comes first and shows that such a route does make him walk. The same point on map
  // 8 must then cause no request.
  for (const int map : {SmallMap::kId, 8}) {
    const std::string point = textf("%d\t%d\t%d\r\n", map, SmallMap::kX + 200, SmallMap::kY);
    Player[1].m_Route.LoadText(point + point);
    NpcAI->FollowCharacter(SmallMap::kPlayer, 400, 0, 10);
    EXPECT_EQ(newlySent().empty(), map == 8);
  }
}

TEST_F(KNpcAITest, ACartGoesFromPointToPoint) {
  Player[1].m_CartRoute.LoadText(
      textf("7\t%d\t%d\r\n7\t%d\t%d\r\n", SmallMap::kX, SmallMap::kY, SmallMap::kX + 200, SmallMap::kY));
  // He already stands on the first point, so the call goes on to the second.
  NpcAI->MoveYaBiao(SmallMap::kPlayer);
  EXPECT_EQ(Player[1].m_AutoRouteIndex, 2);
}

TEST_F(KNpcAITest, AutomaticPlayGivesUpWhatItCannotHurt) {
  player.m_AutoFight = 1;
  // This is a global that outlives the test, so it is set back at the end. Only EXPECT is used in
  // between, since an ASSERT that fails would leave before that.
  __open_autoact = true;
  KNpc& monster = SmallMap::place(2, NpcKind::kMonster, SmallMap::kX + 90, SmallMap::kY);
  NpcAI->Setscpos(SmallMap::kPlayer);
  Player[1].setUnoffered().m_AutoRoundSeconds = 1;
  // With a round of one second, 18 calls must be enough. The loop ends at the mark, and the target
  // is dropped only by the call after it.
  for (int i = 0; i < 18 && !monster.m_GiveUpByAuto; ++i)
    NpcAI->FollowCharacter(SmallMap::kPlayer, 400, 0, 10);
  EXPECT_TRUE(monster.m_GiveUpByAuto);
  NpcAI->FollowCharacter(SmallMap::kPlayer, 400, 0, 10);
  EXPECT_EQ(player.m_TargetNpc, 0);
  __open_autoact = false;
}

TEST_F(KNpcAITest, AutomaticPlayLeavesWhatIsFarOrRecovers) {
  // At 18 ticks the life is compared with the earlier one: 40 is no change and 30 means that it
  // has recovered, so he leaves it, but from 50 it has lost 10 and he stays. At 17 ticks it is too
  // early to judge. The last two rows lie on either side of the range of 200, and beyond it even a
  // loss of life doesn't help.
  const struct {
    int distance, ticks, lifeBefore;  // its life is 40
    bool leaves;
  } cases[] = {{60, 18, 40, true}, {60, 17, 40, false}, {60, 18, 50, false},
               {60, 18, 30, true}, {190, 0, 50, false}, {210, 0, 50, true}};
  KNpcAI::SetCurpos(SmallMap::kPlayer, SmallMap::kX, SmallMap::kY);
  for (const auto& c : cases) {
    KNpc& monster = SmallMap::place(2, NpcKind::kMonster, SmallMap::kX + c.distance, SmallMap::kY);
    monster.m_CurrentLife = 40;
    monster.m_CurrentLifeMax = 100;
    monster.m_GiveUpByAuto = player.m_TargetNpc = 0;
    monster.m_GiveUpById = 0;
    // The state of a fight is set directly here, so one call is enough to reach the decision.
    Player[1].m_AutoAttackTicks = c.ticks;
    Player[1].m_AutoTargetLife = c.lifeBefore;
    Player[1].m_AutoCheckCount = 2;
    NpcAI->FollowCharacter(SmallMap::kPlayer, 200, 0, 1);
    EXPECT_EQ(monster.m_GiveUpByAuto != 0, c.leaves) << &c - cases;
  }
}

TEST_F(KNpcAITest, AutomaticPlayStepsAsideWhenItStrikesInVain) {
  player.m_AutoFight = 1;
  __open_autoact = true;
  KNpc& monster = SmallMap::place(2, NpcKind::kMonster, SmallMap::kX + 60, SmallMap::kY);
  monster.m_CurrentLife = monster.m_CurrentLifeMax = 100;
  NpcAI->m_NpcIndex = SmallMap::kPlayer;
  // Repeated requests are written once: M, M, L, M becomes "MLM". L is the run that he uses for
  // the step, and the monster's life stays at 100 since nothing here lowers it.
  std::string requests;
  for (int i = 0; i < 100; ++i) {
    NpcAI->FollowPeople(2);
    for (const std::string& bytes : newlySent())
      if (!requests.ends_with(bytes[0])) requests += bytes[0];
  }
  EXPECT_EQ(requests, "MLM") << "blows, a step, blows";
  __open_autoact = false;
}

TEST_F(KNpcAITest, ADuelistIsStruckOnlyWhileHeFights) {
  KNpc& other = SmallMap::place(2, NpcKind::kPlayer, SmallMap::kX + 60, SmallMap::kY);
  // The duel alone isn't enough: as long as the other one's fight mode is 0, the tick sends
  // nothing.
  Player[1].m_cPK.m_nExerciseTarget = static_cast<int>(other.m_ID);
  for (const uint8_t fights : {0, 1}) {
    other.m_FightMode = fights;
    player.m_TargetNpc = 2;
    sent.clear();
    NpcAI->Activate(SmallMap::kPlayer);
    EXPECT_EQ(lastSent(), fights ? kSkill : 0);
  }
}

TEST_F(KNpcAITest, WalksUpToWhomHeWantsToTalkTo) {
  KNpc& elder = SmallMap::place(2, NpcKind::kDialog, SmallMap::kX, SmallMap::kY);
  // The distances come from the elder's own radius, 5 beyond it and 5 within, so they hold for
  // whatever radius he is given.
  const std::pair<int, char> cases[] = {{elder.m_DialogRadius + 5, kWalk}, {elder.m_DialogRadius - 5, kTalk}};
  for (const auto& [distance, request] : cases) {
    elder.SetPos(SmallMap::kX + distance, SmallMap::kY);
    player.m_TargetNpc = 2;
    NpcAI->Activate(SmallMap::kPlayer);
    EXPECT_EQ(lastSent(), request) << distance;
  }
  EXPECT_EQ(player.m_TargetNpc, 0);
}

TEST_F(KNpcAITest, WalksUpToAStallAlsoOfAnotherCamp) {
  KNpc& seller = SmallMap::place(2, NpcKind::kPlayer, SmallMap::kX, SmallMap::kY);
  seller.m_IsStall = 1;
  seller.m_CurrentCamp = player.m_CurrentCamp + 1;
  for (const int distance : {seller.m_DialogRadius + 5, seller.m_DialogRadius - 5}) {
    seller.SetPos(SmallMap::kX + distance, SmallMap::kY);
    player.m_TargetNpc = 2;
    NpcAI->Activate(SmallMap::kPlayer);
    // The seller remains the target while the player is on his way and is let go once he is
    // reached.
    EXPECT_EQ(player.m_TargetNpc, distance > seller.m_DialogRadius ? 2 : 0);
    EXPECT_EQ(lastSent() == kWalk, distance > seller.m_DialogRadius);
  }
}

TEST_F(KNpcAITest, TheStallOfAFollowedFriendOpensOnlyIfItIsChosen) {
  KNpc& other = SmallMap::place(2, NpcKind::kPlayer, SmallMap::kX + 60, SmallMap::kY);
  other.m_CurrentCamp = player.m_CurrentCamp;
  player.m_TargetNpc = 2;
  NpcAI->Activate(SmallMap::kPlayer);
  // The rest has a meaning only if he is really being followed when he opens his stall.
  ASSERT_EQ(player.m_TargetNpc, 2);
  other.m_IsStall = 1;
  sent.clear();
  NpcAI->Activate(SmallMap::kPlayer);
  EXPECT_TRUE(sent.empty());
  EXPECT_EQ(player.m_TargetNpc, 0);
  // The same stall is now a deliberate choice, so this time a request goes out.
  player.m_TargetNpc = 2;
  NpcAI->Activate(SmallMap::kPlayer);
  EXPECT_FALSE(sent.empty());
}

TEST_F(KNpcAITest, ASellerWhoClosesHisStallIsNotFollowed) {
  KNpc& seller = SmallMap::place(2, NpcKind::kPlayer, SmallMap::kX + 200, SmallMap::kY);
  seller.m_CurrentCamp = player.m_CurrentCamp;
  for (const bool closes : {true, false}) {
    seller.m_IsStall = 1;
    player.m_TargetNpc = 2;
    NpcAI->Activate(SmallMap::kPlayer);
    seller.m_IsStall = 0;
    if (!closes) {  // the player has let go of him, and taps him again
      player.m_TargetNpc = 0;
      // This tick without a target makes the AI forget that it was going to a stall. Without it
      // the next choice would be taken for the same visit, and he would be let go as in the first
      // round.
      NpcAI->Activate(SmallMap::kPlayer);
      player.m_TargetNpc = 2;
    }
    NpcAI->Activate(SmallMap::kPlayer);
    EXPECT_EQ(player.m_TargetNpc, closes ? 0 : 2);
    // The second round must add nothing, so there is still one text after both.
    EXPECT_EQ(client.texts, std::vector<std::string>{"Sạp hàng này đã đóng."});
  }
}

// Earlier orders wait for the end of a stroke.
TEST_F(KNpcAITest, AWayThatThePlayerChoosesTakesThePlaceOfEarlierOrders) {
  for (const ChosenBy chosen : {ChosenBy::Map, ChosenBy::AutoPlay}) {
    // Given anew in each round, since a way chosen on the map removes it while one chosen by
    // automatic play leaves it waiting.
    Player[1].m_orders.give(PlayerOrders::kWay, [] { return true; });
    ASSERT_TRUE(g_fp->goTo(SmallMap::kX + 300, SmallMap::kY, chosen));
    EXPECT_EQ(Player[1].m_orders.hasAny(), chosen == ChosenBy::AutoPlay);
  }
}

TEST_F(KNpcAITest, WhoLeavesTheMapIsNoLongerFollowed) {
  KNpc& monster = SmallMap::place(2, NpcKind::kMonster, SmallMap::kX + 90, SmallMap::kY);
  player.m_TargetNpc = 2;
  // It keeps its slot and its place at 90, within reach, but belongs to no region any more. That
  // alone must end the pursuit, without a last request.
  monster.m_RegionIdx = -1;
  NpcAI->Activate(SmallMap::kPlayer);
  EXPECT_EQ(player.m_TargetNpc, 0);
  EXPECT_TRUE(sent.empty());
}

}  // namespace
