// What the player presses while his character strikes or flinches is done right afterwards.
#include <gtest/gtest.h>

#include "engine/widget/Finder.h"
#include "net/CSocketClient.h"
#include "older/windows/OlderGame.h"
#include "older/windows/draw/Plates.h"
#include "older/windows/game/AttackKeys.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/figures/NpcFields.h"
#include "older/world/items/KItemList.h"
#include "older/world/map/FaceBook_link.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/objects/KObj.h"
#include "older/world/objects/KObjSet.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"
#include "older/world/skills/KSkill.h"
#include "older/world/skills/KSkillManager.h"
#include "protocol/older/Figures.h"
#include "protocol/older/ItemViews.h"
#include "protocol/older/Objects.h"
#include "protocol/older/PlayerItems.h"
#include "protocol/older/PlayerValues.h"
#include "protocol/older/Scripts.h"
#include "sandbox/realm/older/OlderTemplates.h"

namespace {

// Skill 1 is what the main attack key asks for with the weapon in hand; skill 20 is put on
// auxiliary key 0.
constexpr int kBlow = 1, kShield = 20;

// Plays each test in both editions: the parameter is a factory for the world, which the game calls
// instead of making its own. Player[1] is the own character, with a boar and a wolf in reach.
// Tests press keys or tap, feed what a server would answer, and read game.sent through requests().
struct FightTest : testing::TestWithParam<KgameWorld* (*)()> {
  FightTest() {
    m_bIsGameSevConnecting = 1;
    game.enter({.skills = {{.skill = kBlow, .level = 1}, {.skill = kShield, .level = 1}}});
    game.run(3);  // until the keys are set up
    boar = place(200, 40, 0);
    wolf = place(201, -50, -90);
    AttackKeys& keys = *OlderLayer::world().m_attackKeys;
    keys.put(kShield, 0, 0, "", false);
    own().m_CurrentMana = 250;
    // The lambda refers to the world's AttackKeys and must not be called once they are gone.
    shield = [&keys] { keys.auxiliaryskillCallback(kShield); };
  }
  // Both flags are globals and would otherwise reach the next test.
  ~FightTest() override { m_bIsGameSevConnecting = __open_autoact = 0; }
  static KNpc& own() { return Player[1].npc(); }
  static bool isPlain() { return !dynamic_cast<KgameWorldVN*>(g_GameWorld); }
  // x and y count from the entry point, not from where the character stands now. The result is an
  // index into Npc, not the id: place(200, 40, 0) puts figure 200 at kX + 40 and returns what
  // SearchID(200) finds. The template goes into the upper 16 bits and level 1 into the lower ones.
  int place(uint32_t id, int x, int y, uint8_t kind = NpcKind::kMonster) {
    game.feed(FigureShown{.camp = 5,
                          .currentCamp = 5,
                          .command = static_cast<uint8_t>(NPCCMD::Stand),
                          .kind = kind,
                          .x = OlderEntry::kX + x,
                          .y = OlderEntry::kY + y,
                          .npc = id,
                          .templateAndLevel = realm::olderTemplate::kBoar << 16 | 1,
                          .lifePermille = 1000},
              "Lợn");
    return NpcSet->SearchID(id);
  }
  // Adds the offset to his present position, lets the map turn that into screen coordinates, and
  // flips y because touches count from the bottom. With a height of 720, a local y of 300 becomes
  // 420. The point belongs to the screen: once the view moves, it lies over other ground.
  static Vec2 onScreen(int x, int y) {  // map units from the character
    int ownX = 0, ownY = 0;
    own().GetMpsPos(&ownX, &ownY);
    x += ownX;
    y += ownY;
    SubWorld->GetLocalPositionByMps(x, y, 0);
    return {static_cast<float>(x), visibleSize.height - static_cast<float>(y)};
  }
  void tap(int x, int y) { game.test.tap(onScreen(x, y)); }
  void pressQuickly(Vec2 at) {  // the next one follows before the time of a double click is over
    game.test.press(at);
    game.test.lift();
    game.run(0.15f);
  }
  // Counts from where he stands now, unlike place() and drop(), and puts the figure on his own y.
  // Tests use it after he has moved.
  void bring(int figure, int distance) {
    int x = 0, y = 0;
    own().GetMpsPos(&x, &y);
    game.feed(FigureMovedTo{.npc = Npc[figure].m_ID, .x = x + distance, .y = y});
  }
  // Counts from the entry point like place(), so drop(800, 0) lies at his feet only until he walks
  // away.
  void drop(uint32_t id, int x, int y = 0) {
    constexpr int kMoney = 2;  // a row of ObjData
    game.feed(ObjectShown{.object = id, .kind = kMoney, .x = OlderEntry::kX + x, .y = OlderEntry::kY + y},
              "5 lượng");
  }
  // In the middle of a stroke at the boar.
  void strike() {
    OlderLayer::world().mianSkillCallback(nullptr);
    // Waits at most 100 steps of 0.02 s, two seconds, until he no longer takes commands, which
    // means that the stroke has begun.
    for (int i = 0; i < 100 && own().m_FreeForCommand; ++i) game.run(0.02f);
    // The boar is 40 units away and the wolf about 103. A failed assertion leaves only this
    // helper, so the test goes on with the requests not yet cleared.
    ASSERT_EQ(own().m_TargetNpc, boar);
    // From here on, requests() counts only what comes after the stroke has begun.
    game.sent.clear();
  }
  void flinch() {
    // The message names the entry point as his place, wherever he has got to. Tests that let him
    // run first therefore also check that he takes up his way again.
    game.feed(FigureHurt{.npc = OlderEntry::kOwnId, .frames = 8, .x = OlderEntry::kX, .y = OlderEntry::kY});
    ASSERT_FALSE(own().m_FreeForCommand);
    game.sent.clear();
  }
  // The first 0.1 s lets a command begin before it is waited for, and the last one lets the orders
  // kept meanwhile be done and sent. In between it waits up to four seconds and returns without
  // complaint if he is still busy.
  void untilFree() {
    game.run(0.1f);
    for (int i = 0; i < 200 && !own().m_FreeForCommand; ++i) game.run(0.02f);
    game.run(0.1f);
  }

  // Declared before shield, so the function that refers to the world's keys is destroyed first.
  OlderSampleGame game{OlderSampleGame::kDefaultScreen, false, GetParam()};
  std::function<void()> shield;
  // Indices into Npc, to be compared with m_TargetNpc; the ids 200 and 201 are for messages.
  int boar = 0, wolf = 0;
};

TEST_P(FightTest, ASkillKeyWaitsForTheEndOfAStroke) {
  strike();
  const int struck = own().m_ActiveSkillId;
  shield();
  // A little more than one tick at 18 a second, so the key has been looked at while the stroke
  // still runs.
  game.run(0.06f);
  EXPECT_TRUE(game.requests<UseSkill>().empty());
  // Had the key changed the active skill at once, the stroke would land as a shield.
  EXPECT_EQ(own().m_ActiveSkillId, struck) << "the stroke releases it when it lands";
  EXPECT_EQ(own().m_TargetNpc, boar);
  untilFree();
  ASSERT_FALSE(game.requests<UseSkill>().empty());
  EXPECT_EQ(int{game.requests<UseSkill>()[0].skill}, kShield);
}

TEST_P(FightTest, WithoutItsSkillTheMainAttackIsThatOfTheWeapon) {
  constexpr int kFire = 11;
  game.feed(SkillLevelChanged{.skill = kFire, .level = 3});
  OlderLayer::world().m_attackKeys->setMain(kFire, "");
  game.run(0.1f);
  ASSERT_EQ(Player[1].m_nLeftSkill, kFire);
  // Level 0 means unlearned. The attack falls back to skill 1, but the choice of kFire is
  // remembered and returns with the next point spent on it.
  game.feed(SkillLevelChanged{.skill = kFire, .level = 0, .pointsLeft = 3});  // all points are spent anew
  game.run(0.1f);
  game.sent.clear();
  OlderLayer::world().mianSkillCallback(nullptr);
  game.run(2);
  ASSERT_FALSE(game.requests<UseSkill>().empty());
  EXPECT_EQ(int{game.requests<UseSkill>()[0].skill}, kBlow);
  game.feed(SkillLevelChanged{.skill = kFire, .level = 1, .pointsLeft = 2});
  game.run(0.1f);
  EXPECT_EQ(Player[1].m_nLeftSkill, kFire) << "learned again";

  EXPECT_EQ(OlderLayer::world().auxiliarySkill(0), kShield);
  game.feed(SkillLevelChanged{.skill = kShield, .level = 0, .pointsLeft = 4});
  // The key still holds the shield, but auxiliarySkill gives 0 for it while it is unlearned. A
  // press on the key then shows a message instead of casting.
  EXPECT_EQ(OlderLayer::world().auxiliarySkill(0), 0) << "automatic play leaves it alone";
  shield();
  game.run(0.5f);
  EXPECT_TRUE(game.sees("Chưa học võ công này.")) << game.screenTexts();
}

TEST_P(FightTest, ATapWaitsForTheEndOfAStrokeOrFlinch) {
  strike();
  tap(-50, -90);
  // The tap on the wolf is only noted; the target changes once he is free.
  EXPECT_EQ(own().m_TargetNpc, boar);
  untilFree();
  EXPECT_EQ(own().m_TargetNpc, wolf);
  flinch();
  tap(40, 0);
  EXPECT_EQ(own().m_TargetNpc, wolf);
  untilFree();
  EXPECT_EQ(own().m_TargetNpc, boar);

  flinch();
  tap(-150, 120);
  // The leading :: is needed because testing::Test has a member called Run, which would be found
  // first inside the fixture.
  EXPECT_TRUE(game.requests<::Run>().empty());
  untilFree();
  game.run(0.3f);
  // The kept tap on bare ground does two things when its turn comes: it gives up the target and
  // sends one request to run.
  EXPECT_EQ(own().m_TargetNpc, 0);
  EXPECT_EQ(game.requests<::Run>().size(), 1u);
  EXPECT_EQ(own().m_Doing, Doing::kRun);
}

TEST_P(FightTest, ASkillWaitsThroughATapBesideTheStickButNotThroughItsPull) {
  const int far = place(202, -200, 80);
  const Vec2 there = onScreen(-200, 80);
  // Takes the place of the shield on key 0.
  OlderLayer::world().m_attackKeys->put(kBlow, 0, 0, "", false);
  const AttackKeys& keys = *OlderLayer::world().m_attackKeys;
  // A short press where the stick could be used counts as a tap: it picks the distant monster, and
  // the waiting skill is cast. A pull of 40 steers him, which drops both the skill and the target.
  // flinch() clears the requests, so the second pass doesn't count the cast of the first.
  for (const bool pulls : {false, true}) {
    flinch();
    keys.auxiliaryskillCallback(kBlow);
    game.test.press(there);
    if (pulls) game.test.drag(there + Vec2{40, 0});
    game.test.lift();
    game.run(2);
    EXPECT_EQ(!game.requests<UseSkill>().empty(), !pulls);
    EXPECT_EQ(own().m_TargetNpc, pulls ? 0 : far);
  }
}

TEST_P(FightTest, HeDismountsOnceForASkillAndThenStrikes) {
  g_SkillManager->ordinary(kBlow, 1)->HorseLimit = 1;
  // The limit for riders must be looked up for the skill about to be used, not for the active one,
  // which is the shield here.
  own().SetActiveSkill(own().m_SkillList.FindSame(kShield));  // he has just cast another one
  own().m_RideHorse = 1;
  // The second press comes before the server has answered the first. Another request would put him
  // back on the horse.
  for (int press = 0; press < 2; ++press) {
    OlderLayer::world().mianSkillCallback(nullptr);
    game.run(0.2f);
  }
  EXPECT_EQ(game.requests<::Ride>().size(), 1u);
  EXPECT_TRUE(game.requests<UseSkill>().empty());
  own().m_RideHorse = 0;  // the answer
  // No key is pressed again: the strike kept since the first presses follows once he is on foot.
  game.run(0.2f);
  EXPECT_EQ(game.requests<UseSkill>().size(), 1u);

  game.run(2);
  game.sent.clear();
  own().m_RideHorse = 1;
  // Without the fight mode the same key makes him sit down, and that needs him off the horse as
  // well.
  own().m_FightMode = 0;
  OlderLayer::world().mianSkillCallback(nullptr);
  game.run(0.2f);
  EXPECT_EQ(game.requests<::Ride>().size(), 1u) << "in town he dismounts to sit down";
}

TEST_P(FightTest, HeSitsDownAfterTheStroke) {
  strike();
  OlderLayer::world().mianSitCallback(nullptr);
  // Nothing is sent during the stroke; the request follows when he really sits.
  EXPECT_TRUE(game.requests<::Sit>().empty());
  untilFree();
  game.run(1);
  EXPECT_EQ(own().m_Doing, Doing::kSit);
  EXPECT_EQ(game.requests<::Sit>().size(), 1u);

  flinch();
  untilFree();
  EXPECT_EQ(own().m_Doing, Doing::kStand);
  // flinch() has cleared the earlier request to sit, so the one left is the request to stand up,
  // with sits at 0.
  ASSERT_EQ(game.requests<::Sit>().size(), 1u) << "the server may have learned of the sitting after the blow";
  EXPECT_EQ(int{game.requests<::Sit>()[0].sits}, 0);

  OlderLayer::world().mianSitCallback(nullptr);
  game.run(1);
  // With a stall open, the same blow must not bring him to his feet.
  own().m_IsStall = 1;
  flinch();
  untilFree();
  EXPECT_EQ(own().m_Doing, Doing::kSit) << "a seller stays with his goods";
}

TEST_P(FightTest, ABlowOnTheWayDoesNotEndIt) {
  tap(-150, 120);
  game.run(0.3f);
  ASSERT_EQ(own().m_Doing, Doing::kRun);
  flinch();
  untilFree();
  EXPECT_EQ(own().m_Doing, Doing::kRun);
  // The request from the tap was cleared in flinch(), so this is a second one, sent after the
  // blow.
  EXPECT_EQ(game.requests<::Run>().size(), 1u) << "the server may have stopped him";
}

TEST_P(FightTest, PutBackOnHisWayHeAsksForItAgain) {
  tap(-150, 120);
  game.run(0.3f);
  // The goal is kept before the server moves him. The new request must name this place and not one
  // counted from where he was put.
  const int goal = own().m_DesX;
  game.sent.clear();
  game.feed(FigureStands{.npc = OlderEntry::kOwnId, .x = OlderEntry::kX + 300, .y = OlderEntry::kY});
  game.run(0.3f);
  EXPECT_EQ(own().m_Doing, Doing::kRun);
  ASSERT_EQ(game.requests<::Run>().size(), 1u) << "the server may have ignored the first one";
  EXPECT_EQ(int{game.requests<::Run>()[0].x}, goal);
}

TEST_P(FightTest, WhatWasPressedEndsWithALifeAndWithAMap) {
  const auto die = [this] {
    game.feed(FigureDies{.npc = OlderEntry::kOwnId});
    own().m_CurrentLife = 100;
  };
  const auto revive = [this] { game.feed(FigureRevives{.npc = OlderEntry::kOwnId}); };
  const auto changeMap = [this] { game.feed(MapEntered{.mapId = 2, .tick = 1000}); };
  const std::vector<std::function<void()>> cases[] = {
      {shield, die, revive}, {die, shield, revive}, {shield, changeMap}};
  // The shield is pressed before the death, during it, and before a change of map. None of these
  // may lead to a cast after he is free again.
  for (const auto& events : cases) {
    flinch();
    for (const auto& happens : events) happens();
    untilFree();
    EXPECT_TRUE(game.requests<UseSkill>().empty());
    // An empty list of requests is not enough: an order still kept would be carried out later.
    EXPECT_FALSE(Player[1].m_orders.hasAny());
  }
}

TEST_P(FightTest, TheTargetStaysBehindOnItsMap) {
  strike();
  ASSERT_EQ(own().m_TargetNpc, boar);
  game.feed(MapEntered{.mapId = 2, .tick = 1000});
  // m_TargetNpc is an index into Npc, so a value kept here could mean another figure on the new
  // map.
  EXPECT_EQ(own().m_TargetNpc, 0);
}

TEST_P(FightTest, WhoIsRevivedBesideHisMonsterLeavesItAlone) {
  strike();
  game.feed(FigureDies{.npc = OlderEntry::kOwnId});
  game.feed(FigureRevives{.npc = OlderEntry::kOwnId});
  // The boar still stands beside him on the same map, so only the death can have ended the choice.
  EXPECT_EQ(own().m_TargetNpc, 0);
}

TEST_P(FightTest, AShieldThatCoolsDownDoesNotEndTheFight) {
  // Cast before strike(), which clears the requests; the count below sees only the second press.
  shield();
  untilFree();
  strike();
  // 1000 ticks are about 55 seconds, far longer than the test runs, so the client still counts the
  // shield as cooling down at the press.
  own().m_SkillList.SetNextCastTimeByIndex(own().m_SkillList.FindSame(kShield),
                                           SubWorld->m_dwCurrentTime + 1000);
  shield();
  untilFree();
  EXPECT_EQ(own().m_TargetNpc, boar);
  const auto casts = game.requests<UseSkill>();
  EXPECT_EQ(std::ranges::count(casts, kShield, [](const UseSkill& cast) { return int{cast.skill}; }), 1)
      << "the server decides whether it is ready";
}

TEST_P(FightTest, EveryPressIsDoneWheneverItComes) {
  constexpr int kShieldReady = 80;  // ticks
  strike();
  // The shield is pressed 0.07 s after the attack key in the first round and 0.7 s after it in the
  // last, so it falls into different moments of the stroke. Rounds 3, 6 and 9 add a blow from
  // outside. The requests are not cleared in between, so after round 4 exactly four casts of the
  // shield must have been sent.
  for (int press = 1; press <= 10; ++press) {
    const int x = OlderEntry::kX, y = OlderEntry::kY;
    for (const uint32_t id : {OlderEntry::kOwnId, 200u, 201u})  // the server keeps them in sight
      game.feed(FigureStands{.npc = id, .x = x, .y = y});
    own().m_CurrentMana = 250;
    OlderLayer::world().mianSkillCallback(nullptr);
    game.run(0.07f * static_cast<float>(press));
    if (press % 3 == 0) game.feed(FigureHurt{.npc = OlderEntry::kOwnId, .frames = 8, .x = x, .y = y});
    shield();
    // 80 ticks at 18 a second are about 4.4 s, after which the shield can be cast again in the
    // next round.
    game.run(static_cast<float>(kShieldReady) / 18);
    const auto casts = game.requests<UseSkill>();
    EXPECT_EQ(std::ranges::count(casts, kShield, [](const UseSkill& cast) { return int{cast.skill}; }),
              press);
  }
}

TEST_P(FightTest, WhatThePlayerAsksForEndsAWayOfManySteps) {
  const std::pair<const char*, std::function<void()>> cases[] = {
      {"attack", [] { OlderLayer::world().mianSkillCallback(nullptr); }},
      {"skill", shield},
      {"pick up", [] { OlderLayer::world().pickCallback(nullptr); }},
      {"tap", [this] { tap(-150, 120); }}};
  for (const auto& [name, ask] : cases) {
    // The cases share one game, so the state of the way is set anew before each request.
    g_fp->setFaceBookState(1, false);
    ask();
    untilFree();
    EXPECT_FALSE(g_fp->isFollowing()) << name;
  }
}

// There is nobody to fight, so he loses nothing.
TEST_P(FightTest, InTownTheKeysForFightsLeaveHimOnHisWay) {
  game.enter({.x = 54080, .y = 105856, .peaceful = true, .skills = {{.skill = kShield, .level = 1}}});
  game.run(0.5f);
  // The goal is 1024 units away, too far to be reached in the 0.3 s below. If the way has ended by
  // then, a key has ended it.
  ASSERT_TRUE(g_fp->goTo(54080, 106880));
  OlderLayer::world().mianSkillCallback(nullptr);
  shield();
  game.run(0.3f);
  EXPECT_TRUE(g_fp->isFollowing());
}

TEST_P(FightTest, LateAnswersToHisPursuitDoNotUndoATap) {
  tap(-50, -90);
  game.run(0.3f);
  ASSERT_EQ(own().m_TargetNpc, wolf);
  ASSERT_FALSE(game.requests<::Run>().empty());
  // Kept to be answered later, as by a slow server.
  const ::Run pursuit = game.requests<::Run>().front();
  game.sent.clear();
  tap(-150, 120);
  game.run(0.3f);
  ASSERT_EQ(game.requests<::Run>().size(), 1u);
  const ::Run wanted = game.requests<::Run>().front();
  // The answers come in the order of the requests. The first one names the old goal by the wolf
  // and must not replace the newer goal of the tap.
  for (const ::Run& answered : {pursuit, wanted})
    game.feed(FigureRuns{.npc = OlderEntry::kOwnId, .x = answered.x, .y = answered.y});
  game.run(0.1f);
  EXPECT_EQ(own().m_DesX, int{wanted.x});
}

TEST_P(FightTest, AfterAPursuitLateAnswersToTheStickChangeNothing) {
  tap(-50, -90);
  game.run(0.3f);
  ASSERT_FALSE(game.requests<::Run>().empty());
  const ::Run pursuit = game.requests<::Run>().front();
  const auto answer = [&](const ::Run& run) {
    game.feed(FigureRuns{.npc = OlderEntry::kOwnId, .x = run.x, .y = run.y});
    game.run(0.1f);
  };
  constexpr Vec2 kStick{200, 150};
  game.test.press(kStick);
  // The stick needs a press and a pull; the two drags move it 60 to the right in steps.
  game.test.drag(kStick + Vec2{30, 0});
  game.test.drag(kStick + Vec2{60, 0});
  game.sent.clear();
  game.run(0.3f);
  // This answer belongs to the pursuit that the stick has ended.
  answer(pursuit);
  answer(game.requests<::Run>().front());
  game.test.lift();
  game.run(0.1f);
  // Copied after the stick is let go, so the list holds what was sent during the whole push. The
  // answer fed below is the one to the middle request, for example number 3 of 7.
  const std::vector<::Run> pushed = game.requests<::Run>();
  const int goal = own().m_DesX;
  // If the middle request had the final goal, the answer to it would change nothing and the test
  // would prove nothing.
  ASSERT_NE(int{pushed[pushed.size() / 2].x}, goal);
  answer(pushed[pushed.size() / 2]);
  EXPECT_EQ(own().m_DesX, goal);
}

TEST_P(FightTest, HePicksUpWhatLiesAtHisFeetWhileHeRuns) {
  const auto press = [this] {
    Player[1].m_nTickCount = 0;  // as the stick leaves it in each frame
    OlderLayer::world().pickCallback(nullptr);
    game.run(0.1f);
  };
  drop(800, 150);
  press();
  EXPECT_TRUE(game.requests<PickUpObject>().empty()) << "too far away";
  drop(801, 0);
  press();
  // The press beside the distant thing has sent nothing, so the total is still one.
  ASSERT_EQ(game.requests<PickUpObject>().size(), 1u);
  EXPECT_EQ(uint32_t{game.requests<PickUpObject>()[0].object}, 801u);
}

TEST_P(FightTest, QuickPressesPickUpOneThingAfterTheOther) {
  drop(800, 0);
  drop(801, 12);
  // Both points are worked out before the first press, while he still stands at the entry point.
  game.test.pressQuickly({onScreen(0, 0), onScreen(12, 0)});
  EXPECT_EQ(game.requests<PickUpObject>().size(), 2u);
}

TEST_P(FightTest, WhatAutomaticPlayLeavesHeTakesHimself) {
  own().m_AutoFight = 1;
  __open_autoact = true;
  constexpr int kThing = 10'800;
  drop(kThing, 0);
  tap(0, 0);
  game.run(0.1f);
  EXPECT_EQ(game.requests<PickUpObject>().size(), 1u);
  game.sent.clear();
  // Marks the thing as given up for him. The key must ask for it all the same.
  Object_[ObjSet->FindID(kThing)].giveUp(own().m_ID);
  OlderLayer::world().pickCallback(nullptr);
  game.run(0.1f);
  EXPECT_EQ(game.requests<PickUpObject>().size(), 1u);
}

// The view moves with him, so the later presses meet the ground.
TEST_P(FightTest, QuickPressesReachWhatTheFirstOneHasMet) {
  constexpr int kFar = 200;
  const auto pressThreeTimes = [this] {
    const Vec2 there = onScreen(kFar, 0);
    game.test.pressQuickly({there, there, there});
    game.run(2);
  };
  drop(800, kFar);
  pressThreeTimes();
  EXPECT_EQ(game.requests<PickUpObject>().size(), 1u);

  // Removed first, so that the next presses can't meet it again.
  game.feed(ObjectGone{.object = 800});
  int x = 0, y = 0;
  own().GetMpsPos(&x, &y);
  // place() counts from the entry point, so his own way is added. If he stands at kX + 200, the
  // offset becomes 400 and the figure is again 200 units ahead of him.
  place(202, x + kFar - OlderEntry::kX, y - OlderEntry::kY, NpcKind::kDialog);
  pressThreeTimes();
  EXPECT_EQ(game.requests<TalkTo>().size(), 1u);
}

// A monster passes under the cursor of somebody who runs by clicking ahead.
TEST_P(FightTest, QuickPressesOnTheGroundStillCountAfterOneHasMetAMonster) {
  const Vec2 there = onScreen(200, 0);
  pressQuickly(there);
  bring(boar, 200);
  // Same spot on the screen and still within the quick series, but now the boar is under it and
  // becomes the target.
  pressQuickly(there);
  ASSERT_EQ(own().m_TargetNpc, boar);
  bring(boar, -400);
  pressQuickly(there);
  // The third press meets bare ground and must drop the boar, not be taken for the rest of a
  // double click on it.
  EXPECT_EQ(own().m_TargetNpc, 0);
}

TEST_P(FightTest, AfterAKillQuickPressesMayMissTheNextMonsterToo) {
  const Vec2 there = onScreen(200, 0);
  bring(boar, 200);
  pressQuickly(there);
  ASSERT_EQ(own().m_TargetNpc, boar);
  game.feed(FigureDies{.npc = Npc[boar].m_ID});
  // Straight after the kill this press still belongs to the fight. That is why the miss further
  // down leaves the wolf chosen.
  pressQuickly(there);
  bring(boar, -400);
  bring(wolf, 200);
  pressQuickly(there);
  ASSERT_EQ(own().m_TargetNpc, wolf);
  bring(wolf, -400);
  pressQuickly(there);
  EXPECT_EQ(own().m_TargetNpc, wolf);

  game.feed(FigureDies{.npc = Npc[wolf].m_ID});
  // Two presses on bare ground after the kill end the fight. The hare met next is therefore only
  // an accident, and the first miss drops it.
  for (int press = 0; press < 2; ++press) pressQuickly(there);  // runs on
  const int hare = place(203, 0, 0);
  bring(hare, 200);
  pressQuickly(there);
  ASSERT_EQ(own().m_TargetNpc, hare);
  bring(hare, -400);
  pressQuickly(there);
  EXPECT_EQ(own().m_TargetNpc, 0);
}

TEST_P(FightTest, OneQuickPressTooManyAtTheEndOfATalkLeadsNowhere) {
  const Vec2 beside{app().screen.visibleSize().width / 2 + 60, app().screen.visibleSize().height - 130};
  // Each row presses once more than there are pages. After a single page the second press already
  // sends him walking. Whoever has clicked through two or three pages is likely to click once too
  // often, so that press is swallowed.
  const struct {
    int pages;
    size_t presses;
    bool walks;
  } cases[] = {{1, 2, true}, {2, 3, false}, {3, 4, false}};
  for (const auto& c : cases) {
    std::vector<KUiInformationParam> pages(static_cast<size_t>(c.pages), {.text = "!"});
    OlderLayer::world().CreatTalkDialog(pages.data(), c.pages);
    game.run(1);
    game.sent.clear();
    game.test.pressQuickly(std::vector(c.presses, beside));
    EXPECT_FALSE(OlderLayer::world().isOpen(slot::kTalk)) << c.pages;
    game.run(1);
    EXPECT_EQ(!game.requests<::Run>().empty(), c.walks) << c.pages;
  }
}

TEST_P(FightTest, TheDeadUseNothing) {
  constexpr int kMedicine = 1;
  game.feedBytes(OlderItem{.genre = kMedicine}.message());
  const int slot = Player[1].m_ItemList.SearchID(900);
  ASSERT_GT(slot, 0);
  // Read while he lives, so only his death can be the reason that nothing is sent below.
  const ItemPos place = Player[1].m_ItemList.entryOf(slot)->position();
  game.feed(FigureDies{.npc = OlderEntry::kOwnId});
  // Called directly, past windows and keys, so the check has to be in ApplyUseItem itself.
  Player[1].ApplyUseItem(slot, place);
  EXPECT_TRUE(game.requests<UseItem>().empty());
}

TEST_P(FightTest, ThePlainAttackIsThatOfTheWeaponInHand) {
  constexpr int kBowShot = 53;
  AttackKeys& keys = *OlderLayer::world().m_attackKeys;
  // If he held a bow, the skill would rightly stay and the test would show nothing.
  ASSERT_NE(own().GetCurActiveWeaponSkill(), kBowShot);
  keys.setMain(kBowShot, "");
  game.run(1);
  EXPECT_EQ(keys.m_nMainSkillId, own().GetCurActiveWeaponSkill());
}

TEST_P(FightTest, AnotherMapsClockKeepsWhatIsLeftOfACooldown) {
  const int shieldSlot = own().m_SkillList.FindSame(kShield);
  const uint32_t now = SubWorld->m_dwCurrentTime;
  // 30 ticks are left when the clock jumps to 50, so the skill is ready at about 80 on the new
  // clock. The three seconds below are 54 ticks, which is enough.
  own().m_SkillList.SetNextCastTimeByIndex(shieldSlot, now + 30);
  game.feed(MapEntered{.mapId = OlderEntry::kMap, .tick = 50});
  EXPECT_TRUE(own().coolsDown(shieldSlot));
  game.run(3);
  EXPECT_FALSE(own().coolsDown(shieldSlot));
  EXPECT_GT(NpcSet->SearchID(200), 0) << "the boar is still there";
}

TEST_P(FightTest, ATapOnAStallsSignOpensIt) {
  constexpr uint32_t kSeller = 300;
  game.meet({.id = kSeller, .dx = 60});
  const int seller = NpcSet->SearchID(kSeller);
  Npc[seller].m_IsStall = 1;
  Npc[seller].SetstrInfo(NpcText::kStall, "Tạp hóa");
  game.run(0.1f);
  const Node* const sign = engine::findOnScreen("Tạp hóa");
  ASSERT_TRUE(sign);
  // The sign's place is read anew in each pass. In the second pass the seller sits down between
  // press and release, so the finger is lifted where the sign no longer is, and the stall must
  // open all the same.
  for (const bool sitsDown : {false, true}) {  // while the button is held; his sign sinks
    game.sent.clear();
    game.test.press(engine::centerOf(*sign));
    if (sitsDown) Npc[seller].SendSerCommand(NPCCMD::Sit);
    game.run(0.8f);
    game.test.lift();
    game.run(0.5f);
    EXPECT_EQ(game.requests<AskStall>().size(), 1u) << sitsDown;
    EXPECT_TRUE(game.requests<::Run>().empty()) << "he doesn't walk under the sign";
  }
  // The plain edition has already acted on the press, so a pull can't take it back.
  if (isPlain()) return;  // it acts at once
  game.sent.clear();
  game.test.press(engine::centerOf(*sign));
  game.test.drag(engine::centerOf(*sign) + Vec2{0, 60});
  game.test.lift();
  game.run(0.5f);
  EXPECT_TRUE(game.requests<AskStall>().empty()) << "he has thought better of it";
}

// He may open it again at other prices.
TEST_P(FightTest, AnOpenStallClosesWhenItsOwnerPacksUp) {
  constexpr uint32_t kSeller = 300, kOther = 301;
  for (const uint32_t id : {kSeller, kOther}) {
    game.meet({.id = id, .dx = 60});
    game.feed(PlayerState{.npc = id, .horse = -1, .stall = 1});
  }
  const OfferedItem potion{.m_ID = 71, .Genre = 1, .Level = 1, .StackNum = 1, .uPrice = 50};
  std::string goods(reinterpret_cast<const char*>(&potion), sizeof potion);
  // The message has a fixed size: one item is filled in and the rest is padded with zero bytes.
  // The size of the header is taken off because it is sent before the goods.
  goods.resize(StallShown::kSize - sizeof(StallShown));
  game.feed(StallShown{.owner = kSeller, .count = 1}, goods);
  // The neighbour packs up first, and the window must stay open, since it belongs to the other
  // seller.
  for (const uint32_t id : {kOther, kSeller}) {
    EXPECT_TRUE(OlderLayer::world().isOpen(slot::kOthersStall)) << id;
    game.feed(PlayerState{.npc = id, .horse = -1});
  }
  EXPECT_FALSE(OlderLayer::world().isOpen(slot::kOthersStall));
}

// Markets are crowded.
TEST_P(FightTest, WhereSignsOverlapATapOpensTheStallWhoseSignItIsIn) {
  const std::pair<uint32_t, const char*> sellers[] = {{300, "Thuốc và lương khô"}, {301, "Áo giáp các loại"}};
  for (const auto& [id, sign] : sellers) {
    // The sellers stand only 30 units apart, less than their long signs are wide.
    game.meet({.id = id, .dx = id == 300 ? 60 : 90});
    KNpc& seller = Npc[NpcSet->SearchID(id)];
    seller.m_IsStall = 1;
    seller.SetstrInfo(NpcText::kStall, sign);
  }
  game.run(0.1f);
  for (const auto& [id, text] : sellers) {
    const Node* const sign = engine::findOnScreen(text);
    ASSERT_TRUE(sign) << text;
    EXPECT_EQ(OlderLayer::world().m_plates->stallAt(engine::centerOf(*sign)), NpcSet->SearchID(id)) << text;
  }
}

// Some servers show a stall only to those beside it.
TEST_P(FightTest, ATapOnADistantSellerLeadsToHim) {
  game.meet({.dx = -200});
  game.meet({.id = 301, .dx = 200});
  Npc[NpcSet->SearchID(300)].m_IsStall = 1;
  game.run(1);
  // The earlier choice lies on the opposite side, so he goes left only if the tap replaces it.
  own().m_TargetNpc = NpcSet->SearchID(301);  // chosen before
  tap(-200, 0);
  game.run(1.5f);
  int x = 0, y = 0;
  own().GetMpsPos(&x, &y);
  // He must have covered more than 60 of the 200 units. The one request shows that the stall is
  // asked for once, not at each step of the way.
  EXPECT_LT(x, OlderEntry::kX - 60);
  EXPECT_EQ(game.requests<AskStall>().size(), 1u);
}

TEST_P(FightTest, APressOnThePortraitLeadsNowhere) {
  // Near the upper left corner, since y counts from the bottom. The press must not fall through to
  // the ground behind.
  const Vec2 portrait{45, visibleSize.height - 40};
  game.test.tap(portrait);
  game.run(0.3f);
  EXPECT_TRUE(game.requests<::Run>().empty());
}

TEST_P(FightTest, TheStickGoesBeforeAutomaticPlay) {
  constexpr Vec2 kStick{200, 150};
  EXPECT_FALSE(gameLayer().isSteering());
  game.test.press(kStick);
  game.test.drag(kStick + Vec2{30, 0});
  game.test.drag(kStick + Vec2{60, 0});
  EXPECT_TRUE(gameLayer().isSteering());
}

// The second half must not close what the first one has opened.
TEST_P(FightTest, ADoubleClickOnAPlayerShowsHim) {
  game.meet({.dx = 60, .dy = 60});
  game.test.doubleClick(onScreen(60, 60));
  game.run(0.1f);
  EXPECT_TRUE(game.sees("chosen player")) << game.screenTexts();
  game.run(1);
  tap(-150, 120);
  game.run(0.1f);
  // The editions differ: a tap on the ground closes the menu in the plain one and leaves it open
  // in the Vietnamese one.
  EXPECT_EQ(game.sees("chosen player"), !isPlain());
}

TEST_P(FightTest, HeDoesNotWalkOntoAPlayerBesideHim) {
  game.meet({.dx = -30});
  game.meet({.id = 301, .dx = -70, .dy = 30});
  Npc[NpcSet->SearchID(301)].m_IsStall = 1;
  game.run(1);
  // Cleared once before both taps, so the last check covers the way to the player as well as to
  // the seller.
  game.sent.clear();
  tap(-30, 0);
  game.run(0.5f);
  EXPECT_TRUE(game.sees("chosen player")) << game.screenTexts();
  tap(-70, 30);
  game.run(0.5f);
  EXPECT_EQ(game.requests<AskStall>().size(), 1u);
  EXPECT_TRUE(game.requests<::Run>().empty() && game.requests<Walk>().empty());
}

TEST_P(FightTest, HeFetchesWhatLiesBehindAPlayerBesideHim) {
  game.meet({.dx = -40});
  drop(800, -60, -50);
  game.run(1);
  // The point is on the player's body, 55 units above his feet, and only about 11 from the thing.
  // One tap has to serve both.
  tap(-50, -55);
  game.run(1);
  EXPECT_TRUE(game.sees("chosen player")) << game.screenTexts();
  EXPECT_FALSE(game.requests<PickUpObject>().empty());
}

TEST_P(FightTest, ARunEndsBesideThePlayerWhoIsTapped) {
  tap(-200, 120);
  game.run(0.6f);
  int x = 0, y = 0;
  own().GetMpsPos(&x, &y);
  // The player is put where the runner is at this moment. He runs on for 0.05 s, so the tap goes
  // back to a spot just behind him, worked out from his new position.
  game.meet({.dx = x - OlderEntry::kX, .dy = y - OlderEntry::kY});
  game.run(0.05f);
  ASSERT_EQ(own().m_Doing, Doing::kRun);
  int nowX = 0, nowY = 0;
  own().GetMpsPos(&nowX, &nowY);
  tap(x - nowX, y - nowY);
  game.run(0.1f);
  EXPECT_TRUE(game.sees("chosen player")) << game.screenTexts();
  EXPECT_NE(own().m_Doing, Doing::kRun);
}

// Who runs by clicking quickly may hit somebody by accident.
TEST_P(FightTest, TheNextQuickClickClosesTheMenuOfWhomItHasMet) {
  game.meet({.id = 300, .dx = 60, .dy = 60});
  const Vec2 ground = onScreen(-150, 120);
  const auto click = [&] {
    game.test.press(ground);
    game.test.lift();
    game.run(0.2f);
  };
  game.run(1);
  for (int i = 0; i < 2; ++i) click();
  // Opens the menu directly, in place of a click in the quick series that happens to hit the
  // player.
  game.world().OpenSelNpcDialog(NpcSet->SearchID(300), -1);
  EXPECT_TRUE(game.sees("chosen player"));
  click();
  EXPECT_EQ(game.sees("chosen player"), !isPlain());
}

// The order must match the names below: index 0 is the plain world, index 1 the Vietnamese one.
// The cast gives both lambdas the same return type, as the function pointer of the parameter
// requires.
INSTANTIATE_TEST_SUITE_P(Editions, FightTest,
                         testing::Values([] { return make<KgameWorld>(); },
                                         [] { return static_cast<KgameWorld*>(make<KgameWorldVN>()); }),
                         [](const auto& edition) { return edition.index ? "Vietnamese" : "Plain"; });

}  // namespace
