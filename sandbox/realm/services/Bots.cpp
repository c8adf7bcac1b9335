// The players that the realm plays: the partner, who stands near the start, and some who walk about town. One
// of them is an enemy who attacks others.
#include "protocol/Movement.h"
#include "protocol/Relive.h"
#include "protocol/Skills.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/world/Combat.h"
#include "sandbox/realm/world/Ids.h"
#include "sandbox/realm/world/Npcs.h"
#include "sandbox/realm/world/States.h"
#include "sandbox/realm/world/Travel.h"

namespace realm {
namespace {

const Character kPartner{
    .name = kPartnerName, .level = 45, .face = 2, .hairStyle = 2, .hairColour = 0x6B4226};
const Character kWalkers[] = {
    {.name = "LãngTử", .level = 32, .face = 3, .hairStyle = 3},
    {.name = "BạchLiên", .level = 58, .face = 4, .hairStyle = 4},
    {.name = kEnemyName, .level = 67, .country = 2, .face = 5, .hairStyle = 5, .hairColour = 0xA8442C},
    {.name = "ThuCúc", .level = 19, .face = 6, .hairStyle = 6, .hairColour = 0x6B4226},
};

constexpr Unsaved<std::vector<Cell>> kPath;  // the next cell is the last

// A place in front of one of the townspeople, and not where the name of another player is.
Cell randomErrand(World& world) {
  constexpr int kApart = 3;  // as wide as a name
  Cell cell;
  const auto isThere = [&cell](const Player& other) {
    const std::vector<Cell>& path = kPath.of(other);
    return other.map == kTown && distance(path.empty() ? other.cell : path.front(), cell) < kApart;
  };
  int tries = 10;  // a crowd leaves no room
  do {
    const Npc& visited = *findNpcOfKind(world, world.random(npc::Elder, npc::Trainer));
    cell = mapOf(visited).nearestWalkable({visited.cell.x + world.random(-3, 3), visited.cell.y + 3});
  } while (--tries > 0 && std::ranges::any_of(world.players, isThere));
  return cell;
}

MoveKind paceOf(const Player& bot) {
  if (bot.hasState(State::Riding)) return MoveKind::Ride;
  return bot.world.habits.fullPeople && bot.id % 2 == 0 ? MoveKind::Run : MoveKind::Walk;
}

// Returns how long the step takes.
Clock::duration step(Player& bot, Cell next) {
  const MoveKind kind = paceOf(bot);
  bot.request(MoveRequest{.direction = directionTo(bot.cell, next),
                          .kind = kind,
                          .x = static_cast<uint16_t>(next.x),
                          .y = static_cast<uint16_t>(next.y)});
  return kStepTime / static_cast<int>(kind);
}

// Riders change between horse and feet, and everybody has some blessings.
void live(Player& bot) {
  constexpr int kBlessings = 16;
  bot.character.mount = npc::Horse;
  bot.request(MountRequest{});  // refused below a certain level
  for (int i = 0, count = bot.world.random(3, kBlessings); i < count; ++i)
    addState(bot, static_cast<uint16_t>(buff::FirstBlessing + i),
             std::chrono::seconds(bot.world.random(10, 600)));
  addState(bot, static_cast<uint16_t>(State::VipFirst + bot.id % 10));
}

void walk(Player& bot) {
  std::vector<Cell>& path = kPath.of(bot);
  if (bot.world.isFrozen || bot.map != kTown) return bot.after(1s, walk);
  if (path.empty() || distance(bot.cell, path.back()) > 1) {
    if (bot.world.habits.fullPeople) live(bot);
    path = mapOf(bot).findPath(bot.cell, randomErrand(bot.world));
    std::ranges::reverse(path);
    return bot.after(std::chrono::milliseconds(bot.world.random(2000, 9000)), walk);
  }
  const Cell next = path.back();
  path.pop_back();
  bot.after(step(bot, next), walk);
}

// ---- The enemy

struct Feud {
  uint32_t victimId = 0;  // 0: none
  Clock::time_point endsAt;
};
constexpr Unsaved<Feud> kFeud;

// Until one of them has fallen or left the map, or the time is over. Then he returns to town.
void fight(Player& bot) {
  constexpr auto kBlowTime = 1200ms, kOnTheGround = 5000ms;
  const Player* const victim = bot.world.findPlayer(kFeud.of(bot).victimId);
  if (!bot.isAlive()) {
    kFeud.of(bot) = {};
    return bot.after(kOnTheGround, [](Player& self) {
      self.request(ReliveRequest{.tempId = self.id, .option = ReliveOption::InTown});
    });
  }
  if (!victim || !victim->isAlive() || victim->map != bot.map || Clock::now() > kFeud.of(bot).endsAt) {
    kFeud.of(bot) = {};
    return teleportToTown(bot);
  }
  if (distance(bot.cell, victim->cell) > 1) {
    const std::vector<Cell> path = mapOf(bot).findPath(bot.cell, victim->cell);
    return bot.after(path.empty() ? kStepTime : step(bot, path.front()), fight);
  }
  bot.request(SkillCast{.casterId = bot.id,
                        .targetId = victim->id,
                        .skillId = kSkillPlainAttack,
                        .direction = directionTo(bot.cell, victim->cell),
                        .parties = CastParties::PlayerAtPlayer,
                        .attackKind = AttackKind::Strike});
  bot.after(kBlowTime, fight);
}

// attack NAME SECONDS
void attackByCommand(Arguments& words) {
  constexpr int kComesFrom = 5;  // cells away
  const Player& victim = words.player();
  Player& enemy = *words.world.findPlayer(kEnemyName);
  if (!enemy.isAlive() || kFeud.of(enemy).victimId != 0) throw std::runtime_error("He is fighting already.");
  kFeud.of(enemy) = {victim.id, Clock::now() + std::chrono::seconds(words.number())};
  teleport(enemy, mapOf(victim), {victim.cell.x + kComesFrom, victim.cell.y});
  enemy.request(PkModeChange{.mode = PkAttackMode::All});
  enemy.after(kStepTime, fight);
}

// Each bot has an account of its own, with a password that nobody knows.
Player& addBot(World& world, const Character& values, Preset preset, Cell cell) {
  Account& account = world.accounts.named("bot " + values.name);
  if (account.characters.empty()) {
    account.digest = "none";
    createCharacter(world, account, values, preset);
  }
  Character& character = account.characters.front();
  if (preset == Preset::Walker) character.mount = 0;  // he may have ridden before
  character.map = kTown;
  character.x = cell.x;
  character.y = cell.y;
  return world.enter(character, nullptr);
}

void addBots(World& world) {
  const Cell start = findMap(world, kTown)->spot("start");
  addBot(world, kPartner, Preset::Partner, Cell{start.x + 2, start.y + 1});
  for (const Character& walker : kWalkers) walk(addBot(world, walker, Preset::Walker, randomErrand(world)));
}

// crowd COUNT
void addCrowd(Arguments& words) {
  const Cell start = findMap(words.world, kTown)->spot("start");
  constexpr int kPerRow = 8;
  for (int i = 0, count = words.number(); i < count; ++i) {
    const uint32_t face = 1 + i % 6;
    addBot(words.world,
           {.name = "LữKhách" + std::to_string(i + 1), .level = 10, .face = face, .hairStyle = face},
           Preset::Walker, {start.x - 7 + 2 * (i % kPerRow), start.y - 5 + 3 * (i / kPerRow)});
  }
}

const Service kBots{when(events::started, addBots, start::Characters), command("crowd", addCrowd),
                    command("attack", attackByCommand)};

}  // namespace
}  // namespace realm
