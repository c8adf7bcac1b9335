#pragma once
#include "engine/scene/Widget.h"

namespace kit {

// Enables the button, or makes it fade, words and all, so that nobody takes it for one that works.
inline void setUsable(engine::Widget& button, bool usable) {
  button.setEnabled(usable);
  button.setOpacity(usable ? 255 : 120);
}

}  // namespace kit
