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

// As it stands in the middle of a battle, in which each has taken some flags and killed monsters.
void reportBattle(OlderPlayer& player) {
  constexpr int kFlags = 4, kFlagsGrade = 200, kKillGrade = 60;
  const auto gradeOf = [](const OlderPlayer* fighter) { return kFlagsGrade + fighter->level * kKillGrade; };
  std::vector<const OlderPlayer*> fighters;
  for (const OlderPlayer& fighter : player.world.players) fighters.push_back(&fighter);
  std::ranges::sort(fighters, std::greater<>(), gradeOf);
  KUiBattleReport report{.leftCount = 42,
                         .rightCount = 38,
                         .timeLeft = 754 * kTicksPerSecond,
                         .selfGrade = gradeOf(&player),
                         .items = {{kFlags, kFlagsGrade}}};
  report.title.set("Tống Kim đại chiến");
  RankingEntryReceived received{};
  std::memcpy(received.header, &report, sizeof report);
  for (const OlderPlayer* const fighter : fighters) {
    KUiBattleTopEntry entry{.side = static_cast<uint8_t>(1 + received.index % 2),
                            .valid = 1,
                            .grade = gradeOf(fighter),
                            .killNpc = fighter->level,
                            .getFlag = kFlags};
    entry.name.set(fighter->name);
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
  const auto [what, map, x, y, unused] = request.values;
  const bool travels = what == kToGoal || what == kToMap;
  if (travels && (!player.isAlive() || !player.stall.empty()))
    return tellOlder(player,
                     player.isAlive() ? "Hãy dọn sạp trước khi đi." : "Hãy về thành hồi sinh trước đã.");
  if (what == kToGoal && isOlderMap(map)) {
    const auto inMapUnits = [](int cell) { return std::clamp(cell, 0, 0xFFFF) * OlderPlace::kCell; };
    return player.world.teleport(player, freePlaceNear(player, {map, inMapUnits(x), inMapUnits(y)}));
  }
  if (what == kToMap && (map == kOlderField || map == kOlderSouth))
    return player.world.teleport(player, olderSpot(player.world.base, map, "from-town"));
  if (what == kJoinEvent) tellOlder(player, "Máy chủ này chưa tổ chức sự kiện.");
}

const Service kGuide{on<SystemShop>(Stage::OlderPlaying, "older-system-shop", answer),
                     command("older-battle", [](Arguments& words) { reportBattle(words.olderPlayer()); })};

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
