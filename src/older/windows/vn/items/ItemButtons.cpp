/*
 * Decides which keys an item's popup shows, from the item's state, where it lies and which windows
 * are open. openWindows() takes a snapshot of the windows, keysOf() turns it into a list, and
 * pictureOf() names the picture of a key. keysOf() runs its tests from top to bottom and the first
 * that fits decides; an item that none of them catches gets the longer list of keysInBag().
 */
#include "older/windows/vn/items/ItemButtons.h"

#include "older/windows/game/KgameWorld.h"
#include "older/world/figures/KNpc.h"
#include "older/world/items/KItem.h"
#include "older/world/items/Places.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/TradeRequests.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"

namespace {

using Keys = std::vector<ItemKey>;
using enum ItemKey;

constexpr int kNotBinding = 0, kUntilLater = 1, kProtected = -1;  // of KItem::LockState

void addStackKeys(Keys& keys, const KItem& item, bool splitFirst) {
  if (!item.Stackable) return;
  keys.push_back(splitFirst ? Split : Merge);
  keys.push_back(splitFirst ? Merge : Split);
}

// The order of the pushes is the order on the popup. Free equipment that isn't gold, with
// durability 10 and no companion bag, gets Use, Link, Repair, Price, Drop, Lock.
Keys keysInBag(const KItem& item, const OpenWindows& open) {
  const bool isFree = item.LockState == kNotBinding;
  Keys keys;
  if (item.Genre != ItemGenre::kQuest) keys.push_back(Use);
  keys.push_back(Link);
  if (item.Genre == ItemGenre::kEquipment && item.Durability >= 1) keys.push_back(Repair);
  if (isFree) keys.push_back(Price);
  if (isFree && !item.IsGold()) keys.push_back(Drop);
  switch (item.Genre) {
    case ItemGenre::kEquipment:
      // A kUntilLater item still gets Lock, though not Price or Drop; a kProtected one gets Unlock
      // instead.
      if (isFree || item.LockState == kUntilLater) keys.push_back(Lock);
      if (item.LockState == kProtected) keys.push_back(Unlock);
      break;
    case ItemGenre::kMedicine:
    case ItemGenre::kMine:
      addStackKeys(keys, item, true);
      if (item.ItemValue[0] >= 1) keys.insert(keys.end(), {Quick1, Quick2, Quick3});
      break;
    case ItemGenre::kTownPortal: keys.insert(keys.end(), {Quick1, Quick2, Quick3}); break;
    default: addStackKeys(keys, item, false); break;
  }
  if (open.hasCompanionBag) keys.push_back(StoreInCompanionBag);
  return keys;
}

}  // namespace

const char* pictureOf(ItemKey key) {
  // Indexed by the enum's value, so a new ItemKey needs its name at the same position: Split is 18
  // and finds "separate".
  constexpr const char* kNames[] = {"add_in",   "add_in", "remove",  "buy",   "sell",    "fix",
                                    "add_in",   "remove", "get",     "store", "handbag", "remove",
                                    "ad",       "use",    "dinhgia", "throw", "dinh",    "dinhthao",
                                    "separate", "join",   "key_1",   "key_2", "key_3"};
  return kNames[static_cast<size_t>(key)];
}

OpenWindows openWindows() {
  OpenWindows open;
  if (const KgameWorld* world = g_GameWorld) {
    open.crafting = world->isOpen(slot::kCompound) || world->isOpen(slot::kCrafting);
    open.gift = world->isOpen(slot::kGive);
    open.shop = world->isOpen(slot::kNpcShop);
    open.othersStall = world->isOpen(slot::kOthersStall);
    open.trade = world->isOpen(slot::kTrade);
    open.companionBag = world->isOpen(slot::kCompanionBag);
    open.storage = world->isOpen(slot::kStorage);
    open.othersGear = world->isOpen(slot::kOthersGear);
  }
  open.offerIsLocked = ask(query::TradeState{}).ownLock;
  open.hasCompanionBag = Player[1].npc().m_ExItemId != 0;
  return open;
}

Keys keysOf(const KItem& item, const KUiItemdObject& object, const OpenWindows& open) {
  constexpr int kPartnersOffer = 7;
  const int container = object.container;
  const bool isGoods = object.kind == UiObject::kStallGoods || container == Container::kShop;
  // Ahead of all other tests, so while the window of another's gear is open even bag items have no
  // keys.
  if (container == 0 || container == kPartnersOffer || open.othersGear) return {};
  if (open.crafting) return container == Container::kBag ? Keys{PutIntoCrafting} : Keys{};
  if (open.gift) return {container == Container::kGive ? TakeFromGift : PutIntoGift};
  // Goods must be caught before the next two lines, which deal with other items: at a stall those
  // get nothing, at a shop Sell and Repair.
  if ((open.shop || open.othersStall) && isGoods) return {BuyFromStall};
  if (open.othersStall) return {};
  if (open.shop) return {Sell, Repair};
  if (open.trade) {
    if (open.offerIsLocked) return {};
    if (container == Container::kOwnOffer) return {Withdraw};
    return item.LockState == kNotBinding ? Keys{Offer} : Keys{};
  }
  // Only items in the companion's container stop here. With this window and the storage both open,
  // an item in the bag goes on and gets Store.
  if (open.companionBag && container == Container::kCompanion) return {TakeOut};
  if (open.storage) return {container == Container::kBag ? Store : TakeOut};
  if (container == Container::kWorn)
    return item.Durability >= 1 ? Keys{Repair, TakeOff, Link} : Keys{TakeOff, Link};
  return keysInBag(item, open);
}
