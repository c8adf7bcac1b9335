#pragma once
// What the server's records say of an item, in the form that `ItemSet->Create` takes.
#include "protocol/older/ItemViews.h"
#include "world/items/KItemSet.h"

template <uint8_t number>
ItemSource sourceOf(const ItemRecord808<number>& record);
ItemSource sourceOf(const OfferedItem&);
ItemSource sourceOf(const WornItem&);
