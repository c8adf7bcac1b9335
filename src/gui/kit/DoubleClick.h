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
    if (!engine::app().touches.isSecondHalf()) pressed();
  };
}

}  // namespace kit
