#pragma once
#include <functional>
#include <utility>

#include "engine/base/App.h"
#include "engine/scene/Touches.h"

namespace kit {

// For `whenClicked` of a key that opens and closes a window, or turns something on and off: the second half
// of a double click would undo the first one.
inline std::function<void()> oncePerDoubleClick(std::function<void()> pressed) {
  return [pressed = std::move(pressed)] {
    if (!engine::app().touches.followsQuickly()) pressed();
  };
}

// For a key that is also pressed again and again on purpose, such as one that buys a single piece: a double
// click counts once, and then each further quick press.
inline std::function<void()> oncePerTwoPresses(std::function<void()> pressed) {
  return [pressed = std::move(pressed)] {
    if (engine::app().touches.quickPresses() != 1) pressed();
  };
}

}  // namespace kit
