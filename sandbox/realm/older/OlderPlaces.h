#pragma once
// The maps of the older game, as in "\settings\MapList.ini", and where characters begin.
#include "sandbox/realm/older/OlderFigure.h"

namespace realm {

enum OlderMap { kOlderTown = 1, kOlderField = 2 };

inline constexpr OlderPlace kOlderStart{kOlderTown, 51200, 102400};

}  // namespace realm
