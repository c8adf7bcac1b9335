#pragma once
// What the player has chosen to see of the older world. The game layer reads them from his settings.
#include "core/Global.h"

struct DisplayOptions {
  bool nIsHideNpc = false, nIsHidePlayer = false;  // characters other than the own one
  bool nIsHideName = false;
  bool nIsHideMis = false;  // missiles of others
  bool nIsHideTreeAndBuilding = false;
  bool nIsShowSameMissle = false, nIsShowSamePlayer = false;  // one simple look for all
  bool nIsShowShadow = true;
  bool nIsOpenAutoPlay = false;
};
inline Global<DisplayOptions> options;
