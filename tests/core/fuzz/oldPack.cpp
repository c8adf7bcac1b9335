// Arbitrary bytes as an older pack: its index, every element, every sprite.
#include <stdlib.h>
#include <unistd.h>

#include <cstdint>
#include <string>
#include <vector>

#include "core/packs/XPackFile.h"
#include "engine/picture/Picture.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  // One temporary file serves every run of the process. mkstemp only reserves the name here, since
  // the file is reopened by path.
  static const std::string path = [] {
    char name[] = "/tmp/old-pack-XXXXXX";
    close(mkstemp(name));
    return std::string(name);
  }();
  // Registered after path was constructed, so at exit it runs before path is destroyed.
  static const bool removed = atexit([] { unlink(path.c_str()); }) == 0;
  (void)removed;
  FILE* file = fopen(path.c_str(), "wb");
  if (size > 0) fwrite(data, 1, size, file);
  fclose(file);

  XPackFile pack;
  if (!pack.Open(path.c_str(), 0)) return 0;
  for (int i = 0; i < pack.elements() && i < 20; ++i) {
    XPackElemFileRef ref;
    if (!pack.XFindElemFile(pack.GetElemId(i), ref) || ref.size > 1 << 20)
      continue;  // large claimed sizes only cost time
    std::vector<uint8_t> part(100);
    // The second limit bounds the time for elements that unpack to very much data.
    while (pack.XElemFileRead(ref, part.data(), 100) > 0 && ref.position < 100000) {
    }
    SprFrameEntry* table = nullptr;
    const SprHeaderPtr header(pack.GetSprHeader(ref, table));
    if (!header) continue;
    for (int frame = 0; frame < header->frames && frame < 20; ++frame) {
      uint32_t length = 0;
      // A sprite stored whole gives null and length 0 here, so the decoder has to accept that pair
      // too.
      const SprFramePtr single(pack.GetSprFrame(header.get(), frame, length));
      decodeSprFrame(*header, single.get(), length, frame & 1);
    }
  }
  return 0;
}
