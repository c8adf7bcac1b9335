#pragma once
// Which weather each zone of a map has on which days: the "weather" elements of "datas/mapsinfo.xml".
#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

enum class WeatherKind : uint8_t { Rain, Snow, Cloud, None };
inline constexpr const char* g_wetherName[] = {"rain", "snow", "cloud"};  // elements, and particle systems

struct stZoneWetherInfo {
  int32_t start = 0, end = 0;  // days, both included
  WeatherKind kind = WeatherKind::None;
  int32_t level = 0;
  std::string backMusic;  // "nomusic": none
};

inline constexpr uint32_t kWholeMapZone = 255;
using WeatherTable = std::map<uint32_t, std::vector<stZoneWetherInfo>>;  // a zone's own entries come first

WeatherTable parseWeatherTable(std::string_view xml, const std::string& mapName);
