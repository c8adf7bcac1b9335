// The list of the maps' zones and exits, of any bytes.
#include "scene/MapPlaces.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  readMapPlaces({reinterpret_cast<const char*>(data), size}, "a");
  return 0;
}
