#pragma once
#include <cstdint>

// Identifies an element of an older pack and holds its read position.
struct XPackElemFileRef {
  uint32_t id = 0;
  int32_t pack = -1;  // -1: none
  int32_t element = -1;
  int32_t position = 0;
  int32_t size = 0;  // unpacked
};
