/*
 * Wraps a callback so that calls less than 400 ms after the last accepted one finished are
 * dropped.
 */
#include "gui/kit/DoubleClick.h"

#include <memory>
#include <optional>

#include "engine/engine.h"

namespace kit {

std::function<void()> oncePerDoubleClick(std::function<void()> act) {
  constexpr int64_t kDoubleClickMs = 400;
  // The time is shared, so copies of the function count together.
  return [act = std::move(act), clickedMs = std::make_shared<std::optional<int64_t>>()] {
    if (*clickedMs && app().clock.steadyMs() - **clickedMs < kDoubleClickMs) return;
    act();
    *clickedMs = app().clock.steadyMs();  // opening a window may take long
  };
}

}  // namespace kit
