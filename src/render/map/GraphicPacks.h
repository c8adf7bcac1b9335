#pragma once
// The sprite packs that maps are drawn from: "datas/graphics.xml".
#include <string>
#include <string_view>
#include <unordered_map>

struct GraphicPacks {
  // Resets the terrain and object packs first; the other two keep their names unless the text sets them.
  // False: the text has no "map" element.
  bool parseXml(std::string_view text);
  const std::string* objectPack(int id) const;  // null: none

  std::string terrainPack = "terrain", smTerrainPack, alphaPack;
  std::unordered_map<int, std::string> objectPacks;
};
