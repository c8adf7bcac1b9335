/*
 * Builds the weather table of one map from the XML text. Each zone's own entries are collected
 * first and the map's are appended to them, so a search from the front meets the zone's weather
 * before the general one. An empty map name, unreadable XML or an unknown map gives an empty
 * table.
 */
#include "render/particles/WeatherTable.h"

#include "engine/engine.h"
#include "render/Xml.h"

namespace {

void appendWeather(WeatherTable& table, uint32_t zone, const tinyxml2::XMLElement* owner) {
  const auto* weather = owner->FirstChildElement("weather");
  if (!weather) return;
  std::vector<stZoneWetherInfo>& entries = table[zone];
  for (const auto* date : childElements(weather, "date")) {
    const auto start = intAttribute(date, "start"), end = intAttribute(date, "end");
    // A date without both days is dropped, as is a kind without a level below.
    if (!start || !end) continue;
    for (const WeatherKind kind : {WeatherKind::Rain, WeatherKind::Snow, WeatherKind::Cloud}) {
      const auto* element = date->FirstChildElement(g_wetherName[static_cast<size_t>(kind)]);
      const auto level = element ? intAttribute(element, "level") : std::nullopt;
      if (!level) continue;
      const char* sound = element->Attribute("backmusic");
      entries.push_back(
          {*start, *end, kind, *level, std::string(sound && *sound ? cutText(sound, 63) : "nomusic")});
    }
  }
}

}  // namespace

WeatherTable parseWeatherTable(std::string_view xml, const std::string& mapName) {
  WeatherTable table;
  tinyxml2::XMLDocument document;
  if (mapName.empty() || !parseXmlText(document, xml)) return table;
  for (const auto* map : childElements(document.FirstChildElement("maps"), "map")) {
    if (!map->Attribute("name", mapName.c_str())) continue;
    std::vector<uint32_t> zones;
    for (const auto* zone : childElements(map->FirstChildElement("zones"), "zone"))
      if (const auto id = intAttribute(zone, "id")) appendWeather(table, zones.emplace_back(*id), zone);
    zones.push_back(kWholeMapZone);
    // A second loop, so that the map's entries follow all of a zone's own even if its id occurs
    // twice. Zone 255 receives the map's entries like the rest.
    for (const uint32_t zone : zones) appendWeather(table, zone, map);
    break;
  }
  return table;
}
