#pragma once
// Questions about a player's items. "The bags" are the main bag and all sub-bags. A returned record is valid
// until the next item message. In the game, `ownedItems()` (gui/items/PlayerItems.h) is the store to ask.
#include <map>
#include <optional>
#include <vector>

#include "protocol/ItemRecord.h"

using ItemStore = std::map<uint32_t, _Object>;  // by `thisId`

struct BagCell {
  int x, y;
  bool operator==(const BagCell&) const = default;
};

struct BagGrid {
  int columns, rows;
  bool operator==(const BagGrid&) const = default;
  int cells() const { return columns * rows; }
  // The number of the cell in which an item of this container lies, row by row; it may be beyond the grid.
  int indexOf(const stObjectLocation& at) const {
    return static_cast<uint16_t>(at.x + static_cast<uint32_t>(at.y) * columns);
  }
};
inline constexpr BagGrid kMainBagGrid{7, 6}, kDefaultSubBagGrid{6, 7};

inline stObjectLocation bagLocation(uint32_t type, uint32_t table, BagCell cell) {
  return {type, table, static_cast<uint16_t>(cell.x), static_cast<uint16_t>(cell.y)};
}
inline stObjectLocation mainBagLocation(BagCell cell) { return bagLocation(LocationType::Bag, 0, cell); }
inline stObjectLocation wornLocation(uint16_t cell, uint16_t subSlot = 0) {
  return {LocationType::Worn, 0, subSlot, cell};
}

// These return null if there is no such item, and the one with the lowest `thisId` if there are several.
const _Object* findItem(const ItemStore&, uint32_t thisId);
// Also null if the server has given the `thisId` to another kind since.
const _Object* findSame(const ItemStore&, const _Object& known);
const _Object* findWornItem(const ItemStore&, uint16_t cell, uint16_t subSlot = 0);
const _Object* findInBags(const ItemStore&, uint32_t baseId);

uint32_t countInBags(const ItemStore&, uint32_t baseId);  // arrows count their `dur`
uint32_t silverInBags(const ItemStore&);

// A container is named by its `table`: 0 for the main bag, otherwise the `thisId` of the sub-bag item.
BagGrid gridOfContainer(const ItemStore&, uint32_t table);
bool containerHoldsItems(const ItemStore&, uint32_t table);
// At most `limit` free cells, row by row.
std::vector<BagCell> freeCells(const ItemStore&, uint32_t table, BagGrid, int limit);
std::optional<BagCell> firstFreeCell(const ItemStore&, uint32_t table);
