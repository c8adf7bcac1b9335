#pragma once
// The screen sizes in points that layouts were made for.
#include "engine/engine.h"

inline constexpr Size kBaseDesign{480, 320}, kMediumDesign{900, 540};
inline constexpr float curSalx = 0.58f;  // height / width of the two larger designs
inline constexpr Size kLargeDesign{1040, 1040 * curSalx}, kExtraDesign{1200, 1200 * curSalx};
