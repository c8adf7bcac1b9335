#pragma once
// Which maps the world map lists, and what is known about them without being there.
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "gui/hud/maps/ZELGuiMaxMap.h"

namespace zelmapnpc {
struct Entry {
  uint32_t npcId;  // in the NPC table
  int16_t x, y;
};
// The built-in NPC places of a map; null and a count of 0 for an unknown key.
const Entry* getEntries(const char* key, int& count);
// What the server has told of a map, kept over restarts. Only for maps that can be chosen from elsewhere; an
// empty list replaces none.
void keepEntries(const std::string& key, std::span<const Entry> entries);
std::vector<Entry> keptEntries(const std::string& key);
}  // namespace zelmapnpc

bool isShownOnWorldMap(uint32_t npcType);
bool isSameMapKey(const std::string& a, const std::string& b);  // false for empty keys

// Whether the world map offers it wherever the player stands.
bool isListedEverywhere(const std::string& key);
// The key of a well-known map by its name, in any capitals. Empty: it has none, or one in each country. Null:
// unknown.
std::optional<std::string> fileOfKnownMap(const std::string& mapName);

// The six well-known maps, preceded by the current one if it isn't among them.
std::vector<ZELGuiMaxMap::MapChoice> worldMapChoices(uint32_t countryId, const std::string& currentKey,
                                                     const std::string& currentDisplayName);

// Stands before a map's name in place of a country, and may be in the list of countries.
inline constexpr char kNeutralRegion[] = "Khu trung lập";

// "country@map", as the server names it. The country is the player's, except for neutral maps; empty if it is
// unknown.
std::string sceneNameOf(const std::string& mapName);

Size readMapSize(const std::string& key);  // in cells, from the map file's header; empty if unreadable

// Whether a point of a route gets a dot; long routes are thinned to about 250.
bool isRouteDot(size_t index, size_t count);
