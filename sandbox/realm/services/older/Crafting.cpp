// Making things out of others: compounding, the smith's forge, and taking equipment apart.
#include "core/settings/KTabFile.h"
#include "protocol/older/Scripts.h"
#include "protocol/older/Windows.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderAwards.h"
#include "sandbox/realm/older/OlderBag.h"
#include "world/items/KItem.h"

namespace realm {
namespace {

namespace bag = olderBag;

enum Kind { Refine = 1, GemStones, Ores, Distill, Forge, Enchase, Atlas };

std::vector<OwnedItem*> itemsOf(const OlderPlayer& player, const CompoundItems& request) {
  std::vector<OwnedItem*> items;
  uint32_t ids[sizeof request.items / sizeof(uint32_t)];
  std::memcpy(ids, request.items, sizeof ids);
  for (const uint32_t id : ids) {
    if (id == 0) break;
    OwnedItem* const item = bag::find(player, id);
    if (!item || item->place != static_cast<int>(Place::Bag)) return {};
    items.push_back(item);
  }
  return items;
}

const char* const kAttributes[] = {"lifemax_v", "physicsres_p", "manamax_v",
                                   "coldres_p", "strength_v",   "fireres_p"};

// One piece of each material is used up; equipment stays and gets better.
void compound(OlderPlayer& player, const CompoundItems& request) {
  const std::vector<OwnedItem*> items = itemsOf(player, request);
  if (items.size() < 2) return bag::refuse(player);
  OwnedItem gear = *items[0];
  const int level = std::min(gear.level + 1, 10);
  std::vector<uint32_t> used;
  for (const OwnedItem* item : items) used.push_back(item->id);
  const std::string name = gear.name.text();
  for (const uint32_t id : used) bag::remove(player, id, 1);

  switch (request.kind) {
    case Refine: bag::give(player, name, {.level = level, .series = gear.series, .blue = 3}); break;
    case GemStones:
    case Ores: bag::give(player, name, {.level = level}); break;
    case Distill: bag::give(player, "attribute_ore", {.level = gear.level}); break;
    case Forge:
      bag::give(player, name,
                {.level = gear.level,
                 .series = gear.series,
                 .purple = {{"lifemax_v", gear.level}, {"physicsres_p", gear.level}}});
      break;
    case Enchase: {
      for (int i = 0; i < 6; ++i)
        if (gear.magic[i] == 0) {
          const OwnedItem model =
              bag::make(player, name, {.level = gear.level, .purple = {{kAttributes[i], gear.level}}});
          gear.magic[i] = model.magic[0];
          break;
        }
      bag::add(player, gear);
      break;
    }
    case Atlas: bag::give(player, "gold_armor", {.level = 10, .series = gear.series}); break;
    default: break;
  }
}

// The template that a smith makes of each kind.
constexpr const char* kForged[] = {"sword", "bow",       "leather", "ring",         "necklace",
                                   "boots", "jade_belt", "helmet",  "steel_bracer", "pendant"};

void forge(OlderPlayer& player, int kind, int series, int level) {
  if (kind < 0 || kind >= 10 || series < 1 || series > 5 || level < 1 || level > 10)
    return bag::refuse(player);
  // As in "\settings\duanzhao.txt"
  const int pieces = 2 + level, money = 500 * level * (kind > 1 ? 1 : 2);
  if (bag::countOf(player, "broken_gear") < pieces || !bag::pay(player, money)) return bag::refuse(player);
  bag::take(player, "broken_gear", pieces);
  bag::give(player, kForged[kind], {.level = level, .series = series - 1, .blue = 4});
}

void dismantle(OlderPlayer& player, uint32_t id) {
  const OwnedItem* const item = bag::find(player, id);
  if (!item || item->place != static_cast<int>(Place::Bag)) return bag::refuse(player);
  const int level = item->level;
  bag::remove(player, id);
  bag::give(player, "bluestone", {.level = std::max(level / 3, 1)});
}

void runScript(OlderPlayer& player, const DoServerScript& request) {
  constexpr int kDismantle = -1, kForge = -2;
  switch (request.values[0]) {
    case kDismantle: return dismantle(player, static_cast<uint32_t>(request.values[1]));
    case kForge: return forge(player, request.values[1], request.values[2], request.values[3]);
    default:
      if (!giveOlderAward(player, request.values[0], request.values[1])) bag::refuse(player);
  }
}

// The plain client's key for upgrades asks for this window.
void openSystemWindow(OlderPlayer& player, const RunServerScript& request) {
  constexpr int kUpgrade = 2, kWeapon = 0;
  if (request.values[0] == kUpgrade) player.send(OpenForge{.value = kWeapon});
}

// older-craft NAME compound|engraving|forge [KIND]: opens the window
void openByCommand(Arguments& words) {
  OlderPlayer& player = words.olderPlayer();
  const std::string window = words.word();
  if (window == "compound") player.send(OpenCompound{});
  if (window == "engraving") player.send(OpenEngraving{});
  if (window == "forge") player.send(OpenForge{.value = static_cast<uint8_t>(words.number())});
}

const Service kCrafting{
    on<CompoundItems>(Stage::OlderPlaying, "older-compound", compound),
    on<DoServerScript>(Stage::OlderPlaying, "older-script", runScript),
    on<RunServerScript>(Stage::OlderPlaying, "older-system-window", openSystemWindow),
    command("older-craft", openByCommand),
};

}  // namespace
}  // namespace realm
