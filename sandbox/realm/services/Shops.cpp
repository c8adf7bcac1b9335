// The townspeople's shops, the portable shop, repairs and the storage.
#include "protocol/Shops.h"

#include <cmath>

#include "model/items/ItemPrices.h"
#include "model/shops/Storage.h"
#include "model/text/Money.h"
#include "sandbox/realm/world/Items.h"
#include "sandbox/realm/world/Notices.h"
#include "sandbox/realm/world/Talk.h"

namespace realm {
namespace {

// Handles buying, selling, repairs, the exchange of silver for gold, and the storage chests. Each
// request goes to a function that looks the item up, works out the price from the item's row
// rather than from the request, and takes or gives the money. The dialog offers at the end tell
// the client which goods to show, and the portable shop's purchases reach the same `buy`. The
// number of chests bought is saved; buyChest raises it, and isChestCell reads it to open more of
// the storage.
constexpr char kAnything[] = "type[1-300]", kGear[] = "type[101-118]";
constexpr uint32_t kMostPieces = 999;
constexpr uint8_t kHighestLevel = 4;

constexpr uint32_t kSilverForGold = 5000, kGoldPiece = 100;  // at the rate of repairs for gold
constexpr Saved<uint8_t> kBoughtChests{"bought-chests"};     // the first chest is free

uint8_t chestsOf(const Player& player) { return 1 + kBoughtChests.of(player); }

void sendChests(Player& player) { player.send(StorageChestCount{.value = chestsOf(player)}); }

void buyChest(Player& player, uint32_t price) {
  // Tested before `pay`, so that nobody is charged for a chest beyond the last.
  if (chestsOf(player) >= kChestCount) {
    refuse(player, "Bạn đã có đủ ba rương.");
  } else if (pay(player, price)) {
    ++kBoughtChests.of(player);
    sendChests(player);
    systemLine(player, "Bạn đã mở thêm một rương.");
  }
}

void offerGold(Dialog& dialog) {
  dialog.action(
      "Đổi " + formatMoneyString(kSilverForGold) + " bạc lấy " + formatMoneyString(kGoldPiece) + " vàng",
      [](Player& player) {
        if (!pay(player, kSilverForGold)) return;
        earn(player, kGoldPiece, item::Gold);
        notice(player, "Đã đổi được " + formatMoneyString(kGoldPiece) + " vàng.");
      });
}

void offerChest(Dialog& dialog) {
  // This is the row `buy` charges by, so the price named is the price taken. Without it there is
  // no offer.
  const _ObjectBase* const row = findItemRow(dialog.player.world, BuyObjectRequest::kStorageChest);
  if (!row) return;
  const std::string price = formatMoneyString(row->price);
  dialog.page("Mua thêm rương, giá " + price, [&] {
    dialog.say("Thêm một rương giá " + price + ". Bạn muốn mua chứ?");
    dialog.add("AddBuySavingBoxCmd", "Đồng ý mua");
  });
}

// The chests lie one after another in a single grid of table 0: with two of them, y may run from 0
// to 2 * kChestGrid.rows - 1. A bought chest thus opens more rows, not another table.
bool isChestCell(Player& player, const _Object&, const stObjectLocation& place) {
  return place.type == LocationType::Storage && place.table == 0 && place.x < kChestGrid.columns &&
         place.y < kChestGrid.rows * chestsOf(player);
}

std::string priceText(uint32_t price, uint32_t currency) {
  return formatMoneyString(price) + (currency == item::Gold ? " vàng" : "");
}

void buy(Player& player, const BuyObjectRequest& request) {
  const _ObjectBase* const row = findItemRow(player.world, request.objectId);
  // Coins are no goods, and a count or level out of range gets no answer. Both go into the price
  // below, so they must be bounded first.
  if (!row || isMoney(row->id) || request.count == 0 || request.count > kMostPieces ||
      request.level > kHighestLevel)
    return;
  // Each level multiplies the price by 5: three pieces at 100 and level 2 cost 25 * 100 * 3 =
  // 7500. A row whose price is 0 is charged by price2. Working in double keeps the product from
  // wrapping round at 32 bits before toMoney converts it.
  const uint32_t price =
      toMoney(std::pow(5.0, request.level) * (row->price ? +row->price : +row->price2) * request.count);
  // Comes before makeItem, as a chest is a raised count and no item in the bag.
  if (row->id == BuyObjectRequest::kStorageChest) return buyChest(player, price);
  const uint32_t currency = row->priceFlags & PriceFlag::Gold ? item::Gold : item::Silver;
  // The goods go into the bag before the money is taken, so a failed giveItem costs nothing. With
  // too little money giveItem is skipped and `pay` does the refusing.
  _Object goods = makeItem(player.world, row->id, request.count);
  goods.upgradeLevel = request.level;
  // Without enough money, `pay` only refuses. The portable shop covers the chat and shows no bag.
  if ((countItem(player, currency) < price || giveItem(player, goods)) && pay(player, price, currency))
    notice(player, "Đã mua " + std::to_string(+request.count) + " " + row->name.text() + ", hết " +
                       priceText(price, currency) + ".");
}

void sell(Player& player, const SellItemRequest& request) {
  _Object* const item = findItem(player, request.thisId);
  if (!item || !item->location.isInBag() || isMoney(item->baseId)) return;
  // The whole stack goes. The price and the message are made from this copy, since `item` no
  // longer belongs to the player.
  const _Object sold = removeItem(player, *item);
  const uint32_t price =
      toMoney(1.0 * sellPriceOf(sold, findItemRow(player.world, sold.baseId)) * sold.count);
  earn(player, price);
  systemLine(player, "Bạn đã bán " + sold.name.text() + " được " + formatMoneyString(price) + ".");
}

void repair(Player& player, uint32_t itemId, uint32_t currency) {
  std::vector<_Object*> damaged;
  uint32_t price = 0;
  for (auto& [id, item] : itemsOf(player)) {
    // kEverything means what is worn, not the bag; a single id is matched wherever the item lies.
    const bool meant = itemId == RepairRequest::kEverything ? item.location.isWorn() : id == itemId;
    const _ObjectBase* const row = findItemRow(player.world, item.baseId);
    if (!meant || item.dur >= item.maxDur || !row || row->kind == ItemKind::Arrows) continue;
    damaged.push_back(&item);
    price += repairPriceOf(item, row);
  }
  if (damaged.empty()) return notice(player, "Không có gì cần sửa.");
  if (currency == item::Gold) price = RepairMoney2RepairGold(price);
  // A price of 0 skips `pay` and still repairs. Nothing is mended until the payment for all of it
  // has gone through.
  if (price > 0 && !pay(player, price, currency)) return;
  for (_Object* item : damaged) {
    item->dur = item->maxDur;
    itemChanged(player, *item);
  }
  notice(player, "Đã sửa xong trang bị, hết " + priceText(price, currency) + ".");
}

void fillStorage(Player& player, Preset preset) {
  if (!isExperienced(preset)) return;
  const std::pair<uint32_t, uint32_t> stored[] = {{item::GoldOre, 6}, {item::Crystal, 15}, {item::Fan, 1}};
  // Side by side in columns 0, 1 and 2 of the top row, which the free chest already covers.
  for (uint16_t column = 0; const auto& [baseId, count] : stored)
    putItem(player, makeItem(player.world, baseId, count), {LocationType::Storage, 0, column++, 0});
}

// Both kinds of repair run through one function and differ in the currency alone.
const Service kShops{
    on<BuyObjectRequest>("buy", buy),
    on<SellItemRequest>("sell", sell),
    on<RepairRequest>(
        "repair",
        [](Player& player, const RepairRequest& request) { repair(player, request.itemId, item::Silver); }),
    on<RepairByGoldRequest>("repair-by-gold",
                            [](Player& player, const RepairByGoldRequest& request) {
                              repair(player, request.value, item::Gold);
                            }),
    when(events::entered, sendChests),
    when(events::allowsItemPlace, isChestCell),
    when(events::created, fillStorage),

    offer(npc::Grocer, "AddTradeItem", "Mua bán",
          "Áo mũ{id[3-5,7-9,31]}|Túi{id[51-52,689]}|"
          "Lặt vặt{id[671*5,675-676,730-733*1*1,752-753,755-757,1001,1100]}|"
          "Bí kíp{id[701-702]}",
          kAnything, "Tiệm tạp hóa"),
    offer(npc::Apothecary, "AddTradeItem", "Mua bán",
          "Sinh lực{id[582-584*10,578-581*10,655]}|Nội lực{id[589-591*10,585-588*10,611*10,614*10,685]}",
          kAnything, "Hiệu thuốc"),
    offer(npc::Smith, "AddTradeRepairItem", "Mua bán và sửa chữa",
          "Tất cả{id[1-16,21-29,41-46]}|Vũ khí{id[1-2,11-13,15-16]}|Giáp{id[3-5,7-9,14]}|Ngựa{id[41-46]}",
          kAnything, kGear, "Lò rèn"),
    offer(npc::Jeweler, "AddTradeRepairItemByGold", "Mua bán và sửa chữa",
          "Trang sức{id[6,10,34]}|Đá quý{id[678-681,748-751,794-795]}", kAnything, kGear, "Tiệm kim hoàn"),
    offer(npc::Storekeeper, "AddGoodsStore", "Mở rương"),
    onTalk(npc::Storekeeper, offerChest),
    onTalk(npc::Storekeeper, offerGold),
    onTalk(kPortableShop,
           [](Dialog& dialog) {
             dialog.add("AddTradeItem", "Dược phẩm",
                        "Tất cả{id[578-591*10,601-602*5]}|Sinh lực{id[578-584*10]}|Nội "
                        "lực{id[585-591*10]}|Thức ăn{type[19*5]}");
             dialog.add("AddTradeItem", "Đạo cụ",
                        "Bùa đi đường{id[671*5,675-676]}|Quà tặng{id[1001,1100,1328]}");
             dialog.add("AddTradeItem", "Nguyên liệu",
                        "Nguyên liệu thô{id[501-502*10,504-547*10]}|Đá{id[678-681]}");
           }),
};

}  // namespace
}  // namespace realm
