// The players of the older game that the realm plays: they walk about the town.
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderBag.h"
#include "sandbox/realm/older/OlderLook.h"
#include "sandbox/realm/older/OlderPlaces.h"
#include "sandbox/realm/older/OlderSigns.h"

namespace realm {
namespace {

using Worn = std::vector<std::pair<Gear, const char*>>;
// What addBot() needs to put a character into the town. The name is also the key of the bot's
// account, so two bots must not share one.
struct Walker {
  const char* name;
  int level;
  uint8_t isWoman;
  bool rides;
  Worn gear;
};
// addBots() places these one by one and addCrowd() borrows their looks by index. The first entry
// is special: it alone opens a trade sign.
const Walker kWalkers[] = {
    {"TiểuMai",
     20,  // newcomers can only choose newcomers for their team
     1,
     false,
     {{Gear::Helm, "straw_hat"}, {Gear::Armor, "leather"}, {Gear::Weapon, "sword"}, {Gear::Cape, "cape"}}},
    {"LãngTử", 32, 0, false, {{Gear::Armor, "scale"}, {Gear::Weapon, "saber"}, {Gear::Cape, "red_cape"}}},
    {"BạchLiên", 58, 1, true, {{Gear::Armor, "scale"}, {Gear::Weapon, "bow"}, {Gear::Horse, "bay_horse"}}},
    {"HắcPhong",
     67,
     0,
     true,
     {{Gear::Helm, "helmet"},
      {Gear::Armor, "leather"},
      {Gear::Weapon, "staff"},
      {Gear::Horse, "white_horse"}}},
};
constexpr int kStroll = 360;  // map units; less to the left, where the stick covers the ground
constexpr int kApart = 160;   // so that their names don't cover each other
constexpr int kLife = 400;

// Compares goals instead of present places, so a spot that somebody is still walking to counts as
// taken. The bot itself is left out, or its own last goal would rule out everything near it.
bool isFree(const OlderPlayer& bot, const OlderPlace& place) {
  const auto isThere = [&](const OlderFigure& other) {
    return &other != &bot && distance(other.goal, place) < kApart;
  };
  return isWalkable(bot.world.base, place) && std::ranges::none_of(bot.world.players, isThere) &&
         std::ranges::none_of(bot.world.npcs, isThere);
}

// Declared ahead because rest() and walk() call for each other in turn.
void walk(OlderPlayer&);

void rest(OlderPlayer& bot) { bot.after(std::chrono::milliseconds(bot.world.random(8000, 20000)), walk); }

void walk(OlderPlayer& bot) {
  // The next walk is set up first, so that none of the returns below can end the cycle. A bot that
  // is frozen, moving or away just tries again after its rest.
  rest(bot);
  const bool isAway = bot.place.map != kOlderTown;  // visits somebody
  if (bot.world.base.isFrozen || bot.isMoving() || isAway) return;
  OlderPlace place = kOlderStart;
  int tries = 10;  // a crowd leaves no room
  do {
    // Counted from the start of the town and not from where the bot stands, so that many walks
    // never add up to a long way off. With 360 units, x lies between 180 to the left and 360 to
    // the right.
    place.x = kOlderStart.x + bot.world.random(-kStroll / 2, kStroll);
    place.y = kOlderStart.y + bot.world.random(-kStroll, kStroll);
  } while (--tries > 0 && !isFree(bot, place));
  // After ten failed tries the last place may still be too close to somebody. That is accepted,
  // but ground that can't be walked on is not: then the bot stays until its next turn.
  if (isWalkable(bot.world.base, place)) bot.request(Walk{.x = place.x, .y = place.y});
}

// Each bot has an account of its own, with a password that nobody knows.
OlderPlayer& addBot(OlderWorld& world, const Walker& values, const OlderPlace& place) {
  Account& account = world.accounts.named("bot " + std::string(values.name));
  if (account.characters.empty()) {
    account.digest = "none";
    createCharacter(world, account, values.name, {.isWoman = values.isWoman, .place = place}, Preset::Walker,
                    static_cast<uint32_t>(values.level));
  }
  Character& character = account.characters.front();
  // Set on each call, not only for a new character, since one that exists already may hold another
  // level, place or life.
  character.level = static_cast<uint32_t>(values.level);
  sheetOf(character).place = place;
  sheetOf(character).life = sheetOf(character).maxLife = kLife;
  OlderPlayer& bot = world.enter(account, character, nullptr);
  // Gear gets a tenth of the level, kept within 1 to 10: level 67 wears gear of level 6, and a
  // level below 10 still gives 1.
  for (const auto& [gear, item] : values.gear)
    olderBag::wear(bot, item, gear, {.level = std::clamp(values.level / 10, 1, 10)});
  bot.look.horse = values.rides ? 0 : -1;
  olderBag::updateLook(bot);
  sendState(bot);
  return bot;
}

void addBots(OlderWorld& world) {
  // Walked through in step with kWalkers, so it needs at least as many entries as there are
  // walkers.
  constexpr OlderMapPlace kFromStart[] = {{160, 0}, {-140, 60}, {160, 300}, {-20, 300}};
  const OlderMapPlace* from = kFromStart;
  for (const Walker& walker : kWalkers) {
    const OlderPlace place{kOlderTown, kOlderStart.x + from->x, kOlderStart.y + from->y};
    ++from;
    OlderPlayer& bot = addBot(world, walker, place);
    if (&walker == kWalkers) showSign(bot, olderSign::kTradeOpen);  // the Vietnamese edition's menu needs it
    rest(bot);
  }
}

// older-crowd COUNT
void addCrowd(Arguments& words) {
  // kLooks must not exceed the number of entries in kWalkers, as it bounds the index into them.
  constexpr int kPerRow = 10, kLooks = 4;
  OlderWorld& world = *words.world.older;
  for (int i = 0, count = words.number(); i < count; ++i) {
    const std::string name = "LữKhách" + std::to_string(i + 1);
    const Walker& like = kWalkers[static_cast<size_t>(i % kLooks)];
    OlderPlace place = kOlderStart;
    // Rows of ten, two cells apart. Number 12 is in column 2 of row 1: six cells left of the start
    // and two cells less in y.
    place.x += (i % kPerRow - kPerRow / 2) * 2 * OlderPlace::kCell;
    place.y += (i / kPerRow - 2) * 2 * OlderPlace::kCell;
    rest(addBot(world, {name.c_str(), 10, like.isWoman, like.rides, like.gear}, place));
  }
}

const Service kBots{when(events::older::started, addBots, start::Characters),
                    command("older-crowd", addCrowd)};

}  // namespace
}  // namespace realm
