/*
 * Feeds arbitrary bytes to the property list reader, which must survive them.
 */
#include "engine/system/PropertyList.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  engine::readPropertyList({data, size});
  return 0;
}
