/*
 * Says which keys an item gets and what each of them does. The table kKeys ties a key to its text,
 * its picture and a function, and infoOf looks it up there. The plain edition picks keys with
 * keysBesideBag from the open window alone; the Vietnamese one calls keysOf with the item, its
 * record and the state that openWindows has gathered. Many functions only pass the item on to
 * itemAction, while crafting and trade have conditions of their own here.
 */
#include "older/windows/items/ItemKeys.h"

#include <algorithm>

#include "older/windows/game/KgameWorld.h"
#include "older/windows/items/ContainerWindow.h"
#include "older/windows/items/ItemActions.h"
#include "older/windows/items/ItemLook.h"
#include "older/world/items/ItemLocks.h"
#include "older/world/items/ItemRequests.h"
#include "older/world/items/KItem.h"
#include "older/world/items/KSellItem.h"
#include "older/world/items/Places.h"
#include "older/world/items/StallRequests.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/TradeRequests.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

using Keys = std::vector<ItemKey>;
using enum ItemKey;

// ---- What they do

template <int room>
bool store(const KUiItemdObject& object) {
  // The room is a template parameter so that each room yields a plain function, which fits into
  // ItemKeyInfo::act.
  return itemAction::move(object, Container::kBag, room);
}
// On the page that the storage shows.
bool storeOnPage(const KUiItemdObject& object) {
  // The page is read at the time of the press. Without a storage window the item goes to the
  // storage's first room, kStorage.
  const auto* const storage = g_GameWorld ? g_GameWorld->dialog<ContainerWindow>(slot::kStorage) : nullptr;
  return itemAction::move(object, Container::kBag,
                          storage ? infoOf(storage->shownPlace())->room : itemRoom::kStorage);
}
// Slots count from 0 and keys from 1: Quick1 fills slot 0, Quick3 slot 2.
template <int slot>
bool setQuickItem(const KUiItemdObject& object) {
  return itemAction::setQuickItem(object, slot);
}

bool putIntoCrafting(const KUiItemdObject& object) {
  if (Item[object.index].LockState == ItemBinding::kByPlayer) {  // other locks only keep it from being traded
    replaceBox("Vật phẩm đang khóa, không chế tác được.");
    return false;
  }
  // An item that already lies there isn't laid again. Only a stack gets a message, the hint to
  // split it first; for a single piece nothing happens.
  if (Player[1].m_ItemList.getLock(object.index)) {  // it lies there
    if (Item[object.index].StackCount > 1) replaceBox(coreText("Compount_SplitStack"));
    return false;
  }
  // The crafting window has the last word, and without a game world nothing is laid.
  if (!g_GameWorld || !g_GameWorld->getPadCondition(object.index)) return false;
  ask(request::LayItem{object.in(Container::kBag), itemRoom::kCrafting});
  return true;
}

bool moveOffered(const KUiItemdObject& object, int from, int room) {
  // The state is asked for at each press, since either side may have locked in the meantime. One
  // lock is enough to stop both offering and withdrawing; if both are set, the player's own is
  // named.
  const auto trade = ask(query::TradeState{});
  const char* const refusal = trade.ownLock       ? "Trade_Player_Locked"
                              : trade.partnerLock ? "Trade_Other_Player_Locked"
                                                  : nullptr;
  if (!refusal) return itemAction::move(object, from, room);
  showBox(coreText(refusal));
  return false;
}

bool buyFromStall(const KUiItemdObject& object) {
  // The seller is taken from g_cSellItem, as the item's record doesn't go into the request.
  ask(request::BuyFromStall{object.index, g_cSellItem->OwnerId});
  return true;
}

// A key that keysBesideBag returns needs a caption here, and one that keysOf returns needs a
// picture; the null entries belong to keys that the other edition's function doesn't return. Split
// takes off a single piece. Price has no function, because the window must ask for the amount
// first.
constexpr ItemKeyInfo kKeys[] = {
    {Use, "Btn_Used", "use", itemAction::use},
    {TakeOff, nullptr, "remove", itemAction::takeOff},
    {Repair, "Btn_Fixed", "fix", itemAction::repair},
    {Sell, "Btn_Sell", "sell", itemAction::sell},
    {Drop, "Btn_Throw", "throw", itemAction::throwAway},
    {Link, "Btn_Selling", "ad", itemAction::link},
    {Dismantle, "Btn_Decay", nullptr, itemAction::dismantle},
    {Split, "Btn_Split", "separate", [](const KUiItemdObject& o) { return itemAction::split(o, 1); }},
    {Merge, nullptr, "join", itemAction::merge},
    {Lock, nullptr, "dinh", [](const KUiItemdObject& o) { return itemAction::lock(o, true); }},
    {Unlock, nullptr, "dinhthao", [](const KUiItemdObject& o) { return itemAction::lock(o, false); }},
    {Quick1, nullptr, "key_1", setQuickItem<0>},
    {Quick2, nullptr, "key_2", setQuickItem<1>},
    {Quick3, nullptr, "key_3", setQuickItem<2>},
    {Price, nullptr, "dinhgia", nullptr},
    {Store, "Btn_Storage", "store", storeOnPage},
    {StoreInBox1, "Btn_Storage1", nullptr, store<itemRoom::kBox1>},
    {StoreInBox2, "Btn_Storage2", nullptr, store<itemRoom::kBox2>},
    {StoreInBox3, "Btn_Storage3", nullptr, store<itemRoom::kBox3>},
    {TakeOut, nullptr, "get",
     [](const KUiItemdObject& o) { return itemAction::move(o, o.container, itemRoom::kBag); }},
    {PutIntoGift, "Btn_PutInto", "add_in", store<itemRoom::kGive>},
    {TakeFromGift, nullptr, "remove",
     [](const KUiItemdObject& o) { return itemAction::move(o, Container::kGive, itemRoom::kBag); }},
    {PutIntoCrafting, "Btn_PutInto", "add_in", putIntoCrafting},
    {Offer, nullptr, "add_in",
     [](const KUiItemdObject& o) { return moveOffered(o, Container::kBag, itemRoom::kOwnOffer); }},
    {Withdraw, nullptr, "remove",
     [](const KUiItemdObject& o) { return moveOffered(o, Container::kOwnOffer, itemRoom::kBag); }},
    {BuyFromStall, nullptr, "buy", buyFromStall},
};

// ---- When they are offered

void addStackKeys(Keys& keys, const KItem& item, bool splitFirst) {
  if (!item.Stackable) return;
  // The two keys come in either order: splitting is first for medicine and ores, merging for the
  // other stacks.
  keys.push_back(splitFirst ? Split : Merge);
  keys.push_back(splitFirst ? Merge : Split);
}

Keys keysInBag(const KItem& item) {
  // The keys stand in the order in which they are pushed. An unlocked stackable medicine that
  // isn't gold and has an ItemValue[0] of 1 gets Use, Link, Price, Drop, Split, Merge and the
  // three quick keys.
  const bool isFree = item.LockState == ItemBinding::kNone;
  Keys keys;
  if (item.Genre != ItemGenre::kQuest && item.Genre != ItemGenre::kFusion) keys.push_back(Use);
  keys.push_back(Link);
  if (item.Genre == ItemGenre::kEquipment && item.Durability >= 1) keys.push_back(Repair);
  if (isFree) keys.push_back(Price);
  // Gold items get no key for throwing away, which itemAction::throwAway would refuse anyway.
  if (isFree && !item.IsGold()) keys.push_back(Drop);
  switch (item.Genre) {
    case ItemGenre::kEquipment:
      // Gear locked until later can be locked by the player as well, but only his own lock can be
      // undone with a key. The two tests exclude each other, so at most one of these keys appears.
      if (isFree || item.LockState == ItemBinding::kUntilLater) keys.push_back(Lock);
      if (item.LockState == ItemBinding::kByPlayer) keys.push_back(Unlock);
      break;
    case ItemGenre::kMedicine:
    case ItemGenre::kMine:
      addStackKeys(keys, item, true);
      if (item.ItemValue[0] >= 1) keys.insert(keys.end(), {Quick1, Quick2, Quick3});
      break;
    case ItemGenre::kTownPortal: keys.insert(keys.end(), {Quick1, Quick2, Quick3}); break;
    default: addStackKeys(keys, item, false); break;
  }
  return keys;
}

}  // namespace

// The result of the search is used without a check for the end, so a new ItemKey must get its row
// in kKeys, too.
const ItemKeyInfo& infoOf(ItemKey key) { return *std::ranges::find(kKeys, key, &ItemKeyInfo::key); }

Keys keysBesideBag(int openUiState) {
  // The item itself isn't looked at: the same keys stand there for any item, and their functions
  // have to refuse what doesn't fit. A state not listed here has no keys.
  switch (openUiState) {
    case OpenUi::kNone:
    case OpenUi::kBag:
    case OpenUi::kCompanionBag:
    case OpenUi::kChat: return {Split, Use, Drop, Link, Dismantle};
    case OpenUi::kGive: return {PutIntoGift};
    case OpenUi::kShop: return {Split, Use, Repair, Sell};
    case OpenUi::kCharacter: return {Split, Use, Link};
    case OpenUi::kStorage: return {Store, StoreInBox1, StoreInBox2, StoreInBox3};
    case OpenUi::kCompound:
    case OpenUi::kCrafting: return {PutIntoCrafting, Split};
    default: return {};
  }
}

OpenWindows openWindows() {
  // Without a game world the windows count as closed, but the trade's lock is still asked for.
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
  return open;
}

Keys keysOf(const KItem& item, const KUiItemdObject& object, const OpenWindows& open) {
  const int container = object.container;
  const bool isGoods = object.kind == UiObject::kStallGoods || container == Container::kShop;
  // The first test that fits decides, so the order below is a ranking of the open windows. With
  // crafting and the storage both open, a bag item can be put into crafting and not into the
  // storage.
  if (container == 0 || container == itemLook::kPartnerOffer || open.othersGear) return {};
  if (open.crafting) {
    if (container != Container::kBag) return {};
    return item.StackCount > 1 ? Keys{PutIntoCrafting, Split} : Keys{PutIntoCrafting};
  }
  if (open.gift) return {container == Container::kGive ? TakeFromGift : PutIntoGift};
  if ((open.shop || open.othersStall) && isGoods) return {BuyFromStall};
  // Beside another player's stall, the player's own items have no keys. Beside a shop they can be
  // sold or repaired.
  if (open.othersStall) return {};
  if (open.shop) return {Sell, Repair};
  if (open.trade) {
    if (open.offerIsLocked) return {};
    if (container == Container::kOwnOffer) return {Withdraw};
    // Any lock keeps an item out of the trade, not only the player's own.
    return item.LockState == ItemBinding::kNone ? Keys{Offer} : Keys{};
  }
  // Only the companion's items end here. One from the bag goes on to the tests below, and gets its
  // usual keys if the storage is closed.
  if (open.companionBag && container == Container::kCompanion) return {TakeOut};
  if (open.storage) return {container == Container::kBag ? Store : TakeOut};
  // Worn gear that is worn out, with a durability below 1, loses the key for repairs, as it does
  // in the bag.
  if (container == Container::kWorn)
    return item.Durability >= 1 ? Keys{Repair, TakeOff, Link} : Keys{TakeOff, Link};
  return keysInBag(item);
}
