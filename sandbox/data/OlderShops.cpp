/*
 * Reads the shops from their table and writes the client's three files about them. Each item on
 * sale becomes a numbered row of the goods, each shop a row of such numbers, and each shop with a
 * title an entry of the market. Goods count from 1 and shops from 0, in the order of the table;
 * numberOf() gives the same shop number, so all of them have to keep that order.
 */
#include "sandbox/data/OlderShops.h"

#include <algorithm>
#include <stdexcept>

#include "engine/engine.h"
#include "older/world/figures/KNpcAttribModify.h"
#include "older/world/items/KItem.h"
#include "sandbox/data/Makers.h"
#include "sandbox/data/OlderItems.h"
#include "sandbox/data/TextTable.h"

OlderShops::OlderShops(const std::filesystem::path& tables) {
  readTable(tables / "older_shops.txt", [&](Line& line) {
    const std::string id = line.text("shop");
    // A row is compared only with the shop before it, so the rows of a shop must stand together.
    // The title comes from the row that opens the shop.
    if (shops.empty() || shops.back().id != id) shops.push_back({.id = id, .title = line.text("title")});
    shops.back().goods.push_back({.item = line.text("item"),
                                  .level = line.integer("level"),
                                  .price = line.integer("price"),
                                  .currency = line.integer("currency"),
                                  .number = line.integer("number"),
                                  .bound = line.integer("bound"),
                                  .isShown = line.text("shown") != "0"});
  });
}

int OlderShops::numberOf(const std::string& id) const {
  const auto found = std::ranges::find(shops, id, &Shop::id);
  if (found == shops.end()) throw std::runtime_error("there is no older shop " + id);
  return static_cast<int>(found - shops.begin());
}

namespace {

// One row of goods.txt.
std::string rowOf(const OlderShops::Goods& goods, const OlderItem& item) {
  int detail = item.detail, particular = item.particular;
  if (item.genre == ItemGenre::kMine)  // here: the attribute that it holds
    detail = goods.item == "attribute_ore" ? magicAttributeOf("lifemax_v") : 0;
  // The fields follow the 19 columns of the heading in addOlderShops(), and both have to change
  // together. The price is written twice, as price and as base.
  return textf("%d\t%d\t%d\t%d\t%d\t%d\t%d\t%d\t%d\t%d\t0\t%s\t%d\t0\t0\t0\t0\t0\t0\r\n", item.genre, detail,
               particular, 0, goods.level, goods.price, goods.price, goods.currency, goods.number,
               goods.bound, item.nameAt(goods.level).c_str(), goods.isShown);
}

}  // namespace

void addOlderShops(DataBundle& bundle, const std::filesystem::path& tables) {
  const OlderItems items(tables);
  const OlderShops catalog(tables);
  std::string goods =
      "genre\tdetail\tparticular\tseries\tlevel\tprice\tbase\tcurrency\tnumber\tbound\tmode\tname\tshown"
      "\tm1\tm2\tm3\tm4\tm5\tm6\r\n";
  std::string rows, market = "shopname\tshopid\r\n";
  size_t columns = 0;
  int number = 0, shop = 0;
  for (const OlderShops::Shop& one : catalog.shops) {
    columns = std::max(columns, one.goods.size());
    std::string row;
    for (const OlderShops::Goods& good : one.goods) {
      const OlderItem* const item = items.find(good.item);
      if (!item) throw std::runtime_error("older_shops.txt: there is no item " + good.item);
      // One row is added for each step of the number below, so number n always means the nth row
      // under the heading of the goods.
      goods += rowOf(good, *item);
      row += (row.empty() ? "" : "\t") + std::to_string(++number);
    }
    rows += row + "\r\n";
    // A shop without a title stays out of the market but still uses up its number. If only shop 1
    // has a title, the market lists 1, which remains its row in buysell.txt.
    if (!one.title.empty()) market += textf("%s\t%d\r\n", one.title.c_str(), shop);
    ++shop;
  }
  std::string heading;
  // The heading numbers as many columns as the largest shop has goods; rows of smaller shops
  // simply end earlier.
  for (size_t i = 1; i <= columns; ++i) heading += (i > 1 ? "\t" : "") + std::to_string(i);
  bundle.add("\\settings\\goods.txt", goods);
  bundle.add("\\settings\\buysell.txt", heading + "\r\n" + rows);
  bundle.add("\\settings\\Marketshop\\type.txt", market);
}
