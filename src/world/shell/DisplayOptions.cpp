/*
 * Fills DisplayOptions, and the volumes, zoom and frame rate outside it, from kOptionsFile.
 */
#include "world/shell/DisplayOptions.h"

#include "core/settings/KIniFile.h"

namespace {

struct Switch {
  const char* key;
  bool DisplayOptions::*value;
};
constexpr Switch kSwitches[] = {
    {"IsHideNPC", &DisplayOptions::nIsHideNpc},
    {"IsHidePlayer", &DisplayOptions::nIsHidePlayer},
    {"IsHideName", &DisplayOptions::nIsHideName},
    {"IsHideMis", &DisplayOptions::nIsHideMis},
    {"IsHideHouseAndTree", &DisplayOptions::nIsHideTreeAndBuilding},
    {"IsShowSamePlayer", &DisplayOptions::nIsShowSamePlayer},
    {"IsShowSameSkill", &DisplayOptions::nIsShowSameMissle},
    {"IsOpenAutoPlay", &DisplayOptions::nIsOpenAutoPlay},
};

}  // namespace

void DisplayOptions::read() {
  *this = {};
  KIniFile file;
  // Without the file the switches keep the defaults just set, and the volumes, zoom and frame rate
  // stay as they were.
  if (!file.Load(kOptionsFile)) return;
  file.GetFloat("AAAA", "MusicSound", _musicVolume, &_musicVolume);
  file.GetFloat("AAAA", "SoundEffect", _soundVolume, &_soundVolume);
  file.GetFloat("AAAA", "ScaleZoom", _ScaleZoom, &_ScaleZoom);
  file.GetFloat("AAAA", "LimitFPS", _LimitFPS, &_LimitFPS);
  // Too low a rate gives 60, and so does NaN, which fails every comparison.
  if (!(_LimitFPS >= 30)) _LimitFPS = 60;
  for (const Switch& row : kSwitches) {
    int value = 0;
    file.GetInteger("BBBB", row.key, 0, &value);
    // Any number but 0 switches the option on, 2 or -1 as well.
    this->*row.value = value != 0;
  }
  nIsShowShadow = !nIsShowSamePlayer;
}
