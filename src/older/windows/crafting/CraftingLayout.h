#pragma once
// Where the slots of the crafting windows are, from the panel's upper left corner, y down.
#include "engine/engine.h"
#include "older/windows/crafting/CraftingRules.h"

// `x`, `y`: the item's cell in the material room, for the slots of materials.
Rect boxOfSlot(CraftingPage, int slot, int x = 0, int y = 0, int width = 1, int height = 1);
