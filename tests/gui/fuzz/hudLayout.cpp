// The HUD's layout file.
#include <cmath>
#include <cstddef>
#include <cstdint>

#include "gui/hud/HudLayout.h"

// Reads arbitrary bytes as a HUD layout and traps if an element's position, anchor, scale and
// rotation don't add up to a finite number.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* bytes, size_t length) {
  for (const HudElement& one : readHudLayout({reinterpret_cast<const char*>(bytes), length}, {1072, 603}))
    if (!std::isfinite(one.position.length() + one.anchor.length() + one.scale.length() + one.rotation))
      __builtin_trap();
  return 0;
}
