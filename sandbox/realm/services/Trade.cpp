// Trade between two players. Bots without a stall accept, offer a little, and confirm after their partner.
#include "protocol/Trade.h"

#include "model/States.h"
#include "sandbox/realm/CommonRules.h"
#include "sandbox/realm/Ledger.h"
#include "sandbox/realm/world/Items.h"
#include "sandbox/realm/world/Notices.h"
#include "sandbox/realm/world/Relations.h"
#include "sandbox/realm/world/Travel.h"

namespace realm {
namespace {

// Each player has a Table with his own side of the trade, and the two sides name each other by id.
// A request leaves a wish, its acceptance fills both Tables, and offers and withdrawals then
// change one side and are shown to the other. Offered goods stay in their owner's bag until both
// have confirmed and exchange moves them, so changes to the bag are checked against the copies
// kept here. Failures and cancellations go through endTrade, which clears both sides together.
// Bots take part by sending the same requests as people.
struct Table {
  uint32_t partnerId = 0;             // 0: no trade
  std::map<uint32_t, _Object> goods;  // by item id, as the partner saw them
  // The whole amount offered: a new offer replaces it and doesn't add to it.
  uint32_t silver = 0;
  // Goes back to false only with the whole Table; a change after it ends the trade.
  bool confirmed = false;
  Clock::time_point changedAt{};
};
constexpr Unsaved<Table> kTable;
constexpr Unsaved<Goods> kDropped;  // of a world: what its bots have been given

// A confirmation that comes sooner after the partner's last change was pressed before he had seen it. The
// client takes none for as long.
constexpr auto kToSeeChange = 2s;

Player* partnerOf(const Player& player) { return player.world.findPlayer(kTable.of(player).partnerId); }

// Asked twice, at the request and at its acceptance, since either may have walked off or begun
// another trade in between.
bool mayTrade(const Player& one, const Player& other) {
  return &one != &other && one.map == other.map && !partnerOf(one) && !partnerOf(other);
}

// The client asks one question about a trade at a time, and refuses all others by itself.
bool isAskedByOther(const Player& asked, const Player& asker) {
  return std::ranges::any_of(kWishes.of(asked), [&](const auto& entry) {
    // The key holds the kind of wish and the asker's id, the value its end. The same asker may ask
    // again, and expired questions don't count.
    const auto& [wish, endsAt] = entry;
    return wish.first == Wish::Trade && wish.second != asker.id && Clock::now() < endsAt;
  });
}

void ask(Player& player, const TradeRequest& request) {
  Player* const asked = player.world.findPlayer(request.askedId);
  if (!asked || !mayTrade(player, *asked)) {
    refuse(player, "Không thể giao dịch lúc này.");
    return;
  }
  if (hasBlocked(*asked, player)) return void(refuse(player, refusalOfBlocked(asked->name())));
  if (isAskedByOther(*asked, player))
    return notice(player, asked->name() + " đang trả lời một lời mời khác.");
  // Remembered before the request is sent, because the answer is checked against it.
  rememberWish(Wish::Trade, player, *asked);
  asked->send(TradeRequest{.askerId = player.id, .askedId = asked->id});
  notice(player, "Đang chờ " + asked->name() + " chấp nhận giao dịch.");
}

void answer(Player& player, const TradeAnswer& reply) {
  Player* const asker = player.world.findPlayer(reply.askerId);
  if (!asker || !takeWish(Wish::Trade, *asker, player)) {
    // Declining an invitation that has run out needs no message.
    if (reply.accept) refuse(player, "Lời mời giao dịch đã hết hạn.");
    return;
  }
  if (!reply.accept) return notice(*asker, player.name() + " đã từ chối giao dịch.");
  if (!mayTrade(player, *asker)) {
    for (Player* side : {asker, &player}) refuse(*side, "Không thể giao dịch lúc này.");
    return;
  }
  for (Player* side : {asker, &player})  // the client drops any other request when a trade begins
    std::erase_if(kWishes.of(*side), [](const auto& entry) { return entry.first.first == Wish::Trade; });
  // Fresh Tables for both, so nothing is left of an earlier offer or confirmation.
  kTable.of(player) = {.partnerId = asker->id};
  kTable.of(*asker) = {.partnerId = player.id};
  for (Player* side : {asker, &player})
    side->send(stBeginTradeUserCmd{.firstId = asker->id, .secondId = player.id});
}

void endTrade(Player& player, const auto& message) {
  // Fetched before the Tables are cleared, since it is found through them. Without a trade nothing
  // happens, so callers needn't check first.
  Player* const partner = partnerOf(player);
  if (!partner) return;
  for (Player* side : {&player, partner}) {
    kTable.of(*side) = {};
    side->send(message);
  }
}

void cancel(Player& player) {
  // The notice must come before endTrade, after which there is no partner to find.
  if (Player* const partner = partnerOf(player)) notice(*partner, player.name() + " đã hủy giao dịch.");
  endTrade(player, TradeCancelled{});
}

void fail(Player& player, const std::string& why) {
  if (Player* const partner = partnerOf(player))
    for (Player* side : {&player, partner}) refuse(*side, why);
  endTrade(player, TradeCancelled{});
}

void cancelIfParted(Player& player) {
  if (const Player* const partner = partnerOf(player); partner && partner->map != player.map) cancel(player);
}

constexpr char kCrossed[] = "Giao dịch đã hủy: vật phẩm thay đổi trong lúc xác nhận.";

// The partner, or null. A change that crosses the partner's confirmation ends the trade.
Player* partnerForChange(Player& player) {
  // It doesn't matter which of the two has confirmed. After fail the Tables are empty, so the last
  // line returns null and the caller stops.
  if (const Player* partner = partnerOf(player);
      partner && (kTable.of(player).confirmed || kTable.of(*partner).confirmed))
    fail(player, kCrossed);
  // Starts the time the partner has to wait before he may confirm.
  kTable.of(player).changedAt = Clock::now();
  return partnerOf(player);
}

// The number in what the partner is told.
uint32_t ownerFor(const Player& partner, const Player& player) {
  return player.world.habits.tradeCopies ? partner.id : player.id;
}

void offerItem(Player& player, const TradeOffer& request) {
  Player* const partner = partnerForChange(player);
  const _Object* const item = findItem(player, request.item.thisId);
  if (!partner) return;
  // Only things in the bag that aren't locked can be offered. Of money only silver is accepted,
  // and no more than the stack holds.
  if (!item || !item->location.isInBag() || item->locked ||
      (isMoney(item->baseId) && (item->baseId != item::Silver || request.item.count > item->count)))
    return fail(player, "Giao dịch đã hủy: có vật phẩm không thể giao dịch.");
  // The partner is shown the server's own copy of the item; from the request come just the place
  // and, for silver, the count.
  TradeOffer shown{
      .ownerId = ownerFor(*partner, player), .item = *item, .column = request.column, .row = request.row};
  if (item->baseId == item::Silver) {
    // An offer of 300 and then one of 500 make 500, not 800.
    shown.item.count = kTable.of(player).silver = request.item.count;
  } else if (!kTable.of(player).goods.emplace(+item->thisId, *item).second) {
    return;
  }
  partner->send(shown);
}

void withdraw(Player& player, const TradeWithdrawal& request) {
  Player* const partner = partnerForChange(player);
  // Silver isn't among the goods, so it can't be withdrawn here; a new amount replaces it.
  if (partner && kTable.of(player).goods.erase(+request.itemId))
    partner->send(TradeWithdrawal{.ownerId = ownerFor(*partner, player), .itemId = request.itemId});
}

// Whether the player still has all that was shown.
bool hasOffered(const Player& player) {
  const Table& table = kTable.of(player);
  // Having more than was offered is fine. With 500 offered and 400 left, the trade has to end.
  return countItem(player, item::Silver) >= table.silver &&
         std::ranges::all_of(table.goods, [&](const auto& shown) {
           const _Object* const item = findItem(player, shown.first);
           return item && item->location.isInBag() && isUnchanged(*item, shown.second);
         });
}

// Runs at every change of a player's items. During exchange it finds no partner, because the
// Tables are emptied first.
void endIfGoodsChanged(Player& player) {
  if (partnerOf(player) && !hasOffered(player))
    fail(player, "Giao dịch đã hủy: " + player.name() + " không còn giữ nguyên vật phẩm đã đặt.");
}

// Bots drop what they were given, so that their bags don't fill.
bool hasRoom(const Player& taker, const Player& giver) {
  const Table &own = kTable.of(taker), &other = kTable.of(giver);
  // What he has, less what he gives, plus what he gets: 900 - 200 + 500 = 1200. It can't fall
  // below zero as long as hasOffered holds, and 64 bits keep the sum from overflowing.
  const uint64_t silver = uint64_t{countItem(taker, item::Silver)} - own.silver + other.silver;
  // The cells of what he gives become free: one empty cell and two things given make room for
  // three.
  return taker.isBot || (freeBagCells(taker).size() + own.goods.size() >= other.goods.size() &&
                         silver <= findItemRow(taker.world, item::Silver)->maxCount);
}

std::vector<_Object> takeOffer(Player& giver, const Table& table) {
  std::vector<_Object> goods;
  goods.reserve(table.goods.size() + 1);
  // Relies on the goods still being there, which endIfGoodsChanged watches over until the trade
  // ends.
  for (const auto& [id, shown] : table.goods) goods.push_back(removeItem(giver, *findItem(giver, id)));
  if (table.silver && pay(giver, table.silver))
    goods.push_back(makeItem(giver.world, item::Silver, table.silver));
  return goods;
}

void exchange(Player& player, Player& partner) {
  // The trade ends first: what changes from here on doesn't concern it.
  const Table own = std::exchange(kTable.of(player), {}), other = std::exchange(kTable.of(partner), {});
  // Both offers are taken before either is handed over, because hasRoom has counted the cells this
  // frees.
  const std::vector<_Object> given = takeOffer(player, own), received = takeOffer(partner, other);
  const auto hand = [](Player& taker, const std::vector<_Object>& goods) {
    for (const _Object& item : goods) {
      if (taker.isBot) {
        // Only counted, not put in the bag; the count goes into the world's goods through
        // countingGoods below.
        addGoods(kDropped.of(taker.world), item.name.text(), +item.upgradeLevel, +item.count);
      } else {
        giveItem(taker, item);
      }
    }
    taker.send(TradeCompleted{});
  };
  hand(partner, given);
  hand(player, received);
}

void confirm(Player& player, const TradeConfirmed&) {
  Player* const partner = partnerOf(player);
  if (!partner) return;
  // Only the partner's changes matter. If he changed something at 10.0 s, a confirmation at 11.5 s
  // ends the trade and one at 12.0 s is accepted.
  if (Clock::now() < kTable.of(*partner).changedAt + kToSeeChange) return fail(player, kCrossed);
  kTable.of(player).confirmed = true;
  partner->send(TradeConfirmed{.value = player.id});
  // The first to confirm stops here; the second carries the trade through.
  if (!kTable.of(*partner).confirmed) return;
  // Checked this late because only now are both offers final.
  for (const auto& [taker, giver] : {std::pair{&player, partner}, std::pair{partner, &player}})
    if (!hasRoom(*taker, *giver))
      return fail(player, "Giao dịch đã hủy: hành trang của " + taker->name() + " đã đầy.");
  exchange(player, *partner);
}

// ---- Bots

// Who has a stall would give away what he sells there.
void botAnswers(Player& bot, const TradeRequest& request) {
  bot.after(300ms, [request](Player& self) {
    self.request(TradeAnswer{
        .accept = !self.hasState(State::Stall), .askerId = request.askerId, .askedId = request.askedId});
  });
}

// Three more things, then silver, then more of it, and one thing is taken back.
void haggle(Player& bot) {
  // A bot without the thing is given it first, so that it has something to offer.
  const auto offer = [](Player& self, uint32_t baseId, uint32_t count, uint8_t column) {
    if (!findInBag(self, baseId)) giveItem(self, baseId, count);
    const _Object* const item = findInBag(self, baseId);
    if (!item) return;
    TradeOffer request{.ownerId = self.id, .item = *item, .column = column};
    request.item.count = count;
    self.request(request);
  };
  bot.after(1s, [offer](Player& self) {
    for (uint8_t column = 1; const uint32_t baseId : {item::RawJade, item::Crystal, item::Silk})
      offer(self, baseId, 1, column++);
    offer(self, item::Silver, 300, 0);
  });
  // Replaces the 300 from before.
  bot.after(3s, [offer](Player& self) { offer(self, item::Silver, 500, 0); });
  bot.after(5s, [](Player& self) {
    if (const _Object* const item = findInBag(self, item::Crystal))
      self.request(TradeWithdrawal{.ownerId = self.id, .itemId = item->thisId});
  });
}

void botOffers(Player& bot, const stBeginTradeUserCmd&) {
  // Deferred even with no delay, so that the loop in answer can first tell both sides that the
  // trade has begun.
  bot.after(0ms, [](Player& self) {
    if (!findInBag(self, item::Ginseng)) giveItem(self, item::Ginseng);
    if (const _Object* item = findInBag(self, item::Ginseng))
      self.request(TradeOffer{.ownerId = self.id, .item = *item});
  });
  if (bot.world.habits.fullPeople) haggle(bot);
}

void botConfirms(Player& bot, const TradeConfirmed&) {
  // A little longer than kToSeeChange, as the partner may have changed his offer just before
  // confirming. By then the trade may be over, so his confirmation is looked at again.
  bot.after(kToSeeChange + 100ms, [](Player& self) {
    if (const Player* partner = partnerOf(self); partner && kTable.of(*partner).confirmed)
      self.request(TradeConfirmed{.value = self.id});
  });
}

// trade NAME
void askByCommand(Arguments& words) {
  // The request runs towards the named player: kPartnerName asks, and he is the one asked.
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
    when(events::itemsChanged, endIfGoodsChanged),
    when(events::countingGoods,
         [](World& world, Goods& goods) {
           for (const auto& [name, count] : kDropped.of(world)) goods[name] += count;
         }),
    observe<TradeRequest>(botAnswers),
    observe<stBeginTradeUserCmd>(botOffers),
    observe<TradeConfirmed>(botConfirms),
    command("trade", askByCommand),
};

}  // namespace
}  // namespace realm
