#pragma once
#include <string_view>

#include "scene/ZELGameScene.h"

// The named zones and exits of one map, by id. The zones' rectangles are still empty.
struct MapPlaces {
  std::map<int, ZELGameScene::ZoneInfo> zones;
  std::map<int, ZELGameScene::ExitInfo> exits;
};

// Reads the first entry of that name from the text of "datas\mapsinfo.xml". Incomplete elements are skipped.
MapPlaces readMapPlaces(std::string_view xml, const std::string& baseName);

// A map's file name without folders and extension.
std::string mapBaseName(std::string_view fileName);
