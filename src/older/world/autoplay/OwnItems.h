#pragma once
// The local player's items, as automatic play looks at them.
#include <tuple>

#include "older/world/items/KItem.h"
#include "older/world/items/KItemList.h"
#include "older/world/items/Loot.h"
#include "older/world/items/Places.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"

// Calls `visit(item, entry)` for each item until it returns true. Returns that entry; null: none.
template <class Visit>
const ItemListEntry* findOwnItem(Visit visit) {
  KItemList& items = Player[1].m_ItemList;
  for (const ItemListEntry* e = items.GetFirstItem(); e && e->nIdx; e = items.GetNextItem())
    if (visit(Item[e->nIdx], *e)) return e;
  return nullptr;
}

inline bool isInBag(const ItemListEntry& e) { return e.nPlace == static_cast<int>(Place::Bag); }
inline bool isAtHand(const ItemListEntry& e) {  // in the bag or a quick slot
  return isInBag(e) || e.nPlace == static_cast<int>(Place::QuickItems);
}

// Of the items at hand that match, the strongest one; null: there is none. Medicine for both life and mana is
// dear, so it comes after the others, and last what he can't use.
template <class Matches>
const ItemListEntry* bestAtHand(Matches matches) {
  const auto rank = [](const KItem& item) {
    return std::tuple(isUsable(item), item.DetailType < 2, item.Level);
  };
  const ItemListEntry* best = nullptr;
  findOwnItem([&](const KItem& item, const ItemListEntry& at) {
    if (isAtHand(at) && matches(item) && (!best || rank(item) > rank(Item[best->nIdx]))) best = &at;
    return false;
  });
  return best;
}

// Uses the best one. False: there is none, or it can't be used now.
template <class Matches>
bool useOwnItem(Matches matches) {
  const ItemListEntry* const e = bestAtHand(matches);
  if (!e) return false;
  const ItemListEntry used = *e;  // using it may change the list
  return Player[1].ApplyUseItem(used.nIdx, used.position()) != 0;
}

// What medicine is good for, by its detail.
inline bool isLifePotion(const KItem& item) {
  return item.Genre == ItemGenre::kMedicine && isUsable(item) &&
         (item.DetailType == 0 || item.DetailType == 2 || item.DetailType > 7);
}
inline bool isManaPotion(const KItem& item) {
  return item.Genre == ItemGenre::kMedicine && isUsable(item) &&
         (item.DetailType == 1 || item.DetailType == 2 || item.DetailType > 7);
}
inline bool isAntidote(const KItem& item) {
  constexpr int kAntidote = 4;
  return item.Genre == ItemGenre::kMedicine && isUsable(item) && item.DetailType == kAntidote;
}
inline constexpr bool (*kPotionSorts[])(const KItem&) = {isLifePotion, isManaPotion, isAntidote};
