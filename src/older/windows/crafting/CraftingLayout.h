#pragma once
// Where the slots of the crafting windows are. The pictures of the pages show them.
#include "older/windows/crafting/CraftingRules.h"
#include "older/windows/kit/PanelPlace.h"

struct CraftingSizes {
  Size panel;
  float compoundPage = 0;  // the width of that page's picture
};

// On the panel. `x`, `y`: the item's cell in the material room, for the slots of materials.
Rect boxOfSlot(const CraftingSizes&, CraftingPage, int slot, int x = 0, int y = 0, int width = 1,
               int height = 1);
