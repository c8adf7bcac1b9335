#pragma once
#include "engine/engine.h"

// A screen that the picture doesn't cover at its place gets it centred and enlarged.
void cover(Sprite& picture);
