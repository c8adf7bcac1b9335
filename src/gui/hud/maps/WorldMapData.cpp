/*
 * Holds what the world map knows of maps from afar: a table of well-known maps, a table of border
 * maps by country, and NPC places. The list of choices is made from both tables, with the current
 * map put in front when they lack it, and the name of a choice is later turned into the
 * "country@map" form. NPC places come either from the built-in table or from text in the app's
 * store, which keepEntries writes and keptEntries reads back. Map sizes are taken from the header
 * of the map's file.
 */
#include "gui/hud/maps/WorldMapData.h"

#include <optional>
#include <span>
#include <sstream>

#include "model/countries/CCountry.h"
#include "res/Names.h"
#include "res/ResFile.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

using zelmapnpc::Entry;

// Each triple is an NPC id and its cell: the first one puts NPC 860 at (795, 488).
constexpr Entry kRoyalCity[] = {{860, 795, 488}, {856, 816, 431}, {841, 734, 647}};
constexpr Entry kPhoenixCity[] = {{5108, 65, 327}, {855, 440, 472}, {842, 401, 487}};
constexpr Entry kImperialCity[] = {{5015, 837, 687}, {5020, 823, 704}, {5051, 301, 177}};
constexpr Entry kEastFields[] = {{516, 346, 207}, {436, 74, 101}, {437, 337, 216}};
constexpr Entry kSouthFields[] = {{1018, 63, 227}, {1019, 257, 43}, {5219, 377, 107}};

struct KnownMap {
  const char* displayName;
  std::string_view key;  // empty: the world map doesn't list it
  // Goes before the '@' of the scene name. When it is empty, sceneNameOf uses homeScenePrefix
  // instead.
  const char* scenePrefix;
  std::span<const Entry> npcs;
};
// The order here is the order in the world map's list. Rows without a key are left out of that
// list, but fileOfKnownMap and sceneNameOf still find them by name.
constexpr KnownMap kKnownMaps[] = {
    {"Vương Thành", "wushuangcheng-main", "", kRoyalCity},
    {"Phượng Hoàng thành", "fenghuangcheng-main", "", kPhoenixCity},
    {"Hoàng Thành", "huangcheng", kNeutralRegion, kImperialCity},
    {"Đông Giao", "dongjiao", "", kEastFields},
    {"Nam Giao", "nanjiao", "", kSouthFields},
    {"Đảo Ven Biển", "", kNeutralRegion, {}},
    {"Thanh Khê", "", "", {}},
};
constexpr char kBorderName[] = "Biên Giới";

// Each country has its own border map.
constexpr std::pair<uint32_t, const char*> kBorderKeys[] = {
    {2, "bianjing_song"},  {3, "bianjing_wei"}, {4, "bianjing_qi"}, {5, "bianjing_yan"},
    {7, "bianjing_tang"},  {8, "bianjing_han"}, {9, "bianjing_wu"}, {10, "bianjing_zhao"},
    {11, "bianjing_zhou"}, {12, "bianjing_chu"}};

// Country 3 gives "bianjing_wei". A country that isn't in the table gives the current key if that
// is a border map, and otherwise an empty key, with which the border stays in the list but has no
// map file.
std::string borderKey(uint32_t countryId, const std::string& currentKey) {
  for (const auto& [id, key] : kBorderKeys)
    if (id == countryId) return key;
  return currentKey.starts_with("bianjing_") ? currentKey : "";
}

// The player's country, or else the one that owns the current map.
std::string homeScenePrefix() {
  const ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  if (std::string name = CCountry::Singleton->nameOf(player ? player->countryId() : 0); !name.empty())
    return name;
  const ZELGameScene* scene = ZELGameScene::getInstance();
  // The result is npos both without a scene and for a name without '@', so the next line touches
  // the scene only when there is one.
  const size_t at = scene ? scene->m_mapDisplayName.find('@') : std::string::npos;
  return at == std::string::npos ? "" : scene->m_mapDisplayName.substr(0, at);
}

// Lower case lets keys that differ only in capitals share one stored text, in line with
// isSameMapKey.
std::string storeKeyOf(const std::string& mapKey) { return "map_npcs_" + lowered(mapKey); }

// Filled by one raw read of 16 bytes, so the order and the sizes of the fields are the file's
// layout and must not change.
struct MapFileHeader {
  char magic[4];
  uint32_t version, width, height;
};

}  // namespace

// Unlike isSameMapKey, this compares keys exactly, capitals included. The result points into the
// constant tables, so it stays valid and isn't the caller's to free.
const Entry* zelmapnpc::getEntries(const char* key, int& count) {
  count = 0;
  for (const KnownMap& map : kKnownMaps) {
    if (!key || map.key != key) continue;
    count = static_cast<int>(map.npcs.size());
    return map.npcs.data();
  }
  return nullptr;
}

void zelmapnpc::keepEntries(const std::string& key, std::span<const Entry> entries) {
  if (entries.empty() || !isListedEverywhere(key)) return;
  std::string text;
  // The entry {860, 795, 488} becomes "860 795 488 "; the space at the end separates it from the
  // next one.
  for (const Entry& entry : entries) text += textf("%u %d %d ", entry.npcId, entry.x, entry.y);
  app().store.setText(storeKeyOf(key), text);
}

std::vector<Entry> zelmapnpc::keptEntries(const std::string& key) {
  std::istringstream text(app().store.text(storeKeyOf(key), ""));
  std::vector<Entry> entries;
  // Reading stops at the first triple that is incomplete or out of range, so a missing text gives
  // an empty list and a broken tail is dropped.
  for (Entry entry{}; text >> entry.npcId >> entry.x >> entry.y;) entries.push_back(entry);
  return entries;
}

bool isShownOnWorldMap(uint32_t npcType) {
  constexpr uint32_t kTypes[] = {6, 7, 19, 24, 25};
  return std::ranges::count(kTypes, npcType) > 0;
}

bool isSameMapKey(const std::string& a, const std::string& b) {
  return !a.empty() && lowered(a) == lowered(b);
}

bool isListedEverywhere(const std::string& key) {
  // The known key goes first because isSameMapKey refuses an empty first key; rows without a key
  // therefore match nothing. The border maps of all the listed countries count, not just the
  // player's.
  const auto isIt = [&](std::string_view known) { return isSameMapKey(std::string(known), key); };
  return std::ranges::any_of(kKnownMaps, isIt, &KnownMap::key) ||
         std::ranges::any_of(kBorderKeys, isIt, [](const auto& border) { return border.second; });
}

std::optional<std::string> fileOfKnownMap(const std::string& mapName) {
  for (const KnownMap& map : kKnownMaps)
    if (lowered(map.displayName) == lowered(mapName)) return std::string(map.key);
  return lowered(kBorderName) == lowered(mapName) ? std::optional<std::string>("") : std::nullopt;
}

std::vector<ZELGuiMaxMap::MapChoice> worldMapChoices(uint32_t countryId, const std::string& currentKey,
                                                     const std::string& currentDisplayName) {
  std::vector<ZELGuiMaxMap::MapChoice> choices;
  for (const KnownMap& map : kKnownMaps)
    if (!map.key.empty()) choices.push_back({map.displayName, std::string(map.key), map.scenePrefix});
  // The border isn't in kKnownMaps because its key depends on the country.
  choices.push_back({kBorderName, borderKey(countryId, currentKey), ""});
  const auto isCurrent = [&](const auto& choice) { return isSameMapKey(choice.fileKey, currentKey); };
  if (currentKey.empty()) return choices;

  const size_t at = currentDisplayName.find('@');
  const std::string country = at == std::string::npos ? "" : currentDisplayName.substr(0, at);
  if (const auto known = std::ranges::find_if(choices, isCurrent); known != choices.end()) {
    // The country in the current map's name wins over the table's prefix, so that a scene name
    // built from this choice leads back to the map where the player is.
    if (!country.empty()) known->scenePrefix = country;  // perhaps not the player's own
    return choices;
  }
  ZELGuiMaxMap::MapChoice current{currentDisplayName.empty() ? currentKey : currentDisplayName, currentKey,
                                  country};
  // The country has moved to the prefix, so only the part after '@' is shown. Without a country
  // the whole name stays.
  if (!country.empty()) current.displayName = currentDisplayName.substr(at + 1);
  choices.insert(choices.begin(), current);
  return choices;
}

std::string sceneNameOf(const std::string& mapName) {
  if (mapName.find('@') != std::string::npos) return mapName;
  std::string name = mapName, prefix;
  for (const KnownMap& map : kKnownMaps) {
    // The comparison ignores capitals, and the name is then replaced by the table's spelling. "Đảo
    // Ven Biển" has a prefix of its own and becomes "Khu trung lập@Đảo Ven Biển".
    if (lowered(map.displayName) != lowered(mapName)) continue;
    name = map.displayName;
    prefix = map.scenePrefix;
  }
  if (prefix.empty()) prefix = homeScenePrefix();
  // Without a country there is no usable name; doDragonfly sees the empty result and sends
  // nothing.
  return prefix.empty() ? "" : prefix + '@' + name;
}

Size readMapSize(const std::string& key) {
  if (key.empty()) return {};
  ResFile file(OpenResFile("data\\map\\" + key + ".map"));
  if (!file) file.reset(OpenResFile("map\\" + key + ".map"));
  MapFileHeader header{};
  if (!file || file->getSize() < sizeof header || !file->_read(&header, sizeof header)) return {};
  // The magic has no terminating zero, hence the view with an explicit length.
  if (std::string_view(header.magic, sizeof header.magic) != "XMAP") return {};
  // As signed numbers, sizes from 2^31 up turn negative and are refused along with zero.
  const auto width = static_cast<int32_t>(header.width), height = static_cast<int32_t>(header.height);
  if (width <= 0 || height <= 0) return {};
  return {static_cast<float>(width), static_cast<float>(height)};
}

bool isRouteDot(size_t index, size_t count) {
  // At 1000 points the step is 4, giving indices 0, 4, up to 996, and the last point, 999, is
  // added so that the dots reach the goal. Short routes have a step of 2.
  const size_t step = std::max<size_t>(count / 250, 2);
  return index % step == 0 || index + 1 == count;
}
