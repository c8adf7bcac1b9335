// How monsters roam and fight, and what killing and gathering yield.
#include "sandbox/realm/world/Combat.h"
#include "sandbox/realm/world/GroundItems.h"
#include "sandbox/realm/world/Items.h"
#include "sandbox/realm/world/Maps.h"
#include "sandbox/realm/world/Sight.h"
#include "sandbox/realm/world/Stats.h"
#include "sandbox/realm/world/Teams.h"

namespace realm {
namespace {

// Roaming and chasing are measured from the monster's home, noticing from where it stands.
constexpr int kRoamRadius = 3, kNoticeRadius = 3, kChaseRadius = 14;
constexpr auto kAttackInterval = 1800ms, kReactionTime = 700ms;
// A light-footed player has the second chance instead of the first; they aren't added.
constexpr int kDodgeChance = 8, kLightFootedDodgeChance = 35;  // percent
constexpr uint32_t kAggressiveBelowLevel = 10;  // they leave alone who is so many levels above them
constexpr uint16_t kWeaponWearPerKill = 5;

// One row is one independent roll, made for each kill or gathering. Several rows may name the same
// item.
struct Yield {
  uint32_t npcId, baseId;
  // Compared with a roll from 0 to 99, so 100 succeeds every time.
  int percent;
  uint8_t level = 1;  // of a material
};
// Rolls don't exclude each other: one tiger can leave raw jade of levels 1, 2 and 3 at once, with
// chances of 60, 20 and 10 percent.
constexpr Yield kYields[] = {
    {npc::Boar, item::BoarTusk, 100},
    {npc::Boar, item::BoarMeat, 50},
    {npc::Boar, item::SmallHpPotion, 20},
    {npc::Wolf, item::Hide, 70},
    {npc::Wolf, item::Mushroom, 40},
    {npc::Wolf, item::LeatherBracer, 15},
    {npc::Buffalo, item::Hide, 90},
    {npc::Buffalo, item::LeatherArmor, 15},
    {npc::Buffalo, item::Wood, 40},
    {npc::Bandit, item::Silk, 60},
    {npc::Bandit, item::SteelBlade, 20},
    {npc::Bandit, item::MediumHpPotion, 40},
    {npc::Tiger, item::RawJade, 60},
    {npc::Tiger, item::StarStone, 35},
    {npc::BullKing, item::DragonRing, 50},
    {npc::BullKing, ItemId::TreasureChest, 100},
    {npc::GinsengPlant, item::Ginseng, 100},
    {npc::GinsengPlant, item::Mushroom, 50},
    {npc::IronVein, item::IronOre, 100},
    {npc::IronVein, item::Crystal, 25},
    // Medicine that its hunters can use, and materials of higher levels
    {npc::Boar, item::SmallMpPotion, 10},
    {npc::Wolf, item::SmallMpPotion, 10},
    {npc::Buffalo, item::SmallHpPotion, 15},
    {npc::Buffalo, item::SmallMpPotion, 10},
    {npc::Buffalo, item::Hide, 20, 2},
    {npc::Bandit, item::MediumMpPotion, 15},
    {npc::Bandit, item::Silk, 20, 2},
    {npc::Bandit, item::Silk, 10, 3},
    {npc::Tiger, item::GoodHpPotion, 15},
    {npc::Tiger, item::LastMpPotion, 15},
    {npc::Tiger, item::RawJade, 20, 2},
    {npc::Tiger, item::RawJade, 10, 3},
    {npc::BullKing, item::BestHpPotion, 20},
    {npc::BullKing, item::BestMpPotion, 20},
    {npc::BullKing, item::LifeFlask, 5},
};

// An enemyId of 0 means no enemy, and a default Cell means no goal. The default nextAction lies in
// the past, so a new monster acts on the next tick.
struct Mind {
  uint32_t enemyId = 0;
  Cell goal;
  Clock::time_point nextAction;
};
constexpr Unsaved<Mind> kMind;

// The others fight only once fightBack has given them an enemy.
bool isAggressive(const Npc& monster) { return monster.row.type != 0; }

// The distance counts from the monster's home, so a player can't lure it across the map: beyond 14
// cells from there it lets go.
bool canFight(const Npc& monster, const Player& player) {
  return player.isAlive() && player.inSight.contains(monster.id) &&
         distance(monster.home, player.cell) <= kChaseRadius;
}

// The present enemy is kept as long as it can be fought, whatever its level, which is what lets a
// peaceful monster pursue its attacker. Otherwise an aggressive one takes the first suitable
// player in the world's order, not the nearest. A monster of level 5 notices players up to level
// 14.
Player* chooseEnemy(Npc& monster) {
  Player* const enemy = monster.world.findPlayer(kMind.of(monster).enemyId);
  if (enemy && canFight(monster, *enemy)) return enemy;
  for (Player& player : monster.world.players)
    if (isAggressive(monster) && canFight(monster, player) &&
        distance(monster.cell, player.cell) <= kNoticeRadius &&
        player.character.level < monster.row.level + kAggressiveBelowLevel)
      return &player;
  return nullptr;
}

// Only for its effect. 0 is a plain blow.
uint16_t skillOf(const Npc& monster) {
  if (monster.npcId == npc::BullKing) return skill::Quake;
  return monster.npcId == npc::Wolf || monster.npcId == npc::Tiger ? uint16_t{skill::Claw} : 0;
}

void attack(Npc& monster, Player& player) {
  World& world = monster.world;
  monster.direction = directionTo(monster.cell, player.cell);
  // Sent before the dodge is rolled, so onlookers see the blow even when it misses.
  world.sendToOnlookers(monster, SkillCast{.casterId = monster.id,
                                           .targetId = player.id,
                                           .skillId = skillOf(monster),
                                           .direction = monster.direction,
                                           .parties = CastParties::NpcAtPlayer,
                                           .attackKind = AttackKind::Strike});
  if (world.random(0, 99) < (player.hasState(buff::LightFooted) ? kLightFootedDodgeChance : kDodgeChance))
    return hurt(player, monster, 0, HitKind::Dodge);
  const int level = static_cast<int>(monster.row.level);
  // Defense of 200 halves the damage. At level 10 the roll is 30 to 42; a roll of 36 against
  // defense 100 gives 36 * 200 / 300 = 24, or 12 if shielded. A blow that lands costs at least 1.
  const int damage = world.random(3 * level, 4 * level + 2) * 200 / (200 + statsOf(player).defense);
  hurt(player, monster, std::max(player.hasState(buff::Shielded) ? damage / 2 : damage, 1));
}

// Returns how long the action takes.
Clock::duration act(Npc& monster) {
  World& world = monster.world;
  Mind& mind = kMind.of(monster);
  Player* const enemy = chooseEnemy(monster);
  // The monster has just lost its enemy and found no other. It recovers fully and heads home. This
  // has to run before enemyId is overwritten below, and it is skipped when one enemy directly
  // replaces another.
  if (!enemy && mind.enemyId != 0) {
    monster.hp = monster.maxHp;
    world.sendToOnlookers(monster, NpcHp{{}, monster.id, monster.hp, monster.maxHp});
    mind.goal = monster.home;
  }
  mind.enemyId = enemy ? enemy->id : 0;
  if (enemy && distance(monster.cell, enemy->cell) <= 1) {
    attack(monster, *enemy);
    return kAttackInterval;
  }
  if (enemy) {
    // The result doesn't matter here: if the way is blocked, the monster tries again after the
    // time of a step.
    stepTowards(monster, enemy->cell);
    return stepTimeOf(monster);
  }
  const bool keepsWalking =
      mind.goal != Cell{} && world.random(0, 7) != 0;  // gives up a goal that it can't reach
  // When no step is possible, as at the goal, it falls through to a new goal.
  if (keepsWalking && stepTowards(monster, mind.goal)) return stepTimeOf(monster);
  // Chosen around home and not around the present cell, so that the monster doesn't drift away
  // over time. It may be a cell that can't be reached; the random giving up above deals with that.
  // The walk begins only after a rest of 2 to 7 seconds.
  mind.goal = {monster.home.x + world.random(-kRoamRadius, kRoamRadius),
               monster.home.y + world.random(-kRoamRadius, kRoamRadius)};
  return std::chrono::milliseconds(world.random(2000, 7000));
}

void tick(World& world) {
  if (world.isFrozen) return;
  const Clock::time_point now = Clock::now();
  // Each monster waits out the time its last action took. A slowed one waits twice as long, so its
  // blows come every 3600 ms instead of 1800.
  for (auto& [id, monster] : npcsOf(world))
    if (monster.isMonster() && monster.isAlive() && kMind.of(monster).nextAction <= now)
      kMind.of(monster).nextAction = now + act(monster) * (monster.hasState(buff::Slowed) ? 2 : 1);
}

void fightBack(Npc& monster, Player& attacker) {
  Mind& mind = kMind.of(monster);
  // Only the first blow sets the reaction time, which also cuts short a long rest. If each blow
  // did, quick attacks would keep the monster from ever acting.
  if (mind.enemyId == 0) mind.nextAction = Clock::now() + kReactionTime;
  // The latest attacker becomes the enemy, even if the monster was fighting someone else.
  mind.enemyId = attacker.id;
}

std::vector<_Object> rollYields(const Npc& npc) {
  std::vector<_Object> items;
  for (const Yield& yield : kYields) {
    // In a frozen world the roll is fixed at 99, so only rows of 100 percent yield: a boar then
    // leaves its tusk and nothing else.
    if (yield.npcId != npc.npcId || (npc.world.isFrozen ? 99 : npc.world.random(0, 99)) >= yield.percent)
      continue;
    items.push_back(makeItem(npc.world, yield.baseId));
    // The item counts its levels from 0, the table from 1.
    items.back().upgradeLevel = yield.level - 1;
  }
  return items;
}

void reward(Player& player, Npc& monster) {
  World& world = player.world;
  const int level = static_cast<int>(monster.row.level);
  // At level 5 this is 10 + 40 + 25 = 75, and the silver below is between 20 and 40.
  shareExperience(player, 10 + 8 * level + level * level);
  // Asked once, so that everything from one kill belongs to the same owner.
  const uint32_t ownerId = lootOwnerId(player);
  for (const _Object& item : rollYields(monster)) dropItem(monster, item, ownerId);
  dropItem(monster, makeItem(world, item::Silver, world.random(4 * level, 8 * level)), ownerId);
  // Wear stops before the weapon breaks: 6 goes down to 1, and a weapon at 5 or less stays as it
  // is.
  if (_Object* const weapon = wornItem(player, EquipCell::RightHand);
      weapon && weapon->dur > kWeaponWearPerKill) {
    weapon->dur -= kWeaponWearPerKill;
    player.send(ItemDurability{.thisId = weapon->thisId, .dur = weapon->dur});
  }
}

// Goes straight into the bag, unlike the loot of a kill. What doesn't fit falls to the ground
// beside the player, as his own.
void harvest(Player& player, const Npc& resource) {
  for (const _Object& item : rollYields(resource))
    if (!giveItem(player, item)) dropItem(player, item, player.id);
}

// spawn NAME NPC [DX DY]
void spawnByCommand(Arguments& words) {
  const Player& player = words.player();
  const int npcId = words.number();
  // The braces make sure that DX is read before DY; arguments in parentheses could be evaluated in
  // either order. Without them the monster appears two cells along x.
  const Cell offset = words.atEnd() ? Cell{2, 0} : Cell{words.number(), words.number()};
  words.answer = std::to_string(
      spawnNpc(words.world, npcId, player.map, {player.cell.x + offset.x, player.cell.y + offset.y}).id);
  updateSight(words.world);
}

// Freezing does two things: tick stops all monsters, and rollYields becomes predictable. The
// amount of silver in reward is still random.
const Service kMonsters{
    when(events::tick, tick),
    when(events::attacked, fightBack),
    when(events::killed, reward),
    when(events::gathered, harvest),
    command("spawn", spawnByCommand),
    command("freeze", [](Arguments& words) { words.world.isFrozen = words.onOrOff(); }),
};

}  // namespace
}  // namespace realm
