// The first byte chooses the request; the rest is the file after its magic number.
#include <cstdlib>

#include "res/sprites/Grp.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  if (!size) return 0;
  std::vector<uint8_t> file{'Q', 'D', 'M', 'V'};
  file.insert(file.end(), data + 1, data + size);
  countGrpFrames(file);
  const auto group = decodeGrpFrames(file, data[0] % 8 - 1);
  size_t bytes = 0;
  if (group) {
    for (const GrpFrame& frame : group->frames) {
      if (!frame.picture) continue;
      const engine::Pixels& picture = *frame.picture;
      if (picture.rgba.size() != static_cast<size_t>(picture.width) * picture.height * 4) std::abort();
      bytes += picture.rgba.size();
    }
  }
  if (bytes > size_t{256} << 20) std::abort();
  return 0;
}
