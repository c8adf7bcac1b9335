/*
 * Finds items and free cells by comparing locations after inOneTable has brought both ways of
 * numbering chest rows into one form.
 */
#include "model/shops/Storage.h"

#include <algorithm>

namespace {

// Some servers put a chest's number into the table instead of counting the rows of all chests.
stObjectLocation inOneTable(stObjectLocation at) {
  if (at.type != LocationType::Storage) return at;
  // Table 2, row 1 becomes table 0, row 2 * 6 + 1 = 13, and 13 / 6 gives chest 2 again.
  return {at.type, 0, at.x, static_cast<uint16_t>(at.table * kChestGrid.rows + at.y)};
}

}  // namespace

bool isInChest(const _Object& item, int chest) {
  return item.location.type == LocationType::Storage &&
         inOneTable(item.location).y / kChestGrid.rows == chest;
}

const _Object* findStoredItem(const ItemStore& items, int chest, int cell) {
  for (const auto& [id, item] : items) {
    const stObjectLocation at = inOneTable(item.location);
    if (isInChest(item, chest) && at.y % kChestGrid.rows * kChestGrid.columns + at.x == cell) return &item;
  }
  return nullptr;
}

std::optional<stObjectLocation> firstFreeLocation(const ItemStore& items, uint32_t type, uint32_t table,
                                                  BagGrid area, int firstRow) {
  for (int cell = 0; cell < area.cells(); ++cell) {
    const stObjectLocation at =
        bagLocation(type, table, {cell % area.columns, firstRow + cell / area.columns});
    // Only the items' locations are converted, so a search in the chests has to pass table 0 and a
    // row counted across them: 6 starts chest 1.
    if (std::ranges::none_of(items,
                             [&](const auto& entry) { return inOneTable(entry.second.location) == at; }))
      return at;
  }
  return std::nullopt;
}
