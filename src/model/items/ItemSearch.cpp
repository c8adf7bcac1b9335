#include "model/items/ItemSearch.h"

#include <algorithm>

#include "model/items/ItemUtil.h"

std::vector<PickerEntry> listItemTypes(const ItemStore& items) {
  std::vector<PickerEntry> entries;
  for (const auto& [id, item] : items) {
    if (!item.location.isInBag() || kindOfItem(item.baseId) == ItemKind::Silver) continue;
    auto entry = std::ranges::find(entries, +item.baseId, &PickerEntry::baseId);
    if (entry == entries.end()) entry = entries.insert(entry, {item.baseId, plainItemName(item), 0});
    entry->total += std::max(shownCount(item), 1u);
  }
  return entries;
}
