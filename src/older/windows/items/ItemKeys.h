#pragma once
// The keys that an item has, in both editions: what they look like, what they do and when they are offered.
#include <vector>

#include "older/windows/items/ItemRef.h"

class KItem;

enum class ItemKey {
  Use,
  TakeOff,
  Repair,
  Sell,
  Drop,
  Link,
  Dismantle,
  Split,
  Merge,
  Lock,
  Unlock,
  Quick1,
  Quick2,
  Quick3,
  Price,
  Store,
  StoreInBox1,
  StoreInBox2,
  StoreInBox3,
  TakeOut,
  PutIntoGift,
  TakeFromGift,
  PutIntoCrafting,
  Offer,
  Withdraw,
  BuyFromStall,
};

struct ItemKeyInfo {
  ItemKey key;
  const char* caption;                 // of the plain edition: the key of its text; null: it has no such key
  const char* picture;                 // of the Vietnamese edition
  bool (*act)(const KUiItemdObject&);  // true: it was done. Null: the window asks for more first
};
const ItemKeyInfo& infoOf(ItemKey);

// The plain edition's keys, which stand beside the bag. `openUiState`: of OpenUi.
std::vector<ItemKey> keysBesideBag(int openUiState);

// The Vietnamese edition's keys, which stand beside the item's popup, from top to bottom.
struct OpenWindows {  // beside the item's own
  bool crafting = false, gift = false, shop = false, othersStall = false, trade = false, companionBag = false,
       storage = false, othersGear = false;
  bool offerIsLocked = false;
};
OpenWindows openWindows();
std::vector<ItemKey> keysOf(const KItem&, const KUiItemdObject&, const OpenWindows&);
