/*
 * Checks the texts by which an item is described. Templates from MagicDesc_mobile.Ini turn an
 * attribute's numbers into a phrase, describe and describeVN give such phrases as lines, and
 * GetDesc gives one text with colour tags. The tests first write the files they need into the
 * test's folders and then ask, since the texts are taken from there.
 */
#include <algorithm>
#include <fstream>

#include "core/text/CXmlStream.h"
#include "older/world/WorldTest.h"
#include "older/world/items/ItemLines.h"
#include "older/world/items/KItem.h"
#include "older/world/items/MagicDesc.h"
#include "older/world/items/generator/PropertyTables.h"

namespace {

TEST_F(WorldTest, DescribesAttributesByTemplates) {
  // In a placeholder like #d1+, the digit chooses the number and the last sign how it is written:
  // + puts its sign in front, ~ drops the sign.
  folder.write(
      "settings/MagicDesc_mobile.Ini",
      "[Descript]\nlifemax_v=Life #d1+\nlifemax_p=Life #d2+%\nmanamax_v=In #t1.s\nmanamax_p=#d7- #d4.\n"
      "life_v=less #d1~\nrequireseries=#s1 \n");
  // 90 ticks are 5 s at 18 a second. 0x2FFFF holds two numbers, 2 in its upper and 65535 in its
  // lower 16 bits. -1 as the second value of type 86 reads as -100%. Type 91 has no template and
  // so no text.
  const struct {
    KMagicAttrib attribute;
    const char* text;
  } cases[] = {
      {{85, {-5}}, "Life -5"},       {{85, {7}}, "Life +7"},
      {{86, {0, -1}}, "Life -100%"}, {{89, {90}}, "In 5s"},
      {{90, {0x2FFFF}}, "+2 65535"}, {{87, {-3}}, "less 3"},
      {{37, {9}}, "null series"},    {{91, {1}}, ""},
  };
  for (const auto& [attribute, text] : cases)
    EXPECT_EQ(g_MagicDesc->GetDesc(&attribute), text) << attribute.Type;
}

TEST(ItemDescription, ShowsTheLevelWithinAKind) {
  // The lower levels go round in tens, so 25 shows 5 and 30 shows 10, not 0; 150 and 200 show what
  // goes beyond 100, and 1200 shows 0.
  const int levels[][2] = {{1, 1}, {10, 10}, {25, 5}, {30, 10}, {150, 50}, {200, 100}, {1200, 0}};
  for (const auto& [level, shown] : levels) EXPECT_EQ(shownLevel(level), shown);
}

TEST_F(WorldTest, DescribesAnItemAsOneText) {
  strCoreInfo = {{"Desc_Level", "lv"}, {"Desc_Price", "Price: "}};
  KItem mask;
  mask.DetailType = EquipKind::kMask;
  mask.Name = "Mask";
  mask.Level = 25;
  // The last two digits are dropped, and the 12345 left is split at ten thousand into 1 and 2345.
  mask.Price = 1'234'567;
  mask.BaseAttrib[0] = {Attribute::kDurability, {10}};
  mask.Durability = 3;
  const std::string text = mask.GetDesc(true, 100, 0, 0);
  for (const char* part :
       {"<color=White>Mask(5 lv)<color>\n", "Price: 1  2345 \n", "<color=blue>3/10<color>\n"})
    EXPECT_NE(text.find(part), std::string::npos) << part << " is missing in:\n" << text;
}

TEST_F(WorldTest, DescriptionsShowWhatRefiningHasAdded) {
  folder.write("settings/MagicDesc_mobile.Ini", "[Descript]\nlifemax_v=Life #d1+\n");
  KItem sword;
  sword.RongCount = 1;
  sword.RongAttrib[0] = {85, {7}};
  sword.RongAttrib[1] = {85, {8}};  // not refined that often yet
  for (const auto describes : {describe, describeVN}) {
    const std::vector<ItemLine> lines = describes(sword, {});
    EXPECT_EQ(std::ranges::count(lines, "Life +7", &ItemLine::text), 1);
    EXPECT_EQ(std::ranges::count(lines, "Life +8", &ItemLine::text), 0);
  }
}

TEST_F(WorldTest, TitlesTellGemStonesOfDifferentLevelsApart) {
  strCoreInfo = {{"Label_Blue_GemStone", "blue gem"}};
  std::ofstream(test.packagedFolder() + language_mobile)
      << "<plist><dict><key>CLIENT_UI_CAP_HT</key><string> [%d]</string></dict></plist>";
  KItem low;
  low.Genre = ItemGenre::kMine;
  low.Name = "A blue gem";
  low.Level = 1;
  KItem high = low;
  high.Level = 3;
  for (const auto describes : {describe, describeVN})
    EXPECT_NE(describes(low, {}).front().text, describes(high, {}).front().text);
}

TEST_F(WorldTest, TakesAnIntroductionFromAScript) {
  folder.write("settings/box.lua", "function GetItemDescription(name, value, text) return name .. value end");
  KItem box;
  box.Name = "Box ";
  box.IntroRef = "\\settings\\box.lua";
  box.BaseAttrib[0].Value[0] = 4;
  // The script's path is replaced by what the script returns, here the name and the first base
  // value.
  box.SetItemInfo(0);
  EXPECT_EQ(box.IntroRef, "Box 4");
}

}  // namespace
