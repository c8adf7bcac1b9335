// Damage, death and the return to life. Casting is in services/Casting.cpp.
#include "sandbox/realm/world/Combat.h"

#include "model/text/Money.h"
#include "protocol/Relive.h"
#include "sandbox/realm/world/Items.h"
#include "sandbox/realm/world/Notices.h"
#include "sandbox/realm/world/Sight.h"
#include "sandbox/realm/world/States.h"
#include "sandbox/realm/world/Stats.h"
#include "sandbox/realm/world/Travel.h"

namespace realm {
namespace {

constexpr auto kCorpseTime = 2500ms;
// Respawning counts from the death, not from the removal of the body: with 2.5 s and 12 s an
// ordinary NPC's place stays empty for 9.5 s. kCalmTime is how long a hit or a wound holds back
// recovery.
constexpr auto kRespawnTime = 12s, kCalmTime = 6s;
constexpr int kRecoveryPercent = 1, kSeatedRecoveryPercent = 5, kHealingPercent = 4, kReliveHerePercent = 30;
constexpr uint32_t kFullRelivePrice = 100;

// hurt() sets the first, which stops self-recovery of both HP and mana; wound() sets the second,
// which stops only that of HP.
constexpr Unsaved<Clock::time_point> kLastHurt, kLastWound;
constexpr Unsaved<std::set<uint32_t>> kGatherers;  // the ids of the players who have struck a resource

FighterKind kindOf(const Figure& figure) {
  return figure.isPlayer() ? FighterKind::Character : FighterKind::Npc;
}

void scheduleRemoval(const Npc& npc) {
  // Both tasks run later, so they take copies of what they need from npc: it is gone by the time
  // the second one runs.
  World& world = npc.world;
  world.after(npc.isResource() ? 0ms : kCorpseTime, [&world, id = npc.id] { removeNpc(world, id); });
  if (!npc.respawns) return;
  world.after(kRespawnTime, [&world, npcId = npc.npcId, map = npc.map, home = npc.home] {
    spawnNpc(world, npcId, map, home).respawns = true;
  });
}

void hurtNpc(Npc& npc, Figure& attacker) {
  Player* player = npc.world.findPlayer(attacker.id);
  // What a pet does counts for its owner. An attacker who isn't among the players has to be an Npc
  // for the cast to hold.
  if (!player && static_cast<Npc&>(attacker).pet)
    player = npc.world.findPlayer(+static_cast<Npc&>(attacker).pet->ownerId);
  // Comes before the test for death, so that the player whose strike finishes the resource is
  // counted too, even if it was the only strike.
  if (player && npc.isResource()) kGatherers.of(npc).insert(player->id);
  if (npc.isAlive()) {
    if (player) events::attacked(npc, *player);
    return;
  }
  // The lines below still use npc, so its removal must stay a task for later, even with a delay of
  // 0.
  scheduleRemoval(npc);
  if (npc.isResource()) {
    for (Player& each : npc.world.players)
      if (kGatherers.of(npc).contains(each.id) && each.inSight.contains(npc.id)) events::gathered(each, npc);
    return;
  }
  npc.world.sendToOnlookers(npc, NpcDied{.tempId = npc.id});
  if (player) events::killed(*player, npc);
}

void relive(Player& player, const ReliveRequest& request) {
  if (player.isAlive()) return;
  // Tested in this order, so that pay() is reached only for the paid option and never for a bot.
  // Who can't pay stays dead.
  if (request.option == ReliveOption::HereHealed && !player.isBot && !pay(player, kFullRelivePrice)) return;
  if (request.option == ReliveOption::HereHealed)
    systemLine(player, "Bạn đã trả " + formatMoneyString(kFullRelivePrice) + " để hồi phục hoàn toàn.");
  // Integer percent: with 1250 maximum HP, Here gives 1250 * 30 / 100 = 375. Every other option
  // gives the full amount.
  const int percent = request.option == ReliveOption::Here ? kReliveHerePercent : 100;
  const Stats stats = statsOf(player);
  player.send(CharacterRelived{
      {}, player.id, static_cast<uint32_t>(player.cell.x), static_cast<uint32_t>(player.cell.y)});
  // kill() does nothing while this state lasts, so it has to end before the player can die again.
  removeState(player, State::Dead);
  setHpAndMp(player, stats.maxHp * percent / 100, stats.maxMp * percent / 100);
  if (request.option != ReliveOption::Here && request.option != ReliveOption::HereHealed)
    teleportToTown(player);
}

void recover(Player& player) {
  if (!player.isAlive() || player.world.isFrozen) return;
  const Stats stats = statsOf(player);
  // The healing effect works in the middle of a fight too, as it comes before the test for calm.
  // With 2000 maximum HP it asks for 80 each second.
  if (player.hasState(buff::Healing)) heal(player, stats.maxHp * kHealingPercent / 100, 0);
  if (Clock::now() < kLastHurt.of(player) + kCalmTime ||
      (player.hp == stats.maxHp && player.mp == stats.maxMp))
    return;
  const int percent = player.hasState(State::Seated) ? kSeatedRecoveryPercent : kRecoveryPercent;
  const bool isWounded = Clock::now() < kLastWound.of(player) + kCalmTime;
  // The added 1 keeps small totals growing: 1% of 80 rounds down to 0, and 1 point still comes
  // back. Seated, with 2000, it is 1 + 100.
  setHpAndMp(player, isWounded ? player.hp : player.hp + 1 + stats.maxHp * percent / 100,
             player.mp + 1 + stats.maxMp * percent / 100);
}

void showTarget(Player& player, const SelectTargetRequest& request) {
  if (const Npc* const npc = findNpc(player.world, request.tempId)) {
    player.send(EntityHpMp{{}, MapEntityType::Npc, npc->id, npc->hp, npc->maxHp});
  } else if (const Player* const other = player.world.findPlayer(+request.tempId)) {
    const Stats stats = statsOf(*other);
    player.send(
        EntityHpMp{{}, MapEntityType::Character, other->id, other->hp, stats.maxHp, other->mp, stats.maxMp});
  }
  if (const Figure* const target = findFigure(player.world, request.tempId); target && target != &player)
    sendStates(player, *target);
}

void choosePkMode(Player& player, const PkModeChange& request) {
  if (request.mode <= PkAttackMode::Ally) setPkMode(player, request.mode);
}

std::string nameOf(const Figure& figure) {
  return figure.isPlayer() ? static_cast<const Player&>(figure).name()
                           : static_cast<const Npc&>(figure).row.name.text();
}

// Runs before kill(), so the handlers of `defeated` are called before those of `died`, while the
// loser isn't yet in the Dead state.
void tellOfDefeat(Player& loser, Figure& winner) {
  notice(loser, "Bạn đã bại dưới tay " + nameOf(winner) + ".");  // clients hide "đánh bại" from the chat
  if (!winner.isPlayer()) return;
  systemLine(static_cast<Player&>(winner), "Bạn đã đánh bại " + loser.name() + ".");
  events::defeated(loser, static_cast<Player&>(winner));
}

// hit NAME ATTACKER miss|dodge|divine
void hitByCommand(Arguments& words) {
  Player& player = words.player();
  Figure* const attacker = findFigure(words.world, static_cast<uint32_t>(words.number()));
  if (!attacker) throw std::runtime_error("No such attacker.");
  const auto kind =
      words.choice<HitKind>({{"miss", HitKind::Miss}, {"dodge", HitKind::Dodge}, {"divine", HitKind::Hit}});
  // A tenth of the current HP can't kill: 100 loses 10, and below 10 the damage is 0.
  if (kind == HitKind::Hit)
    hurt(player, *attacker, player.hp / 10, kind, StrikeLevel::Divine);
  else
    hurt(player, *attacker, 0, kind);
}

const Service kCombat{
    on<ReliveRequest>("relive", relive),
    on<SelectTargetRequest>("select", showTarget),
    on<PkModeChange>("pk-mode", choosePkMode),
    when(events::everySecond, recover),
    command("hit", hitByCommand),
    command("kill", [](Arguments& words) { kill(words.player()); }),
};

}  // namespace

Figure* findFigure(World& world, uint32_t tempId) {
  // The id alone tells the kinds apart, so player ids have to stay below kFirstNpcId.
  if (tempId >= kFirstNpcId) return findNpc(world, tempId);
  return world.findPlayer(tempId);
}

void hurt(Figure& defender, Figure& attacker, int damage, HitKind kind, StrikeLevel strike) {
  // A second blow on the same body would otherwise plan another removal and raise `killed` again.
  if (!defender.isAlive()) return;
  defender.hp = std::max(defender.hp - damage, 0);
  if (!defender.isPlayer() && static_cast<Npc&>(defender).isResource()) {
    defender.world.sendToOnlookers(defender,
                                   NpcHp{{}, defender.id, defender.hp, static_cast<Npc&>(defender).maxHp});
  } else {
    // Sent after the HP has been taken: `hp` is what remains, while `damage` is the whole blow. 20
    // HP and a blow of 50 give 0 and 50.
    defender.world.sendToSelfAndOnlookers(defender, HitReport{.defenderId = defender.id,
                                                              .defenderKind = kindOf(defender),
                                                              .kind = kind,
                                                              .attackerKind = kindOf(attacker),
                                                              .attackerId = attacker.id,
                                                              .hp = static_cast<uint32_t>(defender.hp),
                                                              .damage = damage,
                                                              .strike = strike});
  }
  if (!defender.isPlayer()) return hurtNpc(static_cast<Npc&>(defender), attacker);
  // A miss or a dodge gets here too, so it also interrupts recovery and makes the player stand up.
  kLastHurt.of(defender) = Clock::now();
  removeState(defender, State::Seated);
  if (defender.isAlive()) return;
  tellOfDefeat(static_cast<Player&>(defender), attacker);
  kill(static_cast<Player&>(defender));
}

void wound(Player& player, int damage) {
  if (!player.isAlive()) return;
  kLastWound.of(player) = Clock::now();
  if (damage >= player.hp) return kill(player);
  setHpAndMp(player, player.hp - damage, player.mp);
}

void setPkMode(Player& player, PkAttackMode mode) {
  player.character.pkMode = static_cast<uint32_t>(mode);
  player.send(PkModeChange{.mode = mode});
}

void kill(Player& player) {
  // Looks at the state and not at the HP, because hurt() calls this when the HP is already 0.
  if (player.hasState(State::Dead)) return;
  if (player.hasState(State::Riding)) setRiding(player, false);
  removeState(player, State::Seated);
  setHpAndMp(player, 0, player.mp);
  constexpr uint32_t kKillerBit = 1u << 16;
  player.send(CharacterDied{.tempId = player.id, .arrestChoice = mapDataOf(player).goodness & kKillerBit});
  systemLine(player, "Hồi phục tại chỗ: đầy sinh lực, giá " + formatMoneyString(kFullRelivePrice) + ".");
  addState(player, State::Dead);
  events::died(player);
}

void heal(Player& player, int hp, int mp) {
  const int oldHp = player.hp, oldMp = player.mp;
  // The numbers shown are measured and not taken from the arguments: if the maximum lets 950 rise
  // only to 1000, healing by 80 shows 50.
  setHpAndMp(player, player.hp + hp, player.mp + mp);
  for (const auto& [gain, kind] :
       {std::pair(player.hp - oldHp, PopKind::Hp), std::pair(player.mp - oldMp, PopKind::Mp)})
    if (gain > 0)
      player.world.sendToSelfAndOnlookers(player,
                                          ValuePop{{}, player.id, FighterKind::Character, gain, kind});
}

}  // namespace realm
