#pragma once
// Points and rectangles of the older client, y down.
#include <cstdint>

struct tagPOINT {
  int64_t x = 0, y = 0;
  bool operator==(const tagPOINT&) const = default;
};
using POINT = tagPOINT;

struct tagRECT {
  int64_t left = 0, top = 0, right = 0, bottom = 0;
  bool operator==(const tagRECT&) const = default;
};
using RECT = tagRECT;
