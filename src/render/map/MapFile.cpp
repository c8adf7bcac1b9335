/*
 * Turns the bytes of a map file into grids and record lists, and a map name into a file path.
 * parse checks the header, sizes the grids through blank, then walks the tagged sections and hands
 * the known ones to readers that pick the stored layout by map.version. Older layouts are
 * converted to the current record types. Version and grid sizes must be set before the first
 * section is read, because the readers test section sizes against them.
 */
#include "render/map/MapFile.h"

#include <algorithm>
#include <cstring>
#include <string_view>

#include "res/Names.h"

namespace {

using Bytes = std::span<const uint8_t>;

#pragma pack(push, 1)
struct FileHeader {
  char magic[4];
  uint32_t version, width, height;
};
struct SectionHeader {
  char tag[4];
  uint32_t size;
};
struct CellV3 {
  uint16_t image, packId;
  uint8_t flags, groundType;
  uint16_t unused;
};
// Without the packing the compiler would pad this to 6 bytes, and each record after the first
// would be read from the wrong offset.
struct CellV5 {
  uint16_t image;
  uint8_t packId, flags, groundType;
};
struct PlacedObjectV7 {  // all versions before 10
  uint16_t x, y;
  uint8_t packId;
  uint16_t image, effect, mask, reserved;
};
#pragma pack(pop)
static_assert(sizeof(FileHeader) == 16 && sizeof(CellV3) == 8 && sizeof(CellV5) == 5 &&
              sizeof(PlacedObjectV7) == 13);

// The two lengths serve different tests: size tells whether the section fits the grid at all, body
// how much may be read.
struct Section {
  uint32_t size;  // as its header says
  Bytes body;     // shorter when the file is cut off
};

// All zero when the bytes don't hold that record in full.
template <class Record>
Record recordAt(Bytes bytes, size_t index) {
  // Zeroed first, so a header that is too short fails the magic test instead of holding stray
  // bytes.
  Record record{};
  if ((index + 1) * sizeof record <= bytes.size())
    std::memcpy(&record, bytes.data() + index * sizeof record, sizeof record);
  return record;
}

// A grid stored in its in-memory form. Entries that a cut-off file lacks keep their empty value.
template <class Record>
void copyGrid(const Section& section, std::vector<Record>& grid) {
  // On a mismatch the grid stays as blank made it. A match also bounds the copy below, since body
  // is never longer than size.
  if (section.size != grid.size() * sizeof(Record)) return;
  if (const size_t count = section.body.size() / sizeof(Record))
    std::memcpy(grid.data(), section.body.data(), count * sizeof(Record));
}

// A grid stored in an older form. Entries that a cut-off file lacks are converted from zeros.
template <class Stored, class Record, class Convert>
void convertGrid(const Section& section, std::vector<Record>& grid, Convert convert) {
  // Compared in stored bytes, not in-memory ones: a 100 x 100 map of version 3 needs 80,000 bytes
  // here, though its cells take 60,000 in memory.
  if (section.size != grid.size() * sizeof(Stored)) return;
  for (size_t i = 0; i < grid.size(); ++i) grid[i] = convert(recordAt<Stored>(section.body, i));
}

template <class Record>
std::vector<Record> listOf(const Section& section) {
  // The division drops an incomplete last record: 40 bytes of 15-byte records give 2.
  std::vector<Record> records(section.body.size() / sizeof(Record));
  if (!records.empty()) std::memcpy(records.data(), section.body.data(), records.size() * sizeof(Record));
  return records;
}

void readTerrain(MapFile& map, const Section& section) {
  // Version 10 stores 32-bit images, earlier ones 16-bit. The older mark for no image is kept as
  // it is, so users of this grid must test for both marks.
  if (map.version == 10) return copyGrid(section, map.terrainTiles);
  convertGrid<uint16_t>(section, map.terrainTiles, [](uint16_t image) { return stMapTileTerrain{image}; });
}

void readSmoothTerrain(MapFile& map, const Section& section) {
  if (map.version >= 7) return copyGrid(section, map.smTerrainTiles);
  convertGrid<uint16_t>(section, map.smTerrainTiles, [](uint16_t image) {
    // Users of this grid test for kNoImage32 alone, so 0xFFFF has to be widened to it; otherwise
    // it would count as a real image.
    return stMapTileSmTerrain{image == kNoImage16 ? kNoImage32 : image};
  });
}

void readCells(MapFile& map, const Section& section) {
  const auto convert = [](const auto& old) {
    // Versions 3 and 5 store no zone. kNoZone makes getZoneID answer -1 instead of zone 0.
    return stMapTileItem{old.image, static_cast<uint8_t>(old.packId), old.flags, old.groundType, kNoZone};
  };
  if (map.version == 3)
    convertGrid<CellV3>(section, map.tileItems, convert);
  else if (map.version == 5)
    convertGrid<CellV5>(section, map.tileItems, convert);
  else
    copyGrid(section, map.tileItems);
}

void readPlacedObjects(MapFile& map, const Section& section) {
  if (map.version == 10) {
    map.other2Tiles = listOf<stMapTileOther10>(section);
    return;
  }
  // Both branches replace the list, so a repeated section doesn't add to an earlier one.
  map.other2Tiles.clear();
  for (const PlacedObjectV7& old : listOf<PlacedObjectV7>(section))
    map.other2Tiles.push_back({old.x, old.y, old.packId, old.image, old.effect, old.mask, old.reserved});
}

bool isKnownVersion(uint32_t version) {
  return version == 3 || version == 5 || version == 6 || version == 7 || version == 10;
}

}  // namespace

MapFile MapFile::blank(int width, int height) {
  MapFile map;
  map.width = width;
  map.height = height;
  // The coarser grids round up to cover the edges: a 5 x 5 map gets 3 x 2 terrain tiles, 5 x 3
  // smooth tiles and 25 cells.
  map.terrainTiles.resize(static_cast<size_t>(map.terrainColumns()) * map.terrainRows());
  map.smTerrainTiles.resize(static_cast<size_t>(width) * map.smoothRows());
  map.tileItems.resize(static_cast<size_t>(width) * height);
  return map;
}

std::optional<MapFile> MapFile::parse(Bytes bytes) {
  const auto header = recordAt<FileHeader>(bytes, 0);
  if (std::string_view(header.magic, 4) != "XMAP" || !isKnownVersion(header.version)) return std::nullopt;
  // The product is taken in 64 bits because 65536 x 65536 would wrap to 0 in 32. A map of 4096 x
  // 4096 is exactly at the cell limit and passes.
  if (header.width > kMaxSide || header.height > kMaxSide ||
      uint64_t{header.width} * header.height > kMaxCells)
    return std::nullopt;

  MapFile map = blank(static_cast<int>(header.width), static_cast<int>(header.height));
  map.version = header.version;
  // A passed magic test proves that the 16 header bytes exist, so subspan stays in range. Each
  // round takes at least 8 bytes, which ends the loop; a shorter remainder is ignored.
  for (Bytes rest = bytes.subspan(sizeof header); rest.size() >= sizeof(SectionHeader);) {
    const auto head = recordAt<SectionHeader>(rest, 0);
    rest = rest.subspan(sizeof head);
    // A declared size beyond the end of the file is cut to what is left, while head.size is kept
    // for the readers' tests.
    const Section section{head.size, rest.first(std::min(size_t{head.size}, rest.size()))};
    rest = rest.subspan(section.body.size());

    const std::string_view tag(head.tag, 4);
    if (tag == " END") break;
    if (tag == "TERR")
      readTerrain(map, section);
    else if (tag == "STER")
      readSmoothTerrain(map, section);
    else if (tag == "TILE")
      readCells(map, section);
    else if (tag == "OTHE")
      readPlacedObjects(map, section);
    else if (tag == "ADDI")
      map.addinData = listOf<stMapAddinData>(section);
  }
  return map;
}

std::optional<std::string> MapFile::pathOf(const std::string& name) {
  if (name.find("..") != std::string::npos || name.find(':') != std::string::npos ||
      name.find('\0') != std::string::npos || name.starts_with('/') || name.starts_with('\\'))
    return std::nullopt;
  // Some servers send it with its folder and ending.
  constexpr std::string_view kFolder = "data/map/", kEnding = ".map";
  // The lowered copy serves only to find the folder and ending. The result is cut from name and
  // keeps its case: "Data/Map/Foo.MAP" gives "data\map\Foo.map".
  std::string known = lowered(name);
  std::ranges::replace(known, '\\', '/');
  const size_t start = known.starts_with(kFolder) ? kFolder.size() : 0;
  const size_t end = name.size() - (known.ends_with(kEnding) ? kEnding.size() : 0);
  return "data\\map\\" + name.substr(start, end - start) + ".map";
}
