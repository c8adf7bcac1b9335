/*
 * Loads the player's options from the ini file and writes changes back. Two tables pair each file
 * key with a member pointer, so reading, setting and resetting share the same keys. A set changes
 * memory first, then loads the file, replaces one value and saves it.
 */
#include "older/world/shell/DisplayOptions.h"

#include "core/UiSound.h"
#include "core/files/Paths.h"
#include "core/settings/KIniFile.h"
#include "engine/base/App.h"
#include "engine/system/Screen.h"

namespace {

struct Level {
  const char* key;
  float DisplayOptions::* value;
};
constexpr Level kLevels[] = {{"MusicSound", &DisplayOptions::_musicVolume},
                             {"SoundEffect", &DisplayOptions::_soundVolume},
                             {"ScaleZoom", &DisplayOptions::_ScaleZoom},
                             {"LimitFPS", &DisplayOptions::_LimitFPS}};
struct Switch {
  const char* key;
  bool DisplayOptions::* value;
};
constexpr Switch kSwitches[] = {{"IsHideNPC", &DisplayOptions::nIsHideNpc},
                                {"IsHidePlayer", &DisplayOptions::nIsHidePlayer},
                                {"IsHideName", &DisplayOptions::nIsHideName},
                                {"IsHideMis", &DisplayOptions::nIsHideMis},
                                {"IsHideHouseAndTree", &DisplayOptions::nIsHideTreeAndBuilding},
                                {"IsShowSamePlayer", &DisplayOptions::nIsShowSamePlayer},
                                {"IsShowSameSkill", &DisplayOptions::nIsShowSameMissle},
                                {"IsOpenAutoPlay", &DisplayOptions::nIsOpenAutoPlay}};
constexpr char kLevelSection[] = "AAAA", kSwitchSection[] = "BBBB";

// Finds the row by comparing member pointers. nIsShowTitle, _hideBlur and nIsShowShadow have no
// row, so they give "" and are not read from the file.
template <class Rows, class Value>
const char* keyOf(const Rows& rows, Value value) {
  for (const auto& row : rows)
    if (row.value == value) return row.key;
  return "";
}

// The folder call gets a writable copy of the path, since kOptionsFile is constant.
void save(KIniFile& file) {
  std::string name = kOptionsFile;
  __CreateFolder(m_SDcardDirPath.c_str(), name.data());
  file.Save(kOptionsFile);
}

}  // namespace

// Resets every member first, so a file that fails to load leaves the defaults.
void DisplayOptions::read() {
  *this = {};
  KIniFile file;
  if (file.Load(kOptionsFile)) {
    for (const Level& row : kLevels)
      file.GetFloat(kLevelSection, row.key, this->*row.value, &(this->*row.value));
    // Switches are stored as integers: 0 is false, any other number, such as 2, is true.
    for (const Switch& row : kSwitches) {
      int value = 0;
      file.GetInteger(kSwitchSection, row.key, 0, &value);
      this->*row.value = value != 0;
    }
  }
  // The negated test also catches NaN, which a plain `< 30` would let through: 29 and NaN become
  // 60, 30 stays.
  if (!(_LimitFPS >= 30)) _LimitFPS = 60;
  nIsShowShadow = !nIsShowSamePlayer;
  uiSoundVolume = _soundVolume;
}

// Only the screen gets the clamped rate: with 200, _LimitFPS holds 200 and the screen is set to
// 120.
void DisplayOptions::apply(float DisplayOptions::* value, float to) {
  this->*value = to;
  if (value == &DisplayOptions::_soundVolume) uiSoundVolume = to;
  if (value == &DisplayOptions::_LimitFPS) engine::app().screen.setFrameRate(std::clamp(to, 30.f, 120.f));
}

void DisplayOptions::set(float DisplayOptions::* value, float to) {
  apply(value, to);
  KIniFile file;
  file.Load(kOptionsFile, 1);
  file.WriteFloat(kLevelSection, keyOf(kLevels, value), to);
  save(file);
}

// The shadow has no key of its own, so it is derived here just as in read().
void DisplayOptions::set(bool DisplayOptions::* value, bool to) {
  this->*value = to;
  if (value == &DisplayOptions::nIsShowSamePlayer) nIsShowShadow = !to;
  KIniFile file;
  file.Load(kOptionsFile, 1);
  file.WriteInteger(kSwitchSection, keyOf(kSwitches, value), to);
  save(file);
}

// Changes the file only; options in memory keep their values until the next read(). Writing 0
// suits every switch in the table, as each defaults to false.
void DisplayOptions::forget() {
  const DisplayOptions fresh;
  KIniFile file;
  file.Load(kOptionsFile, 1);
  for (const Level& row : kLevels) file.WriteFloat(kLevelSection, row.key, fresh.*row.value);
  for (const Switch& row : kSwitches) file.WriteInteger(kSwitchSection, row.key, 0);
  save(file);
}
