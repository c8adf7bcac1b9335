// The groom of the older town brings people to the fields. Automatic play of the client chooses by the place
// of an option: the first asks for a field, the third leads back.
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderCombat.h"
#include "sandbox/realm/older/OlderLook.h"
#include "sandbox/realm/older/OlderPlaces.h"
#include "sandbox/realm/older/OlderTalk.h"

namespace realm {
namespace {

// Where the player has killed his last monster. Before the first one in a field: where he came into it.
constexpr Saved<OlderPlace> kLastField{"older-last-field"};

void remember(OlderPlayer& player) {
  if (!isPeaceful(player.place)) kLastField.of(player) = player.place;
}

void noteArrival(OlderPlayer& player) {
  if (kLastField.of(player).map != player.place.map) remember(player);
}

OlderAnswer drivesTo(OlderMap map) {
  return [map](OlderPlayer& player) { bringTo(player, olderSpot(player.world.base, map, "start")); };
}

const Service kCoach{when(events::older::everySecond, noteArrival),
                     when(events::older::killed, [](OlderNpc&, OlderPlayer* by) {
                       if (by) remember(*by);
                     })};

const OlderOffer kFields{
    olderTemplate::kGroom, "Ra bãi luyện công",
    [](OlderPlayer& player) {
      askOlder(player, "Muốn đi đâu?",
               {{"Đông Giao", drivesTo(kOlderField)}, {"Nam Giao", drivesTo(kOlderSouth)}, {"Thôi", {}}});
    }},
    kSquare{olderTemplate::kGroom, "Về giữa thành",
            [](OlderPlayer& player) { bringTo(player, kOlderStart); }},
    kBack{olderTemplate::kGroom, "Trở lại nơi vừa rời", [](OlderPlayer& player) {
            const OlderPlace& place = kLastField.of(player);
            if (place.map) return bringTo(player, place);
            tellOlder(player, "Ngươi chưa rời bãi nào. Hãy chọn \"Ra bãi luyện công\".");
          }};

}  // namespace
}  // namespace realm
