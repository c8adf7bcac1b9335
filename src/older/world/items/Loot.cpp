#include "older/world/items/Loot.h"

#include "core/text/Translate.h"
#include "older/world/autoplay/OwnItems.h"
#include "older/world/objects/KObj.h"

namespace {

constexpr int kMostPieces = 200;  // in a stack

bool isSame(const KItem& item, const KObj& object) {
  return !object.m_Name.empty() && translate(item.Name.c_str()) == translate3(object.m_Name.c_str());
}

}  // namespace

bool hasEnoughMedicine() {
  return Player[1].m_ItemList.GetLimitItemCountID(ItemGenre::kMedicine) >= kMostMedicine;
}

bool isMedicine(const KObj& object) {
  return findOwnItem([&](const KItem& item, const ItemListEntry&) {
           return item.Genre == ItemGenre::kMedicine && isSame(item, object);
         }) != nullptr;
}

const ItemListEntry* stackFor(const KObj& object) {
  return findOwnItem([&](const KItem& item, const ItemListEntry& at) {
    const bool isKept = item.LockState || item.StallPrice || item.Bound;
    return isInBag(at) && item.Stackable && item.StackCount < kMostPieces && !isKept && isSame(item, object);
  });
}

const ItemListEntry* stackFor(const KItem& goods, int count) {
  return findOwnItem([&](const KItem& item, const ItemListEntry& at) {
    return isInBag(at) && goods.CanStack(at.nIdx) && item.StackCount + count <= kMostPieces && !item.Bound &&
           !item.LockState && !item.StallPrice;
  });
}
