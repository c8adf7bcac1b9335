/*
 * Turns an item into what a cell shows: background color, picture, frame quality and stack count.
 * itemOf() resolves a shown object to its KItem, which pictureOf(), qualityOf() and countOf() can
 * then read. stateOf() takes the object itself, as its container and kind matter too, and
 * colorOf() gives the color for the result. Nothing is stored here: the answers come from the
 * global Item, Player and BuySell tables and hold for the moment of the call.
 */
#include "older/windows/items/ItemLook.h"

#include "older/windows/items/ItemRef.h"
#include "older/world/items/ItemRequests.h"
#include "older/world/items/ItemWear.h"
#include "older/world/items/KBuySell.h"
#include "older/world/items/KItem.h"
#include "older/world/items/KItemList.h"
#include "older/world/items/Places.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/Records.h"

namespace itemLook {

Color4B colorOf(State state) {
  switch (state) {
    case State::Unusable: return {97, 2, 0, 120};
    case State::Locked: return {0, 0, 140, 125};
    case State::Covered: return {0, 0, 140, 120};
    case State::Priced: return {173, 181, 121, 121};
    case State::Offered: return {112, 128, 144, 150};
    case State::OfferedUnusable: return {128, 0, 0, 125};
    default: return {0, 93, 57, 120};
  }
}

const KItem& itemOf(const KUiItemdObject& object) {
  if (object.kind != UiObject::kShopGoods) return Item[object.index];
  // Shop goods carry a position, not a slot, so the shop in m_nShopState[0] has to translate it
  // before the goods can be found.
  const KItem* const goods =
      BuySell->GetItemidx(BuySell->GetItemIndex(Player[1].m_nShopState[0], object.index));
  return goods ? *goods : Item[0];
}

std::string pictureOf(const KItem& item, bool marksWorn) {
  const bool isEquipment = item.Genre == ItemGenre::kEquipment;
  if (isEquipment && marksWorn && isBroken(item)) return "\\spr\\item\\equip\\brokenequip.spr";
  if (isEquipment && item.Durability == 0) return "\\spr\\item\\cucsat.spr";
  return item.ImageFile.empty() ? "\\spr\\others\\问号.spr" : item.ImageFile.text();
}

int qualityOf(const KItem& item) {
  if (item.Genre != ItemGenre::kEquipment) return 0;
  // Purple is tested first: a purple item with a GoldId of 5 gives 1, not 2 or 3.
  if (item.IsPurple()) return 1;
  if (item.GoldId < 1) return 0;
  return item.IsPlatina() ? 3 : 2;
}

bool isUnusable(const KUiItemdObject& shown) {
  const int kind = shown.kind == UiObject::kStallGoods ? UiObject::kItem : shown.kind;
  return ask(query::IsUnwearable{{.kind = kind, .index = shown.index}});
}

State stateOf(const KUiItemdObject& shown, bool pricing) {
  if (shown.container == Container::kOwnOffer || shown.container == kPartnerOffer)
    return isUnusable(shown) ? State::OfferedUnusable : State::Offered;
  const bool isOwn = shown.kind == UiObject::kItem;
  // A price hides a lock: while `pricing` is set, an own item that has both shows as Priced.
  if (isOwn && pricing && Item[shown.index].StallPrice > 0) return State::Priced;
  const bool isGiven = shown.container == Container::kGive;  // all of these are locked
  if (isOwn && !isGiven && Player[1].m_ItemList.getLock(shown.index)) return State::Locked;
  return isUnusable(shown) ? State::Unusable : State::Normal;
}

int countOf(const KItem& item) {
  return item.Genre != ItemGenre::kEquipment && item.Stackable ? item.StackCount : 0;
}

}  // namespace itemLook
