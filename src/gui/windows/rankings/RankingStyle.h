#pragma once
// What the ranking board and the temple's list have in common.
#include "gui/kit/Table.h"

inline kit::TableStyle rankingTableStyle(float headerHeight) {
  return {.headerHeight = headerHeight, .text = {.size = 12.5f}};
}

// The text color of the row at this index.
inline Color3B rankingColor(size_t index) {
  if (index == 0) return {205, 130, 255};
  if (index < 3) return kGreen;
  return index < 10 ? Color3B{255, 215, 0} : kWhite;
}
