/*
 * Checks how items are made from the tables and from the numbers of an ItemSource. A test edits
 * tables in memory, writes them to its folder and then asks a generator, which finds the rows by
 * kind, type and level or by the numbers given, and fills the item's name, attributes and grade.
 * The random seed is global, so the tests that check draws set it first, and the seed left
 * afterwards shows whether the right count of numbers was drawn.
 */
#include "core/Random.h"
#include "older/world/WorldTest.h"
#include "older/world/items/ItemTables.h"
#include "older/world/items/KItem.h"
#include "older/world/items/Rolls.h"
#include "older/world/items/generator/KItemGenerator.h"

namespace {

using Six = std::array<int, 6>;

class ItemGeneratorTest : public WorldTest {
 public:
  // Built on the folder of the base class, which exists before this member. Changes made with set
  // stay in memory until write.
  ItemTables tables{folder};

  Six firstValues(const std::array<KMagicAttrib, 6>& attributes) {
    Six values{};
    for (size_t i = 0; i < 6; ++i) values[i] = attributes[i].Value[0];
    return values;
  }
};

// The values that the server draws from this seed; a client that draws once more or less gets others.
TEST(ItemRolls, DrawTheNumbersOfTheServer) {
  g_RandomSeed(20240101);
  // Three ranges have their bounds the wrong way round. They aren't skipped and give 5, -6 and 0,
  // the last of them outside its own bounds.
  const KEQCP_BASIC ranges[] = {{28, 10, 20},  {29, 30, 45}, {31, 80, 120}, {30, 5, 4},
                                {85, -5, -10}, {97, 7, 3},   {121, 0, 100}};
  KItem item;
  item.SetAttrib_Base(ranges);
  const int expected[] = {19, 41, 117, 5, -6, 0, 96};
  for (size_t i = 0; i < 7; ++i) EXPECT_EQ(item.BaseAttrib[i].Value[0], expected[i]) << i;
  // Taken over from the third value, so it is the drawn 117 and not a bound of the range.
  EXPECT_EQ(item.Durability, 117);
  // The seed after the draws proves their number: the right values with one draw too many would
  // still fail here.
  EXPECT_EQ(g_GetRandomSeed(), 4'037'514'890u);
}

TEST_F(ItemGeneratorTest, TakesTheRecordOfTypeAndLevel) {
  // A type has ten rows, one for each level, and the records begin at row 2: 2 + 4 * 10 + (3 - 1)
  // = 44.
  tables["MeleeWeapon"].set(44, 1, "fourth type, level 3").set(44, 5, "\\a.spr").set(44, 9, "text");
  // Reading ends at the first invalid row, so the ones before 44 need a name, a file and a text
  // too.
  for (int row = 22; row < 44; ++row)
    tables["MeleeWeapon"].set(row, 1, "other").set(row, 5, "\\a.spr").set(row, 9, "text");
  // A mask has one row per type, whatever its level: 2 + 4 = 6.
  tables["Mask"].set(6, 1, "fourth mask");
  tables.write();
  KItem item;
  EXPECT_TRUE(ItemGen->Gen_EquipmentCilent({.detail = 0, .particular = 4, .level = 3}, &item));
  EXPECT_EQ(item.Name, "fourth type, level 3");
  EXPECT_TRUE(ItemGen->Gen_EquipmentCilent({.detail = 11, .particular = 4, .level = 7}, &item));
  EXPECT_EQ(item.Name, "fourth mask");
  EXPECT_FALSE(ItemGen->Gen_EquipmentCilent({.detail = 0, .particular = 400, .level = 3}, &item));
  EXPECT_FALSE(ItemGen->Gen_EquipmentCilent({.detail = 15, .level = 3}, &item));
  EXPECT_TRUE(layer.boxes.empty());
}

TEST_F(ItemGeneratorTest, StopsAtAnInvalidTable) {
  // Row 4 is level 3 of the first type. Without its text it ends the table, and levels 1 and 2
  // remain.
  tables["Armor"].set(4, 9, "");
  tables.write();
  KItem item;
  EXPECT_FALSE(ItemGen->Gen_EquipmentCilent({.detail = 2, .level = 3}, &item)) << "a row without its text";
  EXPECT_TRUE(ItemGen->Gen_EquipmentCilent({.detail = 2, .level = 2}, &item)) << "the rows before it stay";
  // The broken table is reported once and not again with the second request.
  EXPECT_EQ(layer.boxes.size(), 1u);
}

// Where each generator's attributes come from, by mode. Every line gives an attribute of its own number as
// type and as fixed value, so nothing depends on the drawn numbers.
TEST_F(ItemGeneratorTest, FillsTheAttributesOfEachMode) {
  // The value tells which table was used: row 20 gives 20 from magicattrib and 120 from GoldMagic.
  for (int line = 2; line <= 40; ++line) {
    tables["magicattrib"]
        .set(line, 1, "a")
        .set(line, 14, "text")
        .set(line, 7, {line, line, line, 0, 0, 0, 0});
    tables["GoldMagic"].set(line, 1, "a").set(line, 5, {line, 100 + line, 100 + line, 0, 0, 0, 0});
  }
  tables.write();

  using Generate = int (*)(const ItemSource&, KItem*);
  // Without captures these lambdas convert to plain function pointers, so the four methods fit
  // into one table of cases.
  const Generate shop = [](const ItemSource& s, KItem* item) { return ItemGen->Gen_Equipment(s, item); };
  const Generate server = [](const ItemSource& s, KItem* item) { return ItemGen->Gen_paiEquipment(s, item); };
  const Generate other = [](const ItemSource& s, KItem* item) { return ItemGen->Gen_EquipmentRong(s, item); };
  const Generate client = [](const ItemSource& s, KItem* item) {
    return ItemGen->Gen_EquipmentCilent(s, item);
  };
  // Mode 3 is the number of attributes as well as the grade, so three of the six rows are used.
  // Mode 7 takes all six and keeps refineStep, here 4, in IsWhere. In mode 8 the server and client
  // generators fill the first two rong rows, as rongCount is 2, and no magic ones.
  struct Case {
    Generate generate;
    int mode;
    Six magic, fused;
    int grade, fusedCount, refineState;
  } const cases[] = {
      {shop, 7, {5, 12, 13, 14, 15, 16}, {}, 7, 0, 4},
      {shop, 3, {5, 12, 13}, {}, 3, 0, 0},
      {server, 7, {5, 12, 13, 14, 15, 16}, {}, 7, 0, 4},
      {server, 8, {}, {20, 21}, 0, 2, 0},
      {server, 3, {5, 12, 13}, {120, 121}, 3, 2, 0},
      {other, 8, {0, 12, 13, 14, 15, 16}, {}, 8, 0, 4},  // lines below 11 don't count
      {other, 3, {5, 12, 13}, {}, 3, 0, 0},
      {client, 7, {5, 12, 13, 14, 15, 16}, {}, 7, 0, 4},
      {client, 8, {}, {20, 21}, 0, 2, 0},
      {client, 3, {5, 12, 13}, {120, 121}, 3, 2, 0},
  };
  for (const Case& c : cases) {
    KItem item;
    const ItemSource source{.detail = 2,
                            .level = 1,
                            .magic = {5, 12, 13, 14, 15, 16},
                            .rong = {20, 21, 22, 23, 24, 25},
                            .mode = c.mode,
                            .rongCount = 2,
                            .refineStep = 4};
    ASSERT_TRUE(c.generate(source, &item));
    const auto number = &c - cases;
    EXPECT_EQ(firstValues(item.MagicAttrib), c.magic) << number;
    EXPECT_EQ(firstValues(item.RongAttrib), c.fused) << number;
    EXPECT_EQ(item.Grade, c.grade) << number;
    EXPECT_EQ(item.RongCount, c.fusedCount) << number;
    EXPECT_EQ(item.IsWhere, c.refineState) << number;
  }
}

TEST_F(ItemGeneratorTest, DrawsNoAttributeTwice) {
  // The same type for both slot classes, and a third one that is too rare.
  tables["magicattrib"].set(2, 4, {1, -1, 1, 85, 10, 10, 0, 0, 0, 0}).set(2, 17, "101");
  tables["magicattrib"]
      .set(3, 1, "b")
      .set(3, 14, "t")
      .set(3, 4, {0, -1, 1, 85, 20, 20, 0, 0, 0, 0})
      .set(3, 17, "101");
  tables["magicattrib"]
      .set(4, 1, "c")
      .set(4, 14, "t")
      .set(4, 4, {1, -1, 1, 97, 30, 30, 0, 0, 0, 0})
      .set(4, 17, "1");
  tables.write();
  KMagicAttrib drawn[6];
  // Three places are asked for at level 1. Their classes alternate, so the second one can draw
  // just from row 3.
  const int levels[] = {1, 1, 1, 0, 0, 0};
  g_RandomSeed(7);
  EXPECT_TRUE(ItemGen->Gen_MagicAttrib(2, levels, 0, 0, drawn));
  EXPECT_EQ(drawn[0].Type, 85);
  EXPECT_EQ(drawn[0].Value[0], 10);
  EXPECT_EQ(drawn[1].Type, 0) << "its only candidate has the type of the first";
  EXPECT_EQ(drawn[2].Type, 0) << "the first empty one ends the list";

  // A rare one, with a weight of 2, comes only to who has luck.
  tables["magicattrib"].set(2, 4, "9").set(3, 4, "9").set(4, 17, "2");
  tables.write();
  for (const int luck : {0, 500}) {
    // A new generator reads the tables as they were just rewritten.
    KItemGenerator lucky;
    g_RandomSeed(7);
    lucky.Gen_MagicAttrib(2, levels, 0, luck, drawn);
    EXPECT_EQ(drawn[0].Type, luck ? 97 : 0);
  }

  g_RandomSeed(7);
  const int tooHigh[] = {11, 0, 0, 0, 0, 0};
  EXPECT_TRUE(ItemGen->Gen_MagicAttrib(2, tooHigh, 0, 0, drawn));
  EXPECT_EQ(g_GetRandomSeed(), 7u) << "there are only ten levels, so nothing is drawn";
}

TEST_F(ItemGeneratorTest, InterpolatesTheGoodsOfShops) {
  tables["magicattrib"].set(2, 7, {85, 10, 30, 0, 0, 0, 0});
  tables.write();
  // Luck runs from 0 to 10 and places the value between its bounds: 10 + (30 - 10) * 5 / 10 = 20.
  // Beyond that range it is clamped, so 15 gives 30 and -3 gives 10.
  struct Case {
    int luck, value;
  } const cases[] = {{0, 10}, {5, 20}, {10, 30}, {15, 30}, {-3, 10}};
  for (const Case& c : cases) {
    KItem item;
    ItemGen->Gen_Equipment({.detail = 2, .level = 1, .luck = c.luck, .magic = {2}, .mode = 1}, &item);
    EXPECT_EQ(item.MagicAttrib[0].Value[0], c.value) << c.luck;
  }
}

// A refined attribute takes its value from a later line, up to the last one of its row.
TEST_F(ItemGeneratorTest, RefiningRaisesAnAttribute) {
  // The last two numbers are the first and the last row in GoldMagic, 2 and 9. Step 3 leads to row
  // 2 + 3 = 5 with the value 50; step 8 would lead to row 10 but stays at 9 with 90.
  tables["magicattrib"].set(2, 7, {85, 1, 1, 0, 0, 2, 9});
  for (int line = 2; line <= 12; ++line)
    tables["GoldMagic"].set(line, 1, "a").set(line, 5, {85, 10 * line, 10 * line, 0, 0, 0, 0});
  tables.write();
  const std::pair<int, int> cases[] = {{0, 20}, {3, 50}, {7, 90}, {8, 90}};
  for (const auto& [step, value] : cases) {
    KItem item;
    ItemGen->Gen_Equipment({.detail = 2, .level = 1, .magic = {2}, .mode = 7, .refineStep = step}, &item);
    EXPECT_EQ(item.MagicAttrib[0].Value[0], value) << step;
  }
}

TEST(KItemTest, TheKindFollowsFromTheGradeUnlessItIsGold) {
  const std::pair<int, int> cases[] = {{0, 2}, {1, 3}, {6, 3}, {7, 2}, {8, 0}};
  KItem item;
  for (const auto& [grade, kind] : cases) {
    item.Grade = grade;
    EXPECT_EQ(item.getItemKind(), kind) << grade;
  }
  // The grade is still 8 from the last case, which alone would give 0.
  item.GoldId = 1;
  EXPECT_EQ(item.getItemKind(), 1);
}

TEST_F(ItemGeneratorTest, MakesGoldAndPlatinumEquipment) {
  for (int line = 2; line <= 30; ++line)
    tables["GoldMagic"].set(line, 1, "a").set(line, 5, {line, line, line + 10, 0, 0, 0, 0});
  // Rows are one less than lines.
  tables["GoldItem"].set(3, 47, {4, 5, 0, 0, 0, 0}).set(3, 53, {1}).set(3, 58, {6, 7});
  // Here the numbers in column 47 come in pairs, and the first of each names the row: 4 and 5 lead
  // to types 5 and 6.
  tables["platinaequip"].set(3, 47, {4, 0, 5, 0, 0, 0, 0, 0, 0, 0, 0, 0}).set(3, 65, {6, 7});
  tables.write();
  KItem item;
  const ItemSource source{
      .series = 2, .level = 10, .magic = {10, 0}, .rong = {20}, .goldId = 1, .rongCount = 1};
  ASSERT_TRUE(ItemGen->GetGoldItemByRong(source, &item));
  EXPECT_EQ(item.getItemKind(), 1);
  EXPECT_EQ(item.MagicAttrib[0].Type, 5);
  EXPECT_EQ(item.MagicAttrib[1].Type, 6);
  EXPECT_EQ(item.RongAttrib[0].Type, 20);
  EXPECT_EQ(item.YinAttrib[1].Type, 8);

  ASSERT_TRUE(ItemGen->GetPlatinaItemByRong(source, &item));
  EXPECT_TRUE(item.IsPlatina());
  EXPECT_EQ(item.MagicAttrib[1].Type, 6);
  EXPECT_EQ(item.YinAttrib[0].Value[0], 17) << "the first magic value places it at its maximum";
  EXPECT_EQ(item.YinAttrib[1].Value[0], 8) << "and the second one at its minimum";

  ItemSource last = source;
  last.goldId = 19;
  EXPECT_FALSE(ItemGen->GetPlatinaItemByRong(last, &item)) << "this generator never makes the last one";
  EXPECT_TRUE(ItemGen->GetPlatinaByIndex(last, &item));
  EXPECT_TRUE(ItemGen->GetGoldItemByRong(last, &item));
}

// For everybody, unlike the same piece as the table has it.
TEST_F(ItemGeneratorTest, DrawnGoldAsksForNoFaction) {
  tables["GoldItem"].set(3, 35, {Attribute::kNeedsFaction, 4}).set(3, 37, {Attribute::kNeedsLevel, 30});
  tables.write();
  for (const int mode : {7, 8}) {
    const int slot = ItemSet->Create({.level = 1, .hasRows = true, .goldId = 1, .mode = mode});
    ASSERT_GT(slot, 0);
    EXPECT_EQ(Item[slot].CheckRequirement(Attribute::kNeedsFaction), mode == 7);
    EXPECT_EQ(Item[slot].CheckRequirement(Attribute::kNeedsLevel), 1);
    EXPECT_EQ(Item[slot].Grade == 8, mode == 8);
  }
}

TEST_F(ItemGeneratorTest, MakesGoods) {
  tables["mine"].set(3, 2, {2, 10, 77}).set(4, 2, {2, 10, 78});
  tables.write();
  // The second column decides where the values come from: 1 takes them from the mine list of the
  // source, 0 takes its luck, hence 5 for the first item and 40 for the second.
  folder.write("Settings/ItemMine.txt", "nMineItemID\tnMagciType\r\n77\t1\r\n78\t0\r\n");
  KItem item;
  ASSERT_TRUE(ItemGen->Gen_Medicine({.detail = 2, .level = 3, .stack = 9}, &item));
  EXPECT_EQ(item.Name, "potion12");
  EXPECT_EQ(item.StackCount, 9);
  ASSERT_TRUE(ItemGen->Gen_Mine({.particular = 1, .luck = 40, .mine = {5, -2, 0, 0, 0, 0, 9}}, &item));
  EXPECT_EQ(item.BaseAttrib[0].Value[0], 5);
  EXPECT_EQ(item.BaseAttrib[1].Value[0], 0) << "negative values are raised to 0";
  EXPECT_EQ(item.BaseAttrib[6].Value[0], 9);
  ASSERT_TRUE(ItemGen->Gen_Mine({.particular = 2, .luck = 40, .mine = {5}}, &item));
  EXPECT_EQ(item.BaseAttrib[0].Value[0], 40);
  const ShopTerms free{.price = 0, .bound = 1, .currency = 2};
  const int price = item.Price;
  ASSERT_TRUE(ItemGen->Gen_Quest({.detail = 0, .level = 4}, &item, &free));
  EXPECT_EQ(item.Price, price) << "without a price, that of the table holds";
  EXPECT_EQ(item.PriceCurrency, 2);
}

}  // namespace
