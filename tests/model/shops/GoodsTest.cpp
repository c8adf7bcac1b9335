/*
 * Checks how shop texts become goods, pages and menu names. A helper reads a trade string against
 * a small object table and writes the goods out as text, so that a case shows their order, counts
 * and levels.
 */
#include "model/shops/Goods.h"

#include <gtest/gtest.h>

namespace {

// "id*count*level " for each good
std::string goodsOf(std::string_view trade) {
  ZELTableManager::Table<_ObjectBase> objects;
  // Id 101 is left out, so the range 100-102 has a gap to skip.
  for (const uint32_t id : {1u, 2u, 7u, 100u, 102u, 201u, 200u})
    objects[id] = {.id = id, .kind = id < 200 ? 1u : 4u};
  GoodsList goods;
  appendGoods(goods, trade, objects);
  std::string text;
  for (const stBuyObject& good : goods)
    text += std::to_string(good.base->id) + "*" + std::to_string(good.count) + "*" +
            std::to_string(good.level) + " ";
  return text;
}

TEST(Goods, ReadsTradeStrings) {
  const std::pair<const char*, const char*> cases[] = {
      {"id[100-102*5*2,7];TYPE[4*3*9]", "100*5*2 102*5*2 7*1*0 200*3*0 201*3*0 "},
      {"ID[7", "7*1*0 "},
      {"id[7*3*]", "7*3*0 "},
      {"id[7**2]", "7*0*2 "},
      {"id[7*3*2*1]", "7*3*0 "},
      {"id[1,,2]", "1*1*0 2*1*0 "},
      {"id[ 7x-]", "7*1*0 "},
      {"id[200-99999999999]", "200*1*0 201*1*0 "},
      {"id[9-7]", ""},
      {" id[7]", ""},
      {"id[[7]", ""},
      {"", ""},
  };
  // A count that is absent means 1, but one left empty between two stars means 0.
  for (const auto& [trade, goods] : cases) EXPECT_EQ(goodsOf(trade), goods) << trade;
}

TEST(Goods, TheTwoShopsReadPagesDifferently) {
  constexpr char kPages[] = "A{id[1]}|B|C{x{y}}|{id[2]}|";
  // This reader drops C with its nested braces and leaves a missing name empty; the portable one
  // keeps C and fills in a name. Both drop B, which has no goods.
  EXPECT_EQ(parseShopPages(kPages), (std::vector<ShopPage>{{"A", "id[1]"}, {"", "id[2]"}}));
  EXPECT_EQ(parsePortableShopPages(kPages),
            (std::vector<ShopPage>{{"A", "id[1]"}, {"C", "x{y}"}, {"Hàng hoá", "id[2]"}}));
}

TEST(Goods, MenuNamesLoseTheirBrackets) {
  const std::pair<const char*, const char*> cases[] = {
      {" A (x) {y}\n", "A"}, {"A(x)B{y", "AB"}, {"(x) ", ""}};
  for (const auto& [label, name] : cases) EXPECT_EQ(shopMenuName(label), name) << label;
}

}  // namespace
