#pragma once
// The pictures and dots that the mini map and the world map share.
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/engine.h"
#include "gui/hud/maps/MapDots.h"

struct ZELMapDot {
  static constexpr Color4B kNpc{204, 0, 255};
  static constexpr Color4B kPlayer{51, 255, 51};
  static constexpr Color4B kTeam{51, 140, 255};
  static constexpr Color4B kForeign{0, 0, 0};  // a player of another country
  static constexpr Color4B kAlly{255, 128, 192};

  static void DrawDot(MapDots* canvas, Vec2 center, float radius, Color4B, float outline);
};

// The section "map" of "datas/minimap.ini": picture numbers by lower-case map name.
using MapImageTable = std::map<std::string, int32_t>;
MapImageTable parseMapImageTable(std::string_view ini);
// The forms of a map's name under which it may be listed, in the order to try.
std::vector<std::string> mapNameCandidates(const std::string& name);
int32_t findMapImageId(const MapImageTable&, const std::string& name);  // 0: none

Sprite* createMapPicture(int32_t imageId);  // null: there is none
