// What the pages of the older game's guide ask for: awards for time online, ways to maps, and events.
#include "protocol/older/Windows.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderAwards.h"
#include "sandbox/realm/older/OlderLoot.h"
#include "sandbox/realm/older/OlderPlaces.h"
#include "sandbox/realm/older/OlderTalk.h"

namespace realm {
namespace {

// Answers the pages of the guide: it takes a player to the goal of a task or to a map, or tells
// him that there is no event. The dead and those with an open stall are told why they can't
// travel. Awards for time online come in separately, through giveOlderAward.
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
    // The clamp comes before the multiplication, so no number from the client can give a negative
    // place: -5 becomes 0.
    const auto inMapUnits = [](int cell) { return std::clamp(cell, 0, 0xFFFF) * OlderPlace::kCell; };
    return bringTo(player, {map, inMapUnits(x), inMapUnits(y)});
  }
  if (what == kToMap && (map == kOlderField || map == kOlderSouth))
    return bringTo(player, olderSpot(player.world.base, map, "from-town"));
  if (what == kJoinEvent) tellOlder(player, "Máy chủ này chưa tổ chức sự kiện.");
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
  // The result says whether the award exists, not whether something was given: with 0 minutes a
  // known award still returns true.
  if (minutes > 0) giveOrDrop(player, kAwards[award].item, kAwards[award].count);
  return true;
}

}  // namespace realm
