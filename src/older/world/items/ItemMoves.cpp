// Moves that the server has confirmed: through the hand, directly, and between the bag and the body.
#include "older/world/figures/KNpc.h"
#include "older/world/items/KItem.h"
#include "older/world/items/KItemList.h"
#include "older/world/items/KItemSet.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/Notices.h"
#include "older/world/shell/PlayerTexts.h"
#include "older/world/shell/Records.h"
#include "protocol/older/PlayerItems.h"
#include "protocol/older/SendOlder.h"

namespace {

// The largest stack. `stackHeld` cuts a stack down to this and leaves the rest in the hand.
constexpr int kMostPieces = 200;

bool isSlot(int x, int count) { return x >= 0 && x < count; }

// While a trade is open, pieces move within the bag, the companion, the gift window and the
// player's own offer. His offer is closed to moves without a trade, the partner's at any time, and
// the remaining places while a trade runs.
bool isAllowedInTrade(Place place, bool trading) {
  switch (place) {
    case Place::Bag:
    case Place::Companion:
    case Place::Give: return true;
    case Place::OwnOffer: return trading;
    case Place::PartnerOffer: return false;
    default: return !trading;
  }
}

bool canStackIn(Place place) {
  return place == Place::Bag || place == Place::Storage || place == Place::QuickItems || place == Place::Give;
}

void showHelp(const std::string& text) { showBox(text, coreText("G_TITLE_HELP")); }

}  // namespace

// Without an entry nothing happens, so callers may pass 0 for an empty hand or cell. A move inside
// the bag keeps the item's note, but a trip through the hand does not: bag to hand already makes
// it `Own`, and automatic play will no longer take it for loot.
void KItemList::moveEntry(int item, const ItemPos& position) {
  ItemListEntry* entry = find(item);
  if (!entry) return;
  const int bag = static_cast<int>(Place::Bag);
  if (entry->nPlace != bag || position.nPlace != bag)  // worn, stored, offered or held
    Player[1].m_itemNotes.set(Item[item].ServerId, ItemNote::Own);
  entry->nPlace = position.nPlace;
  entry->nX = position.nX;
  entry->nY = position.nY;
}

// Passing 0 empties the hand.
void KItemList::takeInHand(int item) {
  m_Hand = item;
  moveEntry(item, {static_cast<int>(Place::Hand)});
}

// Each of these returns whether the exchange took place.

bool KItemList::exchangeWorn(const ItemPos& from, const ItemPos& to) {
  // The held piece goes to `to` and the one at `from` comes into the hand. The two slots may
  // differ, so every check runs before the first change.
  if (!isSlot(from.nX, kWorn) || !isSlot(to.nX, kWorn)) return false;
  const int held = m_Hand, old = worn(from.nX);
  // The target may be occupied by the very piece that is being taken off, since that one makes
  // room.
  if (held && worn(to.nX) && worn(to.nX) != old) return false;
  const KItem& item = Item[held];
  const bool isOtherGear = item.Genre == ItemGenre::kEquipment && item.DetailType != EquipKind::kMask;
  if (held && item.InForce < 1 && (item.GetIsWhere() > 0 || isOtherGear)) return false;
  if (held && !CanEquip(held, to.nX)) return false;
  // The old piece must come off before the held one goes on. If `Equip` then fails, the old one is
  // put back and the hand stays as it was.
  if (old) UnEquip(old, from.nX);
  if (held && !Equip(held, to.nX, 0)) {
    if (old) Equip(old, from.nX, 0);
    return false;
  }
  takeInHand(old);
  return true;
}

bool KItemList::exchangeInBox(const ItemPos& from, const ItemPos& to) {
  if (!isSlot(from.nX, kBoxSlots) || !isSlot(to.nX, kBoxSlots)) return false;
  int& source = m_ItemBox[static_cast<size_t>(from.nX)];
  int& target = m_ItemBox[static_cast<size_t>(to.nX)];
  const int held = m_Hand, old = source;
  const bool intoCompanion = isCompanionSlot(to.nX);
  // As with worn gear, the target must be empty or hold the piece that is being taken. Companion
  // slots also need `CanTonEquip`.
  if (held && ((target && target != old) || (intoCompanion && !CanTonEquip(held, to.nX)))) return false;
  if (old && isCompanionSlot(from.nX)) UnTonEquip(old, from.nX);
  // `source` and `target` are the same cell when both positions are equal. Clearing it after the
  // held item was written would lose that item.
  source = 0;
  if (held && intoCompanion) {
    TonEquip(held, to.nX, 0);
  } else if (held) {
    target = held;
    moveEntry(held, to);
  }
  takeInHand(old);
  return true;
}

// Adds the held pieces to those of `other`; what is too much stays in the hand.
bool KItemList::stackHeld(int other) {
  if (!Item[m_Hand].CanStack(other)) return false;
  // When `Stack` reports that not all fits, the code counts on the sum being in the other item:
  // with 230 there, 30 stay in the hand and 200 lie in the cell.
  if (Item[other].Stack(Item[m_Hand].StackCount)) {
    Remove(m_Hand, 0, 0, 0, -1);
  } else {
    Item[m_Hand].StackCount = Item[other].StackCount - kMostPieces;
    Item[other].StackCount = kMostPieces;
  }
  return true;
}

bool KItemList::exchangeInGrid(KInventory& grid, const ItemPos& from, const ItemPos& to) {
  const int held = m_Hand, old = grid.FindItem(from.nX, from.nY);
  const KItem& item = Item[held];
  if (old < 0) return false;
  // Quick slots take no gear, nothing whose first value is below 1, and no second item of the same
  // kind.
  if (held && Place{to.nPlace} == Place::QuickItems &&
      (item.Genre == ItemGenre::kEquipment || item.ItemValue[0] < 1 ||
       grid.CheckSameDetailType(item.Genre, item.DetailType, item.ParticularType))) {
    tellPlayer(coreText("MSG_ITEM_SAME_DETAIL_IN_IMMEDIATE"));
    return false;
  }
  // Joining stacks counts as no exchange, so `ExchangeItem` sends no notices for it and does not
  // make the player stand up.
  if (held && old && canStackIn(Place{to.nPlace}) && stackHeld(old)) return false;
  // The old item leaves first, as the held one may need its cells. If the held one doesn't fit,
  // the old one returns to where it was.
  if (old && !grid.PickUpItem(old, from.nX, from.nY, Item[old].Width, Item[old].Height)) return false;
  if (held && !grid.PlaceItem(to.nX, to.nY, held, item.Width, item.Height)) {
    if (old) grid.PlaceItem(from.nX, from.nY, old, Item[old].Width, Item[old].Height);
    return false;
  }
  moveEntry(held, to);
  takeInHand(old);
  return true;
}

// Both positions must name the same place. The item at `from` goes into the hand and the held one
// to `to`; either may be missing, so this serves for picking up, laying down and swapping.
void KItemList::ExchangeItem(const ItemPos& from, const ItemPos& to, int) {
  const Place place{from.nPlace};
  const PlaceInfo* info = infoOf(place);
  if (from.nPlace != to.nPlace || !info || place == Place::Hand ||
      !isAllowedInTrade(place, Player[1].CheckTrading()))
    return;
  const int before = m_Hand;
  const bool done = place == Place::Worn      ? exchangeWorn(from, to)
                    : place == Place::ItemBox ? exchangeInBox(from, to)
                                              : exchangeInGrid(grid(info->room), from, to);
  if (!done) return;
  // An empty hand on an empty cell changes nothing, so windows hear nothing, though the player
  // still stands up.
  if (m_Hand != before) {
    const KUiObjAtRegion taken = itemObject(m_Hand, from), put = itemObject(before, to);
    notify(notice::ItemMoved{taken, false});
    notify(notice::HeldItem{put, false});
    notify(notice::HeldItem{taken, true});
    notify(notice::ItemMoved{put, true});
  }
  standUp();
}

// Asks the server to end sitting; the figure's state isn't changed here.
void KItemList::standUp() const {
  KNpc* npc = owner();
  if (npc && npc->m_Doing == Doing::kSit) npc->SendSerCommand(NPCCMD::Stand);
}

// Moves an item without using the hand. Windows are told at the end, after the grids or box and
// the entry have been changed, so a refused move leaves them with nothing to undo.
bool KItemList::AutoMoveItem(const ItemPos& from, const ItemPos& to, uint32_t serverId) {
  const Place source{from.nPlace}, target{to.nPlace};
  const PlaceInfo *sourceInfo = infoOf(source), *targetInfo = infoOf(target);
  const bool isSpecial =
      target == Place::QuickItems || target == Place::ItemBox || target == Place::Materials;
  const bool backToBag = (source == Place::ItemBox || source == Place::Materials) && target == Place::Bag;
  const bool betweenGrids = sourceInfo && targetInfo && sourceInfo->room >= 0 && source != Place::Materials &&
                            source != Place::PartnerOffer && (targetInfo->room >= 0 || isSpecial) &&
                            target != Place::PartnerOffer;
  if (!backToBag && !betweenGrids) return false;
  if (source == Place::ItemBox && !isSlot(from.nX, kBoxSlots)) return false;

  // In the box the slot decides which item is meant, and `serverId` is ignored; elsewhere the
  // number decides.
  const int item = source == Place::ItemBox ? m_ItemBox[static_cast<size_t>(from.nX)] : SearchID(serverId);
  if (item < 1) {
    tellPlayer(coreText("MSG_ITEM_INVALID"));
    return false;
  }
  const KItem& moved = Item[item];
  if (target == Place::QuickItems &&
      (moved.ItemValue[0] == 0 || moved.Genre == ItemGenre::kEquipment ||
       moved.Genre == ItemGenre::kUnusable || moved.Genre == ItemGenre::kFusion)) {
    showHelp(coreText("MSG_ITEM_NOT_IN_IMMEDIATE"));
    return false;
  }
  if (target == Place::Materials && moved.Genre != ItemGenre::kMedicine) return false;

  if (source == Place::ItemBox) {
    // The box slot is cleared after the bag has accepted the item, so a full bag leaves it in the
    // box.
    if (!m_Room[0].PlaceItem(to.nX, to.nY, item, moved.Width, moved.Height)) {
      tellPlayer(coreText("MSG_SHOP_NO_ROOM"));
      return false;
    }
    m_ItemBox[static_cast<size_t>(from.nX)] = 0;
  } else {
    KInventory& out = isSpecial ? m_Room[0] : grid(sourceInfo->room);
    // Taking the item out first lets it move onto cells that it covers itself. When the target
    // refuses it, it goes back to `from`.
    if (!out.PickUpItem(item, from.nX, from.nY, moved.Width, moved.Height)) return false;
    if (!placeAt(item, to)) {
      out.PlaceItem(from.nX, from.nY, item, moved.Width, moved.Height);
      return false;
    }
  }
  moveEntry(item, to);
  notify(notice::ItemMoved{itemObject(item, from), false});
  notify(notice::ItemMoved{itemObject(item, to), true});
  return true;
}

// A box slot holds one item of any size and must be empty. For other places the caller must have
// made sure that `infoOf` knows them, since its result is used unchecked.
bool KItemList::placeAt(int item, const ItemPos& to) {
  if (Place{to.nPlace} != Place::ItemBox) {
    return grid(infoOf(Place{to.nPlace})->room)
        .PlaceItem(to.nX, to.nY, item, Item[item].Width, Item[item].Height);
  }
  if (!isSlot(to.nX, kBoxSlots) || m_ItemBox[static_cast<size_t>(to.nX)]) return false;
  m_ItemBox[static_cast<size_t>(to.nX)] = item;
  return true;
}

// `place` is the slot on the body. The entry's own position replaces the given `from`, so the
// branches below go by where the item lies now.
void KItemList::AutoEquip(ItemPos from, const ItemPos& to, uint32_t serverId, int place, int takingOff) {
  if (serverId == 0 || Player[1].CheckTrading() || !isSlot(place, kWorn)) return;
  const int item = ItemSet->SearchID(serverId), old = worn(place);
  if (const ItemListEntry* entry = entryOf(item)) from = entry->position();
  KInventory& bag = m_Room[0];
  const KItem &put = Item[item], &taken = Item[old];
  const bool intoBag = Place{to.nPlace} == Place::Bag;

  if (intoBag && Place{from.nPlace} == Place::Worn && old) {
    // The bag must accept the piece before it comes off; without room, nothing has changed.
    if (!bag.PlaceItem(to.nX, to.nY, old, taken.Width, taken.Height)) return;
    UnEquip(old, place);
    moveEntry(old, to);
  } else if (intoBag && Place{from.nPlace} == Place::Bag) {
    // Checked before the bag is touched, so that a piece that doesn't fit needs no undoing.
    if (!Fit(item, place) || !owner()) return;
    // The new piece leaves the bag first so that the old one can use its cells. The old one then
    // comes off before `Equip` fills the slot.
    if (!bag.PickUpItem(item, from.nX, from.nY, put.Width, put.Height)) return;
    if (old && !bag.PlaceItem(to.nX, to.nY, old, taken.Width, taken.Height)) {
      bag.PlaceItem(from.nX, from.nY, item, put.Width, put.Height);
      return;
    }
    if (old) {
      UnEquip(old, place);
      moveEntry(old, to);
    }
    Equip(item, place, 0);
  }

  if (takingOff <= 0) {
    KUiObjAtRegion gone = itemObject(item, from);
    if (Place{from.nPlace} == Place::Bag) gone.extra = 1;
    notify(notice::ItemMoved{gone, false});
  }
  KUiObjAtRegion arrived = itemObject(old, to);
  arrived.extra = 1;
  arrived.container = Container::kBag;
  notify(notice::ItemMoved{arrived, true});
}

// Sends a request to take the piece off. Nothing moves here: room is checked beforehand, and the
// piece stays on the body until the move is confirmed.
bool KItemList::AutoChangeItem(int item) {
  const KItem& worn = Item[item];
  KInventory::Cell cell;
  if (item < 1 || !m_Room[0].FindRoom(worn.Width, worn.Height, &cell)) {
    showHelp(noRoomText(coreText("MSG_TRADE_SELF_ROOM_FULL"), worn.Width, worn.Height));
    return false;
  }
  const ItemListEntry* entry = entryOf(item);
  return sendWear(item, entry ? entry->position() : ItemPos{}, 1);
}

// While an earlier operation holds the lock, this refuses. The lock is set after a successful
// send, since a message that never left would bring no answer.
bool KItemList::sendWear(int item, const ItemPos& from, int takesOff) {
  if (m_bLockOperation) return false;
  if (sendOlder(WearItem{
          .item = Item[item].ServerId, .takesOff = takesOff, .from = {from.nPlace, from.nX, from.nY}}))
    LockOperation();
  return true;
}

void KItemList::MenuSetMouseItem() const {
  // An empty hand sends the default notice, which names no item.
  notice::HeldItem held;
  if (m_Hand) held.item = itemObject(m_Hand, {static_cast<int>(Place::Hand)});
  notify(held);
}
