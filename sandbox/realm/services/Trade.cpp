// Trade between two players. Bots accept every request, offer a little, and confirm after their partner.
#include "protocol/Trade.h"

#include "sandbox/realm/CommonRules.h"
#include "sandbox/realm/world/Items.h"
#include "sandbox/realm/world/Notices.h"
#include "sandbox/realm/world/Relations.h"
#include "sandbox/realm/world/Travel.h"

namespace realm {
namespace {

struct Table {
  uint32_t partnerId = 0;               // 0: no trade
  std::map<uint32_t, uint32_t> counts;  // of the offered items, by id
  uint32_t silver = 0;
  bool confirmed = false;
};
constexpr Unsaved<Table> kTable;

Player* partnerOf(const Player& player) { return player.world.findPlayer(kTable.of(player).partnerId); }

void ask(Player& player, const TradeRequest& request) {
  Player* const asked = player.world.findPlayer(request.askedId);
  if (!asked || asked == &player || partnerOf(player) || partnerOf(*asked)) {
    refuse(player, "Không thể giao dịch lúc này.");
    return;
  }
  if (hasBlocked(*asked, player)) return void(refuse(player, refusalOfBlocked(asked->name())));
  rememberWish(Wish::Trade, player, *asked);
  asked->send(TradeRequest{.askerId = player.id, .askedId = asked->id});
  notice(player, "Đang chờ " + asked->name() + " chấp nhận giao dịch.");
}

void answer(Player& player, const TradeAnswer& reply) {
  Player* const asker = player.world.findPlayer(reply.askerId);
  if (!asker || !takeWish(Wish::Trade, *asker, player)) {
    if (reply.accept) refuse(player, "Lời mời giao dịch đã hết hạn.");
    return;
  }
  if (!reply.accept || partnerOf(player) || partnerOf(*asker))
    return notice(*asker, player.name() + " đã từ chối giao dịch.");
  kTable.of(player) = {.partnerId = asker->id};
  kTable.of(*asker) = {.partnerId = player.id};
  for (Player* side : {asker, &player})
    side->send(stBeginTradeUserCmd{.firstId = asker->id, .secondId = player.id});
}

void endTrade(Player& player, const auto& message) {
  Player* const partner = partnerOf(player);
  if (!partner) return;
  for (Player* side : {&player, partner}) {
    kTable.of(*side) = {};
    side->send(message);
  }
}

void cancel(Player& player) {
  if (Player* const partner = partnerOf(player)) notice(*partner, player.name() + " đã hủy giao dịch.");
  endTrade(player, TradeCancelled{});
}

void fail(Player& player) {
  if (Player* const partner = partnerOf(player))
    for (Player* side : {&player, partner}) refuse(*side, "Giao dịch thất bại.");
  endTrade(player, TradeCancelled{});
}

void cancelIfParted(Player& player) {
  if (const Player* const partner = partnerOf(player); partner && partner->map != player.map) cancel(player);
}

// The partner, or null. A change that crosses the partner's confirmation ends the trade.
Player* partnerForChange(Player& player) {
  if (const Player* partner = partnerOf(player);
      partner && (kTable.of(player).confirmed || kTable.of(*partner).confirmed))
    fail(player);
  return partnerOf(player);
}

void offerItem(Player& player, const TradeOffer& request) {
  Player* const partner = partnerForChange(player);
  const _Object* const item = findItem(player, request.item.thisId);
  if (!partner) return;
  if (!item || !item->location.isInBag() || item->locked ||
      (isMoney(item->baseId) && item->baseId != item::Silver))
    return fail(player);
  TradeOffer shown{.ownerId = player.id, .item = *item, .column = request.column, .row = request.row};
  if (item->baseId == item::Silver) {
    shown.item.count = kTable.of(player).silver = request.item.count;
  } else if (!kTable.of(player).counts.emplace(+item->thisId, +item->count).second) {
    return;
  }
  partner->send(shown);
}

void withdraw(Player& player, const TradeWithdrawal& request) {
  Player* const partner = partnerForChange(player);
  if (partner && kTable.of(player).counts.erase(+request.itemId))
    partner->send(TradeWithdrawal{.ownerId = player.id, .itemId = request.itemId});
}

// Whether the giver still has all that was shown, and the taker has room for it.
bool canHandOver(const Player& giver, const Player& taker) {
  const Table& table = kTable.of(giver);
  for (const auto& [id, count] : table.counts)
    if (const _Object* item = findItem(giver, id); !item || !item->location.isInBag() || item->count != count)
      return false;
  return countItem(giver, item::Silver) >= table.silver && freeBagCells(taker).size() >= table.counts.size();
}

std::vector<_Object> takeOffer(Player& giver) {
  std::vector<_Object> goods;
  const Table& table = kTable.of(giver);
  goods.reserve(table.counts.size());
  for (const auto& [id, count] : table.counts) goods.push_back(removeItem(giver, *findItem(giver, id)));
  if (table.silver && pay(giver, table.silver))
    goods.push_back(makeItem(giver.world, item::Silver, table.silver));
  return goods;
}

void confirm(Player& player, const TradeConfirmed&) {
  Player* const partner = partnerOf(player);
  if (!partner) return;
  kTable.of(player).confirmed = true;
  partner->send(TradeConfirmed{.value = player.id});
  if (!kTable.of(*partner).confirmed) return;
  if (!canHandOver(player, *partner) || !canHandOver(*partner, player)) return fail(player);
  const std::vector<_Object> given = takeOffer(player), received = takeOffer(*partner);
  for (const _Object& item : given) giveItem(*partner, item);
  for (const _Object& item : received) giveItem(player, item);
  endTrade(player, TradeCompleted{});
}

// ---- Bots

void botAccepts(Player& bot, const TradeRequest& request) {
  bot.after(300ms, [request](Player& self) {
    self.request(TradeAnswer{.accept = 1, .askerId = request.askerId, .askedId = request.askedId});
  });
}

void botOffers(Player& bot, const stBeginTradeUserCmd&) {
  bot.after(0ms, [](Player& self) {
    if (!findInBag(self, item::Ginseng)) giveItem(self, item::Ginseng, 10);
    if (const _Object* item = findInBag(self, item::Ginseng))
      self.request(TradeOffer{.ownerId = self.id, .item = *item});
  });
}

void botConfirms(Player& bot, const TradeConfirmed&) {
  bot.after(1s, [](Player& self) {
    if (const Player* partner = partnerOf(self); partner && kTable.of(*partner).confirmed)
      self.request(TradeConfirmed{.value = self.id});
  });
}

// trade NAME
void askByCommand(Arguments& words) {
  ask(*words.world.findPlayer(kPartnerName), {.askedId = words.player().id});
}

const Service kTrade{
    on<TradeRequest>("trade-request", ask),
    on<TradeAnswer>("trade-answer", answer),
    on<TradeOffer>("trade-offer", offerItem),
    on<TradeWithdrawal>("trade-withdraw", withdraw),
    on<TradeConfirmed>("trade-confirm", confirm),
    on<CancelTradeRequest>("trade-cancel", [](Player& player, const CancelTradeRequest&) { cancel(player); }),
    when(events::leaving, cancel),
    when(events::mapChanged, cancelIfParted),
    observe<TradeRequest>(botAccepts),
    observe<stBeginTradeUserCmd>(botOffers),
    observe<TradeConfirmed>(botConfirms),
    command("trade", askByCommand),
};

}  // namespace
}  // namespace realm
