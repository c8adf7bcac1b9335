#pragma once
// The maps of the older game, as in "\settings\MapList.ini", and their named places. They are the same text
// maps as those of the newer game, see sandbox/data/maps.
#include "sandbox/data/OlderMapPlace.h"
#include "sandbox/realm/older/OlderWorld.h"
#include "sandbox/realm/world/Maps.h"

namespace realm {

enum OlderMap { kOlderTown = 1, kOlderField = 2, kOlderSouth = 3 };  // in the order of maps/maps.txt

inline OlderPlace olderPlaceOf(int map, Cell cell) {
  const OlderMapPlace place = OlderMapPlace::of({cell.x, cell.y});
  return {map, place.x, place.y};
}
Cell cellOf(const OlderPlace&);  // the nearest one

inline const OlderPlace kOlderStart = olderPlaceOf(kOlderTown, {45, 54});

bool isOlderMap(int map);
const Map& olderMap(World&, int map);                               // throws for an unknown one
OlderPlace olderSpot(World&, int map, const std::string& name);     // "elder", "from-nanjiao"
OlderPlace besidePerson(World&, int map, const std::string& spot);  // so that neither covers the other
bool isWalkable(World&, const OlderPlace&);
OlderPlace nearestWalkable(World&, const OlderPlace&);
OlderPlace freePlaceNear(const OlderPlayer&, const OlderPlace&);  // for him, where nobody else stands
void bringTo(OlderPlayer&, const OlderPlace&);                    // the same, and he is there at once

}  // namespace realm
