/*
 * Loads the factions from an ini file and looks them up by number or name. A faction's number is
 * its place in m_factions and also the name of its section. Init turns the series and camp names
 * into numbers by their positions in the two lists of names, and factions it doesn't reach keep
 * their defaults.
 */
#include "older/world/items/KFaction.h"

#include <algorithm>
#include <string_view>

#include "core/settings/KIniFile.h"

namespace {

// In the code page of the data.
constexpr std::string_view kSeriesNames[] = {"\xBD\xF0", "\xC4\xBE", "\xCB\xAE", "\xBB\xF0", "\xCD\xC1"};
constexpr std::string_view kCampNames[] = {"\xD0\xC2\xCA\xD6", "\xD5\xFD\xC5\xC9", "\xD0\xB0\xC5\xC9",
                                           "\xD6\xD0\xC1\xA2", "\xC9\xB1\xCA\xD6", "\xD2\xB0\xC9\xFA",
                                           "\xB6\xAF\xCE\xEF", "\xC2\xB7\xC8\xCB", "\xC6\xE4\xCB\xFB"};
constexpr int kLastOpenCamp = 4;  // no faction follows one with a later camp

template <size_t N>
int indexOf(const std::string_view (&names)[N], const char* name) {
  const auto found = std::ranges::find(names, std::string_view(name));
  return found == std::end(names) ? -1 : static_cast<int>(found - names);
}

}  // namespace

KFaction::KFaction() {
  // The ids must be set before Init, which uses them as section names.
  for (int i = 0; i < kCount; ++i) m_factions[static_cast<size_t>(i)].Id = i;
  Init();
}

int KFaction::Init() {
  KIniFile file;
  if (!file.Load("\\update10\\settings\\faction\\faction.ini")) return 0;
  for (Record& faction : m_factions) {
    const std::string section = std::to_string(faction.Id);
    const auto text = [&](const char* key, uint32_t size) {
      char value[64];
      file.GetString(section.c_str(), key, "", value, size);
      return std::string(value);
    };
    const int series = indexOf(kSeriesNames, text("Series", 32).c_str());
    if (series < 0) break;
    faction.Series = series;
    faction.Name = text("Name", 64);
    faction.ShowName = text("ShowName", 64);
    const int camp = indexOf(kCampNames, text("Camp", 32).c_str());
    if (camp >= 0) faction.Camp = camp;
    // The faction that ends the loop here is already filled in, whereas one with an unknown series
    // is left untouched. Either way Init returns 1; 0 means that the file didn't load.
    if (camp < 0 || camp > kLastOpenCamp) break;
  }
  return 1;
}

// Two factions to a series: series 3 with sub 1 gives 7. The highest result is 9, so number 10
// can't be had this way.
int KFaction::GetID(int series, int sub) {
  return isSeries(series) && (sub == 0 || sub == 1) ? series * 2 + sub : -1;
}

int KFaction::GetID(int series, const char* name) const {
  if (!isSeries(series) || !name || !*name) return -1;
  const auto found = std::ranges::find(m_factions, name, &Record::Name);
  return found == m_factions.end() ? -1 : found->Id;
}

const KFaction::Record* KFaction::record(int index) const {
  return index >= 0 && index < kCount ? &m_factions[static_cast<size_t>(index)] : nullptr;
}

int KFaction::GetCamp(int index) const {
  const Record* faction = record(index);
  return faction ? faction->Camp : -1;
}
