// What happens to others in a whole night of automatic play (sandbox/hours), and what it has brought.
#include "protocol/Movement.h"
#include "protocol/Relive.h"
#include "sandbox/realm/Facts.h"
#include "sandbox/realm/world/Combat.h"
#include "sandbox/realm/world/Horses.h"
#include "sandbox/realm/world/Items.h"
#include "sandbox/realm/world/Maps.h"
#include "sandbox/realm/world/Npcs.h"
#include "sandbox/realm/world/Stats.h"

namespace realm {
namespace {

constexpr int kWhole = 1000;

struct Chronicle {
  int kills = 0, falls = 0, guardFalls = 0, drinks = 0;
};
constexpr Unsaved<Chronicle> kChronicle;

// ---- Wounds

struct Suffering {
  int permille = 0;  // of his life, each second
  uint32_t potions =
      0;  // that he has again when he has drunk the last one; a bot drinks below half of his life
  int guardPermille = 0;  // of his bodyguard's life
};
constexpr Unsaved<Suffering> kSuffering;

Npc* guardOf(const Player& player) {
  for (auto& [id, npc] : npcsOf(player.world))
    if (npc.pet && npc.pet->ownerId == player.id && npc.pet->kind == CompanionKind::Bodyguard) return &npc;
  return nullptr;
}

void callGuard(Player& player) { setFollower(player, CompanionKind::Bodyguard, npc::Bodyguard); }

void woundGuard(Player& player, int permille) {
  Npc* const guard = guardOf(player);
  if (!guard) return callGuard(player);
  guard->hp -= guard->maxHp * permille / kWhole;
  if (!guard->isAlive()) {
    ++kChronicle.of(player).guardFalls;
    return callGuard(player);
  }
  guard->world.sendToOnlookers(*guard, NpcHp{{}, guard->id, guard->hp, guard->maxHp});
}

void suffer(Player& player) {
  const Suffering& suffering = kSuffering.of(player);
  if (suffering.permille > 0) wound(player, statsOf(player).maxHp * suffering.permille / kWhole);
  if (suffering.potions > 0 && player.isBot && player.hp < statsOf(player).maxHp / 2)
    heal(player, statsOf(player).maxHp, 0);
  else if (suffering.potions > 0 && countItem(player, item::LargeHpPotion) == 0)
    giveItem(player, item::LargeHpPotion, suffering.potions);
  if (suffering.guardPermille > 0) woundGuard(player, suffering.guardPermille);
}

void fall(Player& player) {
  constexpr auto kOnTheGround = 20s;
  ++kChronicle.of(player).falls;
  if (!player.isBot) return;
  player.after(kOnTheGround, [](Player& bot) {
    bot.request(ReliveRequest{.tempId = bot.id, .option = ReliveOption::HereHealed});
  });
}

// suffers NAME PERMILLE [POTIONS]
void sufferByCommand(Arguments& words) {
  Suffering& suffering = kSuffering.of(words.player());
  suffering.permille = words.number();
  suffering.potions = words.atEnd() ? 0 : static_cast<uint32_t>(words.number());
}

// guard NAME PERMILLE
void guardByCommand(Arguments& words) {
  Player& player = words.player();
  kSuffering.of(player).guardPermille = words.number();
  callGuard(player);
}

// ---- Ways

struct Route {
  std::vector<Cell> places;
  size_t next = 0;
  std::chrono::seconds stay{};
  bool isWalking = false;
};
constexpr Unsaved<Route> kRoute;

void walkOn(Player& bot) {
  Route& route = kRoute.of(bot);
  const Cell goal = route.places[route.next];
  const std::vector<Cell> path = mapOf(bot).findPath(bot.cell, goal);
  if (!bot.isAlive() || bot.world.isFrozen) return bot.after(1s, walkOn);
  if (path.empty()) {
    route.next = (route.next + 1) % route.places.size();
    return bot.after(std::max(route.stay, 1s), walkOn);
  }
  bot.request(MoveRequest{.direction = directionTo(bot.cell, path.front()),
                          .kind = MoveKind::Walk,
                          .x = static_cast<uint16_t>(path.front().x),
                          .y = static_cast<uint16_t>(path.front().y)});
  bot.after(kStepTime, walkOn);
}

// route NAME SECONDS X Y...
void routeByCommand(Arguments& words) {
  Player& bot = words.player();
  if (!bot.isBot) throw std::runtime_error("Only characters of the realm walk by themselves.");
  Route& route = kRoute.of(bot);
  route.stay = std::chrono::seconds(words.number());
  route.places.clear();
  route.next = 0;
  while (!words.atEnd()) {
    const int x = words.number();
    route.places.push_back(mapOf(bot).nearestWalkable({x, words.number()}));
  }
  if (route.places.empty()) throw std::runtime_error("Where to?");
  if (!std::exchange(route.isWalking, true)) walkOn(bot);
}

// ---- The bag and the numbers

// fill-bag NAME: with gear, which doesn't stack.
void fillBagByCommand(Arguments& words) {
  Player& player = words.player();
  for (size_t free = freeBagCells(player).size(); free > 0; --free)
    giveItem(player, item::LeatherBracer, 1, false);
}

bool noteDrink(Player& player, const _Object& item) {
  constexpr uint32_t kMedicine[] = {ItemKind::Potion, ItemKind::LifeReserve, ItemKind::ManaReserve};
  const _ObjectBase* const row = findItemRow(player.world, item.baseId);
  if (row && std::ranges::count(kMedicine, +row->kind) > 0) ++kChronicle.of(player).drinks;
  return false;
}

// chronicle NAME: kills, falls, falls of his bodyguard, and medicine, since the last call.
void tellChronicle(Arguments& words) {
  const Chronicle its = std::exchange(kChronicle.of(words.player()), {});
  words.answer = engine::textf("%d %d %d %d", its.kills, its.falls, its.guardFalls, its.drinks);
}

// ---- Requests without effect

struct VainRequests {
  bool areCounted = false;
  Facts before;                      // about the character of the only client
  std::map<std::string, int> times;  // by step and content, since the last call
};
constexpr Unsaved<VainRequests> kVainRequests;

Facts factsOfClient(World& world) {
  Facts facts;
  for (Player& player : world.players)
    if (player.session) events::statingFacts(player, facts);
  return facts;
}

void beginRequest(World& world) {
  VainRequests& vain = kVainRequests.of(world);
  if (vain.areCounted) vain.before = factsOfClient(world);
}

void endRequest(World& world, const events::Cause& cause) {
  constexpr size_t kTime = 2, kTimeLength = 4;  // in the head of each message
  VainRequests& vain = kVainRequests.of(world);
  if (!vain.areCounted || !cause.session || cause.step == "ping" || factsOfClient(world) != vain.before)
    return;
  ++vain.times[cause.step + " " + std::string(cause.bytes).erase(kTime, kTimeLength)];
}

// vain-requests: how often the client has sent the one that has most often changed nothing for its character,
// and its step; since the last call, which begins to count.
void tellVainRequests(Arguments& words) {
  VainRequests& vain = kVainRequests.of(words.world);
  vain.areCounted = true;
  const auto most = std::ranges::max_element(vain.times, {}, [](const auto& entry) { return entry.second; });
  words.answer = most == vain.times.end()
                     ? "0"
                     : std::to_string(most->second) + " " + most->first.substr(0, most->first.find(' '));
  vain.times.clear();
}

const Service kNights{
    when(events::everySecond, suffer),
    when(events::died, fall),
    when(events::killed, [](Player& player, Npc&) { ++kChronicle.of(player).kills; }),
    when(events::itemUsed, noteDrink, -1),
    command("suffers", sufferByCommand),
    command("guard", guardByCommand),
    command("route", routeByCommand),
    command("fill-bag", fillBagByCommand),
    command("chronicle", tellChronicle),
    when(events::handling, beginRequest),
    when(events::handled, endRequest),
    command("vain-requests", tellVainRequests),
};

}  // namespace
}  // namespace realm
