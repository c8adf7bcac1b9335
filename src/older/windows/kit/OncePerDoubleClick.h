#pragma once
// For a key that opens and closes a window, or turns something on and off: the second half of a double click
// would undo the first one.
#include <functional>
#include <utility>

#include "engine/base/App.h"
#include "engine/scene/Touches.h"

inline std::function<void()> oncePerDoubleClick(std::function<void()> pressed) {
  return [pressed = std::move(pressed)] {
    if (!engine::app().touches.isSecondHalf()) pressed();
  };
}
