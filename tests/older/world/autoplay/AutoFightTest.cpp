/*
 * Checks what automatic play asks of the server while it fights, heals, casts state skills,
 * strikes back and rides. Each test puts figures around the player, sets options and state, and
 * then calls either the whole `update` or one step such as MHAttack by hand. The result is read
 * from the player's target or from the requests that pile up in `sent`, which is why some tests
 * clear it before each case. No server answers, so the tests themselves set the lives, places and
 * strokes that an answer would bring.
 */
#include "older/world/autoplay/AutoPlayTest.h"

#include "older/world/Entry.h"
#include "older/world/autoplay/KScenePlaceCVN.h"
#include "older/world/figures/KNpcAI.h"
#include "older/world/map/FaceBook_link.h"
#include "older/world/objects/KObj.h"
#include "older/world/skills/KSkill.h"
#include "older/world/skills/KSkillManager.h"
#include "protocol/older/Figures.h"

namespace {

// With the timer at 0, six updates send nothing and the seventh sends the run: the loop looks
// before each of its seven updates, the last line after them.
TEST_F(AutoPlayTest, TheStepsHaveTheirFrames) {
  autoState->g_RunningTimer = 0;
  autoOptions->set(Auto::FightNpcCK, true);
  addFigure(NpcKind::kMonster, 400);
  own.m_Doing = Doing::kStand;
  for (int frame = 0; frame < 7; ++frame) {
    EXPECT_EQ(count(kRun), 0) << frame;
    autoPlay->update();
  }
  EXPECT_EQ(count(kRun), 1);  // toward the monster
}

// The friends stand at 30 and the monster at 60, so a choice by distance alone would fail here.
TEST_F(AutoPlayTest, FightsWhatIsNear) {
  for (const int distance : {30, -30})
    Npc[addFigure(NpcKind::kMonster, distance)].SetCurrentCamp(1);  // friends
  const int monster = addFigure(NpcKind::kMonster, 60);
  // Starts far from 0, so that the end shows that the fight has reset the count.
  Player[1].m_nAutoMoveCount = 300;
  for (int frame = 0; frame < 20; ++frame) autoPlay->update();
  EXPECT_EQ(own.m_TargetNpc, monster);
  EXPECT_GT(count(kSkill), 0);
  EXPECT_EQ(Player[1].m_nAutoMoveCount, 0) << "the ways to several monsters aren't one long way";
}

TEST_F(AutoPlayTest, TheKeysOfAttacksDoNotChangeItsSkill) {
  constexpr int kMain = 3, kStrong = 4;
  std::string table = "SkillId\tSkillStyle\tTargetEnemy\tTargetOnly\tAttackRadius\tEqtLimit";
  for (const int skill : {1, 2, kMain, kStrong}) table += textf("\r\n%d\t0\t1\t1\t150\t-2", skill);
  folder.write("settings/Skills.txt", table + std::string(100, '\n'));
  for (const int skill : {kMain, kStrong}) own.m_SkillList.Add(skill, 1);
  Player[1].SetLeftSkill(kMain, false);
  __open_autoact = true;
  addFigure(NpcKind::kMonster, 60);
  addFigure(NpcKind::kMonster, 30);
  for (const bool hasKey : {false, true}) {
    // Emptied before the key is pressed, so that a request for skill 4 sent by the key itself
    // would fail the check below, too.
    sent.clear();
    if (hasKey) EXPECT_EQ(shell.UseSkill(0, 0, kStrong, 1), 1);
    for (int frame = 0; frame < 60; ++frame) autoPlay->update();
    EXPECT_GT(count(kSkill), 0) << hasKey;
    for (const std::string& bytes : sent)
      if (UseSkill request; bytes[0] == kSkill) {
        // The first byte tells a request for a skill from the others in `sent`. The bytes are
        // copied into a record because the buffer of a string isn't one.
        std::memcpy(&request, bytes.data(), sizeof request);
        EXPECT_EQ(int{request.skill}, kMain) << hasKey;
      }
  }
  __open_autoact = false;
}

TEST_F(AutoPlayTest, AHealerFightsOnWhenHeCannotHeal) {
  constexpr int kHeal = 93, kNeedsMana = 30;
  folder.write("settings/Skills.txt",
               textf("SkillId\tSkillStyle\tTargetSelf\r\n%d\t0\t1%s", kHeal, std::string(100, '\n').c_str()));
  // The table has to be written before the skill is looked up. The cost is then set in the
  // manager's own object, where automatic play meets it, too.
  KSkill* const heal = g_SkillManager->ordinary(kHeal, 1);
  ASSERT_TRUE(heal);
  heal->CostValue = kNeedsMana;
  Player[1].m_cFaction.m_nCurFaction = 4;
  addFigure(NpcKind::kMonster, 60);
  const struct {
    int level, mana;
    bool heals;
  } cases[] = {{0, 100, false}, {1, kNeedsMana - 1, false}, {1, 100, true}};
  // The skill is first not learnt, then learnt with 29 of the 30 mana that it costs, then learnt
  // with enough. The requests aren't cleared between the cases, so the one that heals has to stay
  // last: its request would be counted in a case after it.
  for (const auto& c : cases) {
    own.m_SkillList.Add(kHeal, c.level);
    feedVitals(40, c.mana);
    autoState->m_nNMBuffCount = 30;
    autoPlay->MHRecover();
    EXPECT_EQ(autoState->m_bDoingBuffNM, c.heals) << c.level << " " << c.mana;
    EXPECT_EQ(count(kSkill), c.heals);
  }
}

// Else she would do nothing but heal.
TEST_F(AutoPlayTest, AHealAmongTheStateSkillsWaitsUntilSomebodyOfTheTeamIsHurt) {
  constexpr int kHeal = 93;
  folder.write("settings/Skills.txt",
               textf("SkillId\tSkillStyle\tTargetSelf\r\n%d\t0\t1%s", kHeal, std::string(100, '\n').c_str()));
  own.m_SkillList.Add(kHeal, 1);
  autoOptions->m_stateSkills = {kHeal, 0, 0};
  // The mate at 300 is healed and the one at 450 isn't, so distance counts within the team. The
  // stranger at 60 shows that being near doesn't replace being a member.
  const int mate = addFigure(NpcKind::kPlayer, 300), farMate = addFigure(NpcKind::kPlayer, 450),
            stranger = addFigure(NpcKind::kPlayer, 60);
  feedBytes(OlderTeam{.captain = Npc[mate].m_ID, .members = {own.m_ID, Npc[farMate].m_ID}}.message());
  const std::pair<int, bool> cases[] = {
      {0, false}, {SmallMap::kPlayer, true}, {mate, true}, {farMate, false}, {stranger, false}};
  // At first nobody is hurt, then one at a time has 90 of life instead of 100. The character is
  // made to stand before each case, since the cast of the one before may have left him busy.
  for (const auto& [hurt, heals] : cases) {
    feedVitals(hurt == SmallMap::kPlayer ? 90 : 100, 100);
    for (const int other : {mate, farMate, stranger}) Npc[other].m_CurrentLife = other == hurt ? 90 : 100;
    own.m_Doing = Doing::kStand;
    sent.clear();
    autoPlay->CastStateSkill();
    EXPECT_EQ(count(kSkill), heals) << hurt;
  }
}

// The next stroke follows a moment later.
TEST_F(AutoPlayTest, CastsAsSoonAsAStrokeIsOver) {
  constexpr int kHeal = 93, kBuff = 20, kHealingFaction = 4;
  // Only key 0 holds a skill, the buff; for the others the answer is 0.
  struct : RecordingLayer {
    int auxiliarySkill(int key) override { return key ? 0 : kBuff; }
  } keys;
  folder.write("settings/Skills.txt", textf("SkillId\tSkillStyle\tTargetSelf\r\n%d\t0\t1\r\n%d\t0\t1%s",
                                            kHeal, kBuff, std::string(100, '\n').c_str()));
  folder.write("settings/Ai/skill.txt", textf("faction\tskill_1\r\n0\t%d\r\n", kBuff));
  for (const int skill : {kHeal, kBuff}) own.m_SkillList.Add(skill, 1);
  feedVitals(40, 100);
  // Faction 0 takes the way of the buff, faction 4 that of the heal. Each is held back once while
  // m_FreeForCommand is 0 and has to be sent by the very next call, so a call that comes too early
  // mustn't start a new wait.
  for (const int faction : {0, kHealingFaction}) {
    sent.clear();
    Player[1].m_cFaction.m_nCurFaction = faction;
    own.m_FreeForCommand = 0;
    autoPlay->MHRecover();
    EXPECT_EQ(count(kSkill), 0) << faction;
    own.m_FreeForCommand = 1;
    autoPlay->MHRecover();
    EXPECT_EQ(count(kSkill), 1) << faction;
  }
}

// A server may refuse each one with a message.
TEST_F(AutoPlayTest, CastsNothingInTown) {
  constexpr int kState = 20, kBuff = 21, kHeal = 93, kHealingFaction = 4;
  struct : RecordingLayer {
    int auxiliarySkill(int key) override { return key ? 0 : kBuff; }
  } keys;
  std::string table = "SkillId\tSkillStyle\tTargetSelf\r\n";
  for (const int skill : {kState, kBuff, kHeal}) table += textf("%d\t0\t1\r\n", skill);
  folder.write("settings/Skills.txt", table + std::string(100, '\n'));
  for (const int skill : {kState, kBuff, kHeal}) own.m_SkillList.Add(skill, 1);
  folder.write("settings/Ai/skill.txt", textf("faction\tskill_1\r\n0\t%d\r\n", kBuff));
  autoOptions->m_stateSkills = {kState, 0, 0};
  feedVitals(40, 100);
  // Calls one step 100 times, so that a count of frames inside it can't be the reason for silence.
  // The character is freed before each call because nothing else ends his strokes here. Returns
  // the number of skills asked for.
  const auto casts = [&](int faction, void (AutoPlay::*step)()) {
    Player[1].m_cFaction.m_nCurFaction = faction;
    sent.clear();
    for (int frame = 0; frame < 100; ++frame) {
      own.m_FreeForCommand = 1;
      own.m_Doing = Doing::kStand;
      (*autoPlay.*step)();
    }
    return count(kSkill);
  };
  // The same three steps have to cast in the field. This proves that skills, factions and options
  // are set up well and that only the town holds them back.
  for (const bool inField : {false, true}) {
    own.m_FightMode = inField;
    for (const auto& [faction, step] : {std::pair{0, &AutoPlay::MHUtil},  // a state
                                        {0, &AutoPlay::MHRecover},        // a buff
                                        {kHealingFaction, &AutoPlay::MHRecover}}) {
      EXPECT_EQ(casts(faction, step) > 0, inField) << faction;
    }
  }
}

TEST_F(AutoPlayTest, HealsOneFriendAfterTheOther) {
  constexpr int kHeal = 93, kHealingFaction = 4;
  folder.write("settings/Skills.txt",
               textf("SkillId\tSkillStyle\tTargetSelf\r\n%d\t0\t1%s", kHeal, std::string(100, '\n').c_str()));
  own.m_SkillList.Add(kHeal, 1);
  Player[1].m_cFaction.m_nCurFaction = kHealingFaction;
  autoOptions->set(Auto::NMBuffCK, true);
  feedVitals(100, 100);
  for (const int distance : {60, -60}) {
    KNpc& friendly = Npc[addFigure(NpcKind::kPlayer, distance)];
    friendly.m_CurrentCamp = own.m_CurrentCamp;
    friendly.m_CurrentLife = 10;
  }
  // The requests add up. The first call heals one friend and the second the other; the third heals
  // nobody, although both still show a life of 10, since each has been asked for already.
  for (const int casts : {1, 2, 2}) {  // until the server says more
    autoState->m_nNMBuffCount = 30;
    autoPlay->MHRecover();
    EXPECT_EQ(count(kSkill), casts);
  }
}

TEST_F(AutoPlayTest, WhileItIsPausedItForbidsNothing) {
  for (const bool runs : {false, true}) {
    __open_autoact = runs;
    EXPECT_EQ(shell.GetAutoplayid(true), runs);
  }
  __open_autoact = false;
}

TEST_F(AutoPlayTest, OneMonsterThatCannotBeHurtDoesNotSendItFarAway) {
  const int near = addFigure(NpcKind::kMonster, 60), far = addFigure(NpcKind::kMonster, 300);
  const int stubborn = addFigure(NpcKind::kMonster, 30);
  // The monster is given up by repeated calls of IsLagTarget alone; the bound of 200 ends the loop
  // if that never happens. The search afterwards has to pass over the one at 30 and take the one
  // at 60, not the one at 300.
  for (int call = 0; call < 200 && !autoPlay->IsLagTarget(stubborn); ++call) continue;
  autoPlay->RefreshNpcs();
  EXPECT_EQ(autoPlay->SearchNearestNpc(SmallMap::kX, SmallMap::kY, 400), near) << far;
}

// The place from which it would strike may lie in an obstacle.
TEST_F(AutoPlayTest, RunsToTheMonsterItselfIfItDoesNotComeNearer) {
  constexpr int kDistance = 300;
  own.m_AttackRadius = 100;
  own.m_TargetNpc = addFigure(NpcKind::kMonster, kDistance);
  // Returns how far from the middle, along x, the latest command leads.
  const auto runsTo = [&] {
    autoPlay->MHAttack();
    return own.m_CommandParam.at(0) - SmallMap::kX;
  };
  EXPECT_LT(runsTo(), kDistance);
  // Nothing moves the character between the calls, so he comes no nearer. The first run ends short
  // of the monster, as he can strike from 100 away; after 31 such calls the goal is the monster's
  // own place at 300.
  for (int call = 0; call < 30; ++call) runsTo();
  EXPECT_EQ(runsTo(), kDistance);
}

// The server switches it on and off. Meanwhile a chosen target isn't followed as in play by hand, unless the
// player wants to buy something or to talk.
TEST_F(AutoPlayTest, OnlyOneSteersTheCharacter) {
  const int monster = addFigure(NpcKind::kMonster, 400), merchant = addFigure(NpcKind::kDialog, 400);
  const int seller = addFigure(NpcKind::kPlayer, 400), companion = addFigure(NpcKind::kPlayer, 400);
  Npc[seller].m_IsStall = 1;
  // The parameter hides the fixture's `autoPlay`; here it is the flag in the server's message. The
  // result is what a single pass of NpcAI sends for a target that is 400 away.
  const auto requests = [&](uint8_t autoPlay, int target) {
    feed(PlayerState{.npc = own.m_ID,
                     .horse = -1,
                     .flags = PlayerFlag::kPk | PlayerFlag::kFightMode,
                     .autoPlay = autoPlay});
    // It is made after the message and before the pass, so its constructor mustn't undo the state
    // that was just received.
    const KPlayer other;  // a window about somebody else makes such a record
    own.m_TargetNpc = target;
    sent.clear();
    NpcAI->Activate(SmallMap::kPlayer);
    return sent.size();
  };
  EXPECT_EQ(requests(1, monster), 0u);
  EXPECT_EQ(requests(1, companion), 0u);
  EXPECT_EQ(requests(1, merchant), 1u);
  EXPECT_EQ(requests(1, seller), 1u);
  EXPECT_EQ(requests(0, monster), 1u);
}

TEST_F(AutoPlayTest, StrikesBackButNotAtFriends) {
  Player[1].m_cPK.SetNormalPKState(1, 0);
  KNpc& other = Npc[addFigure(NpcKind::kPlayer, 60)];
  other.m_FightMode = 1;
  other.m_PKFlag = 2;
  // He is of another camp, too, but gets no PK flag. In the first case below, where `other` is a
  // friend, he is the one who mustn't become the target.
  KNpc& bystander = Npc[addFigure(NpcKind::kPlayer, 60)];
  bystander.m_FightMode = 1;
  bystander.m_Camp = bystander.m_CurrentCamp = 2;
  EXPECT_EQ(AutoPlay::DefenceMode(), 0) << "it has to be allowed";
  autoOptions->set(Auto::FightPlayerCK, true);
  const std::pair<int, bool> cases[] = {{1, false}, {2, true}};
  for (const auto& [camp, strikes] : cases) {
    other.m_Camp = other.m_CurrentCamp = camp;
    own.m_TargetNpc = 0;
    for (int call = 0; call < 3; ++call) autoPlay->AutoDefence();  // it looks every third time
    EXPECT_EQ(own.m_TargetNpc != 0, strikes) << camp;
  }
  EXPECT_EQ(count(olderBytes(SetPkMode{})[0]), 0) << "he would attack others, too";
  other.m_Camp = other.m_CurrentCamp = 1;
  // ProcessAttack drops the target but keeps the remembered enemy, as the ASSERT below requires.
  // Only AutoDefence with the option changed clears m_nEnemyIdx.
  autoPlay->ProcessAttack();
  EXPECT_EQ(own.m_TargetNpc, 0) << "who becomes a friend is left alone";

  ASSERT_NE(autoState->m_nEnemyIdx, 0);
  autoOptions->set(Auto::SelfPK, std::string("Không"));
  for (int call = 0; call < 3; ++call) autoPlay->AutoDefence();
  EXPECT_EQ(autoState->m_nEnemyIdx, 0) << "else it would never patrol again";
}

// Without pausing for monsters, but not for ever: he may stand where no blow reaches him.
TEST_F(AutoPlayTest, StrikesBackUntilItIsOfNoUse) {
  Player[1].m_cPK.SetNormalPKState(1, 0);
  autoOptions->set(Auto::FightPlayerCK, true);
  addFigure(NpcKind::kMonster, -60);
  const int enemy = addFigure(NpcKind::kPlayer, 60);
  Npc[enemy].m_FightMode = 1;
  Npc[enemy].m_PKFlag = 2;
  for (const bool huntsMonsters : {false, true}) {
    *autoPlay = {};
    autoOptions->set(Auto::FightNpcCK, huntsMonsters);
    // Returns after how many of the calls the enemy was the target. The monster on the other side
    // is just as near, so 20 of 20 means that striking back goes before hunting.
    const auto attack = [&](int calls) {
      int onEnemy = 0;
      while (calls--) {
        autoPlay->MHAttack();
        onEnemy += own.m_TargetNpc == enemy;
      }
      return onEnemy;
    };
    sent.clear();
    EXPECT_EQ(attack(20), 20) << huntsMonsters;
    EXPECT_EQ(count(kSkill), 20) << huntsMonsters;
    // Together with the 20 calls before, this makes 150 without any effect on the enemy, by which
    // time he has to be given up. He is left alone for the next 20 calls and, within 160 more, is
    // attacked again.
    attack(130);
    EXPECT_EQ(autoState->m_nEnemyIdx, 0) << huntsMonsters;
    EXPECT_EQ(attack(20), 0) << huntsMonsters;
    if (!huntsMonsters) EXPECT_EQ(autoState->m_nStatus, AutoStatus::Free) << "he would never go on";
    attack(160);
    EXPECT_GT(attack(20), 15) << huntsMonsters;
  }
}

TEST_F(AutoPlayTest, GivesUpAMonsterThatItCannotHurt) {
  g_ScenePlaceVN->LoadDataMap(SmallMap::kId);
  autoOptions->m_aroundPoint.map = SmallMap::kId;
  own.GetMpsPos(&own.m_OriginX, &own.m_OriginY);
  own.m_Doing = Doing::kStand;
  for (const Auto way : {Auto::DCNgauNhienCK, Auto::QuanhDiemCK}) {
    *autoPlay = {};
    autoOptions->set(way, true);
    const int tough = addFigure(NpcKind::kMonster, 60);
    // Stops as soon as the target is no longer the tough one. The first two calls are made in any
    // case, since the target has yet to be chosen. Each second call also moves, as the ways of
    // wandering may interfere with the fight.
    const auto fight = [this, tough](int calls) {
      for (int call = 0; call < calls && (call < 2 || own.m_TargetNpc == tough); ++call) {
        autoPlay->MHAttack();
        if (call % 2) autoPlay->MHMove();
      }
      return own.m_TargetNpc;
    };
    EXPECT_EQ(fight(90), tough) << "there is no other one";
    // Both are added only after 90 vain calls. The tough monster and the near one are equally far
    // away, at 60, so the change can't come from distance.
    const int near = addFigure(NpcKind::kMonster, -60), far = addFigure(NpcKind::kMonster, 300);
    EXPECT_EQ(fight(90), near);
    // Removed so that the second way of wandering starts with an empty map.
    for (const int monster : {tough, near, far}) NpcSet->Remove(monster);
  }
}

TEST_F(AutoPlayTest, StaysWithAMonsterThatItWounds) {
  const int fought = addFigure(NpcKind::kMonster, 60);
  addFigure(NpcKind::kMonster, 100);
  autoPlay->RefreshNpcs();
  own.m_TargetNpc = autoPlay->SearchNearestNpc(SmallMap::kX, SmallMap::kY, 400);
  // Life falls by 1 in each of 150 rounds, and even so small a wound has to count as progress. At
  // 60 the monster is out of a reach of 50 and within one of 150, so running and striking take
  // turns.
  for (int life = 1000; life > 850; --life) {
    Npc[fought].m_CurrentLife = life;
    for (const int reach : {50, 150}) {  // it runs there, and strikes
      own.m_AttackRadius = reach;
      autoPlay->ProcessAttack();
    }
  }
  EXPECT_EQ(own.m_TargetNpc, fought);
}

TEST_F(AutoPlayTest, GoesOnWithItsMonsterAfterAFailedBlow) {
  const int fought = addFigure(NpcKind::kMonster, 60);
  addFigure(NpcKind::kMonster, 100);
  // The target is lost before each call, and the choice has to fall on the monster at 60 again,
  // not on the one at 100.
  for (int blow = 0; blow < 3; ++blow) {
    own.m_TargetNpc = 0;  // as for want of mana
    autoPlay->MHAttack();
    EXPECT_EQ(own.m_TargetNpc, fought);
  }
}

TEST_F(AutoPlayTest, ThePlayerLeadsItToAnotherMonster) {
  struct : RecordingLayer {
    bool isSteering() override { return steers; }
    bool steers = false;
  } stick;
  const int left = addFigure(NpcKind::kMonster, 60), other = addFigure(NpcKind::kMonster, 200);
  for (const bool byStick : {true, false}) {
    own.SetPos(SmallMap::kX, SmallMap::kY);
    own.m_TargetNpc = 0;
    for (int call = 0; call < 2; ++call) autoPlay->MHAttack();
    EXPECT_EQ(own.m_TargetNpc, left);
    stick.steers = byStick;
    g_fp->setFaceBookState(!byStick, false);  // sent there on a map
    shell.resetPeopledx();
    autoPlay->update();
    // From here the old monster is 130 away and the other one 10. The single update while he was
    // led has to make automatic play let go of the old one, since the next MHAttack must already
    // choose the other.
    own.SetPos(SmallMap::kX + 190, SmallMap::kY);
    stick.steers = false;
    g_fp->reSet(false);
    autoPlay->MHAttack();
    EXPECT_EQ(own.m_TargetNpc, other) << byStick;
  }
}

TEST_F(AutoPlayTest, BlowsThatKillAtOnceAreNotInVain) {
  addFigure(NpcKind::kMonster, 100);
  for (uint32_t kills = 0; kills < 120; ++kills) {
    const int fought = addFigure(NpcKind::kMonster, 60);
    // A new id for each monster tells it from the dead one before, which may have had the same
    // slot. If vain blows were added up across monsters, one of the 120 would be passed over for
    // the one at 100.
    Npc[fought].m_ID = 1000 + kills;
    for (int call = 0; call < 2; ++call) autoPlay->MHAttack();  // it chooses the nearest one and strikes
    ASSERT_EQ(own.m_TargetNpc, fought) << "after " << kills;
    NpcSet->Remove(fought);
    own.m_TargetNpc = 0;
  }
}

// The server decides when the next blow is due.
TEST_F(AutoPlayTest, AsksForBlowsDuringAStroke) {
  addFigure(NpcKind::kMonster, 60);
  for (int call = 0; call < 2; ++call) autoPlay->MHAttack();
  // He is in the middle of a stroke. Heals and buffs wait in this state, but an attack is
  // requested all the same.
  own.m_FreeForCommand = 0;
  sent.clear();
  autoPlay->MHAttack();
  EXPECT_EQ(count(kSkill), 1);
}

// The request only toggles.
TEST_F(AutoPlayTest, AsksOnceForItsHorse) {
  const char ride = olderBytes(Ride{})[0];
  autoOptions->set(Auto::TheoSauDTCK, true);
  const int captain = addFigure(NpcKind::kPlayer, 300);
  feedBytes(OlderTeam{.captain = Npc[captain].m_ID, .members = {own.m_ID}}.message());
  // Returns the requests for the horse from a single call of MHMove, while the captain whom he
  // follows is 300 away.
  const auto asks = [&] {
    sent.clear();
    autoPlay->MHMove();
    return count(ride);
  };
  EXPECT_EQ(asks(), 0) << "he has none";
  Player[1].m_ItemList.m_EquipItem[static_cast<size_t>(Gear::Horse)] =
      addItem(ItemGenre::kEquipment, EquipKind::kHorse);
  EXPECT_EQ(asks(), 1);
  EXPECT_EQ(asks(), 0) << "the answer is still on its way";
  // Three seconds without an answer end the wait, and the request is made again.
  test.frame(3);
  EXPECT_EQ(asks(), 1) << "there was none";
  // Lets the wait pass once more, so that the silence below comes from the option alone.
  test.frame(3);
  autoOptions->set(Auto::HorseAuto, std::string("Đi bộ"));
  EXPECT_EQ(asks(), 0);
}

TEST_F(AutoPlayTest, ForTheFightItDismountsIfTheSkillNeedsIt) {
  constexpr int kBlow = 3;
  folder.write("settings/Skills.txt",
               textf("SkillId\tSkillStyle\tTargetEnemy\tAttackRadius\r\n%d\t0\t1\t150%s", kBlow,
                     std::string(100, '\n').c_str()));
  own.m_SkillList.Add(kBlow, 1);
  Player[1].SetLeftSkill(kBlow, false);
  autoOptions->set(Auto::HorseAuto, std::string("Cưỡi ngựa"));
  addFigure(NpcKind::kMonster, 60);
  own.m_RideHorse = 1;
  // With a limit of 0 he stays mounted, with 1 he asks once to dismount. No answer changes
  // m_RideHorse, so the second call of MHAttack also shows that the request, a mere toggle, isn't
  // repeated.
  for (const int limit : {0, 1}) {
    g_SkillManager->ordinary(kBlow, 1)->HorseLimit = limit;
    own.m_TargetNpc = 0;
    sent.clear();
    for (int call = 0; call < 2; ++call) autoPlay->MHAttack();
    EXPECT_EQ(count(olderBytes(Ride{})[0]), limit);
  }
}

}  // namespace
