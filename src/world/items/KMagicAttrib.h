#pragma once
#include <array>

struct KMagicAttrib {  // an attribute of an item, a skill or a state
  int Type = 0;        // 0: none
  std::array<int, 3> Value{};
};
