// How a trade between two players of the older game begins.
#include "protocol/older/Scripts.h"
#include "protocol/older/Trades.h"
#include "sandbox/realm/CommonRules.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderBag.h"
#include "sandbox/realm/older/OlderFriends.h"
#include "sandbox/realm/older/OlderLook.h"
#include "sandbox/realm/older/OlderSigns.h"
#include "sandbox/realm/older/OlderTalk.h"
#include "sandbox/realm/older/OlderTrade.h"

namespace realm {
namespace {

// Brings two players into a trade and takes them out again. ask notes a wish and tells the other
// player; his answer has to find that wish, and then begin runs once for each side. The shared
// state is one partner id per player, where 0 means no trade, and both sides have to point at each
// other while it lasts. Leaving or changing the map ends the trade through endTrade, which undoes
// both sides.
enum TradeState : uint8_t { kNothing, kOffered, kBegins };

void offer(OlderPlayer& player, const OfferTrade& request, const Message& message) {
  if (tradePartner(player)) return;
  // The text for the sign follows the fixed part of the request in the same message.
  showSign(player, olderSign::kTradeOpen, std::string(message.text(sizeof request)));
  player.send(TradeStateChanged{.answer = kOffered});
}
void close(OlderPlayer& player, const CloseTradeOffer&) {
  if (tradePartner(player)) return;
  showSign(player, olderSign::kNone);
  player.send(TradeStateChanged{.answer = kNothing});
}

void ask(OlderPlayer& player, const AskTrade& request) {
  OlderPlayer* const other = player.world.findPlayer(request.value);
  if (!other || other == &player || tradePartner(player)) return;
  if (hasBlocked(*other, player)) return tellOlder(player, refusalOfBlocked(other->name));
  if (tradePartner(*other)) return tellOlder(player, other->name + " đang giao dịch.");
  rememberWish(Wish::Trade, player, *other);
  other->send(TradeRequested{.value = player.id, .npc = player.id});
}

void begin(OlderPlayer& player, OlderPlayer& partner) {
  tradePartnerOf(player) = partner.id;
  showSign(player, olderSign::kTrading);
  player.send(TradeStateChanged{.answer = kBegins, .partner = partner.id});
  events::older::tradeBegins(player);
}
void answer(OlderPlayer& player, const AnswerTradeRequest& answer) {
  OlderPlayer* const asker = player.world.findPlayer(static_cast<uint32_t>(answer.npc));
  if (!asker || !takeWish(Wish::Trade, *asker, player)) {
    // Only an acceptance that comes too late gets an answer; a late refusal changes nothing.
    if (answer.accept) tellOlder(player, "Lời mời giao dịch đã hết hạn.");
    return;
  }
  constexpr uint16_t kRefused = 12;
  if (!answer.accept) return asker->send(ServerText{.number = kRefused, .parameter = player.id});
  if (tradePartner(player) == asker) return;  // each has asked the other one, and both agree
  // Who asked may have opened a stall or laid out a gift since then.
  const auto isBusy = [](const OlderPlayer& one) {
    return tradePartner(one) || !one.stall.empty() ||
           std::ranges::count(olderBag::of(one), static_cast<int>(Place::Give), &OwnedItem::place) > 0;
  };
  if (!isInView(player, *asker) || isBusy(player) || isBusy(*asker)) {
    for (OlderPlayer* one : {&player, asker}) tellOlder(*one, "Không thể giao dịch lúc này.");
    return;
  }
  // Each call links one side. While handlers of the first tradeBegins run, the asker has no
  // partner yet, so they can't count on both being linked.
  begin(player, *asker);
  begin(*asker, player);
}

const Service kRequests{
    on<OfferTrade>(Stage::OlderPlaying, "older-trade-offer", offer),
    on<CloseTradeOffer>(Stage::OlderPlaying, "older-trade-close", close),
    on<AskTrade>(Stage::OlderPlaying, "older-trade-ask", ask),
    on<AnswerTradeRequest>(Stage::OlderPlaying, "older-trade-answer", answer),
    when(events::older::leaving, [](OlderPlayer& player) { endTrade(player, false); }),
    when(events::older::changedMap, [](OlderPlayer& player) { endTrade(player, false); }),
    observe<TradeRequested>([](OlderPlayer& bot, const TradeRequested& request) {
      bot.request(AnswerTradeRequest{.accept = 1, .npc = static_cast<int32_t>(request.npc)});
    }),
};

}  // namespace

uint32_t& tradePartnerOf(const OlderPlayer& player) {
  static constexpr Unsaved<uint32_t> kPartner;
  return kPartner.of(player);
}

// Null also when the id is set but findPlayer has no such player, so callers must test the result.
OlderPlayer* tradePartner(const OlderPlayer& player) {
  const uint32_t id = tradePartnerOf(player);
  return id ? player.world.findPlayer(id) : nullptr;
}

// Ends both sides by calling itself for the partner. The own id is cleared first, which stops the
// recursion: for 5 and 7, endTrade(5) ends 7, which calls endTrade(5) again, and that returns
// because 5 has no partner left. So each side gets one TradeResult and one tradeEnds.
void endTrade(OlderPlayer& player, bool done) {
  OlderPlayer* const partner = tradePartner(player);
  tradePartnerOf(player) = 0;
  if (!partner) return;
  player.send(TradeResult{.value = done});
  events::older::tradeEnds(player, done);
  showSign(player, player.session ? olderSign::kNone : olderSign::kTradeOpen);  // bots trade again
  endTrade(*partner, done);
}

}  // namespace realm
