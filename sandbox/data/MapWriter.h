/*
 * Serializes a laid-out map in memory: a signature, the version, width and height, then tagged
 * sections holding the record arrays.
 */
#pragma once
// Writes a map as a ".map" file of version 10.
#include <cstring>
#include <string_view>

#include "render/map/MapFile.h"
#include "sandbox/data/Writing.h"

inline std::vector<uint8_t> mapFileBytes(const MapFile& map) {
  std::vector<uint8_t> file;
  // Records are copied just as they lie in memory, so their struct layout is the file format. The
  // size before them counts bytes, not records.
  const auto section = [&](std::string_view tag, const auto& records) {
    const auto bytes = std::as_bytes(std::span(records));
    writing::append(file, tag);
    writing::put(file, bytes.size(), 4);
    writing::append(file, std::span(reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()));
  };
  writing::append(file, std::string_view("XMAP"));
  writing::putEach(file, 4, 10, map.width, map.height);
  section("TERR", map.terrainTiles);
  section("STER", map.smTerrainTiles);
  section("TILE", map.tileItems);
  section("OTHE", map.other2Tiles);
  section("ADDI", map.addinData);
  section(" END", std::vector<uint8_t>());
  return file;
}
