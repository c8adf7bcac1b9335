#pragma once
// What the player can still take from the ground.
#include <string>

class KObj;
struct ItemListEntry;

inline constexpr int kMostMedicine = 50;  // pieces. Who carries more can't use any

bool hasEnoughMedicine();
bool isMedicine(const KObj&);                // of a kind that the player has
const ItemListEntry* stackFor(const KObj&);  // in the bag, that takes it; null: it needs free cells
