#pragma once
#include <algorithm>

#include "core/settings/KIniFile.h"

// How many entries a list in a settings file has. It has a limit, because one wrong number must not make the
// game build millions of them.
inline int listCount(const KIniFile& file, const char* section, const char* key, int most = 1000) {
  int count = 0;
  file.GetInteger(section, key, 0, &count);
  return std::clamp(count, 0, most);
}
