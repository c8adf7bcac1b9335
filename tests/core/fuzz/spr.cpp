// Arbitrary bytes as a sprite.
#include <cstdint>
#include <cstdlib>
#include <cstring>

#include "core/packs/SprFile.h"
#include "engine/picture/Picture.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  if (size < sizeof(SprHeader)) return 0;
  // An allocation of exactly the input's size lets a memory checker notice reads past its end.
  const SprHeaderPtr header(static_cast<SprHeader*>(std::malloc(size)));
  std::memcpy(static_cast<void*>(header.get()), data, size);
  // The loop uses offsets and lengths from the table unchecked, so it depends on sprFrameTable
  // having refused any that leave the data.
  const SprFrameEntry* table = sprFrameTable(header.get(), size);
  if (!table) return 0;
  const auto* frames = reinterpret_cast<const uint8_t*>(table + header->frames);
  for (int i = 0; i < header->frames && i < 50; ++i)
    if (table[i].length > 0)
      decodeSprFrame(*header, reinterpret_cast<const SprFrame*>(frames + table[i].offset), table[i].length,
                     i & 1);
  return 0;
}
