#pragma once
// Where an item goes when it is put on.
#include <optional>

#include "model/items/ItemStore.h"

inline constexpr char kBothBoxSlotsTaken[] = "Cả hai ô bảo hạp đã có - hãy tháo bớt một cái trước!";

// A score for comparing two worn items; 0 for none.
int32_t wornItemWorth(const _Object* item);

// The EquipCell that the bag's first button puts the item into or takes it from; 0: the button uses it.
uint16_t wearSlot(const _Object& item, uint32_t kind);

// A free sub-slot of the cell, else the one to replace. Nothing if both make-to boxes are worn.
// A jewel replaces one of its `kind` first.
std::optional<stObjectLocation> placeToWear(const ItemStore&, uint16_t cell, uint32_t kind = 0);

// For the kinds that are carried in an equipment cell: replaces an item of the same kind first.
stObjectLocation placeToCarry(const ItemStore&, uint32_t kind, uint16_t cell);
