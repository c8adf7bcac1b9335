// Pictures from players and servers (PNG, JPEG, TGA), and the lists of frames beside a sheet.
#include "engine/picture/Atlas.h"
#include "engine/picture/Picture.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  engine::decodePicture({data, size});
  engine::readAtlas({data, size});
  return 0;
}
