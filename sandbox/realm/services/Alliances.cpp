// Alliances between countries. A country without an ally accepts every offer.
#include "protocol/Countries.h"
#include "protocol/CountryWars.h"
#include "sandbox/realm/Facts.h"
#include "sandbox/realm/world/Court.h"
#include "sandbox/realm/world/Talk.h"

namespace realm {
namespace {

constexpr uint32_t kFriendliness = 100;
// Reading with [] adds a missing country with 0, so one that never had an ally looks the same as
// one whose alliance has ended.
constexpr Saved<std::map<uint32_t, uint32_t>> kAllies{"allies"};  // by country, both ways; 0: none

const Country* allyOf(const Player& player) {
  return findCountry(kAllies.of(player.world)[player.character.country]);
}

void tellAlly(Player& player) {
  player.send(stUpdateCountryAlly{.countryId = kAllies.of(player.world)[player.character.country]});
}

// Both ids must be known countries, as the results of findCountry are used unchecked. The map must
// be changed before the call, because tellAlly sends what it holds at that moment.
void announce(World& world, uint32_t one, uint32_t other, const std::string& what) {
  const std::string news = std::string(findCountry(one)->name) + " và " + findCountry(other)->name + what;
  for (Player& player : world.players) {
    const uint32_t country = player.character.country;
    if (country != one && country != other) continue;
    tellAlly(player);
    systemLine(player, news);
  }
}

void propose(Player& king, const AllianceRequest& request) {
  const Country* const other = targetOfOrder(king, request.countryId);
  if (!other) return;
  auto& allies = kAllies.of(king.world);
  const uint32_t own = king.character.country;
  // Both sides must be free: if 1 is allied with 2, country 3 can ally with neither. Since entries
  // are made in pairs, this keeps every alliance to two countries.
  if (allies[own] != 0 || allies[other->id] != 0)
    return void(refuse(king, "Mỗi nước chỉ được có một đồng minh."));
  // Both directions are written together; allyOf and tellAlly look only under the player's own
  // country.
  allies[own] = other->id;
  allies[other->id] = own;
  announce(king.world, own, other->id, " đã kết đồng minh.");
}

void end(Player& king, const EndAllianceRequest& request) {
  const Country* const ally = allyOf(king);
  if (!checkKing(king)) return;
  // The request must name the present ally, so one that still names a former ally ends nothing.
  if (!ally || ally->id != request.value) return void(refuse(king, "Nước này không phải đồng minh."));
  auto& allies = kAllies.of(king.world);
  // `ally` points to the country and not into the map, so its id can still be used for the news
  // after both entries are 0.
  allies[king.character.country] = allies[ally->id] = 0;
  announce(king.world, king.character.country, ally->id, " không còn là đồng minh.");
}

void sendAlly(Player& player, const AllyInfoRequest&) {
  const Country* const ally = allyOf(player);
  // Without an ally the answer is still sent, with its default values, and not left out.
  player.send(ally ? stRtnCountryAllyInfo{.countryId = ally->id, .friendliness = kFriendliness}
                   : stRtnCountryAllyInfo{});
}

void addOfficialOptions(Dialog& dialog) {
  dialog.page("Việc bang giao", [&] {
    dialog.say("Thêm một bạn là bớt một thù.");
    dialog.add("AddRequestAllyInfo", "Xem đồng minh");
    dialog.add("AddRequestAllyCountry", "Đề nghị liên minh");
    dialog.add("AddCancelAllyCountry", "Chấm dứt liên minh");
  });
}

const Service kAlliances{
    on<AllianceRequest>("alliance", propose),
    on<EndAllianceRequest>("end-alliance", end),
    on<AllyInfoRequest>("ally-info", sendAlly),
    onTalk(npc::Official, addOfficialOptions, 2),
};

void tellAllyAtEntry(Player& player) {
  // With onlyChanges, the client hears of the ally only when something changes or when it asks.
  if (!player.world.habits.onlyChanges) tellAlly(player);
}

void stateAlly(Player& player, Facts& facts) {
  // A country without an ally is stated as "0".
  facts["ally"] = std::to_string(kAllies.of(player.world)[player.character.country]);
}

const Service kAllyNews{when(events::entered, tellAllyAtEntry), when(events::countryChanged, tellAlly),
                        when(events::statingFacts, stateAlly)};

}  // namespace
}  // namespace realm
