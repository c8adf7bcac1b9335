#pragma once
// How a map is divided. Positions are map units: x in screen pixels, y in half pixels, growing down. Offsets
// inside a cell are also counted in 1/1024 of a unit.
#include <array>
#include <cstdint>

namespace map {

inline constexpr int kCell = 32;                                // units, both ways
inline constexpr int kColumns = 16, kRows = 32;                 // cells of a region
inline constexpr int kCells = kColumns * kRows;                 // of a region
inline constexpr int kRegionWidth = 512, kRegionHeight = 1024;  // units
inline constexpr int kRing = 9;                                 // regions that hold characters: 3 x 3

struct Region {  // the place of a region in its map
  int column = 0, row = 0;
  bool operator==(const Region&) const = default;
};

// Rounds down, so that positions left of or above the map don't fall into its first regions.
constexpr Region regionAt(int64_t x, int64_t y) {
  return {static_cast<int>(x >> 9), static_cast<int>(y >> 10)};
}

// The number by which the server names a region: the row in the high 16 bits, the column in the low ones.
constexpr int regionId(Region region) {
  return static_cast<int>(static_cast<uint32_t>(region.row) << 16 |
                          (static_cast<uint32_t>(region.column) & 0xFFFF));
}
constexpr int regionIdAt(int x, int y) { return regionId(regionAt(x, y)); }
constexpr Region regionOfId(int id) { return {static_cast<int16_t>(id & 0xFFFF), id >> 16}; }

// The neighbors of a region, in the order that all lists of neighbors have: below first, then clockwise.
inline constexpr std::array<Region, 8> kNeighbors{
    {{0, 1}, {-1, 1}, {-1, 0}, {-1, -1}, {0, -1}, {1, -1}, {1, 0}, {1, 1}}};

constexpr bool isBeside(Region a, Region b) {  // or the same
  return a.column - b.column <= 1 && b.column - a.column <= 1 && a.row - b.row <= 1 && b.row - a.row <= 1;
}

}  // namespace map
