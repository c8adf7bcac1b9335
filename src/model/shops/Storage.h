#pragma once
// The storage chests. They share one table of cells, in which each chest has six rows.
#include "model/items/ItemStore.h"

inline constexpr int kChestCount = 3;
inline constexpr BagGrid kChestGrid{7, 6};

bool isInChest(const _Object&, int chest);
// Null if that cell of the chest, counted row by row, is empty.
const _Object* findStoredItem(const ItemStore&, int chest, int cell);
// The first cell of an area, row by row, in which no item lies.
std::optional<stObjectLocation> firstFreeLocation(const ItemStore&, uint32_t type, uint32_t table,
                                                  BagGrid area, int firstRow);
