#pragma once
// An item's soul chain names up to five item types. A link is satisfied by a worn item of that type, or of a
// neighboring grade of it, that has the right element.
#include <functional>

#include "model/items/ItemStore.h"

// The item worn in sub-slot x of equipment cell y, or null.
using WornItemAt = std::function<const _Object*(int x, int y)>;

// The next step in the cycle of the five elements; 0 for an item without an element.
uint16_t nextSoulElement(uint16_t element);

// For the glow of a slot: every link is satisfied, and each needs the element after the previous link's.
bool isWholeSoulChainWorn(const WornItemAt& wornItemAt, const _Object& item);

// For the tooltip: one link is satisfied. Here every link needs the element after the item's own.
struct _ObjectBase;
bool isSoulLinkActive(const ItemStore& items, const _Object& item, const _ObjectBase& link);
