// Merchants of the older game and its market.
#include "protocol/older/Requests.h"
#include "protocol/older/Windows.h"
#include "sandbox/data/OlderShops.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderBag.h"
#include "sandbox/realm/older/OlderPlaces.h"
#include "sandbox/realm/older/OlderTalk.h"

namespace realm {
namespace {

namespace bag = olderBag;

// Sells goods to players and buys theirs, through merchants or the market. Opening either one
// records the shop for that player, and a purchase is looked up in this recorded shop, not in one
// named by the request. Money changes hands on the server, which then sends the new amounts.
constexpr Unsaved<int> kShop;  // the number of the open one, counted from 1; 0: none

// The shops are read once, at the first call, and kept from then on; the world's data folder
// matters for that call alone.
const OlderShops& shops(const OlderWorld& world) {
  static const OlderShops all(world.base.data / "realm");
  return all;
}

// Builds the action for a merchant's offer. It keeps the bare pointer, so the id must outlive it,
// as a string literal does.
OlderAnswer opens(const char* id) {
  return [id](OlderPlayer& player) {
    const int shop = shops(player.world).numberOf(id);
    kShop.of(player) = shop + 1;
    player.send(OpenShop{.value = shop});
  };
}

void showMarket(OlderPlayer& player, const AskMarketPage& request) {
  const auto& all = shops(player.world).shops;
  const int shop = request.second;
  if (shop < 0 || static_cast<size_t>(shop) >= all.size() || all[static_cast<size_t>(shop)].title.empty())
    return;
  // Recorded even when the habit keeps the window from being sent, so that buying from this page
  // works either way.
  kShop.of(player) = shop + 1;
  if (player.world.base.habits.olderMarket) player.send(OpenMarket{.value = shop});
}

void buy(OlderPlayer& player, const BuyItem& request) {
  const int shop = kShop.of(player) - 1;
  const auto& all = shops(player.world).shops;
  // Testing for no shop first keeps -1 from being used as an index.
  if (shop < 0 || request.goods >= all[static_cast<size_t>(shop)].goods.size()) return bag::refuse(player);
  const OlderShops::Goods& goods = all[static_cast<size_t>(shop)].goods[request.goods];
  const uint32_t most = goods.number > 0 ? static_cast<uint32_t>(goods.number) : 100;
  // A count of 0 buys one piece. Where the goods set no limit of their own, 500 becomes 100.
  const int count = static_cast<int>(std::clamp<uint32_t>(uint32_t{request.count}, 1, most));
  // A reference, so that the check and the payment below concern the same currency.
  int& purse = goods.currency == kXuCurrency ? player.sheet.xu : player.sheet.money;
  // In 64 bits, because 100 pieces at 50,000,000 each exceed an int. Once the price is known to
  // fit the purse, it can be narrowed again.
  const int64_t price = int64_t{goods.price} * count;
  if (price > purse) return bag::refuse(player);
  OwnedItem item = bag::make(player, goods.item, {.count = count, .level = goods.level});
  item.seed = 0;  // so its values are those that the shop has shown
  item.bound = goods.bound;
  // The item goes in before the money goes out, so a full bag costs nothing.
  if (!bag::add(player, item)) {
    tellOlder(player, "Hành trang không đủ chỗ!");
    return bag::refuse(player);
  }
  purse -= static_cast<int>(price);
  bag::sendMoney(player);
}

void sell(OlderPlayer& player, const SellItem& request) {
  const OwnedItem* const item = bag::findFree(player, request.item);
  const bool canSell = kShop.of(player) || player.place.map == kOlderTown;  // automatic play opens no shop
  // A locked item gets an explanation in addition to the refusal that follows.
  if (item && item->lockState) tellOlder(player, "Vật phẩm đang khóa, không bán được.");
  if (!item || item->place != static_cast<int>(Place::Bag) || item->lockState || !canSell)
    return bag::refuse(player);
  // The price must be taken first, since the pointer can't be relied on after the removal.
  const int price = bag::soldFor(*item);
  bag::remove(player, request.item);
  bag::earn(player, price);
}

void countMoney(Arguments& words) {
  const OlderSheet& sheet = words.olderPlayer().sheet;
  words.answer = textf("%d %d %d", sheet.money, sheet.storedMoney, sheet.xu);
}
void setMoney(Arguments& words) {
  OlderPlayer& player = words.olderPlayer();
  player.sheet.money = words.number();
  // Without a second number the Xu stay as they are.
  if (!words.atEnd()) player.sheet.xu = words.number();
  bag::sendMoney(player);
}

const Service kShops{
    on<AskMarketPage>(Stage::OlderPlaying, "older-market", showMarket),
    on<BuyItem>(Stage::OlderPlaying, "older-buy", buy),
    on<SellItem>(Stage::OlderPlaying, "older-sell", sell),
    command("older-money", countMoney),    // NAME: money, stored money, Xu
    command("older-set-money", setMoney),  // NAME MONEY [XU]
};
const OlderOffer kGrocer{olderTemplate::kMerchant, "Mua bán", opens("general"), {}, OlderOffer::First},
    kSmith{olderTemplate::kSmith, "Mua bán trang bị", opens("smith")},
    kHealer{olderTemplate::kHealer, "Mua thuốc", opens("healer"), {}, OlderOffer::First},
    kBarber{olderTemplate::kBarber, "Mua nón, mặt nạ, áo choàng", opens("barber")};

}  // namespace
}  // namespace realm
