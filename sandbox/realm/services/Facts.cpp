// What the client of a player should know, for the tour. Teams, relations and quests add their part.
#include "sandbox/realm/Facts.h"

#include "model/States.h"
#include "sandbox/realm/world/Groups.h"
#include "sandbox/realm/world/Items.h"
#include "sandbox/realm/world/Skills.h"
#include "sandbox/realm/world/Stats.h"

namespace realm {
namespace {

// As far as other clients show it, too.
std::string appearance(const Player& player) {
  // Riding excludes being on foot, while the other parts are added in a fixed order, as in "is on
  // foot, sits, sells". The order has to stay fixed, for the texts are compared as a whole.
  return std::string(player.hasState(State::Riding) ? "rides" : "is on foot") +
         (player.hasState(State::Seated) ? ", sits" : "") + (player.hasState(State::Stall) ? ", sells" : "");
}

void stateOthers(Player& player, Facts& facts) {
  facts["looks"] = appearance(player);
  // Players out of sight are left out, as this client isn't expected to know how they look.
  for (const Player& other : player.world.players)
    if (player.inSight.contains(other.id)) facts["looks of " + other.name()] = appearance(other);
}

void stateOwn(Player& player, Facts& facts) {
  addFacts(facts, mainDataOf(player));
  facts["life"] = std::to_string(player.hp);
  facts["mana"] = std::to_string(player.mp);
  facts["map"] = player.map;
  facts["cell"] = std::to_string(player.cell.x) + "," + std::to_string(player.cell.y);
  for (const auto& [id, item] : itemsOf(player)) addFacts(facts, item);
  // A skill at level 0 is left out, so it counts the same as a skill without an entry.
  for (const auto& [id, level] : kSkills.of(player))
    if (level > 0) facts["skill " + std::to_string(id)] = std::to_string(level);
  for (const auto& [kind, name] : {std::pair(GroupKind::Guild, "guild"), {GroupKind::Family, "family"}}) {
    const Group* const group = groupOf(player.world, kind, player.name());
    // Having no group is stated as an empty text, so that a client which still shows a former one
    // differs.
    facts[name] = group ? group->name : "";
  }
}

// What always holds. A client states no law, so a broken one is reported as a difference.
void stateLaws(Player& player, Facts& facts) {
  // Two items that break the same law leave one entry, as the law's text is the key.
  const auto check = [&](const char* law, bool holds) {
    if (!holds) facts[std::string("law: ") + law] = "broken";
  };
  const Stats stats = statsOf(player);
  check("life and mana have a limit",
        player.hp >= 0 && player.hp <= stats.maxHp && player.mp >= 0 && player.mp <= stats.maxMp);
  // Exactly one of the two may be true, which is what comparing them with != tests.
  check("only who has no life is dead", player.isAlive() != player.hasState(State::Dead));
  for (const auto& [id, item] : itemsOf(player)) {
    // Compares addresses. If two items claim one cell, itemAt finds at most one of them, and the
    // law is broken for the other.
    check("one thing in a cell", itemAt(player, item.location) == &item);
    check("gear fits who wears it", !item.location.isWorn() || item.needLevel <= player.character.level);
  }
}

const Service kFacts{
    when(events::statingFacts, stateLaws),
    when(events::statingFacts, stateOwn),
    when(events::statingFacts, stateOthers),
    command("facts",
            [](Arguments& words) {
              Facts facts;
              // Raises the event instead of calling the functions above, so that the parts added
              // by other services are in the answer, too.
              events::statingFacts(words.player(), facts);
              words.answer = toLine(facts);
            }),
};

}  // namespace
}  // namespace realm
