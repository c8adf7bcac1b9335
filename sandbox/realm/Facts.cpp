/*
 * Turns a character's items and main data into named text values, and such a map into one line and
 * back. Both sides fill their maps with the same `addFacts` functions, so equal records give equal
 * text.
 */
#include "sandbox/realm/Facts.h"

#include <sstream>

#include "engine/base/Text.h"

namespace realm {

using engine::textf;

std::string toLine(const Facts& facts) {
  std::string line;
  // Gives "gold=20", a tab, "level=5", a tab, in the order of the map's keys. A name must not
  // contain an equals sign, nor either part a tab, or `readFacts` splits them elsewhere.
  for (const auto& [name, value] : facts) line.append(name).append("=").append(value).append("\t");
  return line;
}

Facts readFacts(const std::string& line) {
  Facts facts;
  std::istringstream text(line);
  // Splits at the first equals sign, so a value may contain more of them; a piece without one is
  // dropped.
  for (std::string fact; std::getline(text, fact, '\t');)
    if (const size_t end = fact.find('='); end != std::string::npos)
      facts[fact.substr(0, end)] = fact.substr(end + 1);
  return facts;
}

void addFacts(Facts& facts, const _Object& item) {
  const stObjectLocation at = item.location;
  // The item's number is the key, so a second record with the same number replaces the first.
  // Every location in a bag is written as one type, so the kind of bag makes no difference there.
  facts[textf("item %u", +item.thisId)] =
      textf("%u x %u (%s) at %u/%u/%u,%u, +%u, wear %u/%u", +item.count, +item.baseId,
            item.name.text().c_str(), at.isInBag() ? LocationType::Bag : at.type, at.table, at.x, at.y,
            +item.upgradeLevel, +item.dur, +item.maxDur);
}

void addFacts(Facts& facts, const t_MainUserData& data) {
  const std::pair<const char*, int64_t> values[] = {
      {"level", +data.level},
      {"most life", +data.maxHp},
      {"most mana", +data.maxMp},
      {"attack", +data.attackMax},
      {"magic attack", +data.magicAttackMax},
      {"defence", +data.defence},
      {"experience", +data.exp},
      {"experience for the next level", +data.nextLevelExp},
      {"constitution", +data.constitution},
      {"strength", +data.strength},
      {"agility", +data.agility},
      {"intelligence", +data.intelligence},
      {"spirit", +data.spirit},
      {"skill points", +data.skillPoints},
      {"attribute points", +data.unspentPoints},
      {"fighting mode", +data.pkMode},
      {"silver", +data.silver},
      {"gold", +data.money20},
      {"bonus points", +data.money30},
      {"school", +data.profession},
      {"title", +data.wornTitle},
  };
  for (const auto& [name, value] : values) facts[name] = std::to_string(value);
}

}  // namespace realm
