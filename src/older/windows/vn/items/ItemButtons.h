#pragma once
// Which keys the popup of an item has.
#include <vector>

#include "older/windows/items/ItemRef.h"

class KItem;

enum class ItemKey {
  PutIntoCrafting,
  PutIntoGift,
  TakeFromGift,
  BuyFromStall,
  Sell,
  Repair,
  Offer,
  Withdraw,
  TakeOut,
  Store,
  StoreInCompanionBag,
  TakeOff,
  Link,
  Use,
  Price,
  Drop,
  Lock,
  Unlock,
  Split,
  Merge,
  Quick1,
  Quick2,
  Quick3
};
const char* pictureOf(ItemKey);

struct OpenWindows {  // beside the item's own
  bool crafting = false, gift = false, shop = false, othersStall = false, trade = false, companionBag = false,
       storage = false, othersGear = false;
  bool offerIsLocked = false;
  bool hasCompanionBag = false;
};
OpenWindows openWindows();

std::vector<ItemKey> keysOf(const KItem&, const KUiItemdObject&, const OpenWindows&);  // from top to bottom
