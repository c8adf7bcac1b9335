#pragma once
#include <cstdint>

// Names an element of an older pack, and how far it was read.
struct XPackElemFileRef {
  uint32_t id = 0;
  int32_t pack = -1;  // none
  int32_t element = -1;
  int32_t position = 0;
  int32_t size = 0;  // unpacked
};
