#include "gui/ZELGameGuiManager.h"
#include "gui/hud/autoplay/ZELGuiAutoAttack.h"
#include "gui/settings/ZELGuiSettings.h"
#include "protocol/Properties.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"
#include "support/GameTest.h"

namespace {

class AutoPlayTest : public GameTest {
 protected:
  static constexpr uint32_t kHpMedicine = 581;
  AutoPlayTest() { autoPlay.LoadConfig(); }
  ZELGuiAutoAttack& autoPlay = *ZELGuiAutoAttack::getInstance();
};

TEST_F(AutoPlayTest, StoredOptionsAreCheckedWhenLoaded) {
  app().store.setNumber("auto_combo_hp", 9);
  app().store.setNumber("auto_combo_mp", -2);
  app().store.setText("auto_state_skills", "12;7");
  autoPlay.LoadConfig();
  EXPECT_EQ(autoPlay.auto_combo_hp, 6);
  EXPECT_EQ(autoPlay.auto_combo_mp, 0);
  EXPECT_EQ(autoPlay.chosenSkills(), std::set<uint32_t>{12});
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

TEST_F(AutoPlayTest, DrinksBelowTheThresholdOnceASecond) {
  _Object medicine{};
  medicine.thisId = 7;
  medicine.baseId = kHpMedicine;
  medicine.count = 5;
  medicine.location.type = LocationType::Bag;
  feed(stAddObjectPropertyUserCmd{.object = medicine});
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
