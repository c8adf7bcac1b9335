/*
 * Hands the input on unchanged, as a complete archive file.
 */
#include "res/fuzz/Archive.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  openEverything(data, size);
  return 0;
}
