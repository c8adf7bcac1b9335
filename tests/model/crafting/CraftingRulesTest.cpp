#include <gtest/gtest.h>

#include "model/crafting/CraftGroups.h"
#include "model/crafting/CraftTexts.h"
#include "model/crafting/Modify.h"
#include "model/crafting/UpgradeRules.h"
#include "res/tables/ZELTableManager.h"

namespace {

class CraftingRules : public testing::Test {
 protected:
  CraftingRules() { ZELTableManager::destroyInstance(); }
  ~CraftingRules() override { ZELTableManager::destroyInstance(); }

  static _ObjectBase& row(uint32_t id) {
    _ObjectBase& added = ZELTableManager::getInstance()->objects[id];
    added.id = id;
    return added;
  }
  void own(uint32_t baseId, uint32_t count, uint8_t level = 0) {
    const auto id = static_cast<uint32_t>(items.size() + 1);
    items[id] = {.thisId = id,
                 .baseId = baseId,
                 .location = mainBagLocation({0, 0}),
                 .count = count,
                 .upgradeLevel = level};
  }
  ItemStore items;
};

TEST_F(CraftingRules, FormulaListsNameRowsByIdOrKind) {
  for (const uint32_t id : {1, 3, 5, 5001, 5002}) row(id).kind = id > 4 ? 16 : 0;
  const struct {
    const char* text;
    std::vector<uint32_t> ids;
  } cases[] = {{"id[3,1-2];type[16]", {3, 1, 5, 5001, 5002}},
               {"ID[5-1]", {1, 3, 5}},
               {"Id[1-9000]", {1, 3, 5, 5001}},
               {"iD[1];id]1[;id[3;id[-1]", {}},
               {"id[1];id[1]", {1, 1}},
               {"id[4294967297]", {}}};
  for (const auto& c : cases) EXPECT_EQ(readFormulaList(c.text), c.ids) << c.text;
}

TEST_F(CraftingRules, SettingsFallBackToDefaults) {
  EXPECT_EQ(readRateItems("[210]\n1=40,41\n2=9"), (std::vector<int32_t>{40, 41}));
  EXPECT_EQ(readRateItems("[210]\n1\n=40"), (std::vector<int32_t>{730, 731, 732, 733}));
  EXPECT_EQ(readWheelSeconds("[201]\n1=5\n2=7"), 7);
  EXPECT_EQ(readWheelSeconds("[201]\n1=5"), 5);
  EXPECT_EQ(readWheelSeconds("2=9\n[201]\n1=0"), 3);
}

TEST_F(CraftingRules, NamesShowTheLevel) {
  EXPECT_EQ(getNameAndLevel("Ngọc0Hồng ngọc", 3, 30, true), "Hồng ngọc+3");
  EXPECT_EQ(getNameAndLevel("Stone", 0, 10, true), "Stone  Cấp 1");
  EXPECT_EQ(getNameAndLevel("Hồng ngọc", 11, 10, true), "Hồng ngọc");
  EXPECT_EQ(getNameAndLevel("Stone", 2, 10, false), "Stone");
  EXPECT_STREQ(getGroupName(getGroupIdForMakeType(137)), "Vũ khí");
  EXPECT_STREQ(getGroupName(getGroupIdForMakeType(200)), "Khác");
}

TEST_F(CraftingRules, MaterialsOfSeveralLevelsAddUp) {
  row(701).composeMaxLevel = 2;
  _ObjectBase& product = row(1001);
  product.materials.set("1000,701,1,3");
  own(701, 9, 0);  // below the level that the formula asks for
  own(701, 2, 1);
  EXPECT_FALSE(canMakeFormula(&product, items, 1100, 10));
  own(701, 2, 2);
  EXPECT_TRUE(canMakeFormula(&product, items, 1100, 10));
  EXPECT_FALSE(canMakeFormula(&product, items, 1099, 10));
  EXPECT_EQ(costWithTax(1000, 10), 1100u);

  MaterialRows rows = listMaterials(product, items, false);
  ASSERT_EQ(rows.size(), 2u);
  EXPECT_FALSE(canAddMaterial(rows, rows[0]));  // a click would move all three
  rows = listMaterials(product, items, true);
  for (MaterialRow& material : rows)
    while (canAddMaterial(rows, material)) --material.available, ++material.chosen;
  EXPECT_EQ(rows[1].chosen, 1);
  EXPECT_TRUE(matchesFormula(rows, *formulaOf(product)));
  EXPECT_DOUBLE_EQ(averageLevelGain(rows), 4.0 / 3);
}

TEST_F(CraftingRules, OneRateItemCanBeAddedFromAnyOfItsStacks) {
  const std::pair<uint32_t, uint32_t> cases[] = {{100, 0},   {102, 730}, {104, 731}, {108, 731}, {113, 732},
                                                 {115, 733}, {116, 732}, {119, 0},   {144, 732}};
  for (const auto& [kind, rateItem] : cases) EXPECT_EQ(getMakeRateObject(kind), rateItem) << kind;

  _ObjectBase& product = row(1001);
  product.kind = 104;
  product.materials.set("10");
  for (int stack = 0; stack < 2; ++stack) own(row(731).id, 4);
  MaterialRows rows = listMaterials(product, items, false);
  ASSERT_EQ(rows.size(), 2u);
  EXPECT_TRUE(canAddMaterial(rows, rows[1]));
  rows[0].chosen = 1;
  EXPECT_FALSE(canAddMaterial(rows, rows[1]));
}

TEST_F(CraftingRules, ChancesFollowTheLevelGain) {
  const struct {
    uint32_t kind;
    double gain;
    QualityChances chances;
  } cases[] = {{105, 0, {7.3f, 27, 0, 0}},
               {105, 1, {35.9856f, 63.9744f, 0.04f, 0}},
               {105, 2, {0, 94.8751f, 5.1197f, 0.0051f}},
               {105, 4, {0, 0, 0, 100}},
               {141, 4, {100, 0, 0, 0}}};
  for (const auto& c : cases) {
    const QualityChances got = qualityChances(c.kind, c.gain, {});
    EXPECT_NEAR(got.white, c.chances.white, 0.001) << c.gain;
    EXPECT_NEAR(got.blue, c.chances.blue, 0.001) << c.gain;
    EXPECT_NEAR(got.yellow, c.chances.yellow, 0.001) << c.gain;
    EXPECT_NEAR(got.divine, c.chances.divine, 0.001) << c.gain;
  }
  // 10 + 20 * 4 / 8 + 20 * 30 / 40 = 35 percent of the remaining 73
  EXPECT_NEAR(qualityChances(105, 0, {1, 4, 30}).white, 25.55, 0.001);
}

TEST_F(CraftingRules, TheExtraMaterialIsChosenBesideOneKindOfStone) {
  for (const uint32_t id : {507, 517, 900}) own(row(id).id, 5);
  _ObjectBase& gear = row(2000);
  gear.reqLevel = 170;
  gear.materials.set("10,507,0,1,900,0,2");
  const ModifyTarget target = describeTarget(MakeType::Level, {.thisId = 7, .baseId = 2000}, &gear);
  MaterialRows rows = listStones(MakeType::Level, target, items);
  ASSERT_EQ(rows.size(), 3u);
  chooseStone(MakeType::Level, rows, 0);
  EXPECT_FALSE(isModifyChoiceComplete(MakeType::Level, target, rows));
  chooseStone(MakeType::Level, rows, 2);
  chooseStone(MakeType::Level, rows, 1);
  EXPECT_EQ(rows[0].chosen, 0);
  EXPECT_TRUE(isModifyChoiceComplete(MakeType::Level, target, rows));
}

TEST_F(CraftingRules, TheBoxChecksItsItems) {
  row(1).starUpgradable = row(18001).starUpgradable = 1;
  row(501).composeMaxLevel = 4;
  row(501).price2 = 30;
  const auto stack = [](uint32_t id, uint32_t count = 1, uint8_t level = 0) {
    return _Object{.baseId = id, .count = count, .upgradeLevel = level};
  };
  const auto gear = [](uint16_t needLevel, uint8_t stars = 0, uint16_t flags = 0, uint32_t id = 1) {
    return _Object{.baseId = id, .upgradeLevel = stars, .kindFlags = flags, .needLevel = needLevel};
  };
  const _Object holed{.baseId = 1, .gems = {_Object::kOpenSocket, 7}}, locked{.baseId = 1, .locked = 1};
  using enum MakeToPage;
  const struct {
    MakeToPage page;
    std::vector<_Object> items;
    std::string refusal;  // a part of it
    int64_t cost = -1;
    int percent = -1;
  } cases[] = {
      {Change, {stack(501, 5), stack(501, 3)}, "", 60},
      {Change, {stack(501, 7)}, "bội số"},
      {Change, {stack(501, 2), stack(501, 2, 1)}, "cùng cấp"},
      {Change, {stack(501, 4, 4)}, "cấp tối đa"},
      {Change, {stack(501, 200)}, "Bạc không đủ", 1500},
      {Up, {gear(39), stack(681, 9), stack(681)}, "", 5000, 60},
      {Up, {gear(40), stack(2960)}, "", 5000, 100},
      {Up, {gear(39), stack(681), stack(795)}, "nhiều loại"},
      {Up, {gear(40), stack(681)}, "tinh xảo"},
      {Up, {gear(40, 0, ItemQuality::Purple), stack(795)}, "vô khuyết"},
      {Up, {gear(45, 15, 0, 18001), stack(799), stack(799)}, "", 5000, 50},
      {Up, {gear(45, 200, 0, 18001), stack(799)}, "Hộ thân phù đã tối đa"},
      {Up, {gear(1, 15), stack(681)}, "hiện tại đã tối đa"},
      {Up, {gear(1), stack(501)}, "không phải loại nâng cấp"},
      {KaChange, {holed, stack(748), stack(678, 1, 1)}, "", 1000},
      {KaChange, {holed, stack(748), stack(678)}, "[Định Hồn Thạch Cấp 2]"},
      {KaChange, {gear(1), stack(748), stack(678)}, "không phải loại khảm"},
      {KaMake, {gear(1), stack(794)}, "", 200, 100},
      {KaMake, {locked, stack(794)}, "đã liên kết"},
  };
  for (const auto& c : cases) {
    const UpgradeVerdict verdict = checkUpgrade(
        c.page,
        {c.items, [](uint32_t id) { return ZELTableManager::getInstance()->getObjectBase(id); }, 1000});
    SCOPED_TRACE(&c - cases);
    EXPECT_EQ(verdict.allowed, c.refusal.empty());
    EXPECT_NE(verdict.refusal.find(c.refusal), std::string::npos) << verdict.refusal;
    EXPECT_EQ(verdict.cost.value_or(-1), c.cost);
    EXPECT_EQ(verdict.percent.value_or(-1), c.percent);
  }
}

}  // namespace
