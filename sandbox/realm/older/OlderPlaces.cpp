/*
 * Turns named spots and cells of the older game's maps into places in map units, and finds ground
 * where a figure can stand. Every look at a map goes through olderMap, which refuses an unknown
 * number. The searches start from the wanted place and widen only if it won't do, and bringTo
 * hands their result to the world's teleport.
 */
#include "sandbox/realm/older/OlderPlaces.h"

namespace realm {
namespace {
constexpr const char* kNames[] = {"fenghuangcheng-main", "dongjiao", "nanjiao"};  // of the maps
}

Cell cellOf(const OlderPlace& place) {
  constexpr int kHalf = OlderMapPlace::kCell / 2;
  // Half a cell is added before the integer division, so that it rounds to the nearest cell
  // instead of down.
  return {(place.x - OlderMapPlace::kLeft + kHalf) / OlderMapPlace::kCell,
          (place.y - OlderMapPlace::kTop + kHalf) / OlderMapPlace::kCell};
}

bool isOlderMap(int map) { return map >= 1 && map <= static_cast<int>(std::size(kNames)); }

const Map& olderMap(World& world, int map) {
  if (!isOlderMap(map)) throw std::runtime_error(textf("The older game has no map %d", map));
  // Map numbers start at 1 and the array at 0: map 3 is kNames[2], "nanjiao".
  return mapsOf(world).at(kNames[map - 1]);
}

OlderPlace olderSpot(World& world, int map, const std::string& name) {
  return olderPlaceOf(map, olderMap(world, map).spot(name));
}

OlderPlace besidePerson(World& world, int map, const std::string& spot) {
  OlderPlace place = olderSpot(world, map, spot);
  place.x += 3 * OlderPlace::kCell;
  return nearestWalkable(world, place);
}

bool isWalkable(World& world, const OlderPlace& place) {
  const Map& map = olderMap(world, place.map);
  return map.isWalkable(cellOf(place)) || isAtCornerOfWater(map, {place.x, place.y});
}

OlderPlace nearestWalkable(World& world, const OlderPlace& place) {
  if (isWalkable(world, place)) return place;
  return olderPlaceOf(place.map, olderMap(world, place.map).nearestWalkable(cellOf(place)));
}

OlderPlace freePlaceNear(const OlderPlayer& player, const OlderPlace& wanted) {
  constexpr int kFarthest = 4;  // cells
  OlderWorld& world = player.world;
  const auto isFree = [&](const OlderPlace& place) {
    return isWalkable(world.base, place) && std::ranges::none_of(world.players, [&](const OlderPlayer& one) {
             // On another map the distance is INT_MAX, so only players on the same map can block a
             // place.
             return &one != &player && distance(one.place, place) < OlderPlace::kCell;
           });
  };
  if (isFree(wanted)) return wanted;
  const OlderPlace nearest = nearestWalkable(world.base, wanted);
  const Cell cell = cellOf(nearest);
  // Each round scans the whole square again, but its inner cells have failed already, so a hit
  // lies on the smallest ring that has one. Radius 4 makes 9 by 9 cells.
  for (int radius = 0; radius <= kFarthest; ++radius)
    for (int y = cell.y - radius; y <= cell.y + radius; ++y)
      for (int x = cell.x - radius; x <= cell.x + radius; ++x)
        if (const OlderPlace place = olderPlaceOf(wanted.map, {x, y}); isFree(place)) return place;
  // With everything around taken, two players may share a place.
  return nearest;
}

void bringTo(OlderPlayer& player, const OlderPlace& place) {
  player.world.teleport(player, freePlaceNear(player, place));
}

}  // namespace realm
