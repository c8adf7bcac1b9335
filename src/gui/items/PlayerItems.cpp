/*
 * Gives windows the main player's items and level, with fallbacks while there is no player, and
 * moves items into stacks or the main bag. The moving functions look an item up by its id at the
 * time of the call and send a request. They don't change the store themselves. Moves still listed
 * in recentMoves are taken into account when a free place is sought.
 */
#include "gui/items/PlayerItems.h"

#include "gui/ZELGameGuiManager.h"
#include "model/items/BagRules.h"
#include "model/items/ItemRequests.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

const ItemStore* playerItems() {
  const ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  return player ? &player->items() : nullptr;
}

uint32_t playerLevel() {
  const ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  return player ? player->m_mainUserData.level : 0;
}

const ItemStore& ownedItems() {
  // Static, because callers get a reference that must stay valid after the return.
  static const ItemStore kNone;
  const ItemStore* items = playerItems();
  return items ? *items : kNone;
}

ItemStore itemsWithMoves(uint32_t next) {
  ItemStore items = ownedItems();
  // Ids for the moved copies count down from the top, so that a copy doesn't replace its original:
  // both the old and the new place must stay taken.
  uint32_t copyId = UINT32_MAX;
  for (const auto& [id, to] : recentMoves()) {
    const _Object* const item = findItem(ownedItems(), id);
    if (id == next || !item) continue;
    _Object moved = *item;
    moved.location = to;
    std::erase_if(items, [&moved](const auto& entry) {  // it makes way
      return entry.second.location == moved.location;
    });
    items[copyId--] = moved;
  }
  return items;
}

// Also false if the item is gone or the request couldn't be sent, so the caller can go on to try a
// free cell.
bool joinStack(uint32_t thisId, const std::function<bool(const _Object& stack)>& isThere) {
  const _Object* const item = findItem(ownedItems(), thisId);
  const _Object* const stack = item ? findStackFor(ownedItems(), *item, isThere) : nullptr;
  return stack && sendMoveUnits(thisId, item->count, stack->location);
}

void moveToMainBag(uint32_t thisId) {
  const _Object* const item = findItem(ownedItems(), thisId);
  // An item whose last move is still pending is left alone, so a second click sends nothing.
  if (!isConnected() || !item || recentMoves().contains(thisId)) return;
  // Some servers join stacks only within the bags.
  const bool joinsFirst = item->location.isInBag() || !firstFreeCell(itemsWithMoves(), 0);
  // Items from the bags try a stack first. Others do so only when no cell is free, and otherwise
  // go straight to a cell.
  if (joinsFirst && joinStack(thisId, [](const _Object& stack) { return stack.location.isInMainBag(); }))
    return;
  BagCell cell{};
  if (ZELGameGuiManager::findFreeMainBagCell(cell.x, cell.y)) sendMoveItem(thisId, mainBagLocation(cell));
}

void whenItemsChange(Node& window, std::function<void()> redraw) {
  // The first registration needs a copy. Moving here would leave nothing for the second.
  window.whenEvent(events::kItemUpdated, redraw);
  window.whenEvent(events::kItemRemoved, std::move(redraw));
}
