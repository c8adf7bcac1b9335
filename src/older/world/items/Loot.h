#pragma once
// What the player can still take, from the ground or from a shop.
#include <optional>
#include <string>

#include "older/world/items/Places.h"

class KItem;
class KObj;
struct ItemListEntry;

inline constexpr int kMostMedicine = 50;  // pieces. Who carries more can't use any

int roomForMedicine();                  // how many more pieces he may take, less those that are on their way
void warnOfMedicine(int pieces);        // tells him if he can't use any with so many more
void expectMedicine(int pieces);        // the server was asked for them; warns him, too
std::string enoughMedicine();           // for who can't take any more
std::string refusalOfMedicine();        // for who wants to buy some; "": he may
bool worksHere(const KItem& medicine);  // some only helps on a certain map
bool isUsable(const KItem& medicine);   // nor has it expired, nor has he outgrown it
bool isMedicine(const KObj&);
// In the bag, less one for each other sort of potions that isn't there: without it, he could buy none.
int freeCells(const KItem& forWhat);
bool takesPlaceOfOthers(const KObj&);  // of another sort of potions, which he may need more
std::optional<ItemPos> roomFor(
    const KObj&);  // in the bag or the companion's: where it goes when he picks it up
const ItemListEntry* stackFor(const KItem& goods, int count);  // in the bag; null: they need free cells
