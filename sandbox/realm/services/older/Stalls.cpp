// Stalls of the players of the older game.
#include "protocol/older/ItemViews.h"
#include "protocol/older/Requests.h"
#include "protocol/older/Windows.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderBag.h"
#include "sandbox/realm/older/OlderLook.h"
#include "sandbox/realm/older/OlderTalk.h"
#include "sandbox/realm/older/OlderTrade.h"

namespace realm {
namespace {

namespace bag = olderBag;

constexpr size_t kMostGoods = 5;  // as many as one message holds

// A stall has no list of its own: its goods are the priced items in the bag, in bag order. Items
// with a price that lie elsewhere aren't for sale.
std::vector<OwnedItem> goodsOf(const OlderPlayer& player) {
  std::vector<OwnedItem> goods;
  for (const OwnedItem& item : bag::of(player))
    if (item.price > 0 && item.place == static_cast<int>(Place::Bag) && goods.size() < kMostGoods)
      goods.push_back(item);
  return goods;
}

OfferedItem recordOf(const OwnedItem& item) {
  const ItemReceived from = bag::recordOf(item);
  OfferedItem record{.m_ID = static_cast<int32_t>(item.id),
                     .Genre = static_cast<uint8_t>(from.genre),
                     .Detail = from.detail,
                     .Particur = from.particular,
                     .Series = static_cast<uint8_t>(from.series),
                     .Level = static_cast<uint8_t>(from.level),
                     .btnX = item.x,
                     .btnY = item.y,
                     .Luck = from.luck,
                     .RandomSeed = static_cast<uint32_t>(from.randomSeed),
                     .GoldId = from.goldId,
                     .IsBaiJin = from.value780,
                     .StackNum = static_cast<uint8_t>(from.stack),
                     .EnChance = static_cast<uint8_t>(from.enhancement),
                     .Point = static_cast<uint8_t>(from.grade),
                     .IsCanUse = 1,
                     .uPrice = item.price,
                     .Model = static_cast<uint8_t>(item.currency)};
  // The size is that of the message's field, so item.magic must hold at least as many bytes.
  std::memcpy(record.MagicLevel, item.magic, sizeof record.MagicLevel);
  return record;
}

// The stall that a buyer looks at. Its goods and prices only change while it is closed. He gets the new ones
// when it opens again, and needs a moment to see them: his request names no price.
struct Viewed {
  // 0 until he has looked at a stall. It stays until he asks for another one, so he keeps getting
  // updates.
  uint32_t owner = 0;
  Clock::time_point buysFrom;
};
constexpr Unsaved<Viewed> kViewed;
constexpr auto kToSeeNewPrices = std::chrono::seconds(2);

template <class Page>
void show(OlderPlayer& player, uint32_t owner) {
  // A missing seller or a closed stall gives an empty page with a count of 0. The viewer is noted
  // all the same, so he gets the goods as soon as that stall opens.
  const OlderPlayer* const seller = player.world.findPlayer(owner);
  const std::vector<OwnedItem> goods =
      seller && !seller->stall.empty() ? goodsOf(*seller) : std::vector<OwnedItem>{};
  std::string rest;
  for (const OwnedItem& item : goods) rest += bytesOf(recordOf(item));
  // Fills up with zeros, so that the page has its full size however few goods there are.
  rest.resize(Page::kSize - sizeof(Page));
  player.send(Page{.owner = owner, .count = static_cast<int32_t>(goods.size())}, rest);
  kViewed.of(player).owner = owner;
}

template <class Function>
void eachViewer(OlderPlayer& seller, Function function) {
  for (OlderPlayer& viewer : seller.world.players)
    if (kViewed.of(viewer).owner == seller.id) function(viewer);
}
void updateViewers(OlderPlayer& seller) {
  eachViewer(seller, [&](OlderPlayer& viewer) { show<StallUpdated>(viewer, seller.id); });
}

void setPrice(OlderPlayer& player, const SetStallPrice& request) {
  OwnedItem* const item = bag::findFree(player, request.item);
  // Prices are fixed while the stall is open; viewers rely on this, since buying sends no price
  // along. A price of 0 is allowed and takes the item off sale.
  if (!item || !player.stall.empty() || request.price < 0) return;
  if (item->bound || item->lockState) return bag::changed(player, *item);  // the client has marked it already
  // Only a new item counts against the limit: with 5 priced already, a sixth is refused, but any
  // of the 5 can still change its price.
  if (request.price > 0 && !item->price && goodsOf(player).size() == kMostGoods) {
    tellOlder(player, textf("Sạp chỉ bày được %zu món.", kMostGoods));
    return bag::changed(player, *item);
  }
  item->price = request.price;
  item->currency = request.currency;
}

void open(OlderPlayer& player, const OpenStall& request) {
  const std::string name = request.open ? request.name.text() : "";
  // An empty name means a closed stall, so closing one that is closed does nothing, and neither
  // does opening one without goods or under the name it has.
  if (name == player.stall || (request.open && goodsOf(player).empty())) return;
  if (request.open && tradePartner(player)) return tellOlder(player, "Đang giao dịch, không thể bày bán.");
  player.stall = name;
  sendState(player);
  updateViewers(player);
  // Those who had the stall in view before can't buy for 2 seconds. Someone who looks for the
  // first time now needn't wait, as he sees the new prices at once.
  eachViewer(player,
             [](OlderPlayer& viewer) { kViewed.of(viewer).buysFrom = Clock::now() + kToSeeNewPrices; });
}

void countGoods(OlderPlayer& player, const AskItemCount& request) {
  const OlderPlayer* const seller = player.world.findPlayer(request.value);
  const auto count = seller && !seller->stall.empty() ? goodsOf(*seller).size() : 0;
  player.send(StallItemCount{.count = static_cast<int32_t>(count), .item = request.value});
}

// A closed stall is answered with an empty name, an unknown player with nothing.
void name(OlderPlayer& player, const AskStallName& request) {
  if (const OlderPlayer* const seller = player.world.findPlayer(request.value))
    player.send(StallNamed{.name = fixedText<64>(seller->stall), .npc = request.value});
}

// The seller is the one whose stall the buyer last looked at; the request names only the item. All
// refusals come before the first change, so a refused purchase leaves both sides as they were.
void buy(OlderPlayer& player, const BuyFromStall& request) {
  const auto refuse = [&player](const char* why) {
    tellOlder(player, why);
    bag::refuse(player);
  };
  const Viewed& viewed = kViewed.of(player);
  OlderPlayer* const seller = player.world.findPlayer(viewed.owner);
  const OwnedItem* const offered =
      seller && seller != &player && !seller->stall.empty() ? bag::find(*seller, request.item) : nullptr;
  if (!offered || offered->price <= 0 || offered->place != static_cast<int>(Place::Bag))
    return refuse("Món hàng này không còn bán nữa.");
  if (Clock::now() < viewed.buysFrom) return refuse("Chủ sạp vừa bày lại hàng, hãy xem lại giá.");
  // A copy, because the seller's own item is removed below while its price and name are still
  // needed.
  const OwnedItem item = *offered;
  // One choice of purse serves both sides, so buyer and seller always deal in the same currency.
  int OlderSheet::* const purse = item.currency == kXuCurrency ? &OlderSheet::xu : &OlderSheet::money;
  if (player.sheet.*purse < item.price) return refuse("Không đủ tiền mua món hàng này.");
  // Written as a subtraction because the sum itself could overflow: at a price of 100, a seller
  // with more than INT32_MAX - 100 is refused.
  if (seller->sheet.*purse > INT32_MAX - item.price) return refuse("Chủ sạp không giữ thêm được tiền.");
  // The last check and at the same time the first change, so nothing after it may fail. Removing
  // the item from the seller first would lose it when the buyer's bag is full.
  if (!bag::add(player, item)) return refuse("Hành trang không đủ chỗ!");
  bag::remove(*seller, request.item);
  player.sheet.*purse -= item.price;
  seller->sheet.*purse += item.price;
  bag::sendMoney(player);
  bag::sendMoney(*seller);
  tellOlder(*seller,
            player.name + " đã mua " + bag::nameOf(player.world, item.name.text(), item.level) + " của bạn.");
  // The last item sold closes the stall. This comes before the viewers are updated, so they see it
  // closed.
  if (goodsOf(*seller).empty()) {
    seller->stall.clear();
    sendState(*seller);
  }
  updateViewers(*seller);
}

// older-stall NAME ITEM PRICE: sells it there, in a stall with the player's name
void openByCommand(Arguments& words) {
  OlderPlayer& player = words.olderPlayer();
  const std::string item = words.word();
  bag::give(player, item, {.count = 1});
  // The first item of that name takes PRICE and uses the word up; further ones keep the price they
  // have, as do all of them if no PRICE is given.
  for (OwnedItem& own : bag::of(player))
    if (own.name.view() == item) own.price = words.atEnd() ? own.price : words.number();
  player.stall = "Sạp của " + player.name;
  sendState(player);
}

const Service kStalls{
    on<SetStallPrice>(Stage::OlderPlaying, "older-price", setPrice),
    on<OpenStall>(Stage::OlderPlaying, "older-open-stall", open),
    on<AskStall>(Stage::OlderPlaying, "older-stall",
                 [](OlderPlayer& player, const AskStall& ask) { show<StallShown>(player, ask.npc); }),
    on<AskStallUpdate>(
        Stage::OlderPlaying, "older-stall-update",
        [](OlderPlayer& player, const AskStallUpdate& ask) { show<StallUpdated>(player, ask.npc); }),
    on<AskItemCount>(Stage::OlderPlaying, "older-stall-count", countGoods),
    on<AskStallName>(Stage::OlderPlaying, "older-stall-name", name),
    on<BuyFromStall>(Stage::OlderPlaying, "older-stall-buy", buy),
    command("older-stall", openByCommand),
};

}  // namespace
}  // namespace realm
