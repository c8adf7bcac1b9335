#pragma once
#include <cstdint>
#include <vector>

#include "engine/engine.h"

// A sprite of the older runtime with this one frame, in the 256 colours that suit it best.
std::vector<uint8_t> sprOf(const engine::Pixels&);
