// What the pages of the older game's guide ask for: awards for time online, ways to maps, and events.
#include "older/world/shell/Ticks.h"
#include "protocol/older/Battle.h"
#include "protocol/older/PlayerValues.h"
#include "protocol/older/Windows.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderAwards.h"
#include "sandbox/realm/older/OlderLoot.h"
#include "sandbox/realm/older/OlderPlaces.h"
#include "sandbox/realm/older/OlderTalk.h"

namespace realm {
namespace {

// As it stands in the middle of a battle.
void reportBattle(OlderPlayer& player) {
  KUiBattleReport report{
      .leftCount = 42, .rightCount = 38, .timeLeft = 754 * kTicksPerSecond, .items = {{4, 200}}};
  report.title.set("Tống Kim đại chiến");
  RankingEntryReceived received{};
  std::memcpy(received.header, &report, sizeof report);
  for (const OlderPlayer& fighter : player.world.players) {
    KUiBattleTopEntry entry{.side = static_cast<uint8_t>(1 + received.index % 2),
                            .valid = 1,
                            .grade = fighter.level * 60,
                            .killNpc = fighter.level};
    entry.name.set(fighter.name);
    std::memcpy(received.entry, &entry, sizeof entry);
    player.send(received);
    if (++received.index == 10) break;
  }
}

void answer(OlderPlayer& player, const SystemShop& request) {
  enum What {
    kToGoal = 1,  // of a task, on another map
    kToMap = 3,
    kJoinEvent = 5
  };
  constexpr int kBattle = 2;  // the second one of "\settings\task\tasklist.ini"
  const int what = request.values[0], number = request.values[1];
  if ((what == kToGoal || what == kToMap) && (number == kOlderField || number == kOlderSouth))
    return player.world.teleport(player, olderSpot(player.world.base, number, "from-town"));
  if (what == kToGoal && number == kOlderTown)
    return player.world.teleport(player, olderSpot(player.world.base, number, "from-dongjiao"));
  if (what != kJoinEvent) return;
  tellOlder(player, "Đã ghi tên tham gia.");
  if (number != kBattle) return;
  reportBattle(player);
  announceOlder(player.world, OlderNews::System, player.name + " đã vào chiến trường Tống Kim");
}

const Service kGuide{on<SystemShop>(Stage::OlderPlaying, "older-system-shop", answer)};

}  // namespace

bool giveOlderAward(OlderPlayer& player, int award, int minutes) {
  struct Award {
    const char* item;
    int count;
  };
  constexpr Award kAwards[] = {{"potion_life", 1}, {"potion_mana", 1}, {"potion_life", 10}, {"bluestone", 1}};
  if (award < 0 || award >= static_cast<int>(std::size(kAwards))) return false;
  if (minutes > 0) giveOrDrop(player, kAwards[award].item, kAwards[award].count);
  return true;
}

}  // namespace realm
