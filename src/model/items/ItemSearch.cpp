/*
 * Adds up the bag items by type in one pass over the store, for the picker's list.
 */
#include "model/items/ItemSearch.h"

#include <algorithm>

#include "model/items/ItemUtil.h"
#include "model/items/KindSets.h"

std::vector<PickerEntry> listItemTypes(const ItemStore& items) {
  std::vector<PickerEntry> entries;
  for (const auto& [id, item] : items) {
    if (!item.location.isInBag() || kMoneyKinds.contains(kindOfItem(item.baseId))) continue;
    auto entry = std::ranges::find(entries, +item.baseId, &PickerEntry::baseId);
    // The search ended at `end()`, so this appends, which keeps the order of first occurrence.
    if (entry == entries.end()) entry = entries.insert(entry, {item.baseId, plainItemName(item), 0});
    // An item that shows 0 still adds 1.
    entry->total += std::max(shownCount(item), 1u);
  }
  return entries;
}
