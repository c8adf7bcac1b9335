/*
 * Leads from a map's name to a picture number and from there to a sprite. The parser stores names
 * in lower case and findMapImageId() lowers each candidate before the search, so both sides must
 * keep to that form. A number below 1 means no picture, in the lookup as well as in
 * createMapPicture().
 */
#include "gui/hud/maps/MapPictures.h"

#include <charconv>

#include "core/text/Trim.h"
#include "res/Names.h"
#include "res/sprites/ZELPakManager.h"

namespace {

constexpr std::string_view kByteOrderMark = "\xEF\xBB\xBF", kMainSuffix = "-main";

void addEntry(MapImageTable& table, std::string_view line) {
  const size_t equals = line.find('=');
  if (equals == std::string_view::npos) return;
  const std::string_view key = trimBlanks(line.substr(0, equals));
  std::string_view value = trimBlanks(line.substr(equals + 1));
  // std::from_chars accepts a minus sign but no plus.
  if (value.starts_with('+')) value.remove_prefix(1);
  int32_t number = 0;
  // "Town = +12" is stored as "town" with 12. A value that doesn't start with a number or
  // overflows is dropped, and of duplicate names the last one wins.
  if (!key.empty() && std::from_chars(value.data(), value.data() + value.size(), number).ec == std::errc{})
    table[lowered(std::string(key))] = number;
}

// Without a dot or a '$' the position is npos, and substr returns the whole name.
std::string withoutExtension(const std::string& name) { return name.substr(0, name.rfind('.')); }
std::string withoutInstance(const std::string& name) { return name.substr(0, name.find('$')); }

}  // namespace

void ZELMapDot::DrawDot(MapDots* canvas, Vec2 center, float radius, Color4B color, float outline) {
  // MapDots counts the rim as part of the radius.
  if (canvas) canvas->add(center, radius + outline, color);
}

MapImageTable parseMapImageTable(std::string_view ini) {
  MapImageTable table;
  bool inMapSection = false;
  while (!ini.empty()) {
    // The last line may lack a line break; both limits keep the cut within the text.
    const size_t end = std::min(ini.find('\n'), ini.size());
    std::string_view line = trimBlanks(ini.substr(0, end));
    ini.remove_prefix(std::min(end + 1, ini.size()));
    // Otherwise a section header on the first line of a marked file would not be recognized.
    if (line.starts_with(kByteOrderMark)) line = trimBlanks(line.substr(kByteOrderMark.size()));
    if (line.starts_with('#') || line.starts_with(';')) continue;
    if (line.starts_with('[') && line.ends_with(']'))
      inMapSection = lowered(std::string(trimBlanks(line.substr(1, line.size() - 2)))) == "map";
    else if (inMapSection)
      addEntry(table, line);
  }
  return table;
}

// "Town$2.map" yields itself, "Town$2", "Town" and "Town-main", in that order. A name that already
// ends in "-main" is tried without it at the end.
std::vector<std::string> mapNameCandidates(const std::string& name) {
  if (name.empty()) return {};
  const std::string base = name.substr(name.find_last_of("\\/") + 1);
  const std::string stem = withoutInstance(withoutExtension(base));
  const bool isMain = stem.size() > kMainSuffix.size() && stem.ends_with(kMainSuffix);
  const std::string otherStem =
      isMain ? stem.substr(0, stem.size() - kMainSuffix.size()) : stem + std::string(kMainSuffix);

  std::vector<std::string> candidates;
  for (const std::string& form : {name, base, withoutExtension(name), withoutExtension(base),
                                  withoutInstance(name), withoutInstance(base), stem, otherStem})
    if (!form.empty() && std::ranges::find(candidates, form) == candidates.end()) candidates.push_back(form);
  return candidates;
}

int32_t findMapImageId(const MapImageTable& table, const std::string& name) {
  // An entry with a number below 1 doesn't end the search; the next form gets its chance.
  for (const std::string& candidate : mapNameCandidates(name))
    if (const auto found = table.find(lowered(candidate)); found != table.end() && found->second >= 1)
      return found->second;
  return 0;
}

Sprite* createMapPicture(int32_t imageId) {
  if (imageId < 1) return nullptr;
  // The packed groups come first, then single files: number 7 is looked for as 00007.tga, 7.tga,
  // 0007.tga, 00007.png and 7.png.
  for (const int group : {0, 1, 2})
    if (Sprite* picture = ZELPakManager::getInstance()->createSprite({"minimap", group, imageId}))
      return picture;
  for (const std::string& file :
       {textf("datas/minimap/%05d.tga", imageId), textf("datas/minimap/%d.tga", imageId),
        textf("datas/minimap/%04d.tga", imageId), textf("datas/minimap/%05d.png", imageId),
        textf("datas/minimap/%d.png", imageId)})
    if (Texture* texture = app().pictures.load(file)) return Sprite::create(texture);
  return nullptr;
}
