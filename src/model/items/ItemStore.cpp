/*
 * Answers questions about a player's items by id lookup or by a scan of the whole store. The map
 * is ordered by `thisId`, so the first match of a scan is the one with the lowest id. For
 * containers, the `table` selects the items, `gridOfContainer` gives the size, and `freeCells`
 * walks that grid and leaves out the occupied cells.
 */
#include "model/items/ItemStore.h"

#include <set>

#include "model/items/ItemUtil.h"

namespace {

template <class Test>
const _Object* firstItem(const ItemStore& items, Test test) {
  for (const auto& [id, item] : items)
    if (test(item)) return &item;
  return nullptr;
}

// The table alone isn't enough: worn items can have table 0 as well, which is also the main bag's
// number.
bool liesIn(const _Object& item, uint32_t table) {
  return item.location.isInBag() && item.location.table == table;
}

}  // namespace

const _Object* findItem(const ItemStore& items, uint32_t thisId) {
  const auto found = items.find(thisId);
  return found == items.end() ? nullptr : &found->second;
}

const _Object* findSame(const ItemStore& items, const _Object& known) {
  const _Object* const item = findItem(items, known.thisId);
  return item && item->baseId == known.baseId ? item : nullptr;
}

const _Object* findWornItem(const ItemStore& items, uint16_t cell, uint16_t subSlot) {
  // A worn location holds the equipment cell in `y` and the sub-slot in `x`.
  return firstItem(items, [&](const _Object& item) {
    return item.location.isWorn() && item.location.y == cell && item.location.x == subSlot;
  });
}

const _Object* findInBags(const ItemStore& items, uint32_t baseId) {
  return firstItem(items,
                   [&](const _Object& item) { return item.location.isInBag() && item.baseId == baseId; });
}

uint32_t countInBags(const ItemStore& items, uint32_t baseId) {
  uint32_t total = 0;
  for (const auto& [id, item] : items)
    if (item.location.isInBag() && item.baseId == baseId) total += shownCount(item);
  return total;
}

uint32_t silverInBags(const ItemStore& items) {
  uint32_t total = 0;
  for (const auto& [id, item] : items)
    if (item.location.isInBag() && kindOfItem(item.baseId) == ItemKind::Silver) total += item.count;
  return total;
}

BagGrid gridOfContainer(const ItemStore& items, uint32_t table) {
  if (table == 0) return kMainBagGrid;
  BagGrid grid = kDefaultSubBagGrid;
  const _Object* bag = findItem(items, table);
  // For a sub-bag item the row's `physAttackMax` is the number of columns and `magicAttackMax` the
  // number of rows. A 0 keeps the default for that side alone, and a bag that isn't in the store
  // or has no row gets the whole default grid.
  if (const _ObjectBase* row = bag ? GetObjectBase(bag->baseId) : nullptr) {
    if (row->physAttackMax) grid.columns = static_cast<int>(row->physAttackMax);
    if (row->magicAttackMax) grid.rows = static_cast<int>(row->magicAttackMax);
  }
  return grid;
}

bool containerHoldsItems(const ItemStore& items, uint32_t table) {
  return firstItem(items, [&](const _Object& item) { return liesIn(item, table); });
}

std::vector<BagCell> freeCells(const ItemStore& items, uint32_t table, BagGrid grid, int limit) {
  // Occupied cells are collected once, so each cell of the grid needs only a lookup instead of
  // another scan. Items that lie beyond the grid get in too but take no cell from it.
  std::set<std::pair<int, int>> taken;
  for (const auto& [id, item] : items)
    if (liesIn(item, table)) taken.emplace(+item.location.x, +item.location.y);

  std::vector<BagCell> cells;
  for (int y = 0; y < grid.rows; ++y)
    for (int x = 0; x < grid.columns; ++x) {
      // Tested before a cell is added, so a limit of 0 gives an empty list. With only {0, 0} taken
      // in the main bag, a limit of 2 gives {1, 0} and {2, 0}.
      if (std::ssize(cells) >= limit) return cells;
      if (!taken.contains({x, y})) cells.push_back({x, y});
    }
  return cells;
}

std::optional<BagCell> firstFreeCell(const ItemStore& items, uint32_t table) {
  // A limit of 1 ends the walk at the first free cell.
  const std::vector<BagCell> cells = freeCells(items, table, gridOfContainer(items, table), 1);
  if (cells.empty()) return std::nullopt;
  return cells.front();
}
