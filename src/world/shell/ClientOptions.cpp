/*
 * Reads the player's options from kOptionsFile: first volumes, zoom and frame rate, then the
 * switches through a table of keys and members.
 */
#include "world/shell/ClientOptions.h"

#include "core/settings/KIniFile.h"

namespace {

struct Switch {
  const char* key;
  bool ClientOptions::*value;
};
// A new switch that is read like these needs only a row here.
constexpr Switch kSwitches[] = {
    {"IsHideNPC", &ClientOptions::nIsHideNpc},
    {"IsHidePlayer", &ClientOptions::nIsHidePlayer},
    {"IsHideName", &ClientOptions::nIsHideName},
    {"IsHideMis", &ClientOptions::nIsHideMis},
    {"IsHideHouseAndTree", &ClientOptions::nIsHideTreeAndBuilding},
    {"IsShowSamePlayer", &ClientOptions::nIsShowSamePlayer},
    {"IsShowSameSkill", &ClientOptions::nIsShowSameMissle},
    {"IsOpenAutoPlay", &ClientOptions::nIsOpenAutoPlay},
};

}  // namespace

void ClientOptions::read() {
  *this = {};
  KIniFile file;
  if (!file.Load(kOptionsFile)) return;
  file.GetFloat("AAAA", "MusicSound", _musicVolume, &_musicVolume);
  file.GetFloat("AAAA", "SoundEffect", _soundVolume, &_soundVolume);
  file.GetFloat("AAAA", "ScaleZoom", _ScaleZoom, &_ScaleZoom);
  file.GetFloat("AAAA", "LimitFPS", _LimitFPS, &_LimitFPS);
  // Written with `!` so that NaN is replaced too. 29 becomes 60, not 30.
  if (!(_LimitFPS >= 30)) _LimitFPS = 60;
  for (const Switch& row : kSwitches) {
    int value = 0;
    file.GetInteger("BBBB", row.key, 0, &value);
    this->*row.value = value != 0;
  }
  // Derived, not read: the simple look for players turns shadows off.
  nIsShowShadow = !nIsShowSamePlayer;
}
