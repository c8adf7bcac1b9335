/*
 * Checks the item rules against small inventories: money and time texts, prices, free cells, stack
 * merging, arranging, selling, wearing and soul chains. A test adds table rows with addItemRow,
 * places items through inBag, worn or put, calls one rule and compares its answer. Rules find an
 * item's row through its baseId, so the row has to exist first unless the test is about an unknown
 * type. Several tests go on changing the same items, so their later expectations depend on the
 * earlier steps.
 */
#include <gtest/gtest.h>

#include "SampleItems.h"
#include "model/items/BagRules.h"
#include "model/items/ItemPrices.h"
#include "model/items/ItemSearch.h"
#include "model/items/ItemUtil.h"
#include "model/items/MoneyText.h"
#include "model/items/SoulChain.h"
#include "model/items/WearRules.h"
#include "model/shops/Storage.h"

namespace {

// The table manager is a singleton, so it is destroyed both before and after a test: rows left by
// another suite cannot leak in, and these cannot leak out.
class ItemRules : public testing::Test {
 protected:
  ItemRules() { ZELTableManager::destroyInstance(); }
  ~ItemRules() override { ZELTableManager::destroyInstance(); }

  // The cell follows from the number of items already stored, seven to a row: the eighth item has
  // index 7 and lands in {0, 1}. Worn and stored items count too, so adding those first shifts the
  // cell.
  _Object& inBag(uint32_t thisId, uint32_t baseId, uint32_t count = 1) {
    const int index = static_cast<int>(items.size());
    return put(items, sampleItem(thisId, baseId, mainBagLocation({index % 7, index / 7}), count));
  }
  _Object& worn(uint32_t thisId, uint32_t baseId, uint16_t cell, uint16_t subSlot = 0) {
    return put(items, sampleItem(thisId, baseId, wornLocation(cell, subSlot)));
  }
  // "source:count>column"
  std::vector<std::string> merges(uint32_t baseId) const {
    std::vector<std::string> texts;
    // Only the target's column is written, which names a stack without doubt only while the stacks
    // all lie in the first row.
    for (const StackMove& move : planMerges(items, baseId))
      texts.push_back(std::to_string(move.sourceId) + ":" + std::to_string(move.count) + ">" +
                      std::to_string(move.to.x));
    return texts;
  }

  ItemStore items;
};

using Texts = std::vector<std::string>;

TEST(MoneyText, WritesAndReadsAmounts) {
  // 100 đồng make a lượng and 100 lượng a đĩnh, so 1234567 splits into 123, 45 and 67. Units of
  // zero are left out, except that an amount of 0 still needs a text. The last case is the largest
  // 32-bit amount.
  const std::pair<uint32_t, std::string> cases[] = {{1234567, "123 đĩnh 45 lượng 67 đồng "},
                                                    {0, "0 đồng "},
                                                    {99, "99 đồng "},
                                                    {100, "1 lượng "},
                                                    {10000, "1 đĩnh "},
                                                    {50023, "5 đĩnh 23 đồng "},
                                                    {4294967295, "429496 đĩnh 72 lượng 95 đồng "}};
  for (const auto& [amount, text] : cases) {
    EXPECT_EQ(Money2String(amount), text);
    EXPECT_EQ(String2Money(text), amount);
  }
  // A number without a unit is not taken for đồng but reads as nothing.
  EXPECT_EQ(String2Money("500"), 0u);
}

TEST(MoneyText, WritesDurations) {
  using enum enmDayHourMinuteType;
  // 3065 minutes are 2 × 1440 + 3 × 60 + 5.
  EXPECT_EQ(Minute2DayHourMinute(3065), "2 ngày 3 giờ 5 phút");
  EXPECT_EQ(Minute3DayHourMinute(3065), "2ngày3Giờ5Phút");
  EXPECT_EQ(Minute2DayHourMinute(0), "0 phút");
  EXPECT_EQ(Minute2DayHourMinute(1440), "1 ngày ");
  EXPECT_EQ(Minute2DayHourMinute(3065, Hours), "2 ngày 3 giờ ");
  // The unit given is the smallest one written. 59 minutes hold no whole day, so the text is empty
  // and does not fall back to "0 phút".
  EXPECT_EQ(Minute2DayHourMinute(59, Days), "");
  EXPECT_EQ(Minute2DayHourMinute(3065, Nothing), "");
}

TEST_F(ItemRules, NamesEndAtTheWidthOfTheirFields) {
  _ObjectBase& row = addItemRow(1, ItemKind::Sword, "Kiếm");
  _Object item = sampleItem(1, 1);
  item.name.set("Hiếm-cũ-hơn");
  // The item's name lends its part up to the first hyphen, and the row's name replaces what
  // follows.
  EXPECT_EQ(BuildDisplayName(item), "Hiếm-Kiếm");
  // With equal names the prefix must not be put in front again, which would give
  // "Hiếm-Hiếm-cũ-hơn".
  row.name = item.name;
  EXPECT_EQ(BuildDisplayName(item), "Hiếm-cũ-hơn");

  // Both fields are filled to the last byte without a terminating zero, so reading has to stop at
  // the field's width of 32 and not run on into the next field.
  std::memset(row.name.bytes, 'r', sizeof row.name);
  std::memset(item.name.bytes, 'i', sizeof item.name);
  EXPECT_EQ(BuildDisplayName(item), std::string(32, 'r'));
  // No row has id 2, so the item's own name is all there is to show, and the picture has no name.
  item.baseId = 2;
  EXPECT_EQ(BuildDisplayName(item), std::string(32, 'i'));
  EXPECT_EQ(GetItemPicLocation(item).name, "");
}

TEST_F(ItemRules, KindsHaveTheirEquipmentCells) {
  // Cell 0 means that the kind has no equipment cell. The last kind would turn into 113 if it were
  // cut to 16 bits, so the lookup has to use the full number.
  const std::pair<uint32_t, int> cases[] = {{102, 2},  {107, 3}, {21, 4},    {145, 4}, {118, 7},
                                            {246, 57}, {95, 39}, {286, 117}, {58, 0},  {65536 + 113, 0}};
  for (const auto& [kind, cell] : cases) EXPECT_EQ(IsEquipItem(kind), cell) << kind;
  EXPECT_EQ(GetTableContext(7), " Ngón tay");
  EXPECT_FALSE(GetTableContext(10));
}

TEST_F(ItemRules, SellPriceIsComputedInSinglePrecision) {
  addItemRow(1, ItemKind::Sword).price = 2000;
  _Object item = sampleItem(1, 1);
  item.kindFlags = ItemQuality::Gold;
  item.mp = item.resist[11] = item.sockets[9] = 1;
  item.hp = item.attrs[0] = 5;                     // not counted
  // The result lies on a rounding edge, so a change of type or of the order of multiplication can
  // move it by one.
  EXPECT_EQ(GetObjectSellMoneyByDur(item), 975u);  // double precision gives 976
}

TEST_F(ItemRules, PricesFollowDurability) {
  _ObjectBase& row = addItemRow(655, ItemKind::Sword);  // sells for a fixed 4000
  row.price = 400;
  row.value = 100;
  row.starUpgradable = 1;
  _Object item = sampleItem(1, 655);
  item.maxDur = 100;
  // 49 counts as 50 of 100, so half of the fixed 4000 is left.
  item.dur = 49;
  EXPECT_EQ(GetObjectSellMoneyByDur(item), 2000u);
  EXPECT_EQ(GetObjectRepairMoney(item), 202u);
  EXPECT_EQ(GetObjectRepairByGold(item), 4u);

  // Durability above the maximum must give no repair cost; an unsigned difference of 100 - 900
  // would wrap to a huge one.
  item.dur = 900;
  EXPECT_EQ(GetObjectRepairMoney(item), 0u) << "more than its maximum";
  row.value = 0;
  EXPECT_EQ(GetObjectSellMoneyByDur(item), 4000u) << "a row without durability";
}

TEST_F(ItemRules, ABetterQualitySellsForMore) {
  using namespace ItemQuality;
  addItemRow(1, ItemKind::Sword).price = 400;
  // The expected prices equal 400 / 4 = 100 times 1, 1.2, 1.5 or 2, plus 1. With Gold and Holy
  // both set, the higher factor counts alone, and Purple adds nothing.
  const std::pair<int, uint32_t> cases[] = {{0, 101},    {Fine, 121},        {Gold, 151},
                                            {Holy, 201}, {Gold | Holy, 201}, {Purple, 101}};
  for (const auto& [quality, price] : cases) {
    _Object item = sampleItem(1, 1);
    item.kindFlags = static_cast<uint16_t>(quality);
    EXPECT_EQ(GetObjectSellMoneyByDur(item), price) << quality;
  }
}

TEST_F(ItemRules, FreeCellsAreFoundRowByRow) {
  // Seven items fill the first row of the main bag, and item 8 takes {0, 1} through its sub-bag
  // form. Items 9 and 10 lie in other containers, so {1, 1} and {2, 1} stay free although their
  // coordinates match.
  for (uint32_t id = 1; id <= 7; ++id) inBag(id, 1);
  put(items, sampleItem(8, 1, {LocationType::SubBag, 0, 0, 1}));  // the same grid as the main bag
  put(items, sampleItem(9, 1, {LocationType::SubBag, 77, 1, 1}));
  put(items, sampleItem(10, 1, {LocationType::Storage, 0, 2, 1}));
  EXPECT_EQ(freeCells(items, 0, kMainBagGrid, 2), (std::vector<BagCell>{{1, 1}, {2, 1}}));
  // Asking for more cells than there are gives what is left: 42 cells less the 8 taken.
  EXPECT_EQ(freeCells(items, 0, kMainBagGrid, 99).size(), 34u);
  EXPECT_TRUE(freeCells(items, 0, kMainBagGrid, -1).empty());

  // The second number of a sub-bag's grid comes from magicAttackMax of its row. Container 78 is
  // not in the store, so it gets the default grid.
  addItemRow(2, ItemKind::SubBag).magicAttackMax = 3;
  worn(77, 2, EquipCell::SubBag);
  EXPECT_EQ(gridOfContainer(items, 77), (BagGrid{6, 3}));
  EXPECT_EQ(gridOfContainer(items, 78), (BagGrid{6, 7}));
}

TEST_F(ItemRules, OnlyWhatIsInTheBagsCanBeSpent) {
  addItemRow(1, ItemKind::Silver);
  inBag(1, 1, 500);
  put(items, sampleItem(2, 1, {LocationType::SubBag, 77, 0, 0}, 30));
  put(items, sampleItem(3, 1, {LocationType::Storage, 0, 0, 0}, 9000));
  // 500 in the main bag and 30 in a sub-bag count; the 9000 in storage do not.
  EXPECT_EQ(silverInBags(items), 530u);
  EXPECT_EQ(countInBags(items, 1), 530u);
}

TEST_F(ItemRules, SmallStacksFillLargeOnes) {
  addItemRow(1, ItemKind::Potion, "Thuốc", 10);
  inBag(1, 1, 3);
  inBag(2, 1, 5);
  inBag(3, 1, 1);
  // The smallest stack moves first and the largest receives: 5 + 1 + 3 = 9 stays within the limit
  // of 10.
  EXPECT_EQ(merges(1), (Texts{"3:1>1", "1:3>1"}));

  items[1].count = 8;
  items[3].count = 4;
  // A stack may be split: of the 4, 2 fill the 8 up to 10 and the other 2 go to the stack of 5.
  EXPECT_EQ(merges(1), (Texts{"3:2>0", "3:2>1"}));
}

TEST_F(ItemRules, AStackThatFitsNoOtherDoesNotBlockTheRest) {
  addItemRow(1, ItemKind::Potion, "Thuốc", 10);
  // The locked stack has room for exactly 2 and is the largest, so it would be the first choice if
  // locks were ignored.
  inBag(1, 1, 8).locked = 1;
  inBag(2, 1, 5);
  inBag(3, 1, 2);
  EXPECT_EQ(merges(1), Texts{"3:2>1"});
}

TEST_F(ItemRules, OnlyEqualStacksMerge) {
  addItemRow(1, ItemKind::Potion, "Thuốc", 10);
  const _Object target = inBag(1, 1, 5);
  const _Object source = inBag(2, 1, 2);
  EXPECT_TRUE(canMergeStacks(source, target));
  // The first change gives the source the target's own id, since a stack cannot be merged into
  // itself.
  void (*const changes[])(_Object&) = {[](_Object& item) { item.thisId = 1; },
                                       [](_Object& item) { item.upgradeLevel = 1; },
                                       [](_Object& item) { item.kindFlags = 1; },
                                       [](_Object& item) { item.attrs2[4] = 1; },
                                       [](_Object& item) { item.locked = 1; },
                                       [](_Object& item) { item.location.type = LocationType::Storage; }};
  for (size_t i = 0; i < std::size(changes); ++i) {
    // A fresh copy is changed in each round, so a refusal is due to that one difference and not to
    // earlier ones.
    _Object changed = source;
    changes[i](changed);
    EXPECT_FALSE(canMergeStacks(changed, target)) << i;
  }
  for (const uint32_t kind : {ItemKind::Arrows, ItemKind::Silver}) {
    // Adding row 1 again gives both stacks a new kind; the pair that merged as potions is now
    // refused.
    addItemRow(1, kind, "Tên", 10);
    EXPECT_FALSE(canMergeStacks(source, target)) << kind;
  }
}

TEST_F(ItemRules, ArrangingPutsGearFirstAndLeavesSilverAlone) {
  addItemRow(1, ItemKind::Silver);
  addItemRow(2, ItemKind::Potion).price = 9000;
  addItemRow(3, ItemKind::Sword).price = 100;
  addItemRow(4, ItemKind::Helmet).price = 60;
  inBag(1, 1);
  // Silver is not arranged, so a bag with nothing else gives no request at all.
  EXPECT_FALSE(planArrangement(items));

  inBag(2, 2);
  _Object& damaged = inBag(3, 3);  // counts as 50 of 100
  damaged.dur = 74;
  damaged.maxDur = 100;
  for (uint32_t id = 4; id <= 9; ++id) inBag(id, 4);
  put(items, sampleItem(300, 4, {LocationType::SubBag, 77, 0, 0}));  // stays where it is
  // Gear goes by price, highest first: the helmets at 60 come before the sword, whose 100 is
  // halved to 50, and equal helmets follow their ids. The potion comes last despite its 9000
  // because it is not gear.
  const BagArrangeRequest request = *planArrangement(items);
  std::vector<uint32_t> order;
  for (uint32_t i = 0; i < request.count; ++i) order.push_back(+request.thisIds[i]);
  EXPECT_EQ(order, (std::vector<uint32_t>{4, 5, 6, 7, 8, 9, 3, 2}));
  // With seven cells to a row, the eighth entry belongs in the second row. Silver's cell is not
  // skipped in this numbering, or the place would be {1, 1}.
  EXPECT_EQ(request.places[7], mainBagLocation({0, 1}));

  for (uint32_t id = 10; id < 200; ++id) inBag(id, 2);
  // 198 items could be arranged by now, but a request takes no more than 99.
  EXPECT_EQ(+planArrangement(items)->count, 99u);
}

TEST_F(ItemRules, ASubBagSellsOnlyEmptyAndFromTheMainBag) {
  const _ObjectBase& row = addItemRow(1, ItemKind::SubBag);
  _Object& bag = inBag(7, 1);
  EXPECT_EQ(saleRefusal(items, bag, &row), nullptr);
  put(items, sampleItem(8, 2, {LocationType::SubBag, 7, 0, 0}));
  EXPECT_STREQ(saleRefusal(items, bag, &row), "Túi hành trang đang chứa vật phẩm, không thể bán!");
  // Item 8 is still inside from here on, so these answers show that the bag's own place is checked
  // before its contents.
  bag.location = wornLocation(EquipCell::SubBag);
  EXPECT_STREQ(saleRefusal(items, bag, &row), "Túi hành trang đang mang trên người không thể bán!");
  bag.location = {LocationType::SubBag, 9, 0, 0};
  EXPECT_STREQ(saleRefusal(items, bag, &row),
               "Túi hành trang phải nằm trong hành trang chính mới có thể bán!");
}

// The player is asked before something valuable is destroyed, sold from the bag or sold from a sub-bag.
TEST_F(ItemRules, ValuableItemsAreNotLostWithoutAQuestion) {
  constexpr uint32_t kMaterial = ItemKind::Material, kSword = ItemKind::Sword;
  // The rows stand on both sides of the limits: a sword from a sub-bag raises a question at level
  // 5, and is precious at 9 but not at 8. Material at level 2 asks only when sold from the bag,
  // and at level 3 in all three ways.
  const struct {
    uint32_t kind;
    int level;
    bool precious, confirmsSale, confirmsSubBagSale;
    int quality = 0, locked = 0, starGrade = 0;
  } cases[] = {
      {kSword, 4, false, false, false},
      {kSword, 5, false, false, true},
      {kSword, 8, false, false, true},
      {kSword, 9, true, true, true},
      {kSword, 0, false, false, false, ItemQuality::Fine},
      {kSword, 0, true, true, true, ItemQuality::Gold},
      {kSword, 0, false, false, true, ItemQuality::SetPiece},
      {kSword, 0, false, true, true, 0, 1},
      {kSword, 0, false, false, true, 0, 0, 1},
      {kMaterial, 2, false, true, false},
      {kMaterial, 3, true, true, true},
      {2, 2, false, false, false},
      {2, 3, false, true, false},
      {27, 0, true, false, false},
      {53, 0, true, false, true},
      {60, 0, false, true, false},
  };
  for (const auto& c : cases) {
    _Object item = sampleItem(1, 1);
    item.upgradeLevel = static_cast<uint8_t>(c.level);
    item.kindFlags = static_cast<uint16_t>(c.quality);
    item.locked = static_cast<uint8_t>(c.locked);
    item.starGrade = static_cast<uint8_t>(c.starGrade);
    SCOPED_TRACE(&c - cases);
    EXPECT_EQ(isPrecious(item, c.kind), c.precious);
    EXPECT_EQ(needsSaleConfirm(item, c.kind), c.confirmsSale);
    EXPECT_EQ(subBagSaleQuestion(item, c.kind) != nullptr, c.confirmsSubBagSale);
  }
  // The three kinds get three different wordings, and only the start is compared.
  const auto question = [](uint32_t kind) { return discardQuestion(sampleItem(1, 1), kind); };
  EXPECT_TRUE(question(ItemKind::Quest).starts_with("Vật phẩm\nHủy vật phẩm nhiệm vụ"));
  EXPECT_TRUE(question(53).starts_with("Vật phẩm\nĐÂY LÀ ĐỒ QUÝ!"));
  EXPECT_TRUE(question(kSword).starts_with("Vật phẩm\nCó muốn"));

  const _ObjectBase& relic = addItemRow(1, ItemKind::UnsellableQuest);
  EXPECT_STREQ(saleRefusal(items, inBag(1, 1), &relic), "Vật phẩm nhiệm vụ không thể bán!");
}

TEST_F(ItemRules, PairedCellsChooseTheirSubSlot) {
  addItemRow(1, ItemKind::Ring);
  const auto subSlot = [&](uint16_t cell) {
    const auto place = placeToWear(items, cell);
    return place ? +place->x : -1;
  };
  // The columns give the expected sub-slot when only sub-slot 0 is taken and when both are; -1
  // means that the item cannot be worn.
  const struct {
    uint16_t cell;
    int withFirst, withBoth;
  } cases[] = {{EquipCell::Finger, 1, 0},
               {EquipCell::MakeToBox, 1, -1},
               {EquipCell::SubBag, 1, 1},
               {EquipCell::Jewelry, 1, 0},
               {EquipCell::Head, 0, 0}};
  for (const auto& c : cases) {
    // The last case leaves an item behind, which would otherwise count as worn.
    items.clear();
    worn(2, 1, c.cell, 1);
    EXPECT_EQ(subSlot(c.cell), 0) << c.cell;
    worn(1, 1, c.cell, 0);
    EXPECT_EQ(subSlot(c.cell), c.withBoth) << c.cell;
    items.erase(2);
    EXPECT_EQ(subSlot(c.cell), c.withFirst) << c.cell;
  }
  // With both fingers taken, the ring of lower worth gives way. One star beats none, then the
  // quality lifts the other ring to two against one.
  worn(3, 1, EquipCell::Finger, 0).upgradeLevel = 1;
  worn(4, 1, EquipCell::Finger, 1);
  EXPECT_EQ(subSlot(EquipCell::Finger), 1) << "the weaker ring";
  items[4].kindFlags = ItemQuality::Fine;
  EXPECT_EQ(subSlot(EquipCell::Finger), 0) << "a quality is worth two stars";
}

TEST_F(ItemRules, AJewelReplacesOneOfItsKind) {
  constexpr uint32_t kOld = 1, kOther = 2, kNew = 3, kNone = 0;  // kinds and items
  for (const uint32_t kind : {kOld, kOther, kNew}) addItemRow(kind, kind);
  const struct {
    uint32_t first, second, worn;
    // In the first case the jewel replaces its own kind though sub-slot 1 is free. In the last one
    // it goes to the empty sub-slot 0 and leaves its kind in sub-slot 1 alone.
    int subSlot;
  } cases[] = {{kOld, kNone, kOld, 0},    {kOld, kNone, kNew, 1},  {kOld, kOther, kOld, 0},
               {kOld, kOther, kOther, 1}, {kOld, kOther, kNew, 0}, {kNone, kOld, kOld, 0}};
  for (const auto& c : cases) {
    items.clear();
    if (c.first) worn(1, c.first, EquipCell::Jewelry, 0);
    if (c.second) worn(2, c.second, EquipCell::Jewelry, 1);
    EXPECT_EQ(+placeToWear(items, EquipCell::Jewelry, c.worn)->x, c.subSlot) << &c - cases;
  }
}

TEST_F(ItemRules, ACarriedItemReplacesOneOfItsKind) {
  addItemRow(1, ItemKind::ManaReserve);
  worn(1, 1, EquipCell::Jewelry, 1);
  // Unlike placeToWear, this prefers the sub-slot that holds the same kind even while sub-slot 0
  // is free.
  EXPECT_EQ(+placeToCarry(items, ItemKind::ManaReserve, EquipCell::Jewelry).x, 1);
  EXPECT_EQ(+placeToCarry(items, ItemKind::StaminaReserve, EquipCell::Jewelry).x, 0);
  EXPECT_EQ(wearSlot(items[1], ItemKind::ManaReserve), EquipCell::Jewelry);
  EXPECT_EQ(wearSlot(sampleItem(2, 1), ItemKind::ManaReserve), EquipCell::None) << "in the bag it is used";
}

TEST_F(ItemRules, EachLinkOfASoulChainNeedsTheNextElement) {
  _Object item = sampleItem(9, 9);
  item.soulElement = 0;
  // Counting on from the item's element 0, the needed elements advance by 3 modulo 5: 3, 1, 4, 2
  // and back to 0.
  const uint16_t needed[] = {3, 1, 4, 2, 0};
  for (uint16_t i = 0; i < 5; ++i) {
    addItemRow(10 + i, ItemKind::FirstGear + i).physDefence = 5;
    item.soulChainBaseId[i] = 10 + i;
    worn(i + 1, 10 + i, i + 1).soulElement = needed[i];
  }
  const auto active = [&] {
    // The callback gets the sub-slot as x and the cell as y, while findWornItem takes them the
    // other way round.
    return isWholeSoulChainWorn([&](int x, int y) { return findWornItem(items, y, x); }, item);
  };
  EXPECT_TRUE(active());

  _ObjectBase& neighbor = addItemRow(20, ItemKind::FirstGear + 4);
  // The fifth place now holds another type than the link names. It still counts while its kind
  // matches, its grade is at most one away and its defence is of the same sort.
  items[5].baseId = 20;
  neighbor.gradeKey = 1;
  EXPECT_TRUE(active());
  neighbor.magicDefence = 5;
  EXPECT_FALSE(active()) << "magic gear for a physical link";
  neighbor.magicDefence = 0;
  neighbor.gradeKey = 2;
  EXPECT_FALSE(active()) << "two grades apart";
  // An empty link asks for nothing, so the unsuitable item in that place no longer matters.
  item.soulChainBaseId[4] = 0;
  EXPECT_TRUE(active());
  items[2].soulElement = 3;
  EXPECT_FALSE(active());
}

TEST_F(ItemRules, AChainLinkCountsOnWornAndStoredItems) {
  const _ObjectBase& link = addItemRow(10, ItemKind::Helmet);
  worn(1, 10, EquipCell::Head).soulElement = 3;
  _Object item = sampleItem(2, 11);
  item.soulElement = 0;
  const std::pair<uint32_t, bool> cases[] = {{LocationType::Worn, true},
                                             {LocationType::Storage, true},
                                             {LocationType::SubBag, true},
                                             {LocationType::Bag, false}};
  // The helmet stays worn with the right element throughout; only the place of the item that owns
  // the chain changes.
  for (const auto& [place, active] : cases) {
    item.location.type = place;
    EXPECT_EQ(isSoulLinkActive(items, item, link), active) << place;
  }
}

TEST_F(ItemRules, AChestIsFullOnlyWithItsLastCell) {
  // The last argument is the first row to search: this chest takes up rows 6 to 11 of table 0.
  const auto freeCell = [&] { return firstFreeLocation(items, LocationType::Storage, 0, kChestGrid, 6); };
  for (int cell = 0; cell < kChestGrid.cells() - 1; ++cell) {
    const BagCell at{cell % kChestGrid.columns, 6 + cell / kChestGrid.columns};
    put(items, sampleItem(100 + cell, 2, bagLocation(LocationType::Storage, 0, at)));
  }
  const stObjectLocation last = bagLocation(LocationType::Storage, 0, {6, 11});
  EXPECT_EQ(freeCell(), last);
  // Row 5 of table 1 is the same cell as row 6 + 5 = 11 of table 0, so the search has to treat
  // both forms as one place.
  put(items, sampleItem(99, 2, {LocationType::Storage, 1, 6, 5}));  // another form of the same place
  EXPECT_EQ(freeCell(), std::nullopt);
  EXPECT_EQ(findStoredItem(items, 1, kChestGrid.cells() - 1)->thisId, 99u);
}

TEST_F(ItemRules, ThePickerListsEachTypeOnce) {
  addItemRow(1, ItemKind::Silver);
  addItemRow(2, ItemKind::Arrows, "Tên");
  inBag(1, 1, 500);
  // Arrows are totalled by dur and not by count: 30 + 12 = 42. Type 99 has no row, so it gets a
  // general name, and its count of 0 is taken as 1. Silver and worn items are left out.
  inBag(2, 2).dur = 30;
  inBag(3, 99, 0);
  inBag(4, 2).dur = 12;
  worn(5, 3, EquipCell::Head);
  const std::vector<PickerEntry> entries = listItemTypes(items);
  ASSERT_EQ(entries.size(), 2u);
  EXPECT_EQ(entries[0].total, 42u);
  EXPECT_EQ(entries[1].name, "Vật phẩm");
  EXPECT_EQ(entries[1].total, 1u);
  // Folding drops accents, case, spaces, signs and letters it cannot turn into plain ones.
  EXPECT_EQ(foldSearchKey("Long-KIẾM Đỏ +2 龍"), "longkiemdo2");
}

}  // namespace
