#include "model/shops/Storage.h"

#include <algorithm>

const _Object* findStoredItem(const ItemStore& items, int chest, int cell) {
  for (const auto& [id, item] : items) {
    const stObjectLocation at = item.location;
    const int row = at.y - chest * kChestGrid.rows;
    if (at.type == LocationType::Storage && at.table == 0 && row >= 0 &&
        row * kChestGrid.columns + at.x == cell)
      return &item;
  }
  return nullptr;
}

std::optional<stObjectLocation> firstFreeLocation(const ItemStore& items, uint32_t type, uint32_t table,
                                                  BagGrid area, int firstRow) {
  for (int cell = 0; cell < area.cells(); ++cell) {
    const stObjectLocation at =
        bagLocation(type, table, {cell % area.columns, firstRow + cell / area.columns});
    if (std::ranges::none_of(items, [&](const auto& entry) { return entry.second.location == at; }))
      return at;
  }
  return std::nullopt;
}
