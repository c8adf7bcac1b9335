// Pictures from players and servers: PNG, JPEG, TGA.
#include "engine/picture/Picture.h"

#include <cstdlib>

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  const auto pixels = engine::decodePicture({data, size});
  if (pixels && pixels->rgba.size() != static_cast<size_t>(pixels->width) * pixels->height * 4) std::abort();
  return 0;
}
