/*
 * Checks the rules of crafting without a server: reading formulas and settings, choosing
 * materials, the chances, the stones and prices for changing gear, and the verdict on a box of
 * items. The rules look up item rows in the shared ZELTableManager, which the tests fill with
 * row(), while own() puts stacks into the player's items. The text of a formula holds the price,
 * then item id, level and count for each material.
 */
#include <gtest/gtest.h>

#include "model/crafting/CraftGroups.h"
#include "model/crafting/CraftTexts.h"
#include "model/crafting/Modify.h"
#include "model/crafting/UpgradeRules.h"
#include "res/tables/ZELTableManager.h"

namespace {

class CraftingRules : public testing::Test {
 protected:
  // The table is shared by the program; dropping it before and after keeps the rows of one test
  // out of the next.
  CraftingRules() { ZELTableManager::destroyInstance(); }
  ~CraftingRules() override { ZELTableManager::destroyInstance(); }

  static _ObjectBase& row(uint32_t id) {
    // Makes the row if there is none, else finds the one there, so a test can call this again to
    // change a field.
    _ObjectBase& added = ZELTableManager::getInstance()->objects[id];
    added.id = id;
    return added;
  }
  void own(uint32_t baseId, uint32_t count, uint8_t level = 0) {
    // Ids count from 1 in the order of the calls, so items[2] is the second stack. This holds as
    // long as nothing is erased.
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
  // Ids without a row are left out, so 1-2 gives 1. A reversed range works, a repeated id stays
  // double, and iD is not read although ID and Id are. Long ranges are cut: 1-9000 reaches 5001
  // but not 5002. 4294967297 is 2^32 + 1 and must not wrap round to 1.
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
  // Key 1 holds the list. A key without a value, or a value without a key, brings the default
  // items.
  EXPECT_EQ(readRateItems("[210]\n1=40,41\n2=9"), (std::vector<int32_t>{40, 41}));
  EXPECT_EQ(readRateItems("[210]\n1\n=40"), (std::vector<int32_t>{730, 731, 732, 733}));
  // Key 2 goes before key 1, a time of 0 is not taken, and a key ahead of its section doesn't
  // count; the default is 3.
  EXPECT_EQ(readWheelSeconds("[201]\n1=5\n2=7"), 7);
  EXPECT_EQ(readWheelSeconds("[201]\n1=5"), 5);
  EXPECT_EQ(readWheelSeconds("2=9\n[201]\n1=0"), 3);
}

TEST_F(CraftingRules, NamesShowTheLevel) {
  // The text up to the 0 is dropped, and level 3 shows as it is. In the form with Cấp the levels
  // count from 1, so level 0 reads Cấp 1.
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
  // Costs 1000 and takes three of item 701, from level 1 up.
  product.materials.set("1000,701,1,3");
  own(701, 9, 0);  // below the level that the formula asks for
  own(701, 9, 1);
  // Stored away, these nine no longer count, so the next stack brings just two of the three.
  items[2].location.type = LocationType::Storage;
  own(701, 2, 1);
  EXPECT_FALSE(canMakeFormula(&product, items, 1100, 10));
  own(701, 2, 2);
  EXPECT_TRUE(canMakeFormula(&product, items, 1100, 10));
  EXPECT_FALSE(canMakeFormula(&product, items, 1099, 10));
  EXPECT_EQ(costWithTax(1000, 10), 1100u);

  MaterialRows rows;
  for (const bool singleUnits : {false, true}) {
    rows = listMaterials(product, items, singleUnits);
    ASSERT_EQ(rows.size(), 2u);
    // Does what clicks would do: units move from available to chosen until the formula is filled,
    // two of level 1 and then one of level 2. Their average gain is (2 * 1 + 1 * 2) / 3.
    for (MaterialRow& material : rows)
      while (canAddMaterial(rows, material)) --material.available, ++material.chosen;
    EXPECT_EQ(rows[1].chosen, 1);
    EXPECT_TRUE(matchesFormula(rows, *formulaOf(product)));
  }
  EXPECT_DOUBLE_EQ(averageLevelGain(rows), 4.0 / 3);
  const std::vector<MaterialEntry> sent = chosenMaterials(rows);
  ASSERT_EQ(sent.size(), 2u);
  EXPECT_EQ((std::vector<int>{+sent[0].level, +sent[0].count, +sent[1].level, +sent[1].count}),
            (std::vector<int>{1, 2, 2, 1}));
  ++rows[1].chosen;
  EXPECT_FALSE(matchesFormula(rows, *formulaOf(product))) << "one too many";
  own(701, 1, 1);
  EXPECT_EQ(listMaterials(product, items, false)[0].step, 3) << "enough of one level: a single click";
}

TEST_F(CraftingRules, TheTaxIsRoundedToWholeSilver) {
  _ObjectBase& product = row(1001);
  product.materials.set("1005");
  EXPECT_FALSE(canMakeFormula(&product, items, 1105, 10));
  // 10 percent of 1005 are 100.5, and the sum of 1105.5 is rounded up to 1106.
  EXPECT_TRUE(canMakeFormula(&product, items, 1106, 10));
  EXPECT_EQ(costWithTax(1005, 10), 1106u);
}

TEST_F(CraftingRules, EverybodyMeetsSkillLevelOne) {
  const std::pair<const char*, uint32_t> cases[] = {{"12,1", 0}, {"12,2", 2}, {"12", 0}, {"", 0}};
  for (const auto& [text, level] : cases) {
    row(1001).craftSkill.set(text);
    const std::optional<SkillNeed> need = skillNeededFor(row(1001));
    // No need and a need of 0 look alike here: a skill at level 1 gives 0, as does one without a
    // level.
    EXPECT_EQ(need ? need->level : 0, level) << text;
  }
}

TEST_F(CraftingRules, BetterMaterialsWeighTenTimesAsMuch) {
  row(1).gradeKey = 1;
  row(2).gradeKey = 2;
  const MaterialRows rows{{.id = 1, .chosen = 1}, {.id = 2, .level = 1, .chosen = 1}, {.id = 2, .level = 9}};
  // The weights are 0.5 and 5, so the gain is 10.5 / 5.5, about 1.91. The third row has level 9
  // but nothing chosen, so it adds nothing.
  EXPECT_DOUBLE_EQ(averageLevelGain(rows), (0.5 * 1 + 5 * 2) / 5.5);
}

TEST_F(CraftingRules, OneRateItemCanBeAddedFromAnyOfItsStacks) {
  const std::pair<uint32_t, uint32_t> cases[] = {{100, 0},   {102, 730}, {104, 731}, {108, 731}, {113, 732},
                                                 {115, 733}, {116, 732}, {119, 0},   {144, 732}};
  for (const auto& [kind, rateItem] : cases) EXPECT_EQ(getMakeRateObject(kind), rateItem) << kind;

  _ObjectBase& product = row(1001);
  product.kind = 104;
  // A price and no materials, so the two rows below are the two stacks of item 731 in the main
  // bag. One unit chosen from the first bars the second.
  product.materials.set("10");
  for (int stack = 0; stack < 3; ++stack) own(row(731).id, 4);
  items[3].location.type = LocationType::SubBag;  // not used from there
  MaterialRows rows = listMaterials(product, items, false);
  ASSERT_EQ(rows.size(), 2u);
  EXPECT_TRUE(canAddMaterial(rows, rows[1]));
  rows[0].chosen = 1;
  EXPECT_FALSE(canAddMaterial(rows, rows[1]));
}

TEST_F(CraftingRules, ChancesFollowTheLevelGain) {
  // Without gain, 27 percent are blue, and white gets 10 percent of the other 73, which is 7.3.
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
  // Asks for one stone 507 and two of the extra material 900, which gear of level 170 needs.
  gear.materials.set("10,507,0,1,900,0,2");
  const ModifyTarget target = describeTarget(MakeType::Level, {.thisId = 7, .baseId = 2000}, &gear);
  MaterialRows rows = listStones(MakeType::Level, target, items);
  ASSERT_EQ(rows.size(), 3u);
  chooseStone(MakeType::Level, rows, 0);
  EXPECT_FALSE(isModifyChoiceComplete(MakeType::Level, target, rows));
  chooseStone(MakeType::Level, rows, 2);
  // Row 2, the extra material, stays chosen when the stone of row 1 takes the place of the one in
  // row 0.
  chooseStone(MakeType::Level, rows, 1);
  EXPECT_EQ(rows[0].chosen, 0);
  EXPECT_TRUE(isModifyChoiceComplete(MakeType::Level, target, rows));
}

TEST_F(CraftingRules, EachChangeOfAnItemHasItsStonesAndPrice) {
  // For type 11 the sockets decide: {1, 1} needs level 2 and 4000 silver, {0, 6} needs level 6 and
  // 32000. For the other types the targets differ in their flags.
  const ModifyTarget plain{.sockets = {1, 1}}, holy{.kindFlags = ItemQuality::Holy},
      purple{.kindFlags = ItemQuality::Purple};
  const struct {
    int type;
    ModifyTarget target;
    uint32_t firstStone;
    int level, need;
    uint32_t price;
    int sent;
  } cases[] = {
      {152, plain, 507, 0, 2, 10'000, 0},   {153, holy, 507, 5, 2, 10'000, 1},
      {161, purple, 507, 5, 2, 10'000, 9},  {154, plain, 507, 4, 1, 10'000, 2},
      {155, holy, 507, 4, 1, 10'000, 3},    {162, holy, 1317, 0, 5, 500'000, 0},
      {163, plain, 1376, 0, 5, 500'000, 0}, {164, purple, 507, 5, 5, 400'000, 0},
      {11, plain, 679, 2, 1, 4000, 0},      {11, {.sockets = {0, 6}}, 679, 6, 1, 32'000, 0},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(&c - cases);
    EXPECT_EQ(modifyStoneCandidates(c.type).front(), c.firstStone);
    EXPECT_EQ(modifyMaterialLevelFor(c.type, c.target), c.level);
    EXPECT_EQ(modifyMaterialNeedFor(c.type), c.need);
    EXPECT_EQ(modifyPriceFor(c.type, c.target), c.price);
    EXPECT_EQ(modifyCmdTypeFor(c.type), c.sent);
  }
}

TEST_F(CraftingRules, OnlyGearAboveLevel160NeedsTheExtraMaterial) {
  for (const uint32_t id : {507, 900}) row(id);
  _ObjectBase& gear = row(2000);
  gear.materials.set("10,507,0,1,900,0,2");
  own(507, 5);
  own(900, 1);
  const auto hasEnough = [&] {
    // Reads gear and items anew at each call, so the changes below count. One unit of 900 is short
    // of the two needed; a second stack of one makes up for it.
    return hasEnoughModifyMaterial(MakeType::Level, {.thisId = 7, .baseId = 2000}, items);
  };
  gear.reqLevel = 160;
  EXPECT_TRUE(hasEnough());
  gear.reqLevel = 161;
  EXPECT_FALSE(hasEnough());
  own(900, 1);
  EXPECT_TRUE(hasEnough());
}

TEST(ComposeFactor, MoreItemsForOneAreSafer) {
  // After 5 the factor goes back to 3. The chance is 25 percent for each item beyond the first, so
  // 4 items give 75.
  int factor = kDefaultComposeFactor;
  for (const auto& [next, percent] : std::initializer_list<std::pair<int, int>>{{5, 100}, {3, 50}, {4, 75}}) {
    factor = nextComposeFactor(factor);
    EXPECT_EQ(factor, next);
    EXPECT_EQ(composePercent(factor), percent) << factor;
  }
}

TEST_F(CraftingRules, StonesLeaveTheFirstSlotToTheGear) {
  using enum MakeToPage;
  constexpr uint32_t kStone = 681, kGear = 1;
  const auto slotIn = [](MakeToPage page, uint32_t id, int firstEmpty) {
    // The callback tells which slots are free, here those from firstEmpty on. -1 means no slot: 5
    // lies behind the last one that Change tries.
    return slotForItem(page, id, [&](int slot) { return slot >= firstEmpty; }).value_or(-1);
  };
  EXPECT_EQ(slotIn(Up, kStone, 0), 1);
  EXPECT_EQ(slotIn(Up, kGear, 0), 0);
  EXPECT_EQ(slotIn(Change, kStone, 0), 0) << "stones are composed too";
  EXPECT_EQ(slotIn(Change, kStone, 5), -1);
}

// Some servers send no result.
TEST_F(CraftingRules, ABoxThatStaysTheSameHasFailed) {
  using enum MakeToPage;
  const auto box = [](uint8_t stars, uint32_t gem = 0, size_t count = 2) {
    return BoxSnapshot{_Object{.baseId = 1, .upgradeLevel = stars, .gems = {gem}}, count};
  };
  // An upgrade must raise the stars; fewer stars or an empty box are failures. With Change another
  // item in the box is a success too, and with KaChange a changed gem or an item used up.
  const struct {
    MakeToPage page;
    BoxSnapshot before, after;
    bool succeeded;
  } cases[] = {{Up, box(3), box(4), true},
               {Up, box(3), box(3), false},
               {Up, box(3), box(0), false},
               {Change, box(3), box(4), true},
               {Change, box(3), box(3), false},
               {Change, box(3), {_Object{.baseId = 2, .upgradeLevel = 3}, 2}, true},
               {KaMake, box(3), {_Object{.baseId = 1, .upgradeLevel = 3, .locked = 1}, 1}, true},
               {KaChange, box(3, _Object::kOpenSocket), box(3, 748), true},
               {KaChange, box(3, 748), box(3, 748), false},
               {KaChange, box(3), box(3, 0, 1), true},
               {Up, box(3), {}, false}};
  for (const auto& c : cases)
    EXPECT_EQ(looksSuccessful(c.page, c.before, c.after), c.succeeded) << &c - cases;
}

TEST_F(CraftingRules, TheBoxChecksItsItems) {
  row(1).starUpgradable = row(18001).starUpgradable = 1;
  // Neither item can rise above level 4, but 502 turns into 503 there, while 501 has no next item.
  // Composing 502 costs nothing, as its row has no price.
  row(501).composeMaxLevel = 4;
  row(501).price2 = 30;
  row(502).composeMaxLevel = 4;
  row(502).composeNext = 503;
  const auto stack = [](uint32_t id, uint32_t count = 1, uint8_t level = 0) {
    return _Object{.baseId = id, .count = count, .upgradeLevel = level};
  };
  const auto gear = [](uint16_t needLevel, uint8_t stars = 0, uint16_t flags = 0, uint32_t id = 1) {
    return _Object{.baseId = id, .upgradeLevel = stars, .kindFlags = flags, .needLevel = needLevel};
  };
  const _Object holed{.baseId = 1, .gems = {_Object::kOpenSocket, 7}}, locked{.baseId = 1, .locked = 1};
  using enum MakeToPage;
  // Four items make one: 8 of item 501 give two at 30 silver each, 60 in all, while 7 leave a
  // rest. 800 would cost 200 * 30 = 6000, more than the 5000 silver at hand, and the verdict still
  // names the cost. An upgrade costs exactly those 5000 and is allowed. Level 40 parts the plain
  // gear: below it stone 681 fits, from it on 2960 does.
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
      {Change, {stack(502, 4, 4)}, "", 0},
      {Change, {stack(501, 800)}, "Bạc không đủ", 6000},
      {Change, std::vector(4, gear(1, 1)), "cấp tối đa"},
      {Up, {gear(39), stack(681, 9), stack(681)}, "", 5000, 60},
      {Up, {gear(40), stack(2960)}, "", 5000, 100},
      {Up, {gear(39), stack(681), stack(795)}, "nhiều loại"},
      {Up, {gear(39)}, "Trang bị dưới cấp 40"},
      {Up, {gear(39, 0, ItemQuality::Purple)}, "Chúc Phúc dưới cấp 40"},
      {Up, {gear(40), stack(681)}, "tinh xảo"},
      {Up, {gear(40, 0, ItemQuality::Purple), stack(795)}, "vô khuyết"},
      {Up, {gear(40, 0, ItemQuality::Purple), stack(799), stack(799)}, "", 5000, 60},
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
        {c.items, [](uint32_t id) { return ZELTableManager::getInstance()->getObjectBase(id); }, 5000});
    SCOPED_TRACE(&c - cases);
    EXPECT_EQ(verdict.allowed, c.refusal.empty());
    EXPECT_NE(verdict.refusal.find(c.refusal), std::string::npos) << verdict.refusal;
    EXPECT_EQ(verdict.cost.value_or(-1), c.cost);
    EXPECT_EQ(verdict.percent.value_or(-1), c.percent);
  }
  const auto findRow = [](uint32_t id) { return &row(id); };
  // One silver short of the price: a single try is let through, an automatic run is not.
  UpgradeOffer poor{.items = {gear(39), stack(681)}, .findRow = findRow, .silver = 4999};
  EXPECT_TRUE(checkUpgrade(Up, poor).allowed) << "the server may take less";
  poor.autoStarTarget = 9;
  EXPECT_FALSE(checkUpgrade(Up, poor).allowed) << "it would ask for ever";
  // An automatic run stops at its target: gear with 10 stars ends at 10 and goes on towards 11.
  // Item 18001 still goes on with 15 stars and the target 15, but not with 200.
  const struct {
    uint32_t id;
    uint8_t stars;
    int target;
    bool goesOn;
  } automatic[] = {{1, 10, 10, false},  {1, 10, 11, true},     {18001, 5, 5, false},
                   {18001, 4, 5, true}, {18001, 15, 15, true}, {18001, 200, 15, false}};
  for (const auto& c : automatic) {
    const UpgradeOffer offer{
        .items = {gear(1, c.stars, 0, c.id), stack(681)}, .findRow = findRow, .autoStarTarget = c.target};
    EXPECT_EQ(checkUpgrade(Up, offer).allowed, c.goesOn) << &c - automatic;
  }
}

}  // namespace
