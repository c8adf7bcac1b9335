#include "gui/ZELGameGuiManager.h"
#include "gui/hud/autoplay/ZELGuiAutoAttack.h"
#include "gui/settings/ZELGuiSettings.h"
#include "protocol/Items.h"
#include "protocol/Movement.h"
#include "protocol/Properties.h"
#include "protocol/Skills.h"
#include "protocol/Team.h"
#include "scene/ZELGameScene.h"
#include "scene/connection/ZELAutoReconnect.h"
#include "scene/entities/Cells.h"
#include "scene/entities/ZELMainPlayer.h"
#include "support/GameTest.h"

namespace {

class AutoPlayTest : public GameTest {
 protected:
  static constexpr uint32_t kHpMedicine = 581;
  AutoPlayTest() { autoPlay.LoadConfig(); }
  void own(uint32_t baseId) {
    _Object item{};
    item.thisId = baseId;
    item.baseId = baseId;
    item.count = 5;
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
  ZELGuiAutoAttack& autoPlay = *ZELGuiAutoAttack::getInstance();
};

TEST_F(AutoPlayTest, StoredOptionsAreCheckedWhenLoaded) {
  app().store.setNumber("auto_combo_hp", 9);
  app().store.setNumber("auto_combo_mp", -2);
  app().store.setText("auto_state_skills", "12;7;5");
  autoPlay.LoadConfig();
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
    ZELAutoReconnect::getInstance()->m_active = reconnects;
    app().scenes.replace(ZELGameScene::createScene(kOwnName));
    test.frame();
    ZELAutoReconnect::getInstance()->finish();
    feedOwnData();
    enterMap("fenghuangcheng-main", 45, 54);
    return player().isAutoTraining();
  };
  autoPlay.OnOffAutoAttackSummon();
  EXPECT_TRUE(fightsAfterEntering(true));
  EXPECT_FALSE(fightsAfterEntering(false));
  EXPECT_FALSE(autoPlay.isPlaying() || autoPlay.isAttacking());
}

TEST_F(AutoPlayTest, ASkillThatArrivesLaterIsListedWithItsSavedMark) {
  app().store.setText("auto_state_skills", "6;");
  autoPlay.LoadConfig();
  for (const uint32_t skill : {5u, 6u}) feed(stAddUserSkillPropertyUserCmd{.skillId = skill, .level = 1});
  ASSERT_EQ(autoPlay.supportSkills().size(), 2u);
  EXPECT_TRUE(autoPlay.supportSkills()[1].chosen);
}

TEST_F(AutoPlayTest, DrinksBelowTheThresholdOnceASecond) {
  own(kHpMedicine);
  autoPlay.OnBegin_State();
  autoPlay.OnfProtection_HP();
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
}

TEST_F(AutoPlayTest, CastsAChosenSupportSkillAndDrinksForItsMana) {
  constexpr uint32_t kGoldenBell = 6, kMpMedicine = 589;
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
}

TEST_F(AutoPlayTest, SupportsOneTeammateAfterAnother) {
  constexpr uint32_t kHeal = 5, kNear = kOwnId + 1, kAlsoNear = kOwnId + 2, kAway = kOwnId + 3;
  enterMap("fenghuangcheng-main", 45, 54);
  choose(kHeal);
  addCharacter(kNear, "Lan", 46, 54);
  addCharacter(kAlsoNear, "Hoa", 45, 55);
  for (const uint32_t id : {kOwnId, kNear, kAlsoNear, kAway})
    feed(stAddTeamMemberUserCmd{
        .teamId = 9, .member = {fixedText<32>(std::to_string(id)), false, id, 100, 100, 50, 50, 1}});
  autoPlay.auto_buff_team = true;
  std::vector<uint32_t> helped;
  for (int i = 0; i < 3; ++i) {
    sent.clear();
    EXPECT_TRUE(autoPlay.RunAutoWorkSkill());
    for (const SkillCast& cast : allSent<SkillCast>()) helped.push_back(+cast.targetId);
    test.run(9);
  }
  EXPECT_EQ(helped, (std::vector{kNear, kAlsoNear, kNear}));
}

TEST_F(AutoPlayTest, WalksBackToItsArea) {
  enterMap("fenghuangcheng-main", 45, 54);
  autoPlay.OnBegin_State();
  autoPlay.auto_begin_range = true;
  autoPlay.auto_range_r = 5;
  ASSERT_TRUE(autoPlay.centerAreaHere());
  player().setWorldPosition(pointOfCell(50, 54));
  EXPECT_FALSE(autoPlay.OnIsGoaway());
  player().setWorldPosition(pointOfCell(51, 54));
  EXPECT_TRUE(autoPlay.OnIsGoaway());
  test.run(5);
  EXPECT_EQ(player().getMapGrid(), (Vec2{45, 54}));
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

TEST_F(AutoPlayTest, PicksUpTheNearestItemThatIsNotAnothers) {
  enterMap("fenghuangcheng-main", 45, 54);
  const auto drop = [&](uint32_t id, uint32_t x, uint32_t y, uint32_t owner) {
    ASSERT_TRUE(
        scene().AddItem({.tempId = id, .baseId = kHpMedicine, .x = x, .y = y, .ownerId = owner}, false));
  };
  drop(1, 45, 54, kOwnId + 1);
  drop(2, 36, 54, 0);
  EXPECT_FALSE(autoPlay.RunAutoPickup());

  drop(3, 48, 54, 0);
  drop(4, 46, 55, kOwnId);
  EXPECT_TRUE(autoPlay.RunAutoPickup());
  EXPECT_EQ(lastSentHex(), toHex(fromHex("0408 00000000 2e000000 37000000")));
  EXPECT_FALSE(autoPlay.RunAutoPickup()) << "waits a second";
}

TEST(PickupFilterTest, EachFilterTakesItsOwnClass) {
  using namespace PickupFilter;
  const struct {
    Index filter;
    uint32_t kind;
    bool gear;
    uint16_t grade;
    bool passes;
  } cases[] = {
      {Medicine, 148, false, 0, true}, {Medicine, 104, true, 0, false}, {Blue, 104, true, 1, true},
      {Blue, 104, false, 1, false},    {Gold, 104, true, 2, true},      {Green, 104, true, 8, true},
      {Green, 104, true, 2, false},    {Quest, 34, false, 0, true},     {Material, 34, false, 0, false}};
  for (const auto& c : cases) {
    PickupFilters filters{};
    EXPECT_TRUE(passesPickupFilters(filters, c.kind, c.gear, c.grade));
    filters[c.filter] = true;
    EXPECT_EQ(passesPickupFilters(filters, c.kind, c.gear, c.grade), c.passes) << &c - cases;
  }
}

using SettingsWindowTest = GameTest;

TEST_F(SettingsWindowTest, ClosingSavesButReplacingDoesNot) {
  ZELGameGuiManager& windows = *ZELGameGuiManager::getInstance();
  windows.AddSettingsDlg();
  ASSERT_TRUE(tap("box Hiện tên Quái"));
  windows.AddSettingsDlg();
  EXPECT_TRUE(app().store.flag("opt_show_monster_name", true));

  ASSERT_TRUE(tap("box Bật âm thanh"));
  windows.window<ZELGuiSettings>()->selectTab(ZELGuiSettings::PickupTab);
  ASSERT_TRUE(tap("box Trang bị vàng"));
  windows.window<ZELGuiSettings>()->close();
  EXPECT_FALSE(app().store.flag("opt_open_sound", true));
  EXPECT_FALSE(playerOptions()._openSound);
  EXPECT_TRUE(app().store.flag("opt_show_monster_name", false));
  EXPECT_TRUE(app().store.flag("auto_nhat_vang", false));
  EXPECT_FALSE(app().store.flag("auto_nhat_xanhla", true));
}

}  // namespace
