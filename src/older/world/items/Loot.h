#pragma once
// What the player can still take, from the ground or from a shop.
#include <string>

class KItem;
class KObj;
struct ItemListEntry;

inline constexpr int kMostMedicine = 50;  // pieces. Who carries more can't use any

bool hasEnoughMedicine();
bool isMedicine(const KObj&);                // of a kind that the player has
const ItemListEntry* stackFor(const KObj&);  // in the bag, that takes it; null: it needs free cells
const ItemListEntry* stackFor(const KItem& goods, int count);  // the same, for all of them
