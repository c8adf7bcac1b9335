// The ways between the maps of the older game.
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderPlaces.h"

namespace realm {
namespace {

// Moves a player who stands in an exit's area to the spot which that exit names, checked for all
// players at each tick. An exit whose map name isn't found leads to the town.
int mapNamed(World& world, const std::string& name) {
  for (const int map : {kOlderTown, kOlderField, kOlderSouth})
    if (olderMap(world, map).name == name) return map;
  return kOlderTown;
}

void leaveThroughExits(OlderWorld& world) {
  for (OlderPlayer& player : world.players) {
    const Cell cell = cellOf(player.place);
    for (const SampleMap::Exit& exit : olderMap(world.base, player.place.map).exits) {
      if (!exit.area.contains(cell.x, cell.y)) continue;
      const int map = mapNamed(world.base, exit.toMap);
      bringTo(player, olderSpot(world.base, map, exit.toSpot));
      // One way per tick: the cell and the exits in this loop belong to the place he has just
      // left.
      break;
    }
  }
}

const Service kExits{when(events::older::tick, leaveThroughExits)};

}  // namespace
}  // namespace realm
