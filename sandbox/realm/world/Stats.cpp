#include "sandbox/realm/world/Stats.h"

#include "model/character/SuitRules.h"
#include "model/character/ZELEquipSuit.h"
#include "model/items/KindSets.h"
#include "protocol/Combat.h"
#include "sandbox/realm/world/Horses.h"
#include "sandbox/realm/world/Ids.h"
#include "sandbox/realm/world/Items.h"
#include "sandbox/realm/world/Npcs.h"
#include "sandbox/realm/world/States.h"

namespace realm {
namespace {

constexpr int kBaseAttribute = 5;

// The order of `_Object::attrs`.
constexpr Attribute kItemAttributes[] = {Strength, Intelligence, Agility, Spirit, Constitution};

void addGem(Stats& stats, const _ObjectBase& gem) {
  stats.maxHp += static_cast<int>(gem.addLife);
  stats.maxMp += static_cast<int>(gem.addMana);
  stats.attackMin += static_cast<int>(gem.physAttackMin);
  stats.attackMax += static_cast<int>(gem.physAttackMax);
  stats.magicMin += static_cast<int>(gem.magicAttackMin);
  stats.magicMax += static_cast<int>(gem.magicAttackMax);
  stats.defense += static_cast<int>(gem.physDefence);
  stats.magicDefense += static_cast<int>(gem.magicDefence);
}

// Whether the item's attack, life and mana are percentages of the character's own.
bool isInPercent(World& world, const _Object& item) {
  const _ObjectBase* const row = findItemRow(world, item.baseId);
  return row && (kPercentKinds.contains(row->kind) || row->kind == ItemKind::HorseCard);
}

void addItem(World& world, Stats& stats, const _Object& item) {
  if (!isInPercent(world, item)) {
    stats.maxHp += static_cast<int>(item.hp);
    stats.maxMp += static_cast<int>(item.mp);
    stats.attackMin += static_cast<int>(item.pAtkMin);
    stats.attackMax += static_cast<int>(item.pAtkMax);
    stats.magicMin += static_cast<int>(item.mAtkMin);
    stats.magicMax += static_cast<int>(item.mAtkMax);
  }
  stats.defense += static_cast<int>(item.pDef);
  stats.magicDefense += static_cast<int>(item.mDef);
  for (int i = 0; i < _Object::kAttributes; ++i)
    stats.attributes[kItemAttributes[i]] += item.attrs[i] + item.attrs2[i];
  for (int i = 0; i < _Object::kGems; ++i)
    if (const _ObjectBase* const gem = findItemRow(world, item.gems[i])) addGem(stats, *gem);
}

void addHorse(Stats& stats, const t_HorseData& horse) {
  stats.maxHp += horse.life;
  stats.attributes[Strength] += horse.strength;
  stats.attributes[Agility] += horse.agility;
  stats.attributes[Constitution] += horse.constitution;
}

// What costumes and the pages "Hiệu ứng bộ" and "Ngựa" promise. Only the largest sets, which nothing here
// makes, give points in place of percentages.
void addPercentages(const Player& player, Stats& stats) {
  int attack = 0, magic = 0, defense = 0, magicDefense = 0, life = 0, mana = 0;
  if (const auto horse = horseOf(player)) {
    attack = horse->attackPercent;
    magic = horse->magicAttackPercent;
    defense = horse->defencePercent;
    magicDefense = horse->magicDefencePercent;
  }
  std::vector<_Object> worn;
  for (const auto& [id, item] : itemsOf(player)) {
    if (!item.location.isWorn() || item.dur == 0) continue;
    worn.push_back(item);
    if (!isInPercent(player.world, item)) continue;
    attack += item.pAtkMax;
    magic += item.mAtkMax;
    life += static_cast<int>(item.hp);
    mana += static_cast<int>(item.mp);
  }
  const auto findRow = [&player](uint32_t baseId) { return findItemRow(player.world, baseId); };
  for (const auto& [rule, tier] : ZELEquipSuit::reachedBy(worn, findRow)) {
    if (!rule->inPercent) continue;
    attack += tier->values[0];
    magic += tier->values[0];
    defense += tier->values[1];
    magicDefense += tier->values[1];
    life += tier->values[2];
    mana += rule->lineNames.size() > 3 ? tier->values[3] : 0;
  }
  const auto raise = [](int& value, int percent) { value += value * percent / 100; };
  raise(stats.attackMin, attack);
  raise(stats.attackMax, attack);
  raise(stats.magicMin, magic);
  raise(stats.magicMax, magic);
  raise(stats.defense, defense);
  raise(stats.magicDefense, magicDefense);
  raise(stats.maxHp, life);
  raise(stats.maxMp, mana);
}

// Milliseconds per cell.
uint16_t stepTimeOf(const Player& player) {
  const int slowness = player.hasState(buff::Slowed) ? 2 : 1;
  return static_cast<uint16_t>(kStepTime.count() * slowness * (player.hasState(buff::LightFooted) ? 3 : 4) /
                               4);
}

uint32_t wornId(const Player& player, uint16_t equipCell) {
  const _Object* const item = wornItem(player, equipCell);
  return item ? item->baseId : 0;
}

// hp NAME HP [MP]
void setHpByCommand(Arguments& words) {
  Player& player = words.player();
  const int hp = words.number();
  if (hp < 1) throw std::runtime_error("Use the command kill.");
  if (!player.isAlive()) return;  // his client is asking him how to revive
  setHpAndMp(player, hp, words.atEnd() ? player.mp : words.number());
}

// Reads a name and a number, and passes them on.
auto withNumber(void (*function)(Player&, uint32_t)) {
  return [function](Arguments& words) {
    Player& player = words.player();
    function(player, static_cast<uint32_t>(words.number()));
  };
}

// The main data names the character, so it must come before the other two.
void sendOwnData(Player& player) {
  player.send(MainUserDataMessage{.data = mainDataOf(player)});
  characterChanged(player);
}

const Service kStats{
    when(events::entered, sendOwnData, entry::Character),
    command("hp", setHpByCommand),
    command("level", withNumber(setLevel)),
    command("experience", withNumber(gainExperience)),
};

EntityHpMp vitalsOf(const Player& player, const Stats& stats) {
  return {{}, MapEntityType::Character, player.id, player.hp, stats.maxHp, player.mp, stats.maxMp};
}

}  // namespace

Stats statsOf(const Player& player) {
  const int level = static_cast<int>(player.character.level);
  Stats stats;
  for (int i = 0; i < kAttributeCount; ++i)
    stats.attributes[i] = kBaseAttribute + level + kSpentPoints.of(player)[i];
  for (const auto& [id, item] : itemsOf(player))
    if (item.location.isWorn() && item.dur > 0) addItem(player.world, stats, item);
  if (const auto horse = horseOf(player)) addHorse(stats, *horse);

  const auto& values = stats.attributes;
  stats.maxHp += 80 + 15 * level + 8 * values[Constitution];
  stats.maxMp += 30 + 5 * level + 5 * values[Spirit];
  stats.attackMin += level + values[Strength];
  stats.attackMax += level + values[Strength] + 3;
  stats.magicMin += level + values[Intelligence];
  stats.magicMax += level + values[Intelligence] + 3;
  stats.defense += values[Agility] / 2;
  stats.magicDefense += values[Spirit] / 2;
  addPercentages(player, stats);
  events::computingStats(player, stats);
  return stats;
}

t_MainUserData mainDataOf(const Player& player) {
  const Character& character = player.character;
  const Stats stats = statsOf(player);
  const auto attribute = [&](Attribute which) { return static_cast<uint16_t>(stats.attributes[which]); };
  t_MainUserData data{};
  data.tempId = player.id;
  data.playerId = permanentId(player.id);
  data.level = static_cast<uint16_t>(character.level);
  data.hp = player.hp;
  data.maxHp = stats.maxHp;
  data.mp = player.mp;
  data.maxMp = stats.maxMp;
  data.attackMin = stats.attackMin;
  data.attackMax = stats.attackMax;
  data.magicAttackMin = stats.magicMin;
  data.magicAttackMax = stats.magicMax;
  data.defence = stats.defense;
  data.magicDefence = stats.magicDefense;
  data.exp = character.experience;
  data.nextLevelExp = experienceForNextLevel(character.level);
  data.constitution = attribute(Constitution);
  data.strength = attribute(Strength);
  data.agility = attribute(Agility);
  data.intelligence = attribute(Intelligence);
  data.spirit = attribute(Spirit);
  for (int i = 0; i < kAttributeCount; ++i) data.addedPoints[i] = kSpentPoints.of(player)[i];
  data.skillPoints = static_cast<uint16_t>(character.skillPoints);
  data.unspentPoints = static_cast<uint16_t>(character.freePoints);
  data.pkMode = static_cast<uint16_t>(character.pkMode);
  data.silver = countItem(player, item::Silver);
  data.money20 = countItem(player, item::Gold);
  data.money30 = countItem(player, item::BonusPoints);
  data.profession = character.school;
  events::describingMainData(player, data);
  return data;
}

t_MapUserData mapDataOf(const Player& player) {
  const Character& character = player.character;
  t_MapUserData data{};
  data.tempId = player.id;
  data.name.set(character.name);
  data.charType = character.isMale() ? 1 : 2;
  data.face = static_cast<uint16_t>(character.face);
  const uint32_t costume = wornId(player, EquipCell::Fashion);
  data.sculpt = {.mount = character.mount,
                 .hairStyle = character.hairStyle,
                 .body = costume != 0 ? costume : wornId(player, EquipCell::Body),
                 .leftHand = wornId(player, EquipCell::LeftHand),
                 .rightHand = wornId(player, EquipCell::RightHand)};
  data.hairColor = character.hairColour;
  data.moveSpeed = stepTimeOf(player);
  data.countryId = static_cast<uint8_t>(character.country);
  data.level = static_cast<uint8_t>(character.level);
  data.title.set(character.title);
  for (const auto& [state, end] : player.states) data.states.set(state);
  events::describingMapData(player, data);
  return data;
}

CharacterFullData fullDataOf(const Player& player) {
  CharacterFullData data{.tempId = player.id, .mainData = mainDataOf(player), .mapData = mapDataOf(player)};
  if (player.world.habits.quietStall) data.mapData.states.set(State::Stall, false);
  return data;
}

// Sends the full data rather than the main data, which would put a walking character back to its last cell.
void characterChanged(Player& player) {
  const Stats stats = statsOf(player);
  player.hp = std::min(player.hp, stats.maxHp);
  player.mp = std::min(player.mp, stats.maxMp);
  if (!player.isOnline()) return;
  const CharacterFullData data = fullDataOf(player);
  if (player.world.habits.shortData)
    player.send(MainUserDataMessage{.data = data.mainData});
  else
    player.send(data);
  player.world.sendToSelfAndOnlookers(player, CharacterData{.data = data.mapData});
  player.world.sendToOnlookers(player, vitalsOf(player, stats));  // for those who have chosen him
}

void setHpAndMp(Player& player, int hp, int mp) {
  const Stats stats = statsOf(player);
  player.hp = std::clamp(hp, 0, stats.maxHp);
  player.mp = std::clamp(mp, 0, stats.maxMp);
  player.world.sendToSelfAndOnlookers(player, vitalsOf(player, stats));
}

uint32_t experienceForNextLevel(uint32_t level) { return 60 + 40 * level * level; }

void gainExperience(Player& player, uint32_t amount) {
  Character& character = player.character;
  uint32_t level = character.level;
  uint64_t experience = uint64_t{character.experience} + amount;
  while (level < kMaxLevel && experience >= experienceForNextLevel(level))
    experience -= experienceForNextLevel(level++);
  character.experience = static_cast<uint32_t>(std::min<uint64_t>(experience, experienceForNextLevel(level)));
  player.send(ExperienceGained{.gain = amount, .total = character.experience});
  if (level > character.level) setLevel(player, level);
}

void setLevel(Player& player, uint32_t level) {
  Character& character = player.character;
  level = std::clamp(level, 1u, kMaxLevel);
  const uint32_t gained = level - std::min(level, character.level);
  character.level = level;
  character.freePoints += gained * kAttributePointsPerLevel;
  character.skillPoints += gained;
  if (player.isAlive()) {
    player.hp = statsOf(player).maxHp;
    player.mp = statsOf(player).maxMp;
  }
  characterChanged(player);
  if (gained == 0) return;
  player.world.sendToSelfAndOnlookers(player, LevelUp{.tempId = player.id});
  events::leveledUp(player);
}

}  // namespace realm
