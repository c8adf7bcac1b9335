/*
 * Works out which cells of 32 map units are blocked in the older runtime by asking the sample map
 * about the larger drawn cell that covers each of them. Where water turns a corner, a cell gets
 * one of four codes that name its blocked half. The point test asks for the same code and then
 * decides on which side of the diagonal the point lies.
 */
#include "sandbox/data/OlderMapPlace.h"

namespace {

using Ground = SampleMap::Ground;

constexpr int kObstacle = 32;  // map units
constexpr int kWhole = 0x11, kUpperLeft = 0x21, kUpperRight = 0x31, kLowerLeft = 0x41, kLowerRight = 0x51;

// A cell of the drawing is twice as large and lies around its point.
SampleMap::Cell drawnCell(int column, int row) { return {(column + 1) / 2, (row + 1) / 2}; }

bool isFree(const SampleMap& map, int column, int row) {
  const auto [x, y] = drawnCell(column, row);
  // Who chooses a place on the road behind an exit changes the map.
  return map.isPassable(x, y) || map.isRoadBesideDrawing(x, y);
}

}  // namespace

int olderObstacle(const SampleMap& map, int column, int row) {
  if (isFree(map, column, row)) return 0;
  const auto [x, y] = drawnCell(column, row);
  // The ground has one row for two rows of cells. An odd y lies between two ground rows, and water
  // in either of them counts.
  const bool isWater =
      map.groundAt(x, y / 2) == Ground::Water || map.groundAt(x, (y + 1) / 2) == Ground::Water;
  const bool left = isFree(map, column - 1, row), above = isFree(map, column, row - 1);
  // A corner needs exactly one free neighbour in each direction; otherwise the whole cell is
  // blocked.
  if (!isWater || left == isFree(map, column + 1, row) || above == isFree(map, column, row + 1))
    return kWhole;
  // The blocked half faces away from the free neighbours: free above and left leaves the lower
  // right blocked.
  if (above) return left ? kLowerRight : kLowerLeft;
  return left ? kUpperRight : kUpperLeft;
}

bool isAtCornerOfWater(const SampleMap& map, const OlderMapPlace& place) {
  const int x = place.x - OlderMapPlace::kLeft, y = place.y - OlderMapPlace::kTop;
  const int right = x % kObstacle, down = y % kObstacle;
  switch (olderObstacle(map, x / kObstacle, y / kObstacle)) {
    // With the upper left blocked, the point (20, 20) is free because 40 > 32. Points on the
    // diagonal itself count as blocked in all four cases.
    case kUpperLeft: return right + down > kObstacle;
    case kUpperRight: return right < down;
    case kLowerLeft: return right > down;
    case kLowerRight: return right + down < kObstacle;
    default: return false;
  }
}
