// Characters of the realm who come to a player of the older game: an enemy, a customer, or one who asks him
// something. They act by requests, as clients do.
#include "protocol/older/Figures.h"
#include "protocol/older/ItemViews.h"
#include "protocol/older/Requests.h"
#include "protocol/older/Scripts.h"
#include "protocol/older/Teams.h"
#include "protocol/older/Trades.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderBag.h"
#include "sandbox/realm/older/OlderCombat.h"
#include "sandbox/realm/older/OlderPlaces.h"

namespace realm {
namespace {

void goHome(OlderPlayer& bot) {
  bot.request(LeaveTeam{});
  bringTo(bot, kOlderStart);
}

// Until one of them is dead or out of the other's reach.
void fight(OlderPlayer& bot, uint32_t enemyId) {
  constexpr int kReach = 60, kBareHands = 1;
  constexpr auto kBlow = 700ms;
  if (!bot.isAlive()) return bot.request(Revive{});
  const OlderPlayer* const enemy = bot.world.findPlayer(enemyId);
  if (!enemy || !enemy->isAlive() || !areEnemies(bot, *enemy)) return goHome(bot);
  if (distance(bot.place, enemy->place) > kReach)
    bot.request(Run{.x = enemy->place.x, .y = enemy->place.y});
  else
    bot.request(UseSkill{.skill = kBareHands, .x = -1, .y = static_cast<int32_t>(enemyId)});
  bot.after(kBlow, [enemyId](OlderPlayer& fighter) { fight(fighter, enemyId); });
}

void answerEnmity(OlderPlayer& bot, const EnmityChanged& change) {
  constexpr int kHasBegun = 2;
  if (change.state == kHasBegun) fight(bot, static_cast<uint32_t>(change.npc));
}

void buyFirst(OlderPlayer& bot, const StallShown& stall, const Message& message) {
  constexpr std::chrono::seconds kLooks{3};
  const auto goods = message.list<OfferedItem>(sizeof stall, static_cast<size_t>(std::max(+stall.count, 0)));
  if (goods.empty()) return;
  bot.after(kLooks, [item = static_cast<uint32_t>(goods.front().m_ID)](OlderPlayer& customer) {
    customer.request(BuyFromStall{.item = item});
  });
}

// An enemy wins against a veteran who doesn't strike back.
constexpr int kStrength = 500, kLife = 3000;
constexpr int kMoney = 10'000;  // of a customer

struct Purpose {
  const char* name;
  void (*ask)(OlderPlayer& bot, uint32_t player);
};
constexpr Purpose kPurposes[] = {
    {"fight",
     [](OlderPlayer& bot, uint32_t player) {
       bot.sheet.strength = kStrength;
       bot.life = bot.maxLife = kLife;
       bot.request(DeclareEnmity{.value = static_cast<int32_t>(player)});
     }},
    {"buy",
     [](OlderPlayer& bot, uint32_t player) {
       bot.sheet.money = std::max(bot.sheet.money, kMoney);
       bot.request(AskStall{.npc = player});
     }},
    {"trade", [](OlderPlayer& bot, uint32_t player) { bot.request(AskTrade{.value = player}); }},
    {"team",
     [](OlderPlayer& bot, uint32_t player) {
       bot.request(CreateTeam{});
       bot.request(InviteToTeam{.value = player});
     }},
};

// older-visit-player BOT NAME fight|buy|trade|team
void visit(Arguments& words) {
  constexpr std::chrono::seconds kArrives{1}, kStays{30};  // the player's client has to see him first
  OlderPlayer &bot = words.olderPlayer(), &player = words.olderPlayer();
  const std::string name = words.word();
  const auto* const purpose = std::ranges::find(kPurposes, name, &Purpose::name);
  if (purpose == std::end(kPurposes)) throw std::runtime_error("unknown purpose: " + name);
  if (name == "buy")  // or his bag would be full some day
    std::erase_if(olderBag::of(bot),
                  [](const OwnedItem& item) { return item.place == static_cast<int>(Place::Bag); });
  bringTo(bot, player.place);
  bot.after(kArrives, [purpose, id = player.id](OlderPlayer& visitor) { purpose->ask(visitor, id); });
  if (name != "fight") bot.after(kStays, goHome);
}

const Service kVisitors{observe<EnmityChanged>(answerEnmity), observe<StallShown>(buyFirst),
                        command("older-visit-player", visit)};

}  // namespace
}  // namespace realm
