#pragma once
// The menu that a tap on an item opens: its tooltip and the actions that fit the item and the open windows.
#include "engine/engine.h"
#include "gui/windows/bag/BagNeighbors.h"

namespace bag {

// `corner`: the top-left corner of the tapped cell in the world. Nothing opens for an item without a table
// row.
void showMainBagMenu(const _Object& item, Vec2 corner, const OpenWindows& open);
void showSubBagMenu(const _Object& item, Vec2 corner, const OpenWindows& open);

}  // namespace bag
