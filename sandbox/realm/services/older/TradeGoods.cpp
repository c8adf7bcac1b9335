// What two players of the older game put into their trade, and how it changes hands.
#include <ranges>

#include "older/world/items/KItem.h"
#include "protocol/older/Trades.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderBag.h"
#include "sandbox/realm/older/OlderTalk.h"
#include "sandbox/realm/older/OlderTrade.h"

namespace realm {
namespace {

namespace bag = olderBag;

struct Offer {
  int money = 0;
  bool locked = false, confirmed = false;
  std::map<uint32_t, std::string> shown;               // the items as the partner has seen them, by id
  std::vector<std::pair<uint32_t, ItemPlace>> before;  // where everything lay: a failed trade restores that
};
constexpr Unsaved<Offer> kOffer;

std::vector<OwnedItem> offered(const OlderPlayer& player) {
  std::vector<OwnedItem> items;
  for (const OwnedItem& item : bag::of(player))
    if (item.place == static_cast<int>(Place::OwnOffer)) items.push_back(item);
  return items;
}

void begin(OlderPlayer& player) {
  Offer offer;
  for (const OwnedItem& item : bag::of(player))
    offer.before.push_back({item.id, {item.place, item.x, item.y}});
  kOffer.of(player) = std::move(offer);
}

// The client puts its own items back by itself.
void end(OlderPlayer& player, bool done) {
  const Offer offer = std::exchange(kOffer.of(player), {});
  if (done) return;
  for (const auto& [id, place] : offer.before)
    if (OwnedItem* const item = bag::find(player, id))
      bag::setPlace(*item, Place{place.place}, place.x, place.y);
  const auto isNew = [&](const OwnedItem& item) {
    return std::ranges::none_of(offer.before, [&](const auto& before) { return before.first == item.id; });
  };
  // What he got since then gives way, the newest first: if it was offered, or lies where something returned.
  for (OwnedItem& item : std::views::reverse(bag::of(player)))
    if (int x = 0, y = 0; isNew(item) &&
                          (item.place == static_cast<int>(Place::OwnOffer) ||
                           !bag::fits(bag::of(player), item, Place{item.place}, item.x, item.y)) &&
                          bag::freeCell(bag::of(player), item, Place::Bag, x, y))
      bag::setPlace(item, Place::Bag, x, y);
  bag::sendMoney(player);  // the client goes back to what he had at the beginning
}

void tellLocks(OlderPlayer& player, OlderPlayer& partner) {
  const Offer &own = kOffer.of(player), &other = kOffer.of(partner);
  player.send(TradeLocks{.ownLock = own.locked,
                         .partnerLock = other.locked,
                         .ownOk = own.confirmed,
                         .partnerOk = other.confirmed});
}

// The partner sees what was put in or taken out.
void show(OlderPlayer& player, const OwnedItem& item, Place from) {
  OlderPlayer* const partner = tradePartner(player);
  if (!partner) return;
  kOffer.of(player).shown.erase(item.id);
  if (from == Place::OwnOffer) return partner->send(ItemGone{.item = item.id, .value9 = -1});
  if (item.place != static_cast<int>(Place::OwnOffer)) return;
  kOffer.of(player).shown[item.id] = bytesOf(bag::recordOf(player, item));
  ItemReceived record = bag::recordOf(player, item);
  record.place = static_cast<uint32_t>(Place::PartnerOffer);
  record.quiet = 1;
  partner->send(record);
}

bool isAsShown(const OlderPlayer& player) {
  std::map<uint32_t, std::string> items;
  for (const OwnedItem& item : offered(player)) items[item.id] = bytesOf(bag::recordOf(player, item));
  return items == kOffer.of(player).shown;
}

// Nothing leaves or enters an offer that is locked, or without a trade.
bool keeps(const OlderPlayer& player, Place from, Place to) {
  if (from != Place::OwnOffer && to != Place::OwnOffer) return tradePartner(player) != nullptr;
  return !tradePartner(player) || kOffer.of(player).locked;
}

void offerMoney(OlderPlayer& player, const OfferMoney& request) {
  OlderPlayer* const partner = tradePartner(player);
  Offer& offer = kOffer.of(player);
  if (!partner || offer.locked || request.value < 0 || request.value > player.sheet.money) return;
  offer.money = request.value;
  player.send(MoneyChanged{.money = static_cast<uint32_t>(player.sheet.money),
                           .stored = static_cast<uint32_t>(player.sheet.storedMoney),
                           .trade = offer.money});
  partner->send(TradeMoneyChanged{.value = offer.money});
}

// Who loses the connection at that moment learns it when he is back.
struct LastTrade {
  std::string partner;
  Clock::time_point at;
};
constexpr Unsaved<std::map<std::string, LastTrade>> kLastTrades;  // by the character's name

void tellLastTrade(OlderPlayer& player) {
  constexpr auto kRecently = std::chrono::minutes(1);
  const auto last = kLastTrades.of(player.world.base).extract(player.name);
  if (last && Clock::now() < last.mapped().at + kRecently)
    tellOlder(player, "Giao dịch với " + last.mapped().partner + " đã hoàn tất.");
}

// The realm's own characters lose what doesn't fit in, so that one can always trade with them.
bool hasRoom(const OlderPlayer& taker, const OlderPlayer& giver) {
  if (!taker.session) return true;
  std::vector<OwnedItem> items = bag::of(taker);
  for (OwnedItem item : offered(giver)) {
    if (!bag::freeCell(items, item, Place::Bag, item.x, item.y)) return false;
    item.place = static_cast<int>(Place::Bag);
    items.push_back(item);
  }
  return true;
}

void exchange(OlderPlayer& player, OlderPlayer& partner) {
  kLastTrades.of(player.world.base)[player.name] = {partner.name, Clock::now()};
  kLastTrades.of(player.world.base)[partner.name] = {player.name, Clock::now()};
  const std::vector<OwnedItem> given = offered(player), taken = offered(partner);
  const int paid = kOffer.of(player).money, received = kOffer.of(partner).money;
  for (const OwnedItem& item : given) bag::remove(player, item.id);
  for (const OwnedItem& item : taken) bag::remove(partner, item.id);
  player.sheet.money += received - paid;
  partner.sheet.money += paid - received;
  endTrade(player, true);
  for (const OwnedItem& item : taken) bag::add(player, item);
  for (const OwnedItem& item : given) bag::add(partner, item);
  bag::sendMoney(player);
  bag::sendMoney(partner);
}

void decide(OlderPlayer& player, const DecideTrade& request) {
  OlderPlayer* const partner = tradePartner(player);
  if (!partner) return;
  Offer &own = kOffer.of(player), &other = kOffer.of(*partner);
  switch (request.value) {
    case TradeAnswer::kCancel: return endTrade(player, false);
    case TradeAnswer::kLock: own.locked = true; break;
    case TradeAnswer::kUnlock:  // also the partner's, who has agreed to what he saw
      own.locked = other.locked = own.confirmed = other.confirmed = false;
      break;
    case TradeAnswer::kConfirm: own.confirmed = own.locked && other.locked; break;
    case TradeAnswer::kWithdraw: own.confirmed = false; break;
    default: return;
  }
  if (own.confirmed && other.confirmed) {
    if (!isAsShown(player) || !isAsShown(*partner)) {
      for (OlderPlayer* one : {&player, partner})
        tellOlder(*one, "Giao dịch đã hủy: vật phẩm đã đặt không còn như trước.");
      return endTrade(player, false);
    }
    const bool isRoom = hasRoom(player, *partner) && hasRoom(*partner, player);
    const auto isPossible = [](const OlderPlayer& one, int pays, int gets) {
      return pays <= one.sheet.money && int64_t{one.sheet.money} - pays + gets <= INT32_MAX;
    };
    const bool canPay =
        isPossible(player, own.money, other.money) && isPossible(*partner, other.money, own.money);
    if (isRoom && canPay) return exchange(player, *partner);
    own.confirmed = other.confirmed = false;
    for (OlderPlayer* one : {&player, partner})
      tellOlder(*one, isRoom ? "Không đủ bạc, không thể giao dịch!"
                             : "Hành trang không đủ chỗ, không thể giao dịch!");
  }
  tellLocks(player, *partner);
  tellLocks(*partner, player);
}

const Service kGoods{
    on<OfferMoney>(Stage::OlderPlaying, "older-offer-money", offerMoney),
    on<DecideTrade>(Stage::OlderPlaying, "older-decide-trade", decide),
    when(events::older::entered, tellLastTrade),
    when(events::older::tradeBegins, begin),
    when(events::older::tradeEnds, end),
    when(events::older::itemMoved, show),
    when(events::older::keepsItem, keeps),
    // Bots give what they have been given to carry, lock when their partner does, and agree.
    observe<TradeLocks>([](OlderPlayer& bot, const TradeLocks& locks) {
      if (locks.partnerLock && !locks.ownLock) bot.request(DecideTrade{.value = TradeAnswer::kLock});
      if (locks.partnerOk && !locks.ownOk) bot.request(DecideTrade{.value = TradeAnswer::kConfirm});
    }),
};

}  // namespace
}  // namespace realm
