#pragma once
// The main player's items, for windows that need nothing else of the scene. See model/items/ItemStore.h.
#include <functional>

#include "model/items/ItemStore.h"

const ItemStore* playerItems();  // null outside the game and before the character's data has arrived
uint32_t playerLevel();          // 0 outside the game
const ItemStore& ownedItems();   // the same, but empty instead of null

namespace engine {
class Node;
}
// Calls `redraw` after every change of the player's items, while `window` is in the running scene.
void whenItemsChange(engine::Node& window, std::function<void()> redraw);
