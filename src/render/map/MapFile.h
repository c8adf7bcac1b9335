#pragma once
// The content of a ".map" file and the questions that can be answered from it alone. Needs no running engine.
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <vector>

// An image value v names group v / 100 and frame v % 100 of a pack.
inline constexpr uint32_t kNoImage16 = 0xFFFF, kNoImage32 = 0xFFFFFFFF;
inline constexpr uint8_t kNoZone = 255, kNoSceneSound = 255, kNoSurf = 255;

#pragma pack(push, 1)

struct stMapTileTerrain {
  uint32_t image = kNoImage32;  // older files have kNoImage16 for none
};

struct stMapTileSmTerrain {
  uint32_t image = kNoImage32;
};

struct stMapTileItem {  // one cell
  static constexpr uint8_t kBlocked = 1;

  uint16_t image = kNoImage16;  // an object that stands here; 0 also means none
  uint8_t packId = 0;
  uint8_t flags = 0;
  uint8_t groundType = 0;
  uint8_t zoneId = 0;

  bool hasObject() const { return image != 0 && image != kNoImage16; }
};
static_assert(sizeof(stMapTileItem) == 6);

struct stMapTileOther10 {  // a placed object, a terrain effect, or both
  uint16_t x = 0, y = 0;
  uint8_t packId = 0;
  uint16_t image = kNoImage16;
  uint32_t effect = kNoImage16;  // in the terrain pack
  uint16_t mask = kNoImage16;    // in the alpha pack
  uint16_t reserved = 0;

  bool hasObject() const { return packId != 0 && image != 0 && image != kNoImage16; }
  bool hasEffectImage() const { return effect != 0 && effect != kNoImage16; }
  bool hasMask() const { return mask != 0 && mask != kNoImage16; }
  bool hasEffect() const { return hasEffectImage() && hasMask(); }
  bool onTerrainGrid() const { return x % 2 == 0 && y % 4 == 0; }  // other effects are never drawn
};
static_assert(sizeof(stMapTileOther10) == 15);

struct stMapAddinData {  // a scene sound, a source of surf waves, or both
  uint16_t x = 0, y = 0;
  uint8_t soundId = kNoSceneSound;
  uint8_t surfType = kNoSurf;  // 0 slow, 1 fast
  uint8_t surfInterval = 0;    // 0 to 3: shortest to longest; 4: any of them
  uint16_t surfAngle = 0;      // degrees clockwise from north
};
static_assert(sizeof(stMapAddinData) == 9);

#pragma pack(pop)

struct MapFile {
  static constexpr uint32_t kMaxSide = 65536;      // placed objects have 16-bit coordinates
  static constexpr uint64_t kMaxCells = 16 << 20;  // about 150 MB of grids

  // Nothing for a wrong header, an unknown version or a size beyond the limits. Damaged sections leave their
  // grids empty.
  static std::optional<MapFile> parse(std::span<const uint8_t>);
  static MapFile blank(int width, int height);  // all cells free, nothing to draw
  // "data\map\NAME.map"; nothing for a name that could lead out of that folder.
  static std::optional<std::string> pathOf(const std::string& mapName);

  int terrainColumns() const { return (width + 1) / 2; }
  int terrainRows() const { return (height + 3) / 4; }
  int smoothRows() const { return (height + 1) / 2; }

  bool contains(int x, int y) const { return x >= 0 && x < width && y >= 0 && y < height; }
  size_t indexOf(int x, int y) const { return static_cast<size_t>(y) * width + x; }
  const stMapTileItem* cell(int x, int y) const {  // null outside the map
    return contains(x, y) ? &tileItems[indexOf(x, y)] : nullptr;
  }
  bool isPassable(int x, int y) const {
    return contains(x, y) && !(tileItems[indexOf(x, y)].flags & stMapTileItem::kBlocked);
  }

  uint32_t version = 10;
  int width = 0, height = 0;                       // in cells
  std::vector<stMapTileTerrain> terrainTiles;      // terrainColumns() x terrainRows(), row by row
  std::vector<stMapTileSmTerrain> smTerrainTiles;  // width x smoothRows()
  std::vector<stMapTileItem> tileItems;            // width x height
  std::vector<stMapTileOther10> other2Tiles;       // in file order
  std::vector<stMapAddinData> addinData;
};
