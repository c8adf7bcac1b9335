#pragma once
// What the server's records say of an item, in the form that `ItemSet->Create` takes.
#include "older/world/items/KItemSet.h"
#include "protocol/older/ItemViews.h"

template <uint8_t number>
ItemSource sourceOf(const ItemRecord808<number>& record);
ItemSource sourceOf(const OfferedItem&);
ItemSource sourceOf(const WornItem&);
