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

class AutoPlayTest : public GameTest {
 protected:
  static constexpr uint32_t kHpMedicine = 581;
  AutoPlayTest() { autoPlay.LoadConfig(); }
  void own(uint32_t baseId, uint16_t needLevel = 1) {
    _Object item{};
    item.thisId = baseId;
    item.baseId = baseId;
    item.count = 5;
    item.needLevel = needLevel;
    item.location.type = LocationType::Bag;
    feed(stAddObjectPropertyUserCmd{.object = item});
  }
  void choose(uint32_t skill) {
    feed(stAddUserSkillPropertyUserCmd{.skillId = skill, .level = 1});
    autoPlay.SetConfig_Skill();
    for (int i = 0; i < std::ssize(autoPlay.supportSkills()); ++i)
      if (autoPlay.supportSkills()[i].id == skill) autoPlay.OnAddListSkill(i);
    player().m_mp = player().m_maxMp = 100;
    sent.clear();
  }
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
    for (int i = 0; i < 100 && player().m_pathQueue.size() < 3; ++i) test.run(0.1f);
    ASSERT_GE(player().m_pathQueue.size(), 3u);
  }
  ZELGuiAutoAttack& autoPlay = *ZELGuiAutoAttack::getInstance();
};

TEST_F(AutoPlayTest, StoredOptionsAreCheckedWhenLoaded) {
  app().store.setNumber("auto_combo_hp", 9);
  app().store.setNumber("auto_combo_mp", -2);
  app().store.setNumber("auto_need_hp", 100);
  app().store.setText("auto_state_skills", "12;7;5");
  autoPlay.LoadConfig();
  EXPECT_EQ(autoPlay.auto_need_hp, 100);
  EXPECT_EQ(autoPlay.auto_combo_hp, 6);
  EXPECT_EQ(autoPlay.auto_combo_mp, 0);
  EXPECT_EQ(autoPlay.chosenSkills(), (std::set<uint32_t>{7, 12}));
}

TEST_F(AutoPlayTest, FightsOnlyWhileBothSwitchesAreOn) {
  autoPlay.OnBegin_State();
  EXPECT_FALSE(player().isAutoTraining());
  autoPlay.OnBegin_Attack();
  EXPECT_TRUE(player().isAutoTraining());
  autoPlay.OnBegin_State();
  EXPECT_FALSE(player().isAutoTraining());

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
  autoPlay.OnOffAutoAttackSummon();
  EXPECT_TRUE(fightsAfterEntering(true));
  EXPECT_FALSE(fightsAfterEntering(false));
  EXPECT_FALSE(autoPlay.isAttacking());
}

TEST_F(AutoPlayTest, ASkillThatArrivesLaterIsListedWithItsSavedMark) {
  app().store.setText("auto_state_skills", "6;");
  autoPlay.LoadConfig();
  for (const uint32_t skill : {5u, 6u}) feed(stAddUserSkillPropertyUserCmd{.skillId = skill, .level = 1});
  ASSERT_EQ(autoPlay.supportSkills().size(), 2u);
  EXPECT_TRUE(autoPlay.supportSkills()[1].chosen);
}

TEST_F(AutoPlayTest, TheChosenSkillsOfOtherCharactersStaySaved) {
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
  const auto drinksAt = [&](int hp, int maximum) {
    player().m_hp = hp;
    player().m_maxHp = maximum;
    sent.clear();
    autoPlay.OnProtection_Life();
    player().m_hp = maximum;
    return !sent.empty();
  };
  EXPECT_FALSE(drinksAt(999, 1999));
  EXPECT_TRUE(drinksAt(998, 1999));
  EXPECT_FALSE(drinksAt(998, 1999));
  test.frame(1.1f);
  EXPECT_TRUE(drinksAt(40'000'000, 100'000'000));

  test.frame(1.1f);
  autoPlay.auto_need_hp = 999;
  EXPECT_FALSE(drinksAt(1999, 1999)) << "nothing is missing";
}

TEST_F(AutoPlayTest, DrinksOnlyWhatItsLevelAllows) {
  constexpr uint32_t kForBeginners = 583;
  own(kHpMedicine, 81);
  own(kForBeginners);
  sent.clear();
  EXPECT_TRUE(autoPlay.OnUseItem_forAutoAttack(kHpMedicine, true));
  ASSERT_EQ(allSent<UseItemRequest>().size(), 1u);
  EXPECT_EQ(+allSent<UseItemRequest>()[0].thisId, kForBeginners);
}

TEST_F(AutoPlayTest, TriesAMedicineAboveItsLevelOnceIfTheServerRefusesIt) {
  own(kHpMedicine, 81);
  const auto drinks = [&] {
    test.frame(1.1f);
    return autoPlay.OnUseItem_forAutoAttack(kHpMedicine, true);
  };
  EXPECT_TRUE(drinks());
  EXPECT_FALSE(drinks());
  feed(stRefCountObjectPropertyUserCmd{.thisId = kHpMedicine, .count = 4});
  EXPECT_TRUE(drinks()) << "it has worked after all";
  _Object flask = *player().findItem(kHpMedicine);
  flask.dur = 9;
  feed(stAddObjectPropertyUserCmd{.object = flask});
  EXPECT_TRUE(drinks()) << "a sip is gone";
  EXPECT_FALSE(drinks());
  flask.thisId = 1;
  flask.location.x = 1;
  feed(stAddObjectPropertyUserCmd{.object = flask});
  EXPECT_TRUE(drinks()) << "another one";
}

TEST_F(AutoPlayTest, AHealForItselfAloneWaitsForAWound) {
  constexpr uint32_t kHeal = 5;
  choose(kHeal);
  _SkillBase& row = ZELTableManager::getInstance()->skills.at(kHeal);
  row.flags = SkillFlag::Friendly;
  row.relatedSkill = 0;  // it leaves no state
  player().m_hp = player().m_maxHp = 100;
  EXPECT_TRUE(autoPlay.RunAutoWorkSkill()) << "it may be a companion";
  test.run(10);
  EXPECT_FALSE(autoPlay.RunAutoWorkSkill());
  player().m_hp = 50;
  EXPECT_TRUE(autoPlay.RunAutoWorkSkill());
}

TEST_F(AutoPlayTest, CastsAChosenSupportSkillAndDrinksForItsMana) {
  constexpr uint32_t kGoldenBell = 6, kShielded = 3, kMpMedicine = 589;
  choose(kGoldenBell);
  own(kMpMedicine);
  sent.clear();
  player().m_mp = 5;
  EXPECT_TRUE(autoPlay.RunAutoWorkSkill());
  EXPECT_TRUE(allSent<SkillCast>().empty());
  EXPECT_EQ(allSent<UseItemRequest>().size(), 1u);

  player().m_mp = 100;
  EXPECT_TRUE(autoPlay.RunAutoWorkSkill());
  ASSERT_EQ(allSent<SkillCast>().size(), 1u);
  EXPECT_EQ(+allSent<SkillCast>()[0].skillId, kGoldenBell);
  EXPECT_FALSE(autoPlay.RunAutoWorkSkill()) << "waits three seconds";

  player().addState(kShielded);
  player().m_mp = 5;
  test.run(25);
  sent.clear();
  EXPECT_FALSE(autoPlay.RunAutoWorkSkill()) << "no potion while the effect lasts";
}

TEST_F(AutoPlayTest, PassesOverASupportSkillForAnotherWeapon) {
  constexpr uint32_t kHeal = 5, kGoldenBell = 6;
  choose(kHeal);
  choose(kGoldenBell);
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
  player().m_maxHp = 100;
  player().m_hp = 50;
  for (const uint32_t id : {kOwnId, kNear, kAlsoNear, kAway, kHealthy})
    joinTeam(id, id == kHealthy ? 100 : 50);
  autoPlay.auto_buff_team = true;
  std::vector<uint32_t> helped;
  for (int i = 0; i < 4; ++i) {
    sent.clear();
    EXPECT_TRUE(autoPlay.RunAutoWorkSkill());
    for (const SkillCast& cast : allSent<SkillCast>()) helped.push_back(+cast.targetId);
    test.run(9);
  }
  EXPECT_EQ(helped, (std::vector{+kOwnId, kNear, kAlsoNear, +kOwnId}));

  autoPlay.auto_buff_team = false;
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
  for (const uint32_t id : {+kOwnId, kNear}) joinTeam(id, 100);
  autoPlay.auto_buff_team = true;
  std::vector<uint32_t> helped;
  for (int i = 0; i < 5; ++i) {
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
  test.run(9);
  EXPECT_FALSE(autoPlay.RunAutoWorkSkill());
}

TEST_F(AutoPlayTest, AHealWaitsForAWeakFriendWhoStillHasItsState) {
  constexpr uint32_t kHeal = 5, kHealing = 2, kNear = kOwnId + 1;
  enterMap("fenghuangcheng-main", 45, 54);
  choose(kHeal);
  ZELEntity& member = addCharacter(kNear, "Lan", 46, 54);
  for (const uint32_t id : {+kOwnId, kNear}) joinTeam(id, 49);
  player().m_maxHp = 100;
  player().m_hp = 90;
  autoPlay.auto_buff_team = true;
  member.addState(kHealing);
  EXPECT_FALSE(autoPlay.RunAutoWorkSkill()) << "not for a scratch, or it would be missing in a moment";
  member.removeState(kHealing);
  EXPECT_TRUE(autoPlay.RunAutoWorkSkill());
  ASSERT_EQ(allSent<SkillCast>().size(), 1u);
  EXPECT_EQ(+allSent<SkillCast>()[0].targetId, kNear);
}

// A heal that reaches three cells, the player at (45, 54), and a friend on the same row; both are weak.
struct WeakFriendTest : AutoPlayTest {
  static constexpr uint32_t kHeal = 5, kFriend = kOwnId + 1;

  void begin(uint32_t friendX) {
    enterMap("fenghuangcheng-main", 45, 54);
    choose(kHeal);
    _SkillBase& row = ZELTableManager::getInstance()->skills.at(kHeal);
    row.relatedSkill = 0;  // it leaves no state
    row.range = 3;
    addCharacter(kFriend, "Lan", friendX, 54);
    for (const uint32_t id : {+kOwnId, kFriend}) joinTeam(id, 40);
    player().m_maxHp = 100;
    player().m_hp = 40;
    autoPlay.auto_buff_team = autoPlay.auto_use_magic = true;
    autoPlay.OnBegin_State();
  }
  std::vector<uint32_t> healed() {
    std::vector<uint32_t> ids;
    for (const SkillCast& cast : allSent<SkillCast>()) ids.push_back(+cast.targetId);
    return ids;
  }
};

TEST_F(WeakFriendTest, IsWalkedToWhenItIsHisTurn) {
  begin(51);
  test.run(30);
  std::vector<uint32_t> first = healed();
  ASSERT_GE(first.size(), 3u);
  first.resize(3);
  EXPECT_EQ(first, (std::vector{+kOwnId, +kFriend, +kOwnId}));
}

TEST_F(WeakFriendTest, IsNotWaitedForWhileLootLeadsTheHealerElsewhere) {
  constexpr uint32_t kSilk = 517;
  autoPlay.auto_picup = true;
  begin(58);
  for (uint32_t second = 0; second < 60; ++second) {
    scene().AddItem({.tempId = second + 1, .baseId = kSilk, .x = 40, .y = second % 2 ? 50u : 58u}, false);
    test.run(1);
  }
  EXPECT_GE(std::ranges::count(healed(), +kOwnId), 3);
}

TEST_F(WeakFriendTest, IsNotWaitedForWhileThePlayerStrikesAMonster) {
  constexpr uint32_t kMonster = 1000001, kBoar = 101;
  begin(58);
  scene().selectEntityAsTarget(&addNpc(kMonster, kBoar, 44, 54));
  player().OnSelectSkill(kSkillPlainAttack, false);
  test.run(40);
  EXPECT_GE(std::ranges::count(healed(), +kOwnId), 3);
  EXPECT_TRUE(player().m_repeatAttack);
}

TEST_F(AutoPlayTest, WalksBackToItsArea) {
  enterMap("fenghuangcheng-main", 45, 54);
  autoPlay.OnOffAutoAttackSummon();
  autoPlay.OnBegin_AttRange();
  EXPECT_EQ(autoPlay.auto_range_r, 15) << "an area of one cell is of no use";
  autoPlay.auto_range_r = 5;
  player().setWorldPosition(pointOfCell(50, 54));
  EXPECT_FALSE(autoPlay.OnIsGoaway());
  player().setWorldPosition(pointOfCell(51, 54));
  autoPlay.auto_range_map = "another map";
  EXPECT_FALSE(autoPlay.OnIsGoaway());
  autoPlay.auto_range_map = scene().m_mapFileName;
  autoPlay.OnBegin_Attack();
  EXPECT_FALSE(autoPlay.OnIsGoaway()) << "the player fights by hand";
  autoPlay.OnBegin_Attack();
  EXPECT_TRUE(autoPlay.OnIsGoaway());
  EXPECT_TRUE(scene().isGoingTo(45, 54)) << "fights wait for a goal";
  test.run(5);
  EXPECT_EQ(player().getMapGrid(), (Vec2{45, 54}));

  player().setWorldPosition(pointOfCell(51, 54));
  ASSERT_TRUE(autoPlay.OnIsGoaway());
  autoPlay.OnBegin_State();
  EXPECT_FALSE(scene().m_goalActive) << "who ends automatic play stops";
}

TEST_F(AutoPlayTest, FinishesAMonsterThatThePlayerHasTappedOutsideItsArea) {
  constexpr uint32_t kMonster = 1000001, kBoar = 101;
  enterMap("fenghuangcheng-main", 45, 54);
  autoPlay.OnBegin_AttRange();
  autoPlay.auto_range_r = 5;
  player().setWorldPosition(pointOfCell(51, 54));
  autoPlay.OnOffAutoAttackSummon();
  ASSERT_TRUE(autoPlay.OnIsGoaway());
  test.run(0.1f);
  const Rect box = addNpc(kMonster, kBoar, 53, 54).getTouchBoundingBox();
  test.tap(scene().m_entityLayer->toWorld({box.x + box.width / 2, box.y + box.height / 2}));
  test.run(2);
  EXPECT_FALSE(autoPlay.OnIsGoaway()) << player().getMapGrid().x;
  EXPECT_TRUE(player().m_repeatAttack);
  scene().selectEntityAsTarget(&addCharacter(kOwnId + 1, "Lan", 52, 54));
  EXPECT_FALSE(autoPlay.OnIsGoaway()) << "the player strikes back";
  feed(NpcDied{.tempId = kMonster});
  test.run(1);
  EXPECT_TRUE(scene().isGoingTo(45, 54));
}

TEST_F(AutoPlayTest, OutsideItsAreaItStrikesOnlyWhatStandsBesideItOrAttacksIt) {
  constexpr uint32_t kInside = 1000001, kOutside = 1000002, kBeside = 1000003, kBoar = 101;
  enterMap("fenghuangcheng-main", 45, 54);
  autoPlay.OnBegin_AttRange();
  autoPlay.auto_range_r = 5;
  player().setWorldPosition(pointOfCell(50, 54));
  addNpc(kOutside, kBoar, 53, 54);
  addNpc(kInside, kBoar, 46, 54);
  autoPlay.OnOffAutoAttackSummon();
  test.frame();
  EXPECT_EQ(player().m_attackTargetId, kInside);
  feed(NpcDied{.tempId = kInside});
  player().setWorldPosition(pointOfCell(50, 54));
  addNpc(kBeside, kBoar, 51, 54);
  test.frame();
  EXPECT_EQ(player().m_attackTargetId, kBeside);

  feed(NpcDied{.tempId = kBeside});
  player().setWorldPosition(pointOfCell(50, 54));
  feed(HitReport{.defenderId = kOwnId, .defenderKind = FighterKind::Character, .attackerId = kOutside});
  EXPECT_EQ(player().m_attackTargetId, kOutside) << "it shoots";
  feed(NpcDied{.tempId = kOutside});
  player().setWorldPosition(pointOfCell(51, 54));
  test.run(1);
  EXPECT_TRUE(scene().isGoingTo(45, 54)) << "nothing keeps it outside";
}

TEST_F(AutoPlayTest, GoesToItsPlaceWhenIdleAndSitsDownThere) {
  enterMap("fenghuangcheng-main", 45, 54);
  autoPlay.OnBegin_State();
  autoPlay.auto_ds_aid = autoPlay.auto_ds_resume = true;
  ASSERT_TRUE(autoPlay.OnAuto_SetPosSit());
  player().setWorldPosition(pointOfCell(50, 54));
  test.run(20);
  EXPECT_LE(stepsBetween(player().getMapGrid(), {45, 54}), 2);
  EXPECT_TRUE(allSent<SitRequest>().empty());
  test.run(20);
  EXPECT_FALSE(allSent<SitRequest>().empty());
}

TEST_F(AutoPlayTest, ItsOwnHealsDoNotKeepItFromRecovering) {
  constexpr uint32_t kHeal = 5;
  enterMap("fenghuangcheng-main", 45, 54);
  choose(kHeal);
  autoPlay.auto_use_magic = autoPlay.auto_ds_aid = autoPlay.auto_ds_resume = true;
  ASSERT_TRUE(autoPlay.OnAuto_SetPosSit());
  autoPlay.OnBegin_State();
  player().m_maxHp = 100;
  player().m_hp = 50;
  test.run(40);
  EXPECT_GT(allSent<SkillCast>().size(), 2u);
  EXPECT_FALSE(allSent<SitRequest>().empty());

  player().applyStateChange(State::Seated, true);
  sent.clear();
  test.run(20);
  EXPECT_TRUE(allSent<SkillCast>().empty()) << "it would stand up";
}

TEST_F(AutoPlayTest, PicksUpTheNearestItemThatIsNotAnothers) {
  ownData.playerId = 7777;  // servers name the owner by this one or by the temp id
  feedOwnData();
  enterMap("fenghuangcheng-main", 45, 54);
  const auto drop = [&](uint32_t id, uint32_t x, uint32_t y, uint32_t owner) {
    ASSERT_TRUE(
        scene().AddItem({.tempId = id, .baseId = kHpMedicine, .x = x, .y = y, .ownerId = owner}, false));
  };
  drop(1, 45, 54, kOwnId + 1);
  drop(2, 36, 54, 0);
  EXPECT_FALSE(autoPlay.RunAutoPickup());

  drop(3, 48, 54, 0);
  drop(4, 46, 55, player().characterId());
  EXPECT_TRUE(autoPlay.RunAutoPickup());
  EXPECT_EQ(lastSentHex(), toHex(fromHex("0408 00000000 2e000000 37000000")));
  EXPECT_FALSE(autoPlay.RunAutoPickup()) << "waits a second";
}

TEST_F(AutoPlayTest, PicksUpWhatLiesAroundItBeforeItRoamsOn) {
  autoPlay.OnAutoPicUp();
  roamInTheField();
  const Vec2 own = player().getMapGrid();
  std::map<uint32_t, Vec2> things;
  for (const Vec2 way : {Vec2{-3, -3}, {3, -3}, {-3, 3}, {3, 3}}) {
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
        const bool isTaken =
            thing.second == Vec2{static_cast<float>(request.x), static_cast<float>(request.y)};
        return isTaken && scene().RemoveItem(thing.first);
      });
  }
  EXPECT_TRUE(things.empty()) << things.size();
}

TEST_F(AutoPlayTest, WhoEndsItStopsWhereTheServerHasHim) {
  roamInTheField();
  autoPlay.OnOffAutoAttackSummon();
  const Vec2 between = player().position();
  test.run(2);
  EXPECT_NE(player().position(), between);
  const MoveRequest last = allSent<MoveRequest>().back();
  EXPECT_EQ(player().getMapGrid(), (Vec2{static_cast<float>(last.x), static_cast<float>(last.y)}));
}

TEST_F(AutoPlayTest, LeavesItsRandomWayForAMonsterThatComesIntoView) {
  constexpr uint32_t kMonster = 1000001, kBoar = 101;
  roamInTheField();
  const Vec2 own = player().getMapGrid(), way = cellOfPoint(player().m_pathQueue.back()) - own;
  const Vec2 behind = own + Vec2{way.x > 0 ? -5.f : 5.f, way.y > 0 ? -5.f : 5.f};
  addNpc(kMonster, kBoar, static_cast<uint16_t>(behind.x), static_cast<uint16_t>(behind.y));
  test.run(4);
  EXPECT_FALSE(allSent<SkillCast>().empty());
}

TEST_F(AutoPlayTest, LeavesItsRandomWayToGatherWhatThePlayerHasChosenThenFightsOn) {
  constexpr uint32_t kMonster = 1000001, kBoar = 101, kHerb = 201;
  roamInTheField();
  const Vec2 own = player().getMapGrid(), way = cellOfPoint(player().m_pathQueue.back()) - own;
  const Vec2 behind = own + Vec2{way.x > 0 ? -5.f : 5.f, way.y > 0 ? -5.f : 5.f};
  const auto x = static_cast<uint16_t>(behind.x), y = static_cast<uint16_t>(behind.y);
  scene().selectEntityAsTarget(&addNpc(9, kHerb, x, y));
  player().OnSelectSkill(kSkillGather, false);
  test.run(4);
  ASSERT_FALSE(allSent<SkillCast>().empty());
  EXPECT_EQ(allSent<SkillCast>().back().attackKind, AttackKind::Gather);

  scene().RemoveNpc(9);
  addNpc(kMonster, kBoar, x, y);
  test.run(4);
  EXPECT_EQ(+allSent<SkillCast>().back().targetId, kMonster);
  EXPECT_NE(allSent<SkillCast>().back().attackKind, AttackKind::Gather);
}

TEST_F(AutoPlayTest, PickingUpWaitsForTheWalkOfThePlayer) {
  enterMap("fenghuangcheng-main", 45, 54);
  autoPlay.OnBegin_State();
  autoPlay.OnAutoPicUp();
  ASSERT_TRUE(scene().AddItem({.tempId = 1, .baseId = kHpMedicine, .x = 45, .y = 51}, false));
  ASSERT_TRUE(scene().AddItem({.tempId = 2, .baseId = kHpMedicine, .x = 45, .y = 55}, false));
  ASSERT_TRUE(scene().gotoGrid(45, 58, true));
  for (int tenth = 0; tenth < 50 && scene().m_goalActive; ++tenth) {
    test.run(0.1f);
    EXPECT_GE(player().getMapGrid().y, 54);
  }
  EXPECT_EQ(player().getMapGrid(), (Vec2{45, 58}));
  EXPECT_FALSE(allSent<PickUpRequest>().empty()) << "what lies beside the way";
}

TEST_F(AutoPlayTest, AKindThatTheBagHasNoRoomForIsLeftUntilTheBagChanges) {
  constexpr uint32_t kMpMedicine = 588, kOtherMedicine = 584;
  enterMap("fenghuangcheng-main", 45, 54);
  ASSERT_TRUE(scene().AddItem({.tempId = 1, .baseId = kHpMedicine, .x = 45, .y = 54}, false));
  ASSERT_TRUE(scene().AddItem({.tempId = 2, .baseId = kHpMedicine, .x = 46, .y = 54}, false));
  ASSERT_TRUE(scene().AddItem({.tempId = 3, .baseId = kMpMedicine, .x = 44, .y = 54}, false));
  const auto askedFor = [&] {
    std::vector<uint32_t> columns;
    sent.clear();
    for (int i = 0; i < 10; ++i) {
      autoPlay.RunAutoPickup();
      test.frame(1.1f);
    }
    for (const PickUpRequest& request : allSent<PickUpRequest>()) columns.push_back(+request.x);
    return columns;
  };
  const std::vector<uint32_t> twiceEach{45, 45, 46, 46, 44, 44}, twiceEachKind{45, 45, 44, 44};
  EXPECT_EQ(askedFor(), twiceEach) << "the bag is empty, so the answers are only late";

  for (int cell = 0; cell < kMainBagGrid.cells(); ++cell) {
    _Object item{};
    item.thisId = 1000 + cell;
    item.baseId = kOtherMedicine;
    item.count = 1;
    item.location = mainBagLocation({cell % kMainBagGrid.columns, cell / kMainBagGrid.columns});
    feed(stAddObjectPropertyUserCmd{.object = item});
  }
  EXPECT_EQ(askedFor(), twiceEachKind);
  EXPECT_TRUE(askedFor().empty());
  own(kHpMedicine);
  EXPECT_EQ(askedFor(), twiceEach) << "its stack has room";
}

TEST_F(AutoPlayTest, WhatItDrinksInAFullBagIsRefilled) {
  constexpr uint32_t kOtherMedicine = 584;
  enterMap("fenghuangcheng-main", 45, 54);
  const uint32_t largestStack = ZELTableManager::getInstance()->objects.at(kHpMedicine).maxCount;
  for (int cell = 0; cell < kMainBagGrid.cells(); ++cell) {
    _Object item{};
    item.thisId = 1000 + cell;
    item.baseId = cell == 0 ? kHpMedicine : kOtherMedicine;
    item.count = largestStack;
    item.location = mainBagLocation({cell % kMainBagGrid.columns, cell / kMainBagGrid.columns});
    feed(stAddObjectPropertyUserCmd{.object = item});
  }
  const auto requestsFor = [&](uint32_t id) {
    EXPECT_TRUE(scene().AddItem({.tempId = id, .baseId = kHpMedicine, .x = 45, .y = 54}, false));
    sent.clear();
    for (int i = 0; i < 4; ++i) {
      autoPlay.RunAutoPickup();
      test.frame(1.1f);
    }
    return allSent<PickUpRequest>().size();
  };
  EXPECT_EQ(requestsFor(1), 2u);
  EXPECT_EQ(requestsFor(2), 0u);
  feed(stRefCountObjectPropertyUserCmd{.thisId = 1000, .count = largestStack - 1});
  EXPECT_GT(requestsFor(3), 0u) << "a bottle has been drunk";
}

TEST_F(AutoPlayTest, InAFullBagAMaterialJoinsTheStackOfItsLevel) {
  constexpr uint32_t kSilk = 517;
  enterMap("fenghuangcheng-main", 45, 54);
  for (int cell = 0; cell < kMainBagGrid.cells(); ++cell) {
    _Object item{};
    item.thisId = 1000 + cell;
    item.baseId = kSilk;
    item.upgradeLevel = cell == 0 ? 1 : 0;
    item.count = cell == 0 ? 5 : ZELTableManager::getInstance()->objects.at(kSilk).maxCount;
    item.location = mainBagLocation({cell % kMainBagGrid.columns, cell / kMainBagGrid.columns});
    feed(stAddObjectPropertyUserCmd{.object = item});
  }
  const auto requestsFor = [&](uint32_t id, uint8_t level) {
    EXPECT_TRUE(scene().AddItem({.tempId = id, .baseId = kSilk, .x = 45, .y = 54, .refine = level}, false));
    sent.clear();
    for (int i = 0; i < 4; ++i) {
      autoPlay.RunAutoPickup();
      test.frame(1.1f);
    }
    return allSent<PickUpRequest>().size();
  };
  EXPECT_EQ(requestsFor(1, 0), 2u) << "a server may still have room for it";
  EXPECT_EQ(requestsFor(2, 0), 0u);
  EXPECT_GT(requestsFor(3, 1), 0u);
}

TEST_F(AutoPlayTest, FightingInPlaceComesBackFromWhatItHasPickedUp) {
  enterMap("fenghuangcheng-main", 45, 54);
  autoPlay.auto_begin_origin = true;
  autoPlay.OnAutoPicUp();
  autoPlay.OnOffAutoAttackSummon();
  ASSERT_TRUE(scene().AddItem({.tempId = 1, .baseId = kHpMedicine, .x = 50, .y = 54}, false));
  ASSERT_TRUE(scene().AddItem({.tempId = 2, .baseId = kHpMedicine, .x = 56, .y = 54}, false))
      << "in sight from there, but not from its place";
  test.run(4);
  EXPECT_LE(stepsBetween(player().getMapGrid(), {50, 54}), 1);
  EXPECT_FALSE(allSent<PickUpRequest>().empty());
  scene().RemoveItem(1);
  test.run(5);
  EXPECT_EQ(player().getMapGrid(), (Vec2{45, 54}));

  ASSERT_TRUE(scene().gotoGrid(45, 58, true));
  test.run(8);
  EXPECT_EQ(player().getMapGrid(), (Vec2{45, 58})) << "the player has chosen another place";
}

TEST_F(AutoPlayTest, SaysThatItDoesNotFightWhileItFollowsSomebody) {
  enterMap("fenghuangcheng-main", 45, 54);
  scene().startFollowEntity(&addCharacter(kOwnId + 1, "Mai", 46, 54));
  EXPECT_TRUE(sees("Đang theo sau Mai"));
  EXPECT_FALSE(sees("chưa đánh quái"));
  autoPlay.OnOffAutoAttackSummon();
  EXPECT_TRUE(sees("Đang theo sau Mai, chưa đánh quái")) << screenTexts();
}

TEST_F(AutoPlayTest, TheLaterPressDecidesWhetherItFightsOrFollows) {
  constexpr uint32_t kMonster = 1000001, kBoar = 101;
  enterMap("fenghuangcheng-main", 45, 54);
  ZELEntity& leader = addCharacter(kOwnId + 1, "Mai", 46, 54);
  scene().selectEntityAsTarget(&leader);
  ASSERT_TRUE(tap("Theo sau")) << screenTexts();
  autoPlay.OnOffAutoAttackSummon();
  test.run(1);
  EXPECT_EQ(scene().m_followTargetId, kOwnId + 1) << "to the field, where the monsters are";
  addNpc(kMonster, kBoar, 48, 54);
  test.run(3);
  EXPECT_EQ(scene().m_followTargetId, 0u);
  EXPECT_FALSE(allSent<SkillCast>().empty());

  scene().selectEntityAsTarget(&leader);
  ASSERT_TRUE(tap("Theo sau")) << screenTexts();
  test.run(3);
  EXPECT_EQ(scene().m_followTargetId, kOwnId + 1);
}

TEST_F(AutoPlayTest, OnlyWhoHealsHisTeamStaysWithItDuringAFight) {
  constexpr uint32_t kHeal = 5, kGoldenBell = 6;
  choose(kGoldenBell);
  autoPlay.auto_use_magic = autoPlay.auto_buff_team = true;
  autoPlay.OnOffAutoAttackSummon();
  EXPECT_TRUE(autoPlay.m_fightsWhenLed);
  autoPlay.OnOffAutoAttackSummon();
  choose(kHeal);
  autoPlay.OnOffAutoAttackSummon();
  EXPECT_FALSE(autoPlay.m_fightsWhenLed);
}

TEST_F(AutoPlayTest, WhoFollowsAStandingPlayerCollectsWhatLiesAround) {
  enterMap("fenghuangcheng-main", 45, 54);
  autoPlay.OnBegin_State();
  autoPlay.OnAutoPicUp();
  scene().startFollowEntity(&addCharacter(kOwnId + 1, "Mai", 46, 54));
  ASSERT_TRUE(scene().AddItem({.tempId = 1, .baseId = kHpMedicine, .x = 45, .y = 60}, false));
  test.run(4);
  ASSERT_FALSE(allSent<PickUpRequest>().empty());
  EXPECT_EQ(+allSent<PickUpRequest>()[0].y, 60u);
  test.run(10);
  sent.clear();
  test.run(3);
  EXPECT_TRUE(allSent<MoveRequest>().empty()) << "it doesn't go to and fro for what it can't have";
  EXPECT_LE(stepsBetween(player().getMapGrid(), {46, 54}), 1);
  EXPECT_EQ(scene().m_followTargetId, kOwnId + 1);
}

TEST_F(AutoPlayTest, FightingInPlaceBeginsWhereItIsSwitchedOn) {
  enterMap("fenghuangcheng-main", 45, 54);
  autoPlay.OnOffAutoAttackSummon();
  autoPlay.m_huntingMap.clear();  // so that it doesn't roam
  player().setWorldPosition(pointOfCell(50, 54));
  test.run(0.1f);
  autoPlay.OnBegin_AttOrigin();
  test.run(5);
  EXPECT_EQ(player().getMapGrid(), (Vec2{50, 54}));
}

TEST_F(AutoPlayTest, FightingInPlaceKeepsItUntilAJourney) {
  constexpr Vec2 kPlace{50, 54};
  enterMap("fenghuangcheng-main", 50, 54);
  autoPlay.auto_begin_origin = true;
  autoPlay.OnOffAutoAttackSummon();
  enterAgain(true);
  ASSERT_NE(player().getMapGrid(), kPlace);
  test.run(5);
  EXPECT_EQ(player().getMapGrid(), kPlace) << "after a reconnect";

  player().setWorldPosition(pointOfCell(46, 54));
  feed(CharacterDied{.tempId = kOwnId});
  feed(CharacterRelived{.tempId = kOwnId, .x = 46, .y = 54});
  test.run(5);
  EXPECT_EQ(player().getMapGrid(), kPlace) << "after a revival on the spot";

  enterMap("fenghuangcheng-main", 45, 54);
  test.run(5);
  EXPECT_EQ(player().getMapGrid(), (Vec2{45, 54}));
}

TEST_F(AutoPlayTest, FightingInPlaceLeavesItOnlyToRecover) {
  enterMap("fenghuangcheng-main", 50, 54);
  autoPlay.auto_begin_origin = autoPlay.auto_ds_aid = autoPlay.auto_ds_resume = true;
  ASSERT_TRUE(autoPlay.OnAuto_SetPosSit());
  player().setWorldPosition(pointOfCell(45, 54));
  ASSERT_TRUE(autoPlay.centerAreaHere());
  autoPlay.OnOffAutoAttackSummon();
  player().m_hp = player().m_maxHp = 100;
  test.run(25);
  EXPECT_EQ(player().getMapGrid(), (Vec2{45, 54})) << "nothing is missing";

  player().m_hp = 50;
  test.run(40);
  EXPECT_EQ(player().getMapGrid(), (Vec2{50, 54}));
  EXPECT_FALSE(allSent<SitRequest>().empty());
  player().applyStateChange(State::Seated, true);
  test.run(5);
  EXPECT_EQ(player().getMapGrid(), (Vec2{50, 54}));
  player().m_hp = 100;
  autoPlay.auto_begin_range = true;
  autoPlay.auto_range_r = 3;
  test.run(0.2f);
  EXPECT_FALSE(autoPlay.OnIsGoaway()) << "it is on its way back into its area";
  test.run(5);
  EXPECT_EQ(player().getMapGrid(), (Vec2{45, 54}));
}

TEST_F(AutoPlayTest, WhatIsOfferedInATradeStaysAsItIs) {
  enterMap("fenghuangcheng-main", 45, 54);
  addCharacter(kOwnId + 1, "Lan", 46, 54);
  own(kHpMedicine);
  ASSERT_TRUE(scene().AddItem({.tempId = 1, .baseId = kHpMedicine, .x = 45, .y = 54}, false));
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
  stall.finishSell();
  EXPECT_TRUE(autoPlay.RunAutoPickup());
  EXPECT_TRUE(autoPlay.OnUseItem_forAutoAttack(kHpMedicine, true));
}

TEST(PickupFilterTest, EachFilterTakesItsOwnClass) {
  using namespace PickupFilter;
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
    EXPECT_TRUE(passesPickupFilters(filters, c.kind, c.gear, c.grade));
    filters[c.filter] = true;
    EXPECT_EQ(passesPickupFilters(filters, c.kind, c.gear, c.grade), c.passes) << &c - cases;
    filters.fill(true);
    EXPECT_TRUE(passesPickupFilters(filters, ItemKind::Silver, false, 0));
  }
}

using SettingsWindowTest = GameTest;

TEST_F(SettingsWindowTest, SavesInWhateverWayItCloses) {
  ZELGameGuiManager& windows = *ZELGameGuiManager::getInstance();
  const std::pair<const char*, std::function<void()>> ways[] = {
      {"its own key", [&] { tap("close"); }},
      {"the HUD's key", [&] { scene().m_hud->onButtonClicked(HudAction::Settings); }},
      {"opened again", [&] { windows.AddAutoAttackDlg(true); }},
      {"lost connection or end of the program", [&] { app().scenes.replace(make<Scene>()); }},
  };
  for (const auto& [name, closeIt] : ways) {
    windows.removeWindow<ZELGuiSettings>();
    scene().m_hud->onButtonClicked(HudAction::Settings);
    const bool sound = app().store.flag("opt_open_sound", true),
               gold = app().store.flag("auto_nhat_vang", false);
    ASSERT_TRUE(tap("box Bật âm thanh")) << name;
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
  test.tap({label.x + label.width - 2, label.y + label.height / 2});
  EXPECT_NE(box->isChecked(), before);
}

TEST_F(SettingsWindowTest, ABoxSetsWhatItShowsThoughAnotherWindowHasChangedIt) {
  ZELGameGuiManager::getInstance()->AddAutoAttackDlg(true);
  const ZELGuiAutoAttack& autoPlay = *ZELGuiAutoAttack::getInstance();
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
  autoPlay.auto_begin_range = false;
  autoPlay.auto_range_r = 0;
  ZELGameGuiManager::getInstance()->AddAutoAttackDlg(true);
  ASSERT_TRUE(tap("box Đánh theo phạm vi"));
  for (const char* const number : {"45", "54", "15"}) EXPECT_TRUE(sees(number)) << screenTexts();
}

TEST_F(SettingsWindowTest, SittingDownSaysWhatItNeeds) {
  enterMap("fenghuangcheng-main", 45, 54);
  ZELGuiAutoAttack& autoPlay = *ZELGuiAutoAttack::getInstance();
  autoPlay.LoadConfig();
  const struct {
    bool support, inPlace;
    int column;
    bool isToldMore;
  } cases[] = {
      {true, true, 45, false}, {true, false, 45, true}, {true, true, 0, true}, {false, true, 45, true}};
  for (const auto& c : cases) {
    ZELGameGuiManager::getInstance()->removeWindow<ZELGuiSettings>();
    autoPlay.auto_ds_resume = false;
    autoPlay.auto_ds_aid = c.support;
    autoPlay.auto_begin_origin = c.inPlace;
    autoPlay.auto_sit_x = c.column;
    ZELGameGuiManager::getInstance()->AddAutoAttackDlg(true);
    Node* view = engine::findShown("box Tự động đả toạ");
    while (!dynamic_cast<ScrollView*>(view)) view = view->parent();
    static_cast<ScrollView*>(view)->toBottom();
    ASSERT_TRUE(tap("box Tự động đả toạ"));
    EXPECT_EQ(sees("Để tự động đả toạ"), c.isToldMore) << &c - cases;
    test.run(5);  // until the notice has gone
  }
}

TEST_F(SettingsWindowTest, ATypedCellBelongsToTheMapOnWhichItWasTyped) {
  enterMap("fenghuangcheng-main", 45, 54);
  ZELGuiAutoAttack& autoPlay = *ZELGuiAutoAttack::getInstance();
  autoPlay.LoadConfig();
  autoPlay.auto_range_x = 4545;
  ZELGameGuiManager::getInstance()->AddAutoAttackDlg(true);
  autoPlay.auto_range_map = autoPlay.auto_sit_map = "another map";
  ZELGuiSettings& window = *ZELGameGuiManager::getInstance()->window<ZELGuiSettings>();
  window.onSaveSettings();
  EXPECT_EQ(autoPlay.auto_range_map, "another map");
  ASSERT_TRUE(fill("4545", "47"));
  window.onSaveSettings();
  EXPECT_EQ(autoPlay.auto_range_x, 47);
  EXPECT_EQ(autoPlay.auto_range_map, scene().m_mapFileName);
  EXPECT_EQ(autoPlay.auto_sit_map, "another map");
}

}  // namespace
