// The file of the selection ring, of any bytes: a picture that comes out has all of its pixels.
#include <cstdlib>

#include "scene/ZELTargetRing.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  const auto pixels = decodeTargetRingFile({data, size});
  if (pixels && pixels->rgba.size() != size_t{4} * pixels->width * pixels->height) std::abort();
  return 0;
}
