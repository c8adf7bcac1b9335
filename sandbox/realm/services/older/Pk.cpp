// Fights between players of the older game: the mode that everybody chooses, and declared enmities.
#include <cstring>

#include "older/world/items/KItem.h"
#include "protocol/older/PlayerValues.h"
#include "protocol/older/Scripts.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderBag.h"
#include "sandbox/realm/older/OlderCombat.h"
#include "sandbox/realm/older/OlderLook.h"
#include "sandbox/realm/older/OlderTalk.h"
#include "sandbox/realm/older/OlderTeams.h"

namespace realm {
namespace {

// Decides which players may hit one another and what a defeat costs. A declared enmity is kept as
// a pair of mirrored records that share one number; it counts down, then allows blows, and is
// dissolved by time, by a death or when one of the two leaves. A defeat by another player is
// settled before the enmity ends. areEnemies combines these records with modes, camps and teams.
enum EnmityState : uint8_t { kNone, kCountDown, kFighting };
constexpr auto kCountDownTime = std::chrono::seconds(11);  // 200 ticks of the client
constexpr auto kFightTime = std::chrono::minutes(5);
constexpr uint16_t kTargetIsPeaceful = 20, kIsBeginner = 21, kTargetIsFighting = 23;

constexpr int kKills = 2;    // this mode attacks whoever belongs to another camp
constexpr int kNoGuild = 4;  // players of this camp are at war with each other, too

// The records of two enemies are written together: each names the other, and both carry the same
// number. An empty record means no enmity.
struct Enmity {
  uint32_t enemy = 0;   // 0: none
  uint32_t number = 0;  // another one each time, also with the same enemy
  bool hasBegun = false;
};
constexpr Unsaved<Enmity> kEnmity;
constexpr Saved<int32_t> kBadName{"older-bad-name"};
uint32_t enemyOf(const OlderPlayer& player) { return kEnmity.of(player).enemy; }

// Without a camp, just mode 0 is accepted; a refused request leaves the old mode in force.
void setMode(OlderPlayer& player, const SetPkMode& request) {
  if (!player.camp && request.value) return tellOlder(player, "Từ cấp 30 mới đánh được người khác.");
  player.sheet.pkMode = std::min<uint8_t>(request.value, 3);
  player.send(PkModeChanged{.value = player.sheet.pkMode});
  sendState(player);
}

void tellEnmity(OlderPlayer& player, uint8_t state, const OlderPlayer& other) {
  player.send(EnmityChanged{.state = state, .npc = static_cast<int32_t>(other.id)}, other.name);
}

// Clearing the own record first is what stops the recursion: for A and B, end(A) empties A and
// calls end(B), which finds that A no longer names B. Without an enmity nothing happens, so any
// death or departure may call this.
void end(OlderPlayer& player) {
  const uint32_t enemy = std::exchange(kEnmity.of(player), {}).enemy;
  if (!enemy) return;
  player.send(EnmityChanged{.state = kNone});
  if (OlderPlayer* const other = player.world.findPlayer(enemy); other && enemyOf(*other) == player.id)
    end(*other);
}

// An unknown target, the player himself or a second enmity is ignored silently; the other
// obstacles are answered with a text. All checks come before the first write, so a refusal changes
// neither player.
void declare(OlderPlayer& player, const DeclareEnmity& request) {
  OlderPlayer* const other = player.world.findPlayer(static_cast<uint32_t>(request.value));
  if (!other || other == &player || enemyOf(player)) return;
  if (isPeaceful(player.place) || isPeaceful(other->place))
    return player.send(ServerText{.number = kTargetIsPeaceful});
  if (player.camp == 0 || other->camp == 0) return player.send(ServerText{.number = kIsBeginner});
  if (enemyOf(*other)) return player.send(ServerText{.number = kTargetIsFighting});
  const uint32_t number = player.world.newId();
  kEnmity.of(player) = {.enemy = other->id, .number = number};
  kEnmity.of(*other) = {.enemy = player.id, .number = number};
  tellEnmity(player, kCountDown, *other);
  tellEnmity(*other, kCountDown, player);
  tellOlder(*other, player.name + " sắp truy sát bạn!");
  player.after(kCountDownTime, [number](OlderPlayer& begins) {
    OlderPlayer* const opponent = begins.world.findPlayer(enemyOf(begins));
    // Timers aren't cancelled, so they compare numbers. If enmity 70 ended early and 71 began with
    // the same opponent, the timer of 70 finds 71 and does nothing.
    if (!opponent || kEnmity.of(begins).number != number) return;
    // Both flags change together because areEnemies looks at the record of its first argument
    // alone.
    kEnmity.of(begins).hasBegun = kEnmity.of(*opponent).hasBegun = true;
    tellEnmity(begins, kFighting, *opponent);
    tellEnmity(*opponent, kFighting, begins);
    // This time starts after the countdown, so an enmity lasts at most 5 minutes and 11 seconds
    // from its declaration.
    begins.after(kFightTime, [number](OlderPlayer& fighter) {
      if (kEnmity.of(fighter).number == number) end(fighter);
    });
  });
}

// In place of the parameter the client reads a name, and its length from that of the message.
void tellLoss(OlderPlayer& player, std::string name) {
  constexpr uint16_t kLostThing = 26;
  constexpr size_t kNameAt = offsetof(ServerText, parameter), kSizeOfOthers = 126;
  ServerText text{.number = kLostThing};
  // The zeros bring the bytes from the parameter on to the name's length plus 126 - kNameAt. With
  // the kNameAt bytes before them that makes 126 more than the name: 136 for a name of 10 bytes.
  name.resize(name.size() + kSizeOfOthers - kNameAt);
  std::memcpy(&text.parameter, name.data(), sizeof text.parameter);
  player.send(text, name.substr(sizeof text.parameter));
}

// Whoever loses to another player drops some money and a piece of something that he doesn't wear. The other
// one gets a bad name.
void settle(OlderPlayer& loser, OlderPlayer& winner) {
  constexpr int kWorstName = 10, kMostMoney = 5000, kShare = 100;
  constexpr uint16_t kLostMoney = 9;
  int32_t& badName = kBadName.of(winner);
  badName = std::min(badName + 1, kWorstName);
  winner.send(PkValueChanged{.value = badName});
  // A hundredth, rounded down: 250,000 gives 2,500, from 500,000 on it stays at 5,000, and below
  // 100 nothing is taken.
  const int money = std::min(loser.sheet.money / kShare, kMostMoney);
  if (money > 0 && olderBag::pay(loser, money))
    loser.send(ServerText{.number = kLostMoney, .parameter = static_cast<uint32_t>(money)});
  for (const OwnedItem& item : olderBag::of(loser)) {
    const bool isGear = olderBag::recordOf(item).genre == ItemGenre::kEquipment;
    if (Place{item.place} != Place::Bag || isGear || item.price || item.lockState) continue;
    // The name is read before the removal, while the item still exists. Returning at once limits
    // the loss to one piece and avoids going on through a bag that has just changed.
    tellLoss(loser, olderBag::nameOf(loser.world, item.name.text(), item.level));
    return olderBag::remove(loser, item.id, 1);
  }
}

const Service kPk{
    on<SetPkMode>(Stage::OlderPlaying, "older-pk-mode", setMode),
    on<DeclareEnmity>(Stage::OlderPlaying, "older-enmity", declare),
    when(events::older::entered,
         [](OlderPlayer& player) {
           player.send(PkModeChanged{.value = player.sheet.pkMode});
           if (const int32_t badName = kBadName.of(player)) player.send(PkValueChanged{.value = badName});
         }),
    when(events::older::leaving, end),
    when(events::older::died,
         [](OlderPlayer& player, OlderFigure* by) {
           if (by) tellOlder(player, "Bạn đã bị " + by->name + " đánh bại.");
           // The cast gives null for a monster and for a death without a culprit, so those cost
           // nothing here.
           if (auto* const winner = dynamic_cast<OlderPlayer*>(by); winner && winner != &player)
             settle(player, *winner);
           end(player);
         }),
};

}  // namespace

// As the client's KNpcSet::GetRelation. Beginners have no camp.
bool areEnemies(const OlderPlayer& a, const OlderPlayer& b) {
  if (isPeaceful(a.place) || isPeaceful(b.place)) return false;  // he may have fled there from a blow
  // A begun enmity comes before camps, modes and teams, so it also holds between teammates or
  // members of one camp.
  if (kEnmity.of(a).hasBegun && enemyOf(a) == b.id) return true;
  if (!a.camp || !b.camp) return false;
  const int modeA = a.sheet.pkMode, modeB = b.sheet.pkMode;
  const bool oneKills = modeA >= kKills || modeB >= kKills;
  if (a.camp != b.camp && oneKills) return true;
  if ((a.camp == b.camp && a.camp != kNoGuild) || areTeammates(a, b.id)) return false;
  // What remains are two of camp 4, or different camps where neither mode reaches 2. Modes 1 and 1
  // make enemies, 1 and 0 don't; within camp 4 a single mode of 2 is enough.
  return oneKills || (modeA && modeB);
}

}  // namespace realm
