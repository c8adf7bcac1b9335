// Sprite sheet descriptions.
#include "engine/picture/Atlas.h"

// The result doesn't matter: the reader only has to survive.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  engine::readAtlas({data, size});
  return 0;
}
