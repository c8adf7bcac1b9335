// What another player wears.
#include "protocol/older/ItemViews.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderBag.h"

namespace realm {
namespace {

// Shows a player the equipment of another one. gearOf packs one WornItem for each gear place, in
// order, and the service sends these bytes behind the EquipmentShown that names the owner.
std::string gearOf(const OlderPlayer& player) {
  std::string gear;
  for (int place = 0; place < static_cast<int>(Gear::Count); ++place) {
    // An empty place still adds its record, all zero and so with inForce 0. Without it, the items
    // after a gap would slide into the wrong places.
    WornItem worn{};
    if (const OwnedItem* const item = olderBag::at(player, Place::Worn, place, 0)) {
      const ItemReceived record = olderBag::recordOf(*item);
      worn = {.item = record.item,
              .genre = static_cast<uint8_t>(record.genre),
              .detail = record.detail,
              .particular = record.particular,
              .series = static_cast<uint8_t>(record.series),
              .level = static_cast<uint8_t>(record.level),
              .randomSeed = static_cast<uint32_t>(record.randomSeed),
              .goldId = record.goldId,
              .platinum = record.value780,
              .enhancement = static_cast<uint8_t>(record.enhancement),
              .grade = static_cast<uint8_t>(record.grade),
              .inForce = 1};
      // An array can't be copied by the initializer above. The size is the target's, so the source
      // must hold at least as much.
      std::memcpy(worn.magicLevels, record.magicLevels, sizeof worn.magicLevels);
    }
    gear += bytesOf(worn);
  }
  return gear;
}

const Service kViewing{on<AskEquipment>(
    Stage::OlderPlaying, "older-view", [](OlderPlayer& player, const AskEquipment& question) {
      if (const OlderPlayer* const other = player.world.findPlayer(question.npc))
        player.send(EquipmentShown{.owner = other->id}, gearOf(*other));
    })};

}  // namespace
}  // namespace realm
