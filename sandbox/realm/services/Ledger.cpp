// Watches the goods of all players in both games, for the tour. It notes what changes though nothing should
// change it, what a request that came twice has cost twice, and what a client asks for again by itself before
// it can know the answer.
#include "sandbox/realm/Ledger.h"

#include "sandbox/realm/Facts.h"
#include "sandbox/realm/older/OlderBag.h"
#include "sandbox/realm/older/OlderCombat.h"
#include "sandbox/realm/older/OlderGuilds.h"
#include "sandbox/realm/world/GroundItems.h"
#include "sandbox/realm/world/Groups.h"
#include "sandbox/realm/world/Items.h"

namespace realm {
namespace {

constexpr auto kSecondPress = 700ms;
constexpr size_t kMostRequests = 100;
const std::string kOlder = "older ";  // before the names of that game's characters
constexpr char kTime[] = "time";      // the cause of all that happens without a request

// These only move goods from one place or player to another, or change nothing about them.
const std::set<std::string> kMoves{"move-item",         "split-item",
                                   "arrange",           "pick-up",
                                   "send-mail",         "open-mail",
                                   "take-mail-goods",   "delete-mail",
                                   "return-mail",       "open-stall",
                                   "stall-goods",       "clear-stall",
                                   "view-stall",        "stall-buy",
                                   "trade-request",     "trade-answer",
                                   "trade-offer",       "trade-withdraw",
                                   "trade-confirm",     "trade-cancel",
                                   "guild-donate",      "enter",
                                   "older-enter",       "older-move-item",
                                   "older-drag-item",   "older-wear",
                                   "older-split",       "older-merge",
                                   "older-protect",     "older-lock-item",
                                   "older-set-quick",   "older-throw-item",
                                   "older-pick-up",     "older-store-money",
                                   "older-stall-buy",   "older-price",
                                   "older-open-stall",  "older-trade-ask",
                                   "older-trade-offer", "older-trade-answer",
                                   "older-trade-close", "older-offer-money",
                                   "older-guild-pay",   "older-guild-take",
                                   "older-decide-trade"};

// These take something and change no facts: flowers only count in the receiver's ranking, cards are only for
// the race, the client shows fireworks by itself, and one of the older game's channels costs money.
const std::set<std::string> kTakes{"flowers", "withdraw-from-race", "fireworks", "older-say"};

// These commands also give to a character who isn't in the game, whose goods aren't watched.
const std::set<std::string> kGivingCommands{"give", "stack", "experience"};

struct Spending {
  std::string bytes;
  Clock::time_point time;
};

// What a client has asked for since its player has last pressed something.
struct Asked {
  size_t presses = 0;
  const Connection* connection = nullptr;  // only to compare
  std::map<std::string, size_t> answers;   // by the request's bytes; a number as of `Connection::written`
};

struct Ledger {
  bool isOpen = false;
  std::map<std::string, Goods> owners;  // by character; of those who have left, what they had then
  Goods elsewhere;
  std::vector<std::string> notes;
  std::map<std::string, Spending> spendings;                 // the last of each character
  std::map<std::string, std::vector<std::string>> requests;  // of each character since they were asked for
  std::map<std::string, Asked> asked;                        // by each character
  std::map<std::string, Facts> facts;                        // about each character after its last request
};
constexpr Unsaved<Ledger> kLedger;

Goods goodsOf(const Player& player) {
  Goods goods{{"attribute points", player.character.freePoints},
              {"skill points", player.character.skillPoints}};
  for (const auto& [id, item] : itemsOf(player))
    addGoods(goods, item.name.text(), +item.upgradeLevel, +item.count);
  return goods;
}

Goods goodsOf(const OlderPlayer& player) {
  Goods goods{{"money", int64_t{player.sheet.money} + player.sheet.storedMoney},
              {"Xu", player.sheet.xu},
              {"attribute points", player.character.freePoints},
              {"skill points", player.character.skillPoints}};
  for (const OwnedItem& item : olderBag::of(player))
    addGoods(goods, item.name.text(), item.enhancement, item.count);
  return goods;
}

Goods goodsElsewhere(World& world) {
  Goods goods;
  events::countingGoods(world, goods);
  for (const auto& [id, lying] : groundItemsOf(world))
    addGoods(goods, lying.item.name.text(), +lying.item.upgradeLevel, +lying.item.count);
  for (const Group& group : allGroups(world)) goods["Bạc"] += static_cast<int64_t>(group.funds);
  for (const OlderGuild& guild : guildsOf(*world.older)) goods["money"] += guild.money;
  return goods;
}

void add(Goods& changes, const Goods& goods, int64_t sign) {
  for (const auto& [name, count] : goods) changes[name] += sign * count;
}

std::string textOf(const Goods& changes) {
  std::string text;
  for (const auto& [name, count] : changes)
    if (count != 0) text += " " + std::string(count > 0 ? "+" : "") + std::to_string(count) + " " + name;
  return text;
}

struct Changes {
  Goods owned, elsewhere;
};

// Since the last call.
Changes update(World& world) {
  Ledger& ledger = kLedger.of(world);
  Changes changes;
  const auto take = [&](const std::string& owner, const Goods& now) {
    const auto [known, isNew] = ledger.owners.try_emplace(owner, now);
    if (isNew) return;
    add(changes.owned, now, 1);
    add(changes.owned, std::exchange(known->second, now), -1);
  };
  for (const Player& player : world.players) take(player.name(), goodsOf(player));
  for (const OlderPlayer& player : world.older->players) take(kOlder + player.name, goodsOf(player));
  const Goods elsewhere = goodsElsewhere(world);
  add(changes.elsewhere, elsewhere, 1);
  add(changes.elsewhere, std::exchange(ledger.elsewhere, elsewhere), -1);
  return changes;
}

void note(World& world, const std::string& cause) {
  Ledger& ledger = kLedger.of(world);
  if (!ledger.isOpen) return;
  auto [owned, elsewhere] = update(world);
  Goods all = owned;
  add(all, elsewhere, 1);
  // Loot appears and disappears with time, but what somebody has only goes elsewhere, such as into a letter.
  const bool isLost = cause == kTime && std::ranges::any_of(owned, [&](const auto& change) {
                        return change.second < 0 && elsewhere[change.first] <= 0;
                      });
  if (const std::string changes = textOf(all); !changes.empty())
    ledger.notes.push_back((isLost || kMoves.contains(cause) ? "unexplained " : "") + cause + ":" + changes);
}

std::string ownerOf(const Session& session) {
  if (session.player) return session.player->name();
  return session.olderPlayer ? kOlder + session.olderPlayer->name : "";
}

// Without the time in the head of the newer game's messages.
std::string contentOf(const Session& session, std::string bytes) {
  if (!isOlder(session.stage)) bytes.replace(2, 4, 4, '\0');
  return bytes;
}

Facts factsOf(const Session& session) {
  Facts facts;
  if (session.player) events::statingFacts(*session.player, facts);
  if (session.olderPlayer) events::older::statingFacts(*session.olderPlayer, facts);
  std::erase_if(facts, [](const auto& fact) { return fact.first.starts_with("item "); });
  return facts;
}

// The newer game throws an item away by moving it nowhere.
bool throwsAway(const events::Cause& cause) {
  const Message message(cause.bytes.data(), cause.bytes.size());
  const auto* const move = message.as<stSwapObjectPropertyUserCmd>();
  return cause.step == "move-item" && move && move->to.type == LocationType::None;
}

void forgetAbsent(World& world) {
  std::erase_if(kLedger.of(world).owners, [&](const auto& entry) {
    return !entry.first.starts_with(kOlder) && !world.findPlayer(entry.first);
  });
}

// Whether the client repeats a request by itself: no answer has reached it since the first one, and the
// player has pressed nothing.
bool isAskedAgain(const World& world, Asked& asked, const Connection& connection,
                  const std::string& content) {
  const bool isNewLine = std::exchange(asked.connection, &connection) != &connection;
  if (std::exchange(asked.presses, world.presses) != world.presses || isNewLine) asked.answers.clear();
  const auto [known, isNew] = asked.answers.try_emplace(content);
  const size_t answer = std::exchange(known->second, connection.written());
  return !isNew && world.presses > 0 && connection.sent() < answer;
}

void noteRequest(World& world, const events::Cause& cause) {
  Ledger& ledger = kLedger.of(world);
  if (!ledger.isOpen) return;
  if (kGivingCommands.contains(cause.step)) forgetAbsent(world);
  const std::string owner = cause.session ? ownerOf(*cause.session) : "";
  const auto known = ledger.owners.find(owner);
  const Goods before = known == ledger.owners.end() ? Goods{} : known->second;
  note(world, throwsAway(cause) ? "throw-item" : cause.step);
  if (owner.empty()) return;
  std::vector<std::string>& requests = ledger.requests[owner];
  if (requests.size() < kMostRequests) requests.push_back(cause.step);
  const std::string content = contentOf(*cause.session, cause.bytes);
  if (isAskedAgain(world, ledger.asked[owner], cause.session->connection, content))
    ledger.notes.push_back("again " + cause.step);

  Goods lost;
  add(lost, ledger.owners[owner], 1);
  add(lost, before, -1);
  const bool gains = std::ranges::any_of(lost, [](const auto& change) { return change.second > 0; });
  std::erase_if(lost, [](const auto& change) { return change.second >= 0; });
  const Facts facts = factsOf(*cause.session), formerFacts = std::exchange(ledger.facts[owner], facts);
  if (lost.empty()) return;
  if (!gains && !kTakes.contains(cause.step) && !kMoves.contains(cause.step) && facts == formerFacts)
    ledger.notes.push_back("for nothing " + cause.step + ":" + textOf(lost));
  const Spending now{content, Clock::now()};
  const Spending former = std::exchange(ledger.spendings[owner], now);
  if (former.bytes == now.bytes && now.time - former.time < kSecondPress)
    ledger.notes.push_back("twice " + cause.step + ":" + textOf(lost));
}

std::string joined(std::vector<std::string>& lines) {
  std::string text;
  for (const std::string& line : lines) text += line + "\t";
  lines.clear();
  return text;
}

void checkSteps(World&) {
  for (const std::string& step : kMoves)
    if (!isGameStep(step)) throw std::logic_error("The ledger waits for a step that nobody has: " + step);
}

// Goods may have changed since the last request, and a lost line is none.
void noteLeaving(Player& player) { note(player.world, kTime); }
void noteOlderLeaving(OlderPlayer& player) { note(player.world.base, kTime); }
constexpr int kAfterTrades = 1;  // which end then

const Service kService{
    when(events::started, checkSteps),
    when(events::handling, [](World& world) { note(world, kTime); }),
    when(events::leaving, noteLeaving, kAfterTrades),
    when(events::older::leaving, noteOlderLeaving, kAfterTrades),
    when(
        events::older::died,
        [](OlderPlayer& player, OlderFigure*) { note(player.world.base, "older-defeat"); }, kAfterTrades),
    when(events::handled, noteRequest),
    command("ledger",  // begins, and returns the notes since the last call
            [](Arguments& words) {
              Ledger& ledger = kLedger.of(words.world);
              if (!ledger.isOpen) update(words.world);
              ledger.isOpen = true;
              words.answer = joined(ledger.notes);
            }),
    command("requests",  // NAME; older NAME
            [](Arguments& words) { words.answer = joined(kLedger.of(words.world).requests[words.rest()]); }),
};

}  // namespace
}  // namespace realm
