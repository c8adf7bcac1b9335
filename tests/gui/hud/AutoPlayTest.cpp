/*
 * Drives automatic play through a game fixture: the tests feed server messages, set options or
 * press the entry points that the windows use, let simulated time pass, and read the requests that
 * the client has sent. Some call a single step such as RunAutoWorkSkill or RunAutoPickup and judge
 * its result; others leave the steps to test.run and look at where the player ends up. The
 * requests pile up in `sent`, so a test clears it before the part it wants to judge. The last
 * tests check the pickup filters and the settings window, which edits and saves the same options.
 */
#include "engine/widget/Finder.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/hud/HudAction.h"
#include "gui/hud/ZELGuiMain.h"
#include "gui/hud/autoplay/ZELGuiAutoAttack.h"
#include "gui/settings/ZELGuiSettings.h"
#include "gui/windows/team/ZELGuiTeam.h"
#include "gui/windows/trade/ZELGuiShopDialog.h"
#include "gui/windows/trade/ZELGuiTrade.h"
#include "model/States.h"
#include "model/items/ItemStore.h"
#include "protocol/Combat.h"
#include "protocol/Items.h"
#include "protocol/Movement.h"
#include "protocol/Properties.h"
#include "protocol/Relive.h"
#include "protocol/Skills.h"
#include "protocol/Team.h"
#include "protocol/Trade.h"
#include "res/tables/ZELTableManager.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/Cells.h"
#include "scene/entities/SkillRules.h"
#include "scene/entities/ZELMainPlayer.h"
#include "support/GameTest.h"

namespace {

// Sets up bag, skills and team by feeding the messages a server would send, so the game's own
// handlers fill its state. Life, mana and positions are written directly.
class AutoPlayTest : public GameTest {
 protected:
  static constexpr uint32_t kHpMedicine = 581;
  AutoPlayTest() { autoPlay.LoadConfig(); }
  // The item's own id equals its base id, so a test can compare a request's thisId with the
  // constant. Owning the same base id twice would therefore reuse an id.
  void own(uint32_t baseId, uint16_t needLevel = 1) {
    _Object item{};
    item.thisId = baseId;
    item.baseId = baseId;
    item.count = 5;
    item.needLevel = needLevel;
    item.location.type = LocationType::Bag;
    feed(stAddObjectPropertyUserCmd{.object = item});
  }
  // Learns a skill and marks it for automatic use. It can be called for several skills in turn,
  // and those marked before stay marked.
  void choose(uint32_t skill) {
    feed(stAddUserSkillPropertyUserCmd{.skillId = skill, .level = 1});
    autoPlay.SetConfig_Skill();
    // OnAddListSkill takes a place in the list, not a skill id, so the place is looked up first.
    for (int i = 0; i < std::ssize(autoPlay.supportSkills()); ++i)
      if (autoPlay.supportSkills()[i].id == skill) autoPlay.OnAddListSkill(i);
    // Mana is filled so that a cast can't fail for lack of it; a test about a shortage lowers it
    // after this call.
    player().m_mp = player().m_maxMp = 100;
    sent.clear();
  }
  // Sets the life that the team's list knows. The player's own life is player().m_hp, and a test
  // may give the two different values.
  void joinTeam(uint32_t id, uint32_t hp) {  // of 100
    feed(stAddTeamMemberUserCmd{
        .teamId = 9,
        .member = {.name = fixedText<32>(std::to_string(id)), .tempId = id, .maxHp = 100, .hp = hp}});
  }
  // Fights by itself, and has set off at random since there is no monster.
  void roamInTheField() {
    std::srand(1);  // or a way now and then leads where the tests need another
    enterMap("dongjiao", 38, 50);
    scene().m_mapWidthCells = scene().m_mapHeightCells = 132;
    autoPlay.OnOffAutoAttackSummon();
    // Waits at most 100 tenths, ten seconds, for a path of three steps or more, so that the caller
    // finds the player with some way still before him.
    for (int i = 0; i < 100 && player().m_pathQueue.size() < 3; ++i) test.run(0.1f);
    // A failed ASSERT leaves just this helper; the test that called it runs on.
    ASSERT_GE(player().m_pathQueue.size(), 3u);
  }
  // The same instance that the running game uses, so an option set here also steers what happens
  // during test.run.
  ZELGuiAutoAttack& autoPlay = *ZELGuiAutoAttack::getInstance();
};

TEST_F(AutoPlayTest, StoredOptionsAreCheckedWhenLoaded) {
  // Numbers out of range are moved to the nearer end: 9 becomes 6 and -2 becomes 0, while 100 is
  // within the range of auto_need_hp and stays.
  app().store.setNumber("auto_combo_hp", 9);
  app().store.setNumber("auto_combo_mp", -2);
  app().store.setNumber("auto_need_hp", 100);
  // An id counts when a semicolon follows it, so the 5 at the end is dropped and 7 and 12 remain.
  app().store.setText("auto_state_skills", "12;7;5");
  autoPlay.LoadConfig();
  EXPECT_EQ(autoPlay.auto_need_hp, 100);
  EXPECT_EQ(autoPlay.auto_combo_hp, 6);
  EXPECT_EQ(autoPlay.auto_combo_mp, 0);
  EXPECT_EQ(autoPlay.chosenSkills(), (std::set<uint32_t>{7, 12}));
}

// OnBegin_State and OnBegin_Attack each flip one switch, and the player trains while both are on.
// The third call flips the first switch back, which leaves attacking on and playing off.
TEST_F(AutoPlayTest, FightsOnlyWhileBothSwitchesAreOn) {
  autoPlay.OnBegin_State();
  EXPECT_FALSE(player().isAutoTraining());
  autoPlay.OnBegin_Attack();
  EXPECT_TRUE(player().isAutoTraining());
  autoPlay.OnBegin_State();
  EXPECT_FALSE(player().isAutoTraining());

  // Starts from one switch on and one off. It must turn both on; flipping each of them would just
  // swap the two.
  autoPlay.OnOffAutoAttackSummon();
  EXPECT_TRUE(player().isAutoTraining() && autoPlay.isPlaying() && autoPlay.isAttacking());
  autoPlay.OnOffAutoAttackSummon();
  EXPECT_FALSE(player().isAutoTraining() || autoPlay.isPlaying() || autoPlay.isAttacking());
}

TEST_F(AutoPlayTest, FightsOnAfterAReconnectButNotAfterAnOrdinaryLogin) {
  const auto fightsAfterEntering = [&](bool reconnects) {
    enterAgain(reconnects);
    return player().isAutoTraining();
  };
  // The reconnect has to be tried first, since the ordinary login clears the attack switch and
  // would leave nothing to carry over.
  autoPlay.OnOffAutoAttackSummon();
  EXPECT_TRUE(fightsAfterEntering(true));
  EXPECT_FALSE(fightsAfterEntering(false));
  // The switch itself is off, so the fight isn't merely paused until the next start.
  EXPECT_FALSE(autoPlay.isAttacking());
}

TEST_F(AutoPlayTest, ASkillThatArrivesLaterIsListedWithItsSavedMark) {
  // The mark is loaded before the skill is known, so it has to be kept until the skill's message
  // arrives.
  app().store.setText("auto_state_skills", "6;");
  autoPlay.LoadConfig();
  // Skill 5 arrives first, so place 1 in the list is skill 6, the marked one.
  for (const uint32_t skill : {5u, 6u}) feed(stAddUserSkillPropertyUserCmd{.skillId = skill, .level = 1});
  ASSERT_EQ(autoPlay.supportSkills().size(), 2u);
  EXPECT_TRUE(autoPlay.supportSkills()[1].chosen);
}

TEST_F(AutoPlayTest, TheChosenSkillsOfOtherCharactersStaySaved) {
  // This character learns 6 but not 99. Unmarking place 0 removes 6, and saving must write back 99
  // although the list never showed it.
  app().store.setText("auto_state_skills", "6;99;");
  autoPlay.LoadConfig();
  feed(stAddUserSkillPropertyUserCmd{.skillId = 6, .level = 1});
  ASSERT_TRUE(autoPlay.OnDelListSkill(0));
  autoPlay.SaveConfig();
  EXPECT_EQ(app().store.text("auto_state_skills", ""), "99;");
}

TEST_F(AutoPlayTest, DrinksBelowTheThresholdOnceASecond) {
  own(kHpMedicine);
  autoPlay.OnBegin_State();
  // Tells whether a potion was asked for at this life. Calls in quick succession share the
  // potion's pause, so their order and the frames between them matter.
  const auto drinksAt = [&](int hp, int maximum) {
    player().m_hp = hp;
    player().m_maxHp = maximum;
    sent.clear();
    autoPlay.OnProtection_Life();
    // Life is full again when the lambda returns, so the frames between two calls don't start with
    // a wound.
    player().m_hp = maximum;
    return !sent.empty();
  };
  // Half of 1999 is 999 in whole numbers, and life must be below that: 999 isn't enough of a loss,
  // 998 is.
  EXPECT_FALSE(drinksAt(999, 1999));
  EXPECT_TRUE(drinksAt(998, 1999));
  // Same life as in the call before, but no time has passed, so the pause holds the potion back.
  EXPECT_FALSE(drinksAt(998, 1999));
  test.frame(1.1f);
  // Checks large numbers: 40,000,000 times 100 is 4,000,000,000, more than a signed 32-bit integer
  // holds, so a percentage worked out in one would go wrong.
  EXPECT_TRUE(drinksAt(40'000'000, 100'000'000));

  test.frame(1.1f);
  // A threshold far above 100 percent puts even full life below it, so full life needs a check of
  // its own.
  autoPlay.auto_need_hp = 999;
  EXPECT_FALSE(drinksAt(1999, 1999)) << "nothing is missing";
}

TEST_F(AutoPlayTest, DrinksOnlyWhatItsLevelAllows) {
  constexpr uint32_t kForBeginners = 583;
  // Item 581 asks for level 81, which the player doesn't have, while 583 asks for level 1.
  own(kHpMedicine, 81);
  own(kForBeginners);
  sent.clear();
  // The argument doesn't fix the item that is used: 581 is wanted, but as the level forbids it,
  // 583 is taken in its place.
  EXPECT_TRUE(autoPlay.OnUseItem_forAutoAttack(kHpMedicine, true));
  ASSERT_EQ(allSent<UseItemRequest>().size(), 1u);
  // The plus turns the message's field into a plain value, because EXPECT_EQ takes its arguments
  // by reference.
  EXPECT_EQ(+allSent<UseItemRequest>()[0].thisId, kForBeginners);
}

TEST_F(AutoPlayTest, AHealWaitsForAWoundButASummoningDoesNot) {
  constexpr uint32_t kHeal = 5, kSummoning = 209;
  auto& skills = ZELTableManager::getInstance()->skills;
  _SkillBase& row = skills.at(kHeal);
  row.flags = SkillFlag::Friendly;
  row.relatedSkill = 0;  // it leaves no state
  // The summoning is a copy of the heal's row with another id, so nothing else in the table tells
  // the two apart.
  skills[kSummoning] = row;
  skills[kSummoning].id = kSummoning;
  choose(kHeal);
  player().m_hp = player().m_maxHp = 100;
  EXPECT_FALSE(autoPlay.RunAutoWorkSkill());
  player().m_hp = 50;
  EXPECT_TRUE(autoPlay.RunAutoWorkSkill());

  // The heal is still marked, but at full life it has no one to help, so the cast counted below
  // must be the summoning.
  player().m_hp = 100;
  choose(kSummoning);
  // Lets the pause after the heal's cast run out, or the next call would refuse for that reason.
  test.run(10);
  EXPECT_TRUE(autoPlay.RunAutoWorkSkill());
  ASSERT_EQ(allSent<SkillCast>().size(), 1u);
  EXPECT_EQ(+allSent<SkillCast>()[0].targetId, +kOwnId);
}

TEST_F(AutoPlayTest, CastsAChosenSupportSkillAndDrinksForItsMana) {
  constexpr uint32_t kGoldenBell = 6, kShielded = 3, kMpMedicine = 589;
  choose(kGoldenBell);
  own(kMpMedicine);
  sent.clear();
  // Too little mana for the skill. The step then drinks instead of casting and still returns true,
  // as true means that it has done something.
  player().m_mp = 5;
  EXPECT_TRUE(autoPlay.RunAutoWorkSkill());
  EXPECT_TRUE(allSent<SkillCast>().empty());
  EXPECT_EQ(allSent<UseItemRequest>().size(), 1u);

  player().m_mp = 100;
  EXPECT_TRUE(autoPlay.RunAutoWorkSkill());
  ASSERT_EQ(allSent<SkillCast>().size(), 1u);
  EXPECT_EQ(+allSent<SkillCast>()[0].skillId, kGoldenBell);
  EXPECT_FALSE(autoPlay.RunAutoWorkSkill()) << "waits three seconds";

  // The state that skill 6 leaves. With it present the skill isn't due, so the low mana set next
  // is no reason to drink.
  player().addState(kShielded);
  player().m_mp = 5;
  // Far longer than the three seconds' pause, so the refusal below can come from the state alone.
  test.run(25);
  sent.clear();
  EXPECT_FALSE(autoPlay.RunAutoWorkSkill()) << "no potion while the effect lasts";
}

TEST_F(AutoPlayTest, PassesOverASupportSkillForAnotherWeapon) {
  constexpr uint32_t kHeal = 5, kGoldenBell = 6;
  choose(kHeal);
  choose(kGoldenBell);
  // Skill 5 was learned first but now asks for a weapon that the player doesn't hold. The search
  // has to go on to skill 6 instead of ending there.
  ZELTableManager::getInstance()->skills.at(kHeal).weaponKinds.set("105");
  EXPECT_TRUE(autoPlay.RunAutoWorkSkill());
  ASSERT_EQ(allSent<SkillCast>().size(), 1u);
  EXPECT_EQ(+allSent<SkillCast>()[0].skillId, kGoldenBell);
}

TEST_F(AutoPlayTest, HealsOneWoundedMemberOfTheTeamAfterAnother) {
  constexpr uint32_t kHeal = 5, kNear = kOwnId + 1, kAlsoNear = kOwnId + 2, kAway = kOwnId + 3,
                     kHealthy = kOwnId + 4;
  enterMap("fenghuangcheng-main", 45, 54);
  choose(kHeal);
  ZELTableManager::getInstance()->skills.at(kHeal).relatedSkill = 0;  // it leaves no state
  addCharacter(kNear, "Lan", 46, 54);
  addCharacter(kAlsoNear, "Hoa", 45, 55);
  addCharacter(kHealthy, "Mai", 46, 55);
  // No server answers the casts, so everyone's life stays as it is set here and the turns alone
  // decide who is next.
  player().m_maxHp = 100;
  player().m_hp = 50;
  // kAway is in the team but has no character on the map, and kHealthy has 100 of 100. Neither may
  // appear among those helped.
  for (const uint32_t id : {kOwnId, kNear, kAlsoNear, kAway, kHealthy})
    joinTeam(id, id == kHealthy ? 100 : 50);
  autoPlay.auto_buff_team = true;
  std::vector<uint32_t> helped;
  // Three can be helped, so the fourth cast shows the turn coming round to the player again.
  for (int i = 0; i < 4; ++i) {
    sent.clear();
    EXPECT_TRUE(autoPlay.RunAutoWorkSkill());
    for (const SkillCast& cast : allSent<SkillCast>()) helped.push_back(+cast.targetId);
    test.run(9);
  }
  EXPECT_EQ(helped, (std::vector{+kOwnId, kNear, kAlsoNear, +kOwnId}));

  autoPlay.auto_buff_team = false;
  // A wounded friend is selected as the target, yet without auto_buff_team the heal still goes to
  // the player.
  scene().selectEntityAsTarget(scene().FindCharacterByID(kNear));
  sent.clear();
  EXPECT_TRUE(autoPlay.RunAutoWorkSkill());
  ASSERT_EQ(allSent<SkillCast>().size(), 1u);
  EXPECT_EQ(+allSent<SkillCast>()[0].targetId, +kOwnId);
}

TEST_F(AutoPlayTest, KeepsUpTheStateOfAHealAtFullLife) {
  constexpr uint32_t kHeal = 5, kHealing = 2, kNear = kOwnId + 1;
  enterMap("fenghuangcheng-main", 45, 54);
  choose(kHeal);
  ZELEntity& member = addCharacter(kNear, "Lan", 46, 54);
  // All have full life and the heal keeps its state here, so a missing state is the reason for the
  // casts, in turn between the two.
  for (const uint32_t id : {+kOwnId, kNear}) joinTeam(id, 100);
  autoPlay.auto_buff_team = true;
  std::vector<uint32_t> helped;
  for (int i = 0; i < 5; ++i) {
    // By turn the fifth cast would be the player's. A life of 40 of 100 moves the friend ahead of
    // him.
    if (i == 4) feed(stFreshTeamMemberUserCmd{.tempId = kNear, .maxHp = 100, .hp = 40});
    sent.clear();
    EXPECT_TRUE(autoPlay.RunAutoWorkSkill());
    for (const SkillCast& cast : allSent<SkillCast>()) helped.push_back(+cast.targetId);
    test.run(9);
  }
  EXPECT_EQ(helped, (std::vector{+kOwnId, kNear, +kOwnId, kNear, kNear})) << "the wounded one is next";
  player().addState(kHealing);
  EXPECT_TRUE(autoPlay.RunAutoWorkSkill()) << "the other one still lacks it";
  member.addState(kHealing);
  // The pause after the last cast is over, so the step refuses because both now have the state.
  test.run(9);
  EXPECT_FALSE(autoPlay.RunAutoWorkSkill());
}

TEST_F(AutoPlayTest, AHealWaitsForAWeakFriendWhoStillHasItsState) {
  constexpr uint32_t kHeal = 5, kHealing = 2, kNear = kOwnId + 1;
  enterMap("fenghuangcheng-main", 45, 54);
  choose(kHeal);
  ZELEntity& member = addCharacter(kNear, "Lan", 46, 54);
  // The team's list says 49 for both, but for himself the player's m_hp counts, which is 90 of
  // 100.
  for (const uint32_t id : {+kOwnId, kNear}) joinTeam(id, 49);
  player().m_maxHp = 100;
  player().m_hp = 90;
  autoPlay.auto_buff_team = true;
  // The friend is the one who needs the heal and can't take it while the state lasts. Casting on
  // the player meanwhile would start the pause and make the friend wait.
  member.addState(kHealing);
  EXPECT_FALSE(autoPlay.RunAutoWorkSkill()) << "not for a scratch, or it would be missing in a moment";
  member.removeState(kHealing);
  EXPECT_TRUE(autoPlay.RunAutoWorkSkill());
  ASSERT_EQ(allSent<SkillCast>().size(), 1u);
  EXPECT_EQ(+allSent<SkillCast>()[0].targetId, kNear);
}

// A heal that reaches three cells, the player at (45, 54), and a weak friend on the same row.
struct WeakFriendTest : AutoPlayTest {
  static constexpr uint32_t kHeal = 5, kFriend = kOwnId + 1;

  // Sets the friend's distance and the player's own wound. With a reach of 3, a friend at 51 is
  // six cells away and must be approached, and one at 58 is thirteen away. An ownLife of 90 leaves
  // the friend as the one in need; 40 makes both of them so.
  void begin(uint32_t friendX, int ownLife) {  // of 100
    enterMap("fenghuangcheng-main", 45, 54);
    choose(kHeal);
    _SkillBase& row = ZELTableManager::getInstance()->skills.at(kHeal);
    row.relatedSkill = 0;  // it leaves no state
    row.range = 3;
    addCharacter(kFriend, "Lan", friendX, 54);
    for (const uint32_t id : {+kOwnId, kFriend}) joinTeam(id, 40);
    player().m_maxHp = 100;
    player().m_hp = ownLife;
    // These tests leave the casting to test.run, which needs auto_use_magic; tests that call
    // RunAutoWorkSkill themselves do without it.
    autoPlay.auto_buff_team = autoPlay.auto_use_magic = true;
    // Automatic play starts last, when the skill, the friend and both lives are in place.
    autoPlay.OnBegin_State();
  }
  // The targets of the casts since `sent` was last cleared, in order; begin clears it by way of
  // choose.
  std::vector<uint32_t> healed() {
    std::vector<uint32_t> ids;
    for (const SkillCast& cast : allSent<SkillCast>()) ids.push_back(+cast.targetId);
    return ids;
  }
};

TEST_F(WeakFriendTest, IsWalkedTo) {
  begin(51, 90);
  // From 45 he has to come to 48 at least, as 51 less the reach of 3 is 48.
  test.run(10);
  ASSERT_FALSE(healed().empty());
  EXPECT_EQ(healed()[0], +kFriend);
}

TEST_F(WeakFriendTest, IsHealedByAFollowerAsSoonAsHeIsInReach) {
  begin(51, 90);
  ZELEntity& weak = *scene().FindCharacterByID(kFriend);
  // Following has its own idea of where to go, so the healer doesn't walk up for the heal but
  // casts when the distance allows it.
  scene().startFollowEntity(&weak);
  test.frame();
  EXPECT_TRUE(healed().empty());
  // Now two cells away, within the reach of 3. Half a second must bring one cast and no second
  // one.
  weak.setWorldPosition(pointOfCell(47, 54));
  test.run(0.5f);
  EXPECT_EQ(healed(), std::vector{+kFriend});
}

TEST_F(WeakFriendTest, IsNotWaitedForWhileLootLeadsTheHealerElsewhere) {
  constexpr uint32_t kSilk = 517;
  autoPlay.auto_picup = true;
  begin(58, 40);
  for (uint32_t second = 0; second < 60; ++second) {
    // New things appear by turns at rows 50 and 58 of column 40, while the friend is at column 58.
    // The healer is thus kept from reaching him and must use the heal on his own wound meanwhile.
    scene().AddItem({.tempId = second + 1, .baseId = kSilk, .x = 40, .y = second % 2 ? 50u : 58u}, false);
    test.run(1);
  }
  EXPECT_GE(std::ranges::count(healed(), +kOwnId), 3);
}

TEST_F(WeakFriendTest, IsNotWaitedForWhileThePlayerStrikesAMonster) {
  constexpr uint32_t kMonster = 1000001, kBoar = 101;
  begin(58, 40);
  // The boar stands on the next cell, so the fight holds the player there, thirteen cells from the
  // friend.
  scene().selectEntityAsTarget(&addNpc(kMonster, kBoar, 44, 54));
  player().OnSelectSkill(kSkillPlainAttack, false);
  test.run(40);
  EXPECT_GE(std::ranges::count(healed(), +kOwnId), 3);
  // The heals come in between the blows; they must not end the attack.
  EXPECT_TRUE(player().m_repeatAttack);
}

TEST_F(AutoPlayTest, WalksBackToItsArea) {
  enterMap("fenghuangcheng-main", 45, 54);
  autoPlay.OnOffAutoAttackSummon();
  // The area's centre is the cell where the player stands at this moment, (45, 54).
  autoPlay.OnBegin_AttRange();
  EXPECT_EQ(autoPlay.auto_range_r, 15) << "an area of one cell is of no use";
  autoPlay.auto_range_r = 5;
  // Five cells from the centre with a radius of 5 is still inside; the next cell, 51, is the first
  // outside.
  player().setWorldPosition(pointOfCell(50, 54));
  EXPECT_FALSE(autoPlay.OnIsGoaway());
  player().setWorldPosition(pointOfCell(51, 54));
  // Six cells away is outside by distance, but the area belongs to one map and means nothing on
  // another.
  autoPlay.auto_range_map = "another map";
  EXPECT_FALSE(autoPlay.OnIsGoaway());
  autoPlay.auto_range_map = scene().m_mapFileName;
  // Flips the attack off. The player may then stand outside his area, and half a minute must pass
  // without a step back.
  autoPlay.OnBegin_Attack();
  test.run(31);
  EXPECT_EQ(player().getMapGrid(), (Vec2{51, 54})) << "the player fights by hand";
  autoPlay.OnBegin_Attack();
  EXPECT_TRUE(autoPlay.OnIsGoaway());
  EXPECT_TRUE(scene().isGoingTo(45, 54)) << "fights wait for a goal";
  test.run(5);
  EXPECT_EQ(player().getMapGrid(), (Vec2{45, 54}));

  player().setWorldPosition(pointOfCell(51, 54));
  ASSERT_TRUE(autoPlay.OnIsGoaway());
  // Flips automatic play off while the walk back is under way; the goal that it set has to go with
  // it.
  autoPlay.OnBegin_State();
  EXPECT_FALSE(scene().m_goalActive) << "who ends automatic play stops";
}

TEST_F(AutoPlayTest, GoesToItsPlaceWhenIdleAndSitsDownThere) {
  enterMap("fenghuangcheng-main", 45, 54);
  autoPlay.OnBegin_State();
  autoPlay.auto_ds_aid = autoPlay.auto_ds_resume = true;
  // Keeps the present cell, (45, 54), as the place to sit; the player is then put five cells away.
  ASSERT_TRUE(autoPlay.OnAuto_SetPosSit());
  player().setWorldPosition(pointOfCell(50, 54));
  // Twenty seconds are enough for the way back but not yet for sitting down; the next twenty are.
  test.run(20);
  EXPECT_LE(stepsBetween(player().getMapGrid(), {45, 54}), 2);
  EXPECT_TRUE(allSent<SitRequest>().empty());
  test.run(20);
  EXPECT_FALSE(allSent<SitRequest>().empty());
}

TEST_F(AutoPlayTest, PicksUpTheNearestItemThatIsNotAnothers) {
  ownData.playerId = 7777;  // servers name the owner by this one or by the temp id
  feedOwnData();
  enterMap("fenghuangcheng-main", 45, 54);
  // Owner 0 means that the thing is nobody's.
  const auto drop = [&](uint32_t id, uint32_t x, uint32_t y, uint32_t owner) {
    ASSERT_TRUE(
        scene().AddItem({.tempId = id, .baseId = kHpMedicine, .x = x, .y = y, .ownerId = owner}, false));
  };
  // The nearest thing belongs to someone else, and the free one is nine cells away, so neither is
  // taken.
  drop(1, 45, 54, kOwnId + 1);
  drop(2, 36, 54, 0);
  EXPECT_FALSE(autoPlay.RunAutoPickup());

  drop(3, 48, 54, 0);
  // One step away, against three for thing 3, and it names the player by his character id instead
  // of the temp id.
  drop(4, 46, 55, player().characterId());
  EXPECT_TRUE(autoPlay.RunAutoPickup());
  // The cell in the request is that of thing 4: 2e is 46 and 37 is 55.
  EXPECT_EQ(lastSentHex(), toHex(fromHex("0408 00000000 2e000000 37000000")));
  EXPECT_FALSE(autoPlay.RunAutoPickup()) << "waits a second";
}

TEST_F(AutoPlayTest, PicksUpWhatLiesAroundItBeforeItRoamsOn) {
  autoPlay.OnAutoPicUp();
  roamInTheField();
  const Vec2 own = player().getMapGrid();
  std::map<uint32_t, Vec2> things;
  // The things are placed around the cell he has reached on his way, so he must interrupt a walk
  // that has already begun.
  for (const Vec2 way : {Vec2{-3, -3}, {3, -3}, {-3, 3}, {3, 3}}) {
    // The id is read before the next line inserts, so the ids run from 1 to 4.
    const uint32_t id = things.size() + 1;
    const Vec2 cell = things[id] = own + way;
    ASSERT_TRUE(scene().AddItem({.tempId = id,
                                 .baseId = kHpMedicine,
                                 .x = static_cast<uint32_t>(cell.x),
                                 .y = static_cast<uint32_t>(cell.y)},
                                false));
  }
  for (int second = 0; second < 25; ++second) {  // its random way may begin with the farthest cell
    test.run(1);
    for (const PickUpRequest& request : allSent<PickUpRequest>())
      std::erase_if(things, [&](const auto& thing) {
        // A request names a cell, not a thing. The test plays the server here and removes what
        // lies on that cell, or he would go on asking for it.
        const bool isTaken =
            thing.second == Vec2{static_cast<float>(request.x), static_cast<float>(request.y)};
        return isTaken && scene().RemoveItem(thing.first);
      });
  }
  EXPECT_TRUE(things.empty()) << things.size();
}

// Round the house, the thing behind it is farther away than it looks.
TEST_F(AutoPlayTest, BesideWallsItGoesToOneThingAfterAnother) {
  enterMap("fenghuangcheng-main", 38, 69);
  autoPlay.OnBegin_State();
  autoPlay.OnAutoPicUp();
  // Seven cells in a straight line, against eight for the other thing.
  ASSERT_TRUE(scene().AddItem({.tempId = 1, .baseId = kHpMedicine, .x = 38, .y = 76}, false));
  ASSERT_TRUE(scene().AddItem({.tempId = 2, .baseId = kHpMedicine, .x = 46, .y = 69}, false));
  // The two things lie in different rows, so the row of a request tells which one it is for.
  std::set<uint32_t> rows;
  for (int tenth = 0; tenth < 150; ++tenth) {
    test.run(0.1f);
    for (const PickUpRequest& request : allSent<PickUpRequest>())
      if (rows.insert(+request.y).second) scene().RemoveItem(request.y == 76 ? 1 : 2);
  }
  EXPECT_EQ(rows, (std::set<uint32_t>{69, 76}));
  // Both things are gone, so for three seconds he must stand still, with no step left over from
  // the search.
  sent.clear();
  test.run(3);
  EXPECT_TRUE(allSent<MoveRequest>().empty());
}

TEST_F(AutoPlayTest, ComesBackForWhatItSeesAsItSetsOff) {
  enterMap("fenghuangcheng-main", 38, 69);
  autoPlay.OnBegin_State();
  autoPlay.OnAutoPicUp();
  // Twenty cells one way, while the thing appears four cells behind his start, a tenth of a second
  // after he set off.
  ASSERT_TRUE(scene().gotoGrid(58, 69, false));
  test.run(0.1f);
  ASSERT_TRUE(scene().AddItem({.tempId = 1, .baseId = kHpMedicine, .x = 34, .y = 69}, false));
  test.run(20);
  EXPECT_FALSE(allSent<PickUpRequest>().empty());
}

TEST_F(AutoPlayTest, WhoEndsItStopsWhereTheServerHasHim) {
  roamInTheField();
  autoPlay.OnOffAutoAttackSummon();
  // He is between two cells here. Halting at once would leave him where the server doesn't have
  // him, so he first finishes the step to the last cell he asked for.
  const Vec2 between = player().position();
  test.run(2);
  EXPECT_NE(player().position(), between);
  const MoveRequest last = allSent<MoveRequest>().back();
  EXPECT_EQ(player().getMapGrid(), (Vec2{static_cast<float>(last.x), static_cast<float>(last.y)}));
}

TEST_F(AutoPlayTest, PickingUpWaitsForTheWalkOfThePlayer) {
  enterMap("fenghuangcheng-main", 45, 54);
  autoPlay.OnBegin_State();
  autoPlay.OnAutoPicUp();
  // Three cells behind the start, while the other thing lies on the way to row 58.
  ASSERT_TRUE(scene().AddItem({.tempId = 1, .baseId = kHpMedicine, .x = 45, .y = 51}, false));
  ASSERT_TRUE(scene().AddItem({.tempId = 2, .baseId = kHpMedicine, .x = 45, .y = 55}, false));
  ASSERT_TRUE(scene().gotoGrid(45, 58, true));
  for (int tenth = 0; tenth < 50 && scene().m_goalActive; ++tenth) {
    test.run(0.1f);
    // The walk starts in row 54, so a smaller row would mean that the thing at 51 had drawn him
    // back.
    EXPECT_GE(player().getMapGrid().y, 54);
  }
  EXPECT_EQ(player().getMapGrid(), (Vec2{45, 58}));
  EXPECT_FALSE(allSent<PickUpRequest>().empty()) << "what lies beside the way";
}

TEST_F(AutoPlayTest, WhatAFullBagHasNoRoomForIsLeftUntilTheBagChanges) {
  constexpr uint32_t kMpMedicine = 588, kOtherMedicine = 584, kSilk = 517;
  enterMap("fenghuangcheng-main", 45, 54);
  // Fills every cell of the main bag, so a thing finds room just by joining a stack. Cell 0 holds
  // silk of level 1.
  for (int cell = 0; cell < kMainBagGrid.cells(); ++cell) {
    _Object item{};
    item.thisId = 1000 + cell;
    item.baseId = cell == 0 ? kSilk : kOtherMedicine;
    item.upgradeLevel = cell == 0 ? 1 : 0;
    item.count = 1;
    item.location = mainBagLocation({cell % kMainBagGrid.columns, cell / kMainBagGrid.columns});
    feed(stAddObjectPropertyUserCmd{.object = item});
  }
  // Each thing has a cell of its own, which lets a request be traced back to it. The two silks
  // differ in refine: 1 matches the silk in the bag, the other doesn't.
  const t_MapObjectData things[] = {{.tempId = 1, .baseId = kHpMedicine, .x = 45, .y = 54},
                                    {.tempId = 2, .baseId = kMpMedicine, .x = 46, .y = 54},
                                    {.tempId = 3, .baseId = kSilk, .x = 46, .y = 55},
                                    {.tempId = 4, .baseId = kSilk, .x = 44, .y = 54, .refine = 1},
                                    {.tempId = 5, .baseId = ItemId::Silver, .x = 44, .y = 55}};
  for (const t_MapObjectData& thing : things) ASSERT_TRUE(scene().AddItem(thing, false));
  const auto askedFor = [&] {
    std::vector<uint32_t> ids;
    sent.clear();
    // Twelve tries, 1.1 seconds apart so that the pause of a second never blocks one: enough for
    // four things asked for twice.
    for (int i = 0; i < 12; ++i) {
      autoPlay.RunAutoPickup();
      test.frame(1.1f);
    }
    for (const PickUpRequest& request : allSent<PickUpRequest>())
      for (const t_MapObjectData& thing : things)
        if (thing.x == request.x && thing.y == request.y) ids.push_back(+thing.tempId);
    return ids;
  };
  // Nothing is ever removed, so he asks for each thing twice and gives it up. Thing 1 counts as
  // joining a stack although its base id is 581 and the bag holds 584.
  EXPECT_EQ(askedFor(), (std::vector<uint32_t>{1, 1, 4, 4, 5, 5})) << "silver, and what joins a stack";
  EXPECT_TRUE(askedFor().empty());
  // Any news about the bag revives the things given up, again for two requests each. The silk
  // without refine stays left.
  own(kHpMedicine);
  EXPECT_EQ(askedFor(), (std::vector<uint32_t>{1, 1, 2, 2, 4, 4, 5, 5}));
}

TEST_F(AutoPlayTest, TheLaterPressDecidesWhetherItFightsOrFollows) {
  constexpr uint32_t kMonster = 1000001, kFriend = kOwnId + 1, kBoar = 101, kFirePalm = 2, kGoldenBell = 6;
  enterMap("fenghuangcheng-main", 45, 54);
  choose(kGoldenBell);
  own(kHpMedicine);
  autoPlay.auto_use_magic = true;
  ZELEntity& leader = addCharacter(kFriend, "Mai", 46, 54);
  scene().selectEntityAsTarget(&leader);
  ASSERT_TRUE(tap("Theo sau")) << screenTexts();
  // Pressed after the follow button, so fighting has priority. As no monster is near yet, he goes
  // on following for the moment.
  autoPlay.OnOffAutoAttackSummon();
  test.run(1);
  EXPECT_EQ(scene().m_followTargetId, kFriend) << "to the field, where the monsters are";
  addNpc(kMonster, kBoar, 48, 54);
  test.run(3);
  EXPECT_EQ(scene().m_followTargetId, 0u);
  EXPECT_TRUE(player().m_repeatAttack);

  // An attack skill, which must not be cast while he follows and must still be set when he fights
  // again.
  autoPlay.m_autoTrainSkill = kFirePalm;
  scene().selectEntityAsTarget(&leader);
  ASSERT_TRUE(tap("Theo sau")) << screenTexts();
  EXPECT_FALSE(autoPlay.isAttacking());
  // Following stops the fight but not the care for himself: with a life of 1 he has to drink and
  // keep up skill 6.
  player().m_hp = 1;
  sent.clear();
  test.run(25);
  EXPECT_EQ(scene().m_followTargetId, kFriend);
  EXPECT_FALSE(allSent<UseItemRequest>().empty());
  EXPECT_FALSE(allSent<SkillCast>().empty());
  for (const SkillCast& cast : allSent<SkillCast>()) EXPECT_EQ(+cast.skillId, kGoldenBell);

  // He followed in the midst of automatic fighting and didn't end that himself, so the fight
  // resumes when the leader is gone.
  feed(CharacterLeaves{.tempId = kFriend});
  test.run(0.1f);
  EXPECT_TRUE(autoPlay.isAttacking() && player().m_repeatAttack) << "or it would stand there all night";
  EXPECT_EQ(autoPlay.m_autoTrainSkill, kFirePalm);
}

TEST_F(AutoPlayTest, WhoOnlyFollowsDoesNotFightWhenThatEnds) {
  constexpr uint32_t kFriend = kOwnId + 1;
  enterMap("fenghuangcheng-main", 45, 54);
  autoPlay.OnOffAutoAttackSummon();
  // The first round follows out of a fight and is ended by hand; the second begins without a
  // fight. What was remembered in the first must not start one when the friend leaves.
  for (const bool hunted : {true, false}) {
    scene().selectEntityAsTarget(&addCharacter(kFriend, "Mai", 46, 54));
    ASSERT_TRUE(tap("Theo sau")) << screenTexts();
    if (hunted) ASSERT_TRUE(tap("Dừng theo")) << screenTexts();
  }
  feed(CharacterLeaves{.tempId = kFriend});
  test.run(0.1f);
  EXPECT_FALSE(autoPlay.isAttacking());
}

TEST_F(AutoPlayTest, WhoFollowsAStandingPlayerCollectsWhatLiesAround) {
  enterMap("fenghuangcheng-main", 45, 54);
  autoPlay.OnBegin_State();
  autoPlay.OnAutoPicUp();
  scene().startFollowEntity(&addCharacter(kOwnId + 1, "Mai", 46, 54));
  ASSERT_TRUE(scene().AddItem({.tempId = 1, .baseId = kHpMedicine, .x = 45, .y = 60}, false));
  player().beginAttackHold();  // by a heal
  test.run(4);
  ASSERT_FALSE(allSent<PickUpRequest>().empty());
  EXPECT_EQ(+allSent<PickUpRequest>()[0].y, 60u);
  // Nothing removes the thing, as if the server had refused it. He has ten seconds to give it up
  // and return to the one he follows.
  test.run(10);
  sent.clear();
  test.run(3);
  EXPECT_TRUE(allSent<MoveRequest>().empty()) << "it doesn't go to and fro for what it can't have";
  EXPECT_LE(stepsBetween(player().getMapGrid(), {46, 54}), 1);
  EXPECT_EQ(scene().m_followTargetId, kOwnId + 1);
}

TEST_F(AutoPlayTest, WhoFollowsAStandingPlayerSoonLeavesWhatNoWayLeadsTo) {
  enterMap("fenghuangcheng-main", 38, 51);
  autoPlay.OnBegin_State();
  autoPlay.OnAutoPicUp();
  scene().startFollowEntity(&addCharacter(kOwnId + 1, "Mai", 39, 51));
  ASSERT_TRUE(scene().AddItem({.tempId = 1, .baseId = kHpMedicine, .x = 38, .y = 46}, false)) << "in a house";
  // The thing is five cells away but within walls. After these thirty seconds he must have given
  // it up, and the next ten must pass without a step.
  test.run(30);
  sent.clear();
  test.run(10);
  EXPECT_TRUE(allSent<MoveRequest>().empty());
  EXPECT_LE(stepsBetween(player().getMapGrid(), {39, 51}), 1);
}

TEST_F(AutoPlayTest, SoonGoesOnRoamingIfNoWayLeadsToAThing) {
  enterMap("dongjiao", 78, 74);
  autoPlay.OnOffAutoAttackSummon();
  autoPlay.OnAutoPicUp();
  ASSERT_TRUE(scene().AddItem({.tempId = 1, .baseId = kHpMedicine, .x = 83, .y = 74}, false))
      << "in a forest";
  // One second is enough to set out for the thing, ten more to find that he can't get there.
  test.run(1);
  EXPECT_TRUE(autoPlay.isCollecting());
  test.run(10);
  EXPECT_FALSE(autoPlay.isCollecting()) << "instead of going to and fro beside it";
}

TEST_F(AutoPlayTest, FightingInPlaceSitsDownWhereItStands) {
  enterMap("fenghuangcheng-main", 45, 54);
  // With auto_begin_origin the place to sit is where he stands, so the cell stored next, seven
  // cells away from the later one, must not draw him back.
  autoPlay.auto_begin_origin = autoPlay.auto_ds_aid = autoPlay.auto_ds_resume = true;
  ASSERT_TRUE(autoPlay.OnAuto_SetPosSit());
  player().setWorldPosition(pointOfCell(52, 54));
  autoPlay.OnOffAutoAttackSummon();
  test.run(20);
  EXPECT_FALSE(allSent<SitRequest>().empty());
  EXPECT_EQ(player().getMapGrid(), (Vec2{52, 54}));
}

TEST_F(AutoPlayTest, WhatIsOfferedInATradeStaysAsItIs) {
  enterMap("fenghuangcheng-main", 45, 54);
  addCharacter(kOwnId + 1, "Lan", 46, 54);
  own(kHpMedicine);
  ASSERT_TRUE(scene().AddItem({.tempId = 1, .baseId = kHpMedicine, .x = 45, .y = 54}, false));
  // The potion on the ground is the same as the offered one. Picking it up or drinking would
  // change the stack on offer, so both must wait until the trade ends.
  feed(stBeginTradeUserCmd{.firstId = kOwnId, .secondId = kOwnId + 1});
  ASSERT_TRUE(ZELGuiTrade::running()->AddTradeItem(*player().findItem(kHpMedicine)));
  EXPECT_FALSE(autoPlay.RunAutoPickup());
  EXPECT_FALSE(autoPlay.OnUseItem_forAutoAttack(kHpMedicine, true));
  feed(TradeCancelled{});
  EXPECT_TRUE(autoPlay.RunAutoPickup());
  EXPECT_TRUE(autoPlay.OnUseItem_forAutoAttack(kHpMedicine, true));
}

TEST_F(AutoPlayTest, WhatTheStallSellsStaysAsItIs) {
  enterMap("fenghuangcheng-main", 45, 54);
  own(kHpMedicine);
  ASSERT_TRUE(scene().AddItem({.tempId = 1, .baseId = kHpMedicine, .x = 45, .y = 54}, false));
  ZELGuiShopDialog& stall = *ZELGameGuiManager::getInstance()->AddShop(true);
  ASSERT_TRUE(stall.AddItem(*player().findItem(kHpMedicine), 5));
  feed(OpenStallAnswer{});
  EXPECT_FALSE(autoPlay.RunAutoPickup());
  EXPECT_FALSE(autoPlay.OnUseItem_forAutoAttack(kHpMedicine, true));
  // Ending the sale releases the stack: the same two calls that were refused now succeed.
  stall.finishSell();
  EXPECT_TRUE(autoPlay.RunAutoPickup());
  EXPECT_TRUE(autoPlay.OnUseItem_forAutoAttack(kHpMedicine, true));
}

TEST(PickupFilterTest, EachFilterTakesItsOwnClass) {
  using namespace PickupFilter;
  // Gear filters want gear as well as a grade: grade 1 passes Blue for gear and fails for the same
  // kind without it. A grade need not be one fixed number, as Gold takes both 2 and 11.
  const struct {
    Index filter;
    uint32_t kind;
    bool gear;
    uint16_t grade;
    bool passes;
  } cases[] = {{Medicine, 148, false, 0, true}, {Medicine, 104, true, 0, false}, {Blue, 104, true, 1, true},
               {Blue, 104, false, 1, false},    {Gold, 104, true, 2, true},      {Green, 104, true, 8, true},
               {Green, 104, true, 2, false},    {Gold, 104, true, 11, true},     {Blue, 104, true, 3, false},
               {Quest, 34, false, 0, true},     {Material, 34, false, 0, false}};
  for (const auto& c : cases) {
    PickupFilters filters{};
    // With no filter set nothing is held back, whatever the class.
    EXPECT_TRUE(passesPickupFilters(filters, c.kind, c.gear, c.grade));
    filters[c.filter] = true;
    // The distance of c from the start of the array is the row's index, printed on failure; that
    // works because c is a reference into it.
    EXPECT_EQ(passesPickupFilters(filters, c.kind, c.gear, c.grade), c.passes) << &c - cases;
    filters.fill(true);
    EXPECT_TRUE(passesPickupFilters(filters, ItemKind::Silver, false, 0));
  }
}

using SettingsWindowTest = GameTest;

TEST_F(SettingsWindowTest, SavesInWhateverWayItCloses) {
  ZELGameGuiManager& windows = *ZELGameGuiManager::getInstance();
  // Replacing the scene comes last, since each round begins with the HUD of the present scene.
  const std::pair<const char*, std::function<void()>> ways[] = {
      {"its own key", [&] { tap("close"); }},
      {"the HUD's key", [&] { scene().m_hud->onButtonClicked(HudAction::Settings); }},
      {"opened again", [&] { windows.AddAutoAttackDlg(true); }},
      {"lost connection or end of the program", [&] { app().scenes.replace(make<Scene>()); }},
  };
  for (const auto& [name, closeIt] : ways) {
    // A window left from the round before would be closed by the next press of the HUD's key
    // instead of opened.
    windows.removeWindow<ZELGuiSettings>();
    scene().m_hud->onButtonClicked(HudAction::Settings);
    // Each round flips what the one before has saved, so the old values are read first and the
    // test asks for a change, not for a fixed value.
    const bool sound = app().store.flag("opt_open_sound", true),
               gold = app().store.flag("auto_nhat_vang", false);
    ASSERT_TRUE(tap("box Bật âm thanh")) << name;
    // One option is changed on each of two tabs, so closing has to save the hidden tab too.
    windows.window<ZELGuiSettings>()->selectTab(ZELGuiSettings::PickupTab);
    ASSERT_TRUE(tap("box Trang bị vàng")) << name;
    closeIt();
    test.frame();
    EXPECT_NE(app().store.flag("opt_open_sound", true), sound) << name;
    EXPECT_NE(playerOptions()._openSound, sound) << name;
    EXPECT_NE(app().store.flag("auto_nhat_vang", false), gold) << name;
  }
}

TEST_F(SettingsWindowTest, AClickOnItsLabelSwitchesABox) {
  scene().m_hud->onButtonClicked(HudAction::Settings);
  test.frame();
  const auto* const box = dynamic_cast<CheckBox*>(engine::findShown("box Bật âm thanh"));
  const bool before = box->isChecked();
  const Rect label = screenAreaOf(*engine::findShown("Bật âm thanh"));
  // Two units from the label's right end, far from the box, so the whole width of the label has to
  // respond.
  test.tap({label.x + label.width - 2, label.y + label.height / 2});
  EXPECT_NE(box->isChecked(), before);
}

TEST_F(SettingsWindowTest, ABoxSetsWhatItShowsThoughAnotherWindowHasChangedIt) {
  ZELGameGuiManager::getInstance()->AddAutoAttackDlg(true);
  const ZELGuiAutoAttack& autoPlay = *ZELGuiAutoAttack::getInstance();
  // The first press ticks the box and the second clears it; the option must agree with the mark
  // both times.
  for (const bool on : {true, false}) {
    ASSERT_TRUE(tap("box Mở treo máy"));
    EXPECT_EQ(autoPlay.isPlaying(), on);
  }
  for (const bool on : {true, false}) {
    ZELGuiTeam::SetAutoJoinTeam(!on);  // another option
    ASSERT_TRUE(tap("box Tự động tổ đội"));
    EXPECT_EQ(autoPlay.auto_in_team, on);
  }
}

TEST_F(SettingsWindowTest, TheAreaBeginsAroundTheCharacter) {
  enterMap("fenghuangcheng-main", 45, 54);
  ZELGuiAutoAttack& autoPlay = *ZELGuiAutoAttack::getInstance();
  autoPlay.LoadConfig();
  // No area has been set up: the option is off and the radius 0. Ticking the box must fill in the
  // player's cell, 45 and 54, and a radius of 15.
  autoPlay.auto_begin_range = false;
  autoPlay.auto_range_r = 0;
  ZELGameGuiManager::getInstance()->AddAutoAttackDlg(true);
  ASSERT_TRUE(tap("box Đánh theo phạm vi"));
  for (const char* const number : {"45", "54", "15"}) EXPECT_TRUE(sees(number)) << screenTexts();
}

TEST_F(SettingsWindowTest, ATypedCellBelongsToTheMapOnWhichItWasTyped) {
  enterMap("fenghuangcheng-main", 45, 54);
  ZELGuiAutoAttack& autoPlay = *ZELGuiAutoAttack::getInstance();
  autoPlay.LoadConfig();
  // A number that stands out, so that fill can find the field by the text it shows.
  autoPlay.auto_range_x = 4545;
  ZELGameGuiManager::getInstance()->AddAutoAttackDlg(true);
  // Changed after the window has opened, as if the cells had been chosen on another map.
  autoPlay.auto_range_map = autoPlay.auto_sit_map = "another map";
  ZELGuiSettings& window = *ZELGameGuiManager::getInstance()->window<ZELGuiSettings>();
  // Saving without typing must not claim the cells for the present map.
  window.onSaveSettings();
  EXPECT_EQ(autoPlay.auto_range_map, "another map");
  // Typing a new cell moves the area to the present map. The place to sit wasn't touched, so it
  // keeps its own.
  ASSERT_TRUE(fill("4545", "47"));
  window.onSaveSettings();
  EXPECT_EQ(autoPlay.auto_range_x, 47);
  EXPECT_EQ(autoPlay.auto_range_map, scene().m_mapFileName);
  EXPECT_EQ(autoPlay.auto_sit_map, "another map");
}

}  // namespace
