#pragma once
// What the player has chosen in the options of the older client, kept in "vq50ai/Setting.ini". Main thread.
#include "core/Global.h"

struct DisplayOptions {
  float _musicVolume = 0.5f, _soundVolume = 0.5f;  // 0 to 1
  float _ScaleZoom = 0.75f;
  float _LimitFPS = 60;

  bool nIsHideNpc = false;     // all but players
  bool nIsHidePlayer = false;  // other players
  bool nIsHideName = false;
  bool nIsHideMis = false;              // others' missiles
  bool nIsHideTreeAndBuilding = false;  // those above heads
  bool nIsShowSamePlayer = false;       // all players look alike
  bool nIsShowSameMissle = false;
  bool nIsShowTitle = true;      // guild, titles and marks over heads
  bool _hideBlur = false;        // no trails
  bool nIsOpenAutoPlay = false;  // starts by itself
  bool nIsShowShadow = true;     // follows nIsShowSamePlayer

  void read();                                       // from the file; what is missing there gets its default
  void apply(float DisplayOptions::* value, float);  // at once, but not in the file
  void set(float DisplayOptions::* value, float);    // in both
  void set(bool DisplayOptions::* value, bool);
  static void forget();  // the file's values go back to their defaults
};
inline Global<DisplayOptions> options{[](DisplayOptions& values) { values.read(); }};

inline constexpr char kOptionsFile[] = "vq50ai/Setting.ini";
