#pragma once
// The main player's items, for windows that need nothing else of the scene. See model/items/ItemStore.h.
#include <functional>

#include "model/items/ItemStore.h"

const ItemStore* playerItems();  // null outside the game and before the character's data has arrived
uint32_t playerLevel();          // 0 outside the game
const ItemStore& ownedItems();   // the same, but empty instead of null
// The same to look for a free place: items whose move the server hasn't answered yet are also where they will
// be. This leaves out `next`, the one that needs the place.
ItemStore itemsWithMoves(uint32_t next = 0);

// Puts the whole item onto a stack in such a place. False: none has room for all of it.
bool joinStack(uint32_t thisId, const std::function<bool(const _Object& stack)>& isThere);
// Into a free cell or onto a stack. If there is no room, a toast says so.
void moveToMainBag(uint32_t thisId);

namespace engine {
class Node;
}
// Calls `redraw` after every change of the player's items, while `window` is in the running scene.
void whenItemsChange(engine::Node& window, std::function<void()> redraw);
