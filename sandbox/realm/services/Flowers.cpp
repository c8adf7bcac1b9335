// Giving flowers to another player.
#include "protocol/Flowers.h"

#include "sandbox/realm/CommonRules.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/world/Flowers.h"
#include "sandbox/realm/world/Ids.h"
#include "sandbox/realm/world/Items.h"
#include "sandbox/realm/world/Notices.h"
#include "sandbox/realm/world/Relations.h"

namespace realm {
namespace {

// Turns a flower from the giver's bag into roses on the receiver's count, a bouquet being worth 9.
// The receiver is checked before the bag is touched, so a refused gift costs nothing.
constexpr uint32_t kRosesInBouquet = 9;

bool giveFlowers(Player& player, const GiveFlowers& request) {
  Player* const receiver = player.world.findPlayer(+request.receiverId);
  // The receiver has to be found in the world, and nobody can raise the own count.
  if (!receiver || receiver == &player) return refuse(player, "Không tìm thấy người nhận.");
  if (hasBlocked(*receiver, player)) return refuse(player, refusalOfBlocked(receiver->name()));
  const bool isRose = takeItem(player, item::Rose);
  // A single rose goes first. The bouquet is taken only if there was none, so one request never
  // costs both.
  if (!isRose && !takeItem(player, item::Bouquet)) return refuse(player, "Bạn không có hoa.");
  kRosesReceived.of(*receiver) += isRose ? 1 : kRosesInBouquet;
  notice(player, "Bạn đã tặng hoa cho " + receiver->name() + ".");
  notice(*receiver, player.name() + " đã tặng hoa cho bạn.");
  return true;
}

const Service kFlowers{on<GiveFlowers>("flowers", giveFlowers)};

}  // namespace
}  // namespace realm
