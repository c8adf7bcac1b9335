#pragma once
// Lines of a description, centered below each other, with a width that follows the widest one.
#include <span>

#include "engine/engine.h"
#include "older/world/items/ItemLines.h"

struct LineStackStyle {
  float width = 305;    // longer lines wrap
  float least = 0;      // of all together, if the lines are shorter
  float size = 0;       // of the letters; 0: that of the interface
  float titleSize = 0;  // 0: as the other lines
};

// Its origin is the lower left corner.
Node* makeLineStack(std::span<const ItemLine> lines, LineStackStyle = {});
