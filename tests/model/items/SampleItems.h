#pragma once
// Table rows and item records for tests.
#include "model/items/ItemStore.h"
#include "res/tables/ZELTableManager.h"

// Adds or replaces a row of the item table and returns it for further changes.
inline _ObjectBase& addItemRow(uint32_t id, uint32_t kind, std::string_view name = "Đồ",
                               uint32_t maxCount = 1) {
  _ObjectBase& row = ZELTableManager::getInstance()->objects[id] = {};
  row.id = id;
  row.kind = kind;
  row.name.set(name);
  row.maxCount = maxCount;
  row.iconFrame = 1;
  return row;
}

inline _Object sampleItem(uint32_t thisId, uint32_t baseId, stObjectLocation at = mainBagLocation({0, 0}),
                          uint32_t count = 1) {
  _Object item{};
  item.thisId = thisId;
  item.baseId = baseId;
  item.location = at;
  item.count = count;
  item.soulElement = _Object::kNoElement;
  return item;
}

inline _Object& put(ItemStore& items, const _Object& item) { return items[+item.thisId] = item; }
