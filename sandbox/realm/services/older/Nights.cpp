// What whole nights of automatic play need: how the character sets out, gifts that not everybody can use
// everywhere, company, worn gear and poison. See sandbox/hours.
#include "older/world/items/KItem.h"
#include "protocol/older/Figures.h"
#include "protocol/older/Requests.h"
#include "protocol/older/Scripts.h"
#include "protocol/older/Teams.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderBag.h"
#include "sandbox/realm/older/OlderCombat.h"
#include "sandbox/realm/older/OlderLook.h"
#include "sandbox/realm/older/OlderLoot.h"
#include "sandbox/realm/older/OlderPlaces.h"
#include "sandbox/realm/older/OlderSkills.h"
#include "sandbox/realm/older/OlderTeams.h"

namespace realm {
namespace {

namespace bag = olderBag;

struct Night {
  int kills = 0, poisonedFor = 0;     // seconds
  std::map<std::string, int> events;  // since the last `older-chronicle`
  std::map<std::string, int> vain;    // requests since the last `older-vain`
  std::string goods;                  // after the last request
};
constexpr Unsaved<std::map<std::string, Night>> kNights;  // by the character's name

Night* nightOf(OlderWorld& world, const std::string& name) {  // null: this isn't his night
  auto& nights = kNights.of(world.base);
  const auto found = nights.find(name);
  return found == nights.end() ? nullptr : &found->second;
}

// ---- Gear and poison

void wearOut(OlderPlayer& player) {
  for (OwnedItem& item : bag::of(player)) {
    if (Place{item.place} != Place::Worn || item.durability < 2) continue;  // the client takes it off at 1
    --item.durability;
    player.send(DurabilityChanged{.item = item.id, .change = -1});
  }
}

void noteKill(OlderNpc& monster, OlderPlayer* killer) {
  constexpr int kKillsPerWear = 60, kPoisonous = 40, kPoisonLasts = 30;  // one of so many; seconds
  Night* const night = killer ? nightOf(killer->world, killer->name) : nullptr;
  if (!night) return;
  ++night->events["kills"];
  if (++night->kills % kKillsPerWear == 0) wearOut(*killer);
  if (monster.world.random(1, kPoisonous) > 1) return;
  night->poisonedFor = kPoisonLasts;
  killer->states = StateFlag::kPoisoned;
}

void suffer(OlderPlayer& player) {
  constexpr int kShare = 100;  // of his life, a second
  Night* const night = nightOf(player.world, player.name);
  if (!night || night->poisonedFor == 0) return;
  const bool isPoisoned = player.isAlive() && player.states & StateFlag::kPoisoned;  // else he is cured
  night->poisonedFor = isPoisoned ? night->poisonedFor - 1 : 0;
  if (!isPoisoned) return;
  if (night->poisonedFor == 0) player.states = 0;
  player.life = std::max(player.life - player.maxLife / kShare, 1);
  sendVitals(player);
  sendFigureState(player);
}

// ---- Company

enum class Part { Friend, Follower, Captain, AbsentCaptain };  // a friend is always wounded, and captains too

struct Company {
  Part part = Part::Friend;
  std::string player;  // empty: none
  Clock::time_point since;
};
constexpr Unsaved<Company> kCompany;

void walkTo(OlderPlayer& bot, const OlderPlace& goal) {
  constexpr size_t kSteps = 6;  // cells
  constexpr int kFar = 3000, kBeside = 150;
  if (distance(bot.place, goal) > kFar) return bringTo(bot, goal);
  if (distance(bot.place, goal) < kBeside) return;
  const auto path = olderMap(bot.world.base, goal.map).findPath(cellOf(bot.place), cellOf(goal));
  if (path.empty()) return bringTo(bot, goal);
  const OlderPlace next = olderPlaceOf(goal.map, path[std::min(path.size(), kSteps) - 1]);
  bot.request(Run{.x = next.x, .y = next.y});
}

// From one group of monsters to the next.
void lead(OlderPlayer& bot, const Company& company, const OlderPlayer& player) {
  constexpr const char* kGroups[] = {"monsters-3", "monsters-2"};
  constexpr int kNear = 500;
  constexpr auto kStays = std::chrono::minutes(4), kHunts = std::chrono::minutes(25),
                 kRests = std::chrono::minutes(5);
  const auto played = Clock::now() - company.since;
  if (company.part == Part::AbsentCaptain && played % (kHunts + kRests) > kHunts) {
    if (!isPeaceful(bot.place)) bringTo(bot, kOlderStart);
    return;
  }
  const size_t group = static_cast<size_t>(played / kStays) % std::size(kGroups);
  const SampleMap::Area& area = olderMap(bot.world.base, kOlderSouth).areas.at(kGroups[group]);
  walkTo(bot, olderPlaceOf(kOlderSouth, {area.x + area.width / 2, area.y + area.height / 2}));
  if (areTeammates(bot, player.id) || distance(bot.place, player.place) > kNear) return;
  bot.request(CreateTeam{});
  bot.request(InviteToTeam{.value = player.id});
}

void accompany(OlderPlayer& bot) {
  const Company& company = kCompany.of(bot);
  const OlderPlayer* const player = bot.world.findPlayer(company.player);
  if (company.player.empty() || !player) return;
  if (!bot.isAlive()) return bot.request(Revive{});
  const bool leads = company.part == Part::Captain || company.part == Part::AbsentCaptain;
  if (leads)
    lead(bot, company, *player);
  else if (!isPeaceful(player->place))  // else he waits for his friend
    walkTo(bot, player->place);
  if (company.part == Part::Follower || isPeaceful(bot.place)) return;
  constexpr int kLoses = 50, kKeeps = 5;  // shares of his life
  bot.life = std::max(bot.life - bot.maxLife / kLoses, bot.maxLife / kKeeps);
  sendFigureState(bot);
}

// older-company NAME BOT friend|follower|captain|absent-captain
void join(Arguments& words) {
  constexpr int kLevel = 80, kLife = 3000;
  const OlderPlayer& player = words.olderPlayer();
  OlderPlayer& bot = words.olderPlayer();
  bot.level = kLevel;
  bot.life = bot.maxLife = kLife;
  kCompany.of(bot) = {words.choice<Part>({{"friend", Part::Friend},
                                          {"follower", Part::Follower},
                                          {"captain", Part::Captain},
                                          {"absent-captain", Part::AbsentCaptain}}),
                      player.name, Clock::now()};
  bringTo(bot, player.place);
}

// ---- The beginning

// older-night NAME WEAPON SKILL POTIONS FACTION: he sets out with good gear, that skill, and of each main
// potion so many. Then use `older-switch`, which tells his client.
void begin(Arguments& words) {
  constexpr int kGearLevel = 8, kSkillLevel = 10, kPotionLevel = 3, kMoney = 100'000;
  OlderPlayer& player = words.olderPlayer();
  const std::string weapon = words.word();
  const int skill = words.number(), potions = words.number();
  player.sheet.faction = static_cast<int8_t>(words.number());
  std::erase_if(bag::of(player), [](const OwnedItem& item) { return Place{item.place} != Place::Worn; });
  const bag::Quality quality{.level = kGearLevel, .series = player.series, .blue = 3};
  const std::pair<const char*, Gear> gear[] = {{weapon.c_str(), Gear::Weapon}, {"scale", Gear::Armor},
                                               {"helmet", Gear::Helm},         {"boots", Gear::Boots},
                                               {"jade_belt", Gear::Belt},      {"steel_bracer", Gear::Cuff},
                                               {"beads", Gear::Amulet},        {"pendant", Gear::Pendant},
                                               {"gold_ring", Gear::Ring1},     {"gold_ring", Gear::Ring2}};
  for (const auto& [item, place] : gear) bag::wear(player, item, place, quality);
  bag::updateLook(player);
  for (const char* const potion : {"potion_life", "potion_mana"})
    bag::give(player, potion, {.count = potions, .level = kPotionLevel});
  bag::give(player, "portal");
  player.sheet.money = kMoney;
  learnOlderSkill(player, skill, kSkillLevel);
}

// older-gift NAME ITEM COUNT LEVEL minutes|map|below N: it ends after so many minutes, only works on that
// map, or only below that level
void give(Arguments& words) {
  constexpr int kSecondsPerMinute = 60;
  OlderPlayer& player = words.olderPlayer();
  const std::string name = words.word();
  const int count = words.number(), level = words.number();
  const auto kind = words.choice<int>({{"minutes", 0}, {"map", 1}, {"below", 2}});
  const int value = words.number();
  bag::Limits limits;
  if (kind == 0) {
    const auto end = static_cast<time_t>(Clock::wallSeconds()) + value * kSecondsPerMinute;
    std::tm date{};
    localtime_r(&end, &date);
    limits = {date.tm_year + 1900, date.tm_mon + 1, date.tm_mday, date.tm_hour, date.tm_min};
  } else {
    (kind == 1 ? limits.map : limits.level) = value;
  }
  const OwnedItem gift = bag::make(player, name, {.count = count, .level = level});
  bag::limit(player, gift.id, limits);
  if (!bag::add(player, gift)) throw std::runtime_error("the bag is full");
}

// ---- The chronicle

const char* sortOf(const OwnedItem& item) {
  const int genre = bag::recordOf(item).genre;
  return genre == ItemGenre::kEquipment ? "gear" : genre == ItemGenre::kMedicine ? "potions" : "other";
}

void noteLoot(OlderWorld& world, const OlderThing& thing, bool isTaken) {
  Night* const night = nightOf(world, thing.owner);
  if (night && thing.item) ++night->events[std::string(isTaken ? "taken-" : "left-") + sortOf(*thing.item)];
}

void noteDeath(OlderPlayer& player, OlderFigure*) {
  if (Night* const night = nightOf(player.world, player.name)) ++night->events["deaths"];
  const std::string& friendOf = kCompany.of(player).player;
  if (Night* const night = nightOf(player.world, friendOf)) ++night->events["friends-fallen"];
}

// older-chronicle NAME: what has happened since the last call, "deaths 1, kills 600, …". His night begins
// with the first one.
void tell(Arguments& words) {
  Night& night = kNights.of(words.world)[words.olderPlayer().name];
  words.answer.clear();
  for (const auto& [event, times] : std::exchange(night.events, {}))
    words.answer += (words.answer.empty() ? "" : ", ") + event + " " + std::to_string(times);
}

// Whatever he asks for about his goods should change them. Trips are no such requests, nor are blows.
void noteRequest(World&, const events::Cause& cause) {
  static const std::set<std::string> kAboutGoods{"older-use-item",  "older-buy",     "older-sell",
                                                 "older-repair",    "older-pick-up", "older-throw-item",
                                                 "older-move-item", "older-wear",    "older-store-money"};
  OlderPlayer* const player = cause.session ? cause.session->olderPlayer : nullptr;
  Night* const night = player ? nightOf(player->world, player->name) : nullptr;
  if (!night || !kAboutGoods.contains(cause.step)) return;
  std::string goods = std::to_string(player->sheet.money);
  for (const OwnedItem& item : bag::of(*player))
    goods += textf(" %u %d %d %d", item.id, item.place, item.count, item.durability);
  if (std::exchange(night->goods, goods) == goods) ++night->vain[cause.step];
}

// older-vain NAME: the request that has most often changed nothing since the last call, "older-sell 12"
void tellVain(Arguments& words) {
  auto& vain = kNights.of(words.world)[words.word()].vain;
  const auto most = std::ranges::max_element(vain, {}, [](const auto& one) { return one.second; });
  words.answer = most == vain.end() ? "none 0" : most->first + " " + std::to_string(most->second);
  vain.clear();
}

const Service kNightService{
    when(events::handled, noteRequest),
    command("older-vain", tellVain),
    command(
        "older-kills",  // NAME: in the whole night, also while his line is cut
        [](Arguments& words) { words.answer = std::to_string(kNights.of(words.world)[words.word()].kills); }),
    when(events::older::killed, noteKill),
    when(events::older::died, noteDeath),
    when(events::older::lootGone, noteLoot),
    when(events::older::everySecond, suffer),
    command("older-night", begin),
    command("older-gift", give),
    command("older-chronicle", tell),
    command("older-company", join),
    when(events::older::everySecond, accompany),
};

}  // namespace
}  // namespace realm
