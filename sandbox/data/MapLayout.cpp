/*
 * Turns a sample map into a map file: flags and zones of the cells first, then the ground, the
 * pieces, the planted margin, the surf and the sounds. Two scales meet here: a row of ground
 * letters or smooth tiles covers two rows of cells, and a terrain tile covers two columns and two
 * of those letter rows. Variety comes from mapNoise alone, so the same source gives the same map.
 */
#include "sandbox/data/MapLayout.h"

#include <stdexcept>

namespace {

using Ground = SampleMap::Ground;
using PieceKinds = std::map<std::string, SampleMap::PieceKind>;

constexpr uint8_t kObjectPack = 1;  // see files/datas/graphics.xml
constexpr uint32_t kMeadow = 400, kMovingWater = 7400;
constexpr uint16_t kFullMask = 1, kFirstPatchMask = 2, kPatchMasks = 4;
// Four corners of two bits make at most 255, so the images of the quarters do not overlap.
constexpr uint32_t kBorderImagesPerQuarter = 300;
const std::map<std::string, uint8_t> kSceneSounds = {{"river", 1}, {"birds", 2}};  // see MapAddinInfo.xml

// How many of the letters in the rectangle, whose ends are included, have that ground.
int countGround(const SampleMap& source, Ground ground, int left, int top, int right, int bottom) {
  int count = 0;
  for (int row = top; row <= bottom; ++row)
    for (int x = left; x <= right; ++x) count += source.groundAt(x, row) == ground;
  return count;
}

bool isAll(const SampleMap& source, Ground ground, int left, int top, int right, int bottom) {
  return countGround(source, ground, left, top, right, bottom) == (right - left + 1) * (bottom - top + 1);
}

// The grounds of the four corners, clockwise from the upper left, as digits of base 4.
uint32_t borderImage(const SampleMap& source, int x, int row) {
  const auto corner = [&](int right, int down) {
    return static_cast<uint32_t>(source.groundAt(x + right, row + down));
  };
  // The quarter is the tile's place among the 2 by 2 smooth tiles of a terrain tile. At odd x and
  // even row, corners 1, 0, 0, 2 give 300 + 1 + 128 = 429. Grounds must stay below 4 to fit two
  // bits.
  return (x % 2 + row % 2 * 2) * kBorderImagesPerQuarter +
         (corner(0, 0) | corner(1, 0) << 2 | corner(1, 1) << 4 | corner(0, 1) << 6);
}

// Waves are drawn between terrain and smooth terrain. So wherever there is water, it is the terrain, and the
// land lies on it as smooth tiles.
void layTerrainTile(MapFile& map, const SampleMap& source, int column, int tileRow) {
  const int x = 2 * column, row = 2 * tileRow;
  // The 2 by 2 smooth tiles have 3 by 3 corners, the outer ones shared with the neighbours, hence
  // the ends at + 2.
  const bool uniform = isAll(source, source.groundAt(x, row), x, row, x + 2, row + 2);
  Ground base = uniform ? source.groundAt(x, row) : Ground::Grass;
  if (countGround(source, Ground::Water, x, row, x + 2, row + 2) > 0) base = Ground::Water;

  uint32_t& image = map.terrainTiles[static_cast<size_t>(tileRow) * map.terrainColumns() + column].image;
  image = static_cast<uint32_t>(base) * 100;
  stMapTileOther10 effect{static_cast<uint16_t>(x), static_cast<uint16_t>(2 * row)};
  if (base == Ground::Water) {
    effect.effect = kMovingWater;
    effect.mask = kFullMask;
  } else if (base == Ground::Grass && uniform) {
    // The entries serve as weights: image 1 comes up in four cases of ten, image 3 in one.
    constexpr uint32_t kVariants[] = {0, 0, 0, 1, 1, 1, 1, 2, 2, 3};
    image += kVariants[mapNoise(x, row, 1) % std::size(kVariants)];
    if (mapNoise(x, row, 2) % 6 == 0) {
      effect.effect = kMeadow;
      effect.mask = kFirstPatchMask + mapNoise(x, row, 3) % kPatchMasks;
    }
  }
  if (effect.hasEffect()) map.other2Tiles.push_back(effect);

  // Only tiles with a corner unlike the base get a border, so uniform ground consists of its
  // terrain alone. The limits leave out tiles past the edge of the map.
  for (int y = row; y < std::min(row + 2, map.smoothRows()); ++y)
    for (int at = x; at < std::min(x + 2, map.width); ++at)
      if (!isAll(source, base, at, y, at + 1, y + 1))
        map.smTerrainTiles[map.indexOf(at, y)].image = borderImage(source, at, y);
}

// One row below the foot: figures in the foot's row are then drawn before the piece, those above it behind.
void place(MapFile& map, const SampleMap::Piece& piece) {
  const int x = piece.foot.x - piece.kind.left, y = piece.foot.y + 1;
  if (!map.contains(x, y)) return;
  const auto image = static_cast<uint16_t>(piece.kind.image);
  // A cell holds one object. Further ones go to other2Tiles, so the piece placed first keeps the
  // cell.
  if (stMapTileItem& cell = map.tileItems[map.indexOf(x, y)]; !cell.hasObject()) {
    cell.image = image;
    cell.packId = kObjectPack;
  } else {
    map.other2Tiles.push_back({static_cast<uint16_t>(x), static_cast<uint16_t>(y), kObjectPack, image});
  }
}

// Fast waves run down rivers; in lakes, slow ones wash against the northern shore.
void addSurf(MapFile& map, const SampleMap& source) {
  for (int row = 0; row < map.smoothRows(); ++row) {
    for (int x = 0; x < map.width; ++x) {
      stMapAddinData wave{static_cast<uint16_t>(x), static_cast<uint16_t>(2 * row)};
      wave.surfInterval = 4;
      // This picks the third row of water from the north, in every other column. Near the edge the
      // coordinates turn negative, so groundAt has to answer for letters outside the map.
      if (isAll(source, Ground::Water, x - 2, row - 2, x + 2, row) &&
          source.groundAt(x, row - 3) != Ground::Water && x % 2 == 0) {
        wave.surfType = 0;
      } else if (isAll(source, Ground::Water, x, row, x + 1, row + 4) && mapNoise(x, row, 8) % 5 == 0) {
        wave.surfType = 1;
        wave.surfAngle = 180;
      }
      if (wave.surfType != kNoSurf) map.addinData.push_back(wave);
    }
  }
}

}  // namespace

// Equal arguments give equal values. Each choice passes its own purpose, here 1 to 8, so that one
// does not follow from another, and a new choice needs a new number. The shift leaves 24 bits,
// which fit an int.
uint32_t mapNoise(int x, int y, uint32_t purpose) {
  uint32_t value = static_cast<uint32_t>(x) * 0x9E3779B1 ^ static_cast<uint32_t>(y) * 0x85EBCA77 ^ purpose;
  for (int round = 0; round < 2; ++round) value = (value ^ value >> 15) * 0x2C1B3C6D;
  return value >> 8;
}

// A hedge shows where the walkable land ends; behind it is forest. In the south the trees keep their
// distance, or their crowns would hide the last rows.
std::vector<SampleMap::Piece> plantedMargin(const SampleMap& source, const PieceKinds& kinds) {
  std::vector<SampleMap::Piece> pieces;
  constexpr int kMargin = SampleMap::kMargin;
  constexpr const char* kHedge[] = {"bush", "bush", "bush", "rock"};
  constexpr const char* kForest[] = {"bamboo", "bamboo", "bamboo-low", "pine", "pine", "banyan", "maple"};
  const SampleMap::Area hedge{kMargin - 1, kMargin - 1, source.width - 2 * kMargin + 2,
                              source.height - 2 * kMargin + 2};
  // One cell smaller on each side, so the hedge area without this one is a ring one cell wide.
  const SampleMap::Area inside{hedge.x + 1, hedge.y + 1, hedge.width - 2, hedge.height - 2};
  const SampleMap::Area clearing{hedge.x, hedge.y, hedge.width, hedge.height + 3};
  // Letters cover two rows of cells, hence the halves. height is how far up the grass must reach:
  // 4 at y 20 checks letter rows 8 to 10. A name missing from kinds throws.
  const auto plant = [&](const auto& names, int x, int y, int height) {
    if (isAll(source, Ground::Grass, x - 1, (y - height) / 2, x + 1, (y + 1) / 2))
      pieces.push_back({kinds.at(names[mapNoise(x, y, 4) % std::size(names)]), {x, y}});
  };
  for (int y = 0; y < source.height; ++y)
    for (int x = 0; x < source.width; ++x)
      if (hedge.contains(x, y) && !inside.contains(x, y) && mapNoise(x, y, 5) % 4 != 0)
        plant(kHedge, x, y, 0);
  for (int y = 0; y < source.height; y += 3) {
    for (int x = y / 3 % 2; x < source.width; x += 2) {
      // The shift by up to two rows hides the grid. place drops what falls past the southern edge.
      const int row = y + static_cast<int>(mapNoise(x, y, 6) % 3);
      if (!clearing.contains(x, row) && mapNoise(x, y, 7) % 5 != 0) plant(kForest, x, row, 4);
    }
  }
  return pieces;
}

MapFile layOutMap(const SampleMap& source, const PieceKinds& pieceKinds) {
  MapFile map = MapFile::blank(source.width, source.height);
  for (int y = 0; y < map.height; ++y) {
    for (int x = 0; x < map.width; ++x) {
      stMapTileItem& cell = map.tileItems[map.indexOf(x, y)];
      cell.flags = source.isPassable(x, y) ? 0 : stMapTileItem::kBlocked;
      cell.zoneId = kNoZone;
      // Ids begin at 1, and where areas overlap the later zone wins.
      for (size_t i = 0; i < source.zones.size(); ++i)
        if (source.zones[i].area.contains(x, y)) cell.zoneId = static_cast<uint8_t>(i + 1);
    }
  }
  for (int row = 0; row < map.terrainRows(); ++row)
    for (int column = 0; column < map.terrainColumns(); ++column) layTerrainTile(map, source, column, row);
  for (const SampleMap::Piece& piece : source.pieces) place(map, piece);
  // The margin comes after the source's own pieces, so those get the cells first.
  for (const SampleMap::Piece& piece : plantedMargin(source, pieceKinds)) place(map, piece);
  addSurf(map, source);
  for (const auto& [name, cell] : source.sounds) {
    if (!kSceneSounds.contains(name)) throw std::runtime_error(source.name + ": unknown sound " + name);
    map.addinData.push_back(
        {static_cast<uint16_t>(cell.x), static_cast<uint16_t>(cell.y), kSceneSounds.at(name)});
  }
  return map;
}
