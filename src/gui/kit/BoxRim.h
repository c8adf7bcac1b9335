#pragma once
#include "engine/engine.h"

namespace kit {

// Draws a gold rim with corner ornaments around a plain box, outside its edge. Call it once the box has its
// size. Without the picture the box stays plain.
void addBoxRim(Node& box);

}  // namespace kit
