// Layouts of the creation panel.
#include <cmath>
#include <cstddef>
#include <cstdint>

#include "login/PanelLayout.h"

// Feeds arbitrary bytes to the layout reader and traps if an element has no image or its summed
// numbers aren't finite.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* bytes, size_t length) {
  for (const PanelElement& one : readPanelLayout(textOf({bytes, length}), {1072, 603})) {
    const float all = one.position.length() + one.anchor.length() + one.scale + one.rotation;
    if (one.image.empty() || !std::isfinite(all)) __builtin_trap();
  }
  return 0;
}
