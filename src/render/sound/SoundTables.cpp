/*
 * Turns the text of the sound tables into structs and maps, without reading files itself. The
 * readers of scene and ground sounds walk the items under a root element, skip those without an id
 * and let a later one replace an earlier one with the same id. The ini reader splits lines and
 * passes their keys to setIniValue, while the model reader copies records of a fixed size.
 */
#include "render/sound/SoundTables.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <cstring>

#include "core/text/Trim.h"
#include "render/Xml.h"
#include "res/Names.h"
#include "res/tables/MagicProperties.h"

using tinyxml2::XMLDocument;
using tinyxml2::XMLElement;

namespace {

// Ties a key of the ini file to the field it sets. Both names must be in lower case, because
// parseSoundIni lowers what it reads before they are compared.
template <class T>
struct IniKey {
  std::string_view section, key;
  T SoundIni::* field;
};

constexpr IniKey<int> kNumberKeys[] = {{"ui", "buttonclick", &SoundIni::buttonClick},
                                       {"item", "takeup", &SoundIni::itemTakeUp},
                                       {"item", "air", &SoundIni::itemAir},
                                       {"item", "money", &SoundIni::money}};
constexpr IniKey<float> kFactorKeys[] = {{"soundfactor", "scene", &SoundIni::sceneFactor},
                                         {"soundfactor", "circumstance", &SoundIni::circumstanceFactor},
                                         {"soundfactor", "ui", &SoundIni::uiFactor},
                                         {"soundfactor", "music", &SoundIni::musicFactor}};

constexpr size_t kModelHeaderBytes = 4;

// Reads the leading number: "12ab" gives 12, and text without a number gives 0. Only end tells
// that from a real 0.
int toNumber(const char* text, char** end = nullptr) { return static_cast<int>(std::strtol(text, end, 10)); }

void setIniValue(SoundIni& ini, const std::string& section, const std::string& key,
                 const std::string& value) {
  for (const auto& entry : kNumberKeys)
    if (entry.section == section && entry.key == key) ini.*entry.field = toNumber(value.c_str());
  const float factor = std::strtof(value.c_str(), nullptr);
  // A value that isn't finite leaves the factor as it was; text without a number counts as 0.
  for (const auto& entry : kFactorKeys)
    if (entry.section == section && entry.key == key && std::isfinite(factor)) ini.*entry.field = factor;
}

// The result points into document, so the caller must keep that alive while it walks the elements.
const XMLElement* parseRoot(XMLDocument& document, std::string_view xml, const char* name) {
  if (xml.empty() || !parseXmlText(document, xml)) return nullptr;
  return document.FirstChildElement(name);
}

bool readId(const XMLElement& element, int& id) {
  return element.QueryIntAttribute("id", &id) == tinyxml2::XML_SUCCESS;
}

// The attribute `first` holds "first,count".
std::pair<int, int> readSoundRange(const XMLElement* element) {
  // "10000,4" gives {10000, 4}. Without a comma right after the first number, or without a number
  // on either side of it, the range is {0, 0}, which counts as no sound.
  const char* const text = element ? element->Attribute("first") : nullptr;
  if (!text) return {};
  char* comma = nullptr;
  char* end = nullptr;
  const int first = toNumber(text, &comma);
  if (comma == text || *comma != ',') return {};
  const int count = toNumber(comma + 1, &end);
  if (end == comma + 1) return {};
  return {first, count};
}

std::string backMusicOf(const XMLElement& element) {
  const char* const name = element.Attribute("backmusic");
  return name ? name : "";
}

}  // namespace

SoundIni parseSoundIni(std::string_view text) {
  SoundIni ini;
  std::string section;
  while (!text.empty()) {
    std::string_view line = text.substr(0, text.find('\n'));
    // The last line may have no line break, so no more is removed than is left.
    text.remove_prefix(std::min(line.size() + 1, text.size()));
    // The comment is cut off before trimming, or the blanks in front of it would stay on the
    // value.
    line = trimBlanks(line.substr(0, line.find("//")));
    if (line.starts_with('[')) {
      const size_t end = line.find(']');
      // A header without its closing bracket gives an empty section. That matches no key, so the
      // lines below have no effect until the next header.
      section = end == std::string_view::npos ? "" : lowered(std::string(line.substr(1, end - 1)));
    } else if (const size_t equals = line.find('='); equals != std::string_view::npos) {
      setIniValue(ini, section, lowered(std::string(trimBlanks(line.substr(0, equals)))),
                  std::string(trimBlanks(line.substr(equals + 1))));
    }
  }
  return ini;
}

std::unordered_map<int, SceneSoundInfo> parseSceneSounds(std::string_view xml) {
  XMLDocument document;
  const XMLElement* const root = parseRoot(document, xml, "map");
  std::unordered_map<int, SceneSoundInfo> table;
  for (const XMLElement* item :
       childElements(root ? root->FirstChildElement("scenemusic") : nullptr, "item")) {
    int id = 0;
    if (!readId(*item, id)) continue;
    SceneSoundInfo info{item->IntAttribute("MinInterval"), item->IntAttribute("MaxInterval"),
                        item->IntAttribute("file")};
    for (const XMLElement* hour : childElements(item, "hour")) {
      const int start = hour->IntAttribute("start"), end = hour->IntAttribute("end");
      // Missing attributes read as 0, so an entry with neither hour is dropped. If no other is
      // left, the sound has no limit on its hours.
      if (start != 0 || end != 0) info.hours.emplace_back(start, end);
    }
    table[id] = std::move(info);
  }
  return table;
}

std::unordered_map<int, GroundSoundInfo> parseGroundSounds(std::string_view xml) {
  XMLDocument document;
  std::unordered_map<int, GroundSoundInfo> table;
  for (const XMLElement* item : childElements(parseRoot(document, xml, "type"), "item")) {
    const XMLElement* const music = item->FirstChildElement("music");
    int id = 0;
    if (!readId(*item, id) || !music) continue;
    const auto [walkFirst, walkCount] = readSoundRange(music->FirstChildElement("walk"));
    const auto [runFirst, runCount] = readSoundRange(music->FirstChildElement("run"));
    // One usable range is enough. An item with neither is left out, so a lookup finds nothing
    // rather than two empty ranges.
    if ((walkFirst > 0 && walkCount > 0) || (runFirst > 0 && runCount > 0))
      table[id] = {walkFirst, walkCount, runFirst, runCount};
  }
  return table;
}

std::unordered_map<int, GroundSoundInfo> builtInGroundSounds() {
  constexpr int kTileTypes = 16, kLastOwnSounds = 8, kVariants = 4;
  std::unordered_map<int, GroundSoundInfo> table;
  for (int type = 0; type < kTileTypes; ++type) {
    // Types 0 to 8 have their own sounds, and 9 to 15 share those of type 8. Type 1 walks from
    // 20000 and runs from 12000; type 8 walks from 90000 and runs from 19000.
    const int set = std::min(type, kLastOwnSounds);
    table[type] = {10000 * (set + 1), kVariants, 11000 + 1000 * set, kVariants};
  }
  return table;
}

std::vector<ZELAniSound> parseAnimationSounds(std::string_view modelFile) {
  const auto stepFrame = [](const CharacterAction::Event& event) {
    return event.kind == CharacterAction::Event::kFootstep ? event.frame : -1;
  };
  std::vector<ZELAniSound> sounds;
  // Compared as a sum, because subtracting from the size would wrap round for a short file. An
  // incomplete last record is ignored.
  for (size_t at = kModelHeaderBytes; at + sizeof(CharacterAction) <= modelFile.size();
       at += sizeof(CharacterAction)) {
    CharacterAction action;
    // Copied, since the bytes in the view needn't be aligned for the struct.
    std::memcpy(&action, modelFile.data() + at, sizeof action);
    // Actions without a sound get an entry too, as the position in the list is the action's index.
    sounds.push_back(
        {action.sound.text(), action.soundFrame, stepFrame(action.events[0]), stepFrame(action.events[1])});
  }
  return sounds;
}

MapMusic parseMapMusic(std::string_view xml, const std::string& mapName) {
  XMLDocument document;
  for (const XMLElement* map : childElements(parseRoot(document, xml, "maps"), "map")) {
    // Attribute returns null unless the value matches exactly, including upper and lower case.
    if (!map->Attribute("name", mapName.c_str())) continue;
    MapMusic result{backMusicOf(*map)};
    for (const XMLElement* zone : childElements(map->FirstChildElement("zones"), "zone")) {
      const std::string own = backMusicOf(*zone);
      // A listed zone without its own music is stored with the map's, so a lookup by zone needs no
      // second step for it.
      if (int id = 0; readId(*zone, id)) result.zones[id] = own.empty() ? result.music : own;
    }
    // The first map of that name counts; later ones aren't read.
    return result;
  }
  return {};
}
