#pragma once
#include "engine/engine.h"

// If the picture doesn't cover the screen at its position, centers and enlarges it.
void cover(Sprite& picture);
