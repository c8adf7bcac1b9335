#pragma once
#include <vector>

#include "engine/scene/Label.h"

namespace kit {

// For names side by side, each of which shrinks to its own place: all get the size of the smallest letters
// among them, but at least two thirds of their own.
void setSameLetters(const std::vector<engine::Label*>&);

}  // namespace kit
