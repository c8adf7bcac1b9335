// How monsters of the older game roam and fight.
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderCombat.h"
#include "sandbox/realm/older/OlderLook.h"
#include "sandbox/realm/older/OlderPlaces.h"
#include "sandbox/realm/older/OlderTemplates.h"

namespace realm {
namespace {

// The standing distance is smaller than the reach, so a monster that has arrived beside its enemy
// can strike without another step.
constexpr int kReach = 70, kStandsApart = 40;  // map units from its enemy
// Roaming and chasing are measured from the monster's home, noticing from where it stands now.
constexpr int kRoamRadius = 120, kNoticeRadius = 180, kChaseRadius = 480;
constexpr int kAggressiveBelowLevel = 10;  // they leave alone who is so many levels above them
constexpr auto kAttackInterval = 1800ms, kStepInterval = 400ms;
constexpr int kSpawnedDamage = 5;
constexpr int kBareHands = 1;  // the skill of a plain blow

// An enemy of 0 means none. nextAction starts at the clock's epoch, so a new monster may act on
// its first tick.
struct Mind {
  uint32_t enemy = 0;
  Clock::time_point nextAction;
};
constexpr Unsaved<Mind> kMind;

// The chase is limited by how far the player is from the monster's home, so it can't be drawn away
// without end.
bool canFight(const OlderNpc& monster, const OlderPlayer& player) {
  return player.isAlive() && !isPeaceful(player.place) && player.inSight.contains(monster.id) &&
         distance(monster.info.home, player.place) <= kChaseRadius;
}

// The monster's foe comes first, then the enemy it already had; for both, neither the notice
// radius nor the level matters. Otherwise it takes the first suitable player in the list, not the
// nearest. A monster of level 5 starts on players up to level 14.
OlderPlayer* chooseEnemy(OlderNpc& monster) {
  for (const uint32_t id : {monster.foe, kMind.of(monster).enemy})
    if (OlderPlayer* const enemy = monster.world.findPlayer(id); enemy && canFight(monster, *enemy))
      return enemy;
  for (OlderPlayer& player : monster.world.players)
    if (canFight(monster, player) && distance(monster.place, player.place) <= kNoticeRadius &&
        player.level < monster.level + kAggressiveBelowLevel)
      return &player;
  return nullptr;
}

// Sets and announces a goal but doesn't move the monster itself. A goal that can't be walked on is
// dropped, and the former one stays.
void walk(OlderNpc& monster, const OlderPlace& goal) {
  if (!isWalkable(monster.world.base, goal)) return;
  monster.goal = goal;
  monster.world.sendToOnlookers(monster, FigureWalks{.npc = monster.id, .x = goal.x, .y = goal.y});
}

void strike(OlderNpc& monster, OlderPlayer& enemy) {
  OlderWorld& world = monster.world;
  // Makes the monster stand still for the blow.
  monster.goal = monster.place;
  // The blow is aimed at a figure: y carries the enemy's id instead of a coordinate.
  world.sendToOnlookers(
      monster,
      FigureUsesSkill{
          .npc = monster.id, .skill = kBareHands, .level = 1, .x = -1, .y = static_cast<int32_t>(enemy.id)});
  // Whole-number division: a damage of 5 gives 15 / 4 = 3 up to 25 / 4 = 6.
  const int damage = world.random(monster.info.damage * 3 / 4, monster.info.damage * 5 / 4);
  // The blow lands later, when either figure may be gone, so the ids are kept and looked up again.
  // An enemy who has reached a peaceful place by then is spared.
  world.after(kBlowLands, [&world, by = monster.id, at = enemy.id, damage] {
    OlderFigure* const striker = world.findFigure(by);
    OlderPlayer* const struck = world.findPlayer(at);
    if (striker && struck && !isPeaceful(struck->place)) landBlow(*struck, damage, *striker);
  });
}

// Beside the enemy, on the side from which the monster comes.
OlderPlace besides(const OlderPlace& enemy, const OlderPlace& from) {
  // With the enemy at x 500 and the monster coming from 300, the spot is 460; coming from 700, it
  // is 540.
  OlderPlace place = enemy;
  place.x += from.x < enemy.x ? -kStandsApart : kStandsApart;
  return place;
}

// Returns how long the action takes.
Clock::duration act(OlderNpc& monster) {
  OlderWorld& world = monster.world;
  Mind& mind = kMind.of(monster);
  OlderPlayer* const enemy = chooseEnemy(monster);
  // Runs once, when an enemy has just been lost: the monster is healed, forgets its foe and heads
  // home. mind.enemy still holds the former enemy here, so it must not be updated earlier.
  if (!enemy && mind.enemy != 0) {
    monster.life = monster.maxLife;
    monster.foe = 0;
    walk(monster, monster.info.home);
  }
  mind.enemy = enemy ? enemy->id : 0;
  if (enemy && distance(monster.place, enemy->place) <= kReach) {
    strike(monster, *enemy);
    return kAttackInterval;
  }
  // The short interval lets the monster aim anew as the enemy moves.
  if (enemy) {
    walk(monster, besides(enemy->place, monster.place));
    return kStepInterval;
  }
  OlderPlace goal = monster.info.home;
  goal.x += world.random(-kRoamRadius, kRoamRadius);
  goal.y += world.random(-kRoamRadius, kRoamRadius);
  // A monster still under way, for example home, keeps its goal; only its next time to act is
  // drawn.
  if (!monster.isMoving()) walk(monster, goal);
  return std::chrono::milliseconds(world.random(3000, 8000));
}

// The client works out the same from its table.
void gild(OlderNpc& monster) {
  // Multiplies the life and adds to the speed, so it must run once per monster. Setting gold first
  // makes the comparison in tick() fail from then on.
  monster.gold = monster.info.gold;
  monster.maxLife *= OlderGold::lifeFactor(monster.gold);
  monster.life = monster.maxLife;
  monster.speed += OlderGold::kSpeed;
  monster.world.sendToOnlookers(
      monster, FigureGolden{.npc = monster.id, .goldType = static_cast<uint16_t>(monster.gold)});
  sendFigureState(monster);
}

void tick(OlderWorld& world) {
  if (world.base.isFrozen) return;
  if (world.base.habits.olderFullFights)
    for (OlderNpc& monster : world.npcs)
      if (monster.gold != monster.info.gold) gild(monster);
  const Clock::time_point now = Clock::now();
  // A stunned monster keeps its nextAction, so if that has passed, it acts on the first tick after
  // the stun.
  for (OlderNpc& monster : world.npcs)
    if (monster.kind == OlderFigure::Monster && kMind.of(monster).nextAction <= now &&
        !(monster.states & StateFlag::kStunned))
      kMind.of(monster).nextAction = now + act(monster);
}

// older-spawn NAME ROW [DX DY]
void spawnByCommand(Arguments& words) {
  OlderPlayer& player = words.olderPlayer();
  const int row = words.number();
  // A row outside the table is moved to its first or last entry.
  const OlderMonster& monster =
      kOlderMonsters[std::clamp(row, 0, static_cast<int>(std::size(kOlderMonsters)) - 1)];
  OlderPlace place = player.place;
  // Without DX the monster stands 140 units away, beyond its reach of 70 but within the 180 at
  // which it notices players. DX alone leaves DY at 0.
  place.x += words.atEnd() ? 2 * kReach : words.number();
  place.y += words.atEnd() ? 0 : words.number();
  const OlderNpc& npc = player.world.addNpc({.row = monster.row,
                                             .name = monster.name,
                                             .home = place,
                                             .series = monster.series,
                                             .life = monster.life,
                                             .damage = kSpawnedDamage});
  words.answer = std::to_string(npc.id);
}

const Service kMonsters{
    when(events::older::tick, tick),
    command("older-spawn", spawnByCommand),
    command("older-wound",
            [](Arguments& words) {  // NAME ID DAMAGE: a blow of the character
              OlderPlayer& player = words.olderPlayer();
              OlderFigure* const target = player.world.findFigure(static_cast<uint32_t>(words.number()));
              const int damage = words.number();
              // An id that no figure has is ignored.
              if (target) wound(*target, damage, &player);
            }),
};

}  // namespace
}  // namespace realm
