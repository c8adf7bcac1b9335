#include "sandbox/realm/world/Sight.h"

#include "sandbox/realm/Service.h"
#include "sandbox/realm/world/GroundItems.h"
#include "sandbox/realm/world/Npcs.h"
#include "sandbox/realm/world/Stats.h"

namespace realm {
namespace {

constexpr int kRange = 22;  // cells; what is in sight stays so a little further
constexpr int kMargin = 3;

void sendPlayer(Player& viewer, const Player& other) {
  MessageBuilder message(CharacterAppearsCompact{
      .info = mapDataOf(other),
      .place = {static_cast<uint16_t>(other.cell.x), static_cast<uint16_t>(other.cell.y), other.direction},
      .stateCount = static_cast<uint8_t>(other.states.size())});
  for (const auto& [state, end] : other.states) message.add(state);
  viewer.send(message);
}

void sendLeave(Player& viewer, uint32_t id) {
  if (id >= kFirstGroundItemId) {
    viewer.send(GroundItemLeaves{.tempId = id});
  } else if (id >= kFirstNpcId) {
    viewer.send(NpcLeaves{.tempId = id});
  } else {
    viewer.send(CharacterLeaves{.tempId = id});
  }
}

void updateSightOf(Player& viewer) {
  std::set<uint32_t> gone = viewer.inSight;
  const auto appears = [&](uint32_t id, const auto& thing) {
    const int range = gone.contains(id) ? kRange + kMargin : kRange;
    if (distance(viewer.cell, thing.cell) > range || thing.map != viewer.map) return false;
    gone.erase(id);
    return viewer.inSight.insert(id).second;
  };
  for (const Player& other : viewer.world.players)
    if (&other != &viewer && other.hasLoadedMap && appears(other.id, other)) sendPlayer(viewer, other);
  for (const auto& [id, npc] : npcsOf(viewer.world))
    if (appears(id, npc)) sendNpc(viewer, npc);
  for (const auto& [id, lying] : groundItemsOf(viewer.world))
    if (appears(id, lying)) sendGroundItem(viewer, id, lying);
  for (const uint32_t id : gone) {
    viewer.inSight.erase(id);
    sendLeave(viewer, id);
  }
}

void hide(Player& player) {
  player.hasLoadedMap = false;
  updateSight(player.world);
}

const Service kSight{when(events::tick, updateSight), when(events::leaving, hide)};

}  // namespace

void updateSight(World& world) {
  for (Player& player : world.players)
    if (player.hasLoadedMap) updateSightOf(player);
}

}  // namespace realm
