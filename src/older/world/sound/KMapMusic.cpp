/*
 * Reads from two settings files which music belongs to which map and to which stage of a fight,
 * and keeps the tables together with the mode, the volumes and the name of the current piece.
 * Construction goes through Init() to LoadSetFile(), which begins with Release(), so a reload
 * replaces the tables instead of adding to them. The methods that make folders and copy music
 * depend on MusicFolder, which LoadSetFile() sets.
 */
#include "older/world/sound/KMapMusic.h"

#include <algorithm>

#include "core/files/Paths.h"
#include "core/packs/KPakList.h"
#include "core/packs/XPackElemFileRef.h"
#include "core/settings/KTabFile.h"
#include "core/settings/ListCount.h"
#include "core/text/Translate.h"
#include "engine/base.h"
#include "engine/system/SafeFiles.h"

namespace {

constexpr uint32_t kNameSize = 256;
constexpr float kFirstVolume = 0.5f;

int numberOf(const KIniFile& file, const std::string& section, const std::string& key) {
  int value = 0;
  file.GetInteger(section.c_str(), key.c_str(), 0, &value);
  return value;
}

size_t countOf(const KIniFile& file, const std::string& section, const char* key, size_t most) {
  return static_cast<size_t>(listCount(file, section.c_str(), key, static_cast<int>(most)));
}

}  // namespace

void KMapMusic::Init() {
  LoadSetFile();
  // Has to follow LoadSetFile(), because the Release() in there sets both volumes to 100.
  GameVolume = WeatherVolume = kFirstVolume;
}

void KMapMusic::Release() {
  Playing = Stopped;
  CurrentMap = -1;
  GameVolume = WeatherVolume = 100;
  CurrentMusic.clear();
  MapMusic.clear();
  FightStages.clear();
  FightMusicLoaded = false;
}

void KMapMusic::LoadSetFile() {
  Release();
  // Set before the files are read, so that it holds even if a settings file can't be loaded.
  MusicFolder = m_SDcardDirPath;
  KTabFile maps;
  if (!maps.Load("\\settings\\music\\MusicSet.txt")) return;
  for (int row = 2; row <= maps.GetHeight(); ++row) {
    MapRecord& record = MapMusic.emplace_back();
    maps.GetInteger(row, 1, 0, &record.MapId);
    // A slot takes five columns, of which the first four are read. The four slots thus begin at
    // columns 2, 7, 12 and 17.
    int column = 2;
    for (Slot& slot : record.Slots) {
      char file[kNameSize];
      maps.GetString(row, column, "", file, sizeof file);
      slot.File = file;
      // The slot's own value is the default, so an absent number leaves 100, 0 or 172799 in place.
      maps.GetInteger(row, column + 1, slot.Volume, &slot.Volume);
      maps.GetInteger(row, column + 2, slot.StartTime, &slot.StartTime);
      maps.GetInteger(row, column + 3, slot.EndTime, &slot.EndTime);
      column += 5;
    }
  }

  KIniFile fights;
  // The map records read above stay; only FightMusicLoaded remains false.
  if (!fights.Load("\\settings\\music\\MusicFightSet.ini")) return;
  FightStages.resize(countOf(fights, "Stage", "StageNum", kStages));
  for (size_t i = 0; i < FightStages.size(); ++i) {
    const std::string section = textf("Stage%zu", i);
    Stage& stage = FightStages[i];
    for (size_t map = 0; map < countOf(fights, section, "MapNum", kMapsOfStage); ++map)
      stage.Maps.push_back(numberOf(fights, section, textf("Map%03zu", map)));
    for (size_t music = 0; music < countOf(fights, section, "MusicNum", kMusicOfStage); ++music) {
      char file[kNameSize];
      fights.GetString(section.c_str(), textf("Music%03zu", music).c_str(), "", file, sizeof file);
      // The first missing name ends the list: with a MusicNum of 3 and no Music001, only Music000
      // is kept.
      if (!*file) break;
      stage.Music.emplace_back(file);
    }
  }
  FightMusicLoaded = true;
}

void KMapMusic::SetGameVolume(float volume) { GameVolume = std::clamp(volume, 0.f, 100.f); }

void KMapMusic::ScriptPlay(const char* file) {
  if (!file || !*file) return;
  Playing = NamedByScript;
  CurrentMusic = std::string(file).substr(0, kNameSize - 1);
}

bool KMapMusic::CreateFolder(const std::string& path) const {
  const std::string place = engine::pathBelow(MusicFolder, path);
  // The part after the last slash is the file's name and gets no folder: "a/b/c.ogg" makes "a/b".
  return !place.empty() && engine::app().files.makeFolder(place.substr(0, place.rfind('/')));
}

bool KMapMusic::downLoadAllMapmusic(const char* file, int lookupKind) {
  XPackElemFileRef element;
  if (!file || MusicFolder.empty() || !g_pPakList || !g_pPakList->pGetFilePath(file, element, lookupKind))
    return false;
  const auto bytes = g_pPakList->ReadElemFile(element);
  // The pack is searched by the name as given; only the copy gets the UTF-8 name, or the given one
  // if the conversion yields nothing.
  std::string name = convertText(file, "gb2312", "utf-8");
  if (name.empty()) name = file;
  const std::string place = engine::pathBelow(MusicFolder, name);
  return bytes && !place.empty() && engine::app().files.write(place, *bytes);
}
