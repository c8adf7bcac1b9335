#pragma once
// The list of item types that the hot-key picker offers, and its search.
#include <string>
#include <string_view>
#include <vector>

#include "model/items/ItemStore.h"
#include "model/text/SearchKey.h"

struct PickerEntry {
  uint32_t baseId;
  std::string name;
  uint32_t total;
};

// One entry for each item type in the bags except silver, in the order in which the types first occur.
std::vector<PickerEntry> listItemTypes(const ItemStore&);
