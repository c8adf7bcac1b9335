#pragma once
#include <cstdint>
#include <vector>

#include "engine/engine.h"

// A one-frame sprite of the older runtime, with the 256 colors that fit it best.
std::vector<uint8_t> sprOf(const engine::Pixels&);
