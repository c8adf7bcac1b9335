// Marks in texts that other players write: no byte is shown twice, and nothing is made up.
#include <cstdlib>

#include "older/windows/kit/Markup.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  const std::string_view text(reinterpret_cast<const char*>(data), size);
  for (const bool hides : {false, true}) {
    size_t shown = 0;
    for (const MarkupPiece& piece : parseMarkup(text, {}, {.hidesOpenPicture = hides})) {
      if (!piece.text.empty() && !piece.picture.empty()) std::abort();
      shown += piece.text.size() + piece.picture.size();
    }
    if (shown > size) std::abort();
  }
  return 0;
}
