// The input starts after the magic number, with an unencrypted index, so that the fuzzer can reach its
// contents.
#include "res/fuzz/Archive.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  std::vector<uint8_t> archive{'X', 'P', 'A', 'K', 9, 0, 0, 0};
  archive.insert(archive.end(), data, data + size);
  openEverything(archive.data(), archive.size());
  return 0;
}
