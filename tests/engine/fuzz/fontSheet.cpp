// Arbitrary bytes as a bitmap font.
#include "engine/backend/type/FontSheet.h"
#include "engine/base/Text.h"

// A sheet that is accepted must be usable. `!(x > 0)` also catches NaN, which `x <= 0` would let
// through.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  const auto sheet = engine::readFontSheet(engine::textOf({data, size}));
  if (sheet &&
      (sheet->letters.empty() || sheet->pages.empty() || !(sheet->size > 0) || !(sheet->lineHeight > 0)))
    __builtin_trap();
  return 0;
}
