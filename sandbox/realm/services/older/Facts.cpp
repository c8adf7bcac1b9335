// What the client of a player should know, for the tour. Teams, friends and tasks add their part.
#include "sandbox/realm/Facts.h"

#include <set>
#include <tuple>

#include "engine/base/Text.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderBag.h"
#include "sandbox/realm/older/OlderGuilds.h"
#include "sandbox/realm/older/OlderLook.h"

namespace realm {
namespace {

using engine::textf;

// As far as other clients show it, too.
std::string appearance(const OlderPlayer& player) {
  // A horse of 0 is a real one; only a negative number means that he walks.
  return textf("level %d, guild '%s', stall '%s'%s%s", player.level, player.guild.c_str(),
               player.stall.c_str(), player.doing == OlderFigure::Sits ? ", sits" : "",
               player.look.horse >= 0 ? ", rides" : "");
}

// His client may have his character some cells away, and not see who stands at the edge of his sight.
void stateOthers(OlderPlayer& player, Facts& facts) {
  // Places are in map units, so the 20 cells are multiplied by the size of one.
  constexpr int kCertain = 20 * OlderPlace::kCell;
  facts["looks"] = appearance(player);
  for (const OlderPlayer& other : player.world.players)
    if (player.inSight.contains(other.id) && distance(player.place, other.place) <= kCertain)
      facts["looks of " + other.name] = appearance(other);
}

void stateOwn(OlderPlayer& player, Facts& facts) {
  const OlderSheet& sheet = player.sheet;
  const Character& character = player.character;
  // One signed 64-bit type takes in all these numbers, whatever their own types are. Life and mana
  // are stated through withBonus, but stamina is stated as it is stored.
  const std::pair<const char*, int64_t> values[] = {
      {"level", player.level},
      {"life", withBonus(player.world, player.life)},
      {"most life", withBonus(player.world, player.maxLife)},
      {"mana", withBonus(player.world, sheet.mana)},
      {"most mana", withBonus(player.world, sheet.maxMana)},
      {"stamina", sheet.stamina},
      {"most stamina", sheet.maxStamina},
      {"experience", character.experience},
      {"attribute points", character.freePoints},
      {"skill points", character.skillPoints},
      {"strength", sheet.strength},
      {"dexterity", sheet.dexterity},
      {"vitality", sheet.vitality},
      {"energy", sheet.energy},
      {"money", sheet.money},
      {"stored money", sheet.storedMoney},
      {"Xu", sheet.xu},
      {"leadership", sheet.leadership},
      {"camp", player.camp},
      {"automatic play", player.playsItself},
      {"map", player.place.map},
  };
  for (const auto& [name, value] : values) facts[name] = std::to_string(value);
  facts["place"] = textf("%d,%d", player.place.x, player.place.y);
  for (const OwnedItem& item : olderBag::of(player)) {
    // A key holds one text, so a second item with the same number would replace the first and hide
    // the mistake. Instead both are kept, joined by "and", behind a warning. This needs facts that
    // hold no items yet when the loop begins.
    std::string& fact = facts[textf("item %u", item.id)];
    if (!fact.empty()) fact.insert(0, "two things have this number: ").append(" and ");
    fact += textf("%d x %s at %d/%d,%d, +%d, wear %d, price %d", item.count,
                  olderBag::nameOf(player.world, item.name.text(), item.level).c_str(), item.place, item.x,
                  item.y, item.enhancement, item.durability, item.price);
  }
  const OlderGuild* const guild = guildOf(player);
  // Without a guild the key is still there, with an empty text, so having none is a statement as
  // well. This comes from guildOf, while appearance uses the name stored in the player.
  facts["guild"] = guild ? guild->name : "";
}

// What always holds. A client states no law, so a broken one is reported as a difference.
void stateLaws(OlderPlayer& player, Facts& facts) {
  const OlderSheet& sheet = player.sheet;
  // Only a broken law leaves an entry, and later checks that hold don't take it away. So one bad
  // cell among many is enough.
  const auto check = [&](const char* law, bool holds) {
    if (!holds) facts[std::string("law: ") + law] = "broken";
  };
  check("life and mana have a limit",
        player.life >= 0 && player.life <= player.maxLife && sheet.mana >= 0 && sheet.mana <= sheet.maxMana);
  // Each taken cell is noted as place, x and y; emplace reports false for a cell that was there
  // already. A thing of 2 by 1 at 3,4 takes 3,4 and 4,4, so another one at 4,4 in the same place
  // breaks the law.
  std::set<std::tuple<int, int, int>> cells;
  for (const OwnedItem& item : olderBag::of(player)) {
    const PlaceInfo* const info = infoOf(Place{item.place});
    // The item's own size counts only in places that have info and a room of 0 or more. Elsewhere
    // the default size is used.
    const olderBag::Size size = info && info->room >= 0 ? olderBag::sizeOf(item) : olderBag::Size{};
    for (int x = 0; x < size.width; ++x)
      for (int y = 0; y < size.height; ++y)
        check("one thing in a cell", cells.emplace(item.place, item.x + x, item.y + y).second);
  }
}

const Service kFacts{
    when(events::older::statingFacts, stateLaws),
    when(events::older::statingFacts, stateOwn),
    when(events::older::statingFacts, stateOthers),
    command("older-facts",
            [](Arguments& words) {
              Facts facts;
              // The command raises the event instead of calling the functions above, so facts from
              // other services, such as the friends, are in the answer too.
              events::older::statingFacts(words.olderPlayer(), facts);
              words.answer = toLine(facts);
            }),
};

}  // namespace
}  // namespace realm
