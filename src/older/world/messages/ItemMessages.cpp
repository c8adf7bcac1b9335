// The player's items: they come, change, move and go only when the server says so.
#include <algorithm>

#include "core/Random.h"
#include "core/text/Translate.h"
#include "older/world/autoplay/AutoPlay.h"
#include "older/world/autoplay/OwnItems.h"
#include "older/world/figures/KNpc.h"
#include "older/world/items/AttributeTables.h"
#include "older/world/items/ItemLocks.h"
#include "older/world/items/ItemSources.h"
#include "older/world/items/ItemWear.h"
#include "older/world/items/KItem.h"
#include "older/world/items/KItemSet.h"
#include "older/world/items/Rolls.h"
#include "older/world/messages/OlderDispatch.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/GameLayer.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/Notices.h"
#include "older/world/shell/PlayerTexts.h"
#include "older/world/shell/Records.h"
#include "protocol/older/PlayerItems.h"

namespace {

KItemList& items() { return Player[1].m_ItemList; }

// One byte of this is kept back, so at most 515 bytes of text are taken over.
constexpr size_t kIntroductionBytes = 516;

// What an item costs in the player's own stall. Some servers tell it only when the item comes, and leave both
// fields at 0 when it changes.
template <class Record>
void copyStallPrice(const Record& from, KItem& item) {
  constexpr int kMoney = 1, kXu = 2;
  // With any other currency, 0 included, the price and currency the item already has stay as they
  // are.
  if (from.stallCurrency != kMoney && from.stallCurrency != kXu) return;
  item.StallPrice = from.stallPrice;
  item.PriceCurrency = static_cast<uint8_t>(from.stallCurrency);
  item.KnowsCurrency = true;
}

// Fields that stand in both the arrival and the change record. The stall price isn't among them,
// as the two messages treat it differently.
template <class Record>
void copyServerFields(const Record& from, KItem& item) {
  item.StackCount = from.stack;
  item.Bound = from.bound;
  item.LockState = from.lockState;
  item.LockTime = from.lockTime;
  // The middle two values change places: 10, 20, 30, 40 from the server is kept as 10, 30, 20, 40.
  item.ItemValue = {from.values[0], from.values[2], from.values[1], from.values[3]};
  item.InForce = from.inForce;
  item.Restriction = from.restriction;
  item.RestrictionIsLevel = from.restrictionIsLevel > 0;
  item.HorseRes = from.horseLook;
  item.ServerId = from.item;
  item.Durability = from.durability;
  const std::string introduction(engine::cutText(from.introduction.view(), kIntroductionBytes - 1));
  // An empty text doesn't wipe the introduction that the item has.
  if (!introduction.empty()) item.Intro = introduction;
}

// ---- An item comes

// Automatic play throws new equipment away that has fewer attributes than the player wants, or none of those
// that he has chosen. What its other rules keep stays.
bool throwsAway(const KItem& item) {
  const KPlayer& own = player();
  const UnofferedOptions& options = own.unoffered();
  const bool filters = options.m_nFilterEquip1 == 1 || options.m_nFilterEquip2 == 1;
  // One of the two filters must be on with a minimum of at least 1, and automatic play must be
  // running and fighting; otherwise nothing is thrown away.
  if (!filters || options.m_cMinMagicCount < 1 || !own.npc().m_AutoFight || !__open_autoact) return false;
  // The options must be loaded before the rules and the attribute filter below are consulted.
  autoOptions->loadOnce();
  if (autoPlay->KeepTheItem(item.Index, 0)) return false;
  // With a minimum of 3, an item with two attributes goes without a look at which ones they are.
  if (item.GetMagicCount() < options.m_cMinMagicCount) return true;
  const bool hasChosen =
      std::ranges::any_of(autoOptions->m_attributeFilter, [](const auto& row) { return row.least > 0; });
  // If no row of the filter asks for anything, the count alone decides and the item stays.
  return hasChosen && !AutoPlay::CheckItemAttrib(&item);
}

void s2cSyncItem(const ItemReceived& received) {
  // Builds the item first and gives it a place in the player's list second. If the first fails,
  // only the lock is released.
  const int slot = ItemSet->Create(sourceOf(received));
  if (!Item->isSlot(slot))
    logLine(LogLevel::Error, "items",
            textf("no row for item %u: genre %d, detail %d, particular %d", received.item,
                  int{received.genre}, int{received.detail}, int{received.particular}));
  if (Item->isSlot(slot)) {
    KItem& item = Item[slot];
    copyServerFields(received, item);
    // The price is taken in any case, but its currency counts as known only if copyStallPrice
    // finds a valid one, so the flag is cleared before that call.
    item.KnowsCurrency = false;
    item.StallPrice = received.stallPrice;
    copyStallPrice(received, item);
    item.OwnerName = "\xCF\xB5\xCD\xB3";  // "system" in the data's code page
    player().m_nPickCount = 0;
    const int entry = items().Add(slot, static_cast<int>(received.place), static_cast<int>(received.x),
                                  static_cast<int>(received.y), 0, 0, received.stack, received.quiet);
    const bool comesToBag = Place{static_cast<int>(received.place)} == Place::Bag;
    // The note is told that an item arrived quietly only if it also went to the bag.
    if (entry) player().m_itemNotes.arrived(item, received.quiet && comesToBag);
    if (!entry) {
      // Without a place in the list nothing would refer to the item, so its slot is given back.
      ItemSet->Remove(slot);
    } else if (!received.quiet && comesToBag && throwsAway(item)) {
      // Unlocked before the request and followed by a return: the unlock at the end would
      // otherwise clear a lock that AutoAwayItem sets.
      items().UnlockOperation();
      player().AutoAwayItem(received.item, true, player().unoffered().m_cAutoThrowKind);
      return;
    } else if (!received.quiet) {
      tellPlayer(textf("%s %s x %d", coreText("MSG_GET_ITEM").c_str(), item.Name.c_str(),
                       std::max<int>(item.StackCount, 1)));
    }
  }
  items().UnlockOperation();
}

// ---- It changes

void applyFused(const ItemChanged& changed, KItem& item) {
  // The server sends the seed and not the rolled values. The rolls therefore have to follow the
  // seeding directly and in index order; another draw in between would give other attributes.
  g_RandomSeed(static_cast<uint32_t>(changed.randomSeed));
  std::array<KMagicAttrib, 6> attributes;
  for (size_t i = 0; i < attributes.size(); ++i) {
    const int row = changed.fused[i];
    item.RongAttribRow[i] = row;
    // The row is noted for all six places, but only the first fusedCount of them with a row above
    // 0 are rolled. The others keep an empty attribute.
    if (static_cast<int>(i) < changed.fusedCount && row > 0)
      attributes[i] = rolled(goldMagicTable->rangeByNumber(row));
  }
  item.SetAttrib_RON(attributes.data());
}

void s2csyncequipitem(const ItemChanged& changed) {
  const int slot = items().SearchID(changed.item);
  const ItemListEntry* const entry = items().entryOf(slot);
  // The item must exist and also lie in the player's own list, because its place is needed at the
  // end.
  if (!Item->isSlot(slot) || !entry) return;
  KItem& item = Item[slot];
  // Compares the message with the item's old values, so it has to come before anything below
  // overwrites them.
  const bool isTreated = changed.enhancement != item.EnhanceLevel || changed.fusedCount != item.RongCount ||
                         changed.lockState != item.LockState;
  if (isTreated)
    player().m_itemNotes.set(changed.item, ItemNote::Own);  // some servers send it for each new item
  applyFused(changed, item);
  item.Grade = changed.grade;
  constexpr int kMostEnhanced = 30;
  const int level = changed.enhancement;
  item.EnhanceLevel = std::min(level, kMostEnhanced);  // also of gear without attributes
  // Blue gear that is worked on by fusing, told by a where or fusedCount of at least 1, takes the
  // other way of enhancing. Plain blue and purple gear use EnChance, and gold gets both of its own
  // calls below.
  if (item.IsBlue() && (changed.where >= 1 || changed.fusedCount >= 1)) {
    item.EnChanceRong(level);
  } else if (item.IsBlue() || item.IsPurple()) {
    item.EnChance(level);
  }
  if (item.IsGold()) {
    item.EnChanceRong(level);
    item.EnChanceBao(level);
  }
  copyServerFields(changed, item);
  copyStallPrice(changed, item);
  item.RongCount = changed.fusedCount;
  item.IsWhere = changed.where;
  item.Series = changed.series;
  item.SetTime(changed.year, changed.month, changed.day, changed.hour, changed.minute);
  const Place place{entry->nPlace};
  // Only items in the bag or among the quick items are announced, and only while something is left
  // of the stack.
  if ((place == Place::Bag || place == Place::QuickItems) && item.StackCount > 0)
    notify(notice::ItemMoved{itemObject(slot, entry->position()), true});
  items().UnlockOperation();
}

void ItemChangeDurability(const DurabilityChanged& changed) {
  const int slot = ItemSet->SearchID(changed.item);
  if (!Item->isSlot(slot)) return;
  KItem& item = Item[slot];
  // The message carries a difference and not the new durability: 40 with a change of -1 becomes
  // 39.
  item.Durability += changed.change;
  // Only 1 has a meaning here; any other value leaves the item's state alone instead of clearing
  // it.
  if (changed.inForce == 1) item.InForce = 1;
  if (isBroken(item)) showBox(coreText("MSG_ITEM_NEARLY_DAMAGED"));
}

void s2creturnitemlock(const ItemLocked& locked) {
  const int slot = items().SearchID(locked.item);
  if (!Item->isSlot(slot)) return;
  // The lock is set before the redraw, whose object is made from the item, and also when no entry
  // is found and nothing can be redrawn.
  items().setLock(slot, locked.lock);
  const ItemListEntry* const entry = items().entryOf(slot);
  if (!entry) return;
  constexpr int kRedraw = 3;
  KUiObjAtRegion object = itemObject(slot, entry->position());
  gameLayer().upItemDataUi(&object, nullptr, kRedraw);
}

void SyncMaskLock(const MaskLock& message) { items().SetMaskLock(message.value); }
void s2crefitemsync(const QuickItemChanged& changed) { player().s2cSyncRefItem(changed); }

// ---- It moves or goes

ItemPos positionOf(const ItemPlace& place, int extra1 = 0, int extra2 = 0) {
  return {.nPlace = place.place, .nX = place.x, .nY = place.y, .nExtra1 = extra1, .nExtra2 = extra2};
}

void s2cRemoveItem(const ItemGone& gone) {
  const int slot = items().SearchID(gone.item);
  if (!Item->isSlot(slot)) return;
  items().Remove(slot, gone.value13, gone.value17, gone.dropped == 1, -1);
  items().UnlockOperation();
}

void s2cMoveItem(const ItemMoved& moved) {
  // The source uses its second extra and the target its first. In s2cItemAutoMove it is the other
  // way round, so the two calls aren't interchangeable.
  items().ExchangeItem(positionOf(moved.from, 0, moved.fromExtra), positionOf(moved.to, moved.toExtra),
                       static_cast<int>(moved.value));
}

void s2cItemAutoMove(const ItemMovedByItself& moved) {
  items().AutoMoveItem(positionOf(moved.from, moved.fromExtra), positionOf(moved.to, 0, moved.toExtra),
                       moved.item);
}

void s2cpautoMovecallback(const ItemWorn& worn) {
  const int slot = ItemSet->SearchID(worn.item);
  if (!Item->isSlot(slot)) return tellPlayer("Dữ liệu có lỗi, thay đồ thất bại!");
  constexpr int kRing1 = static_cast<int>(Gear::Ring1), kRing2 = static_cast<int>(Gear::Ring2);
  // The kind of gear gives the usual place. A ring goes to the second place if only the first is
  // taken; if both are taken it stays with the first.
  int place = KItemList::GetEquipPlace(Item[slot].DetailType);
  const auto isTaken = [](int gear) { return items().m_EquipItem[static_cast<size_t>(gear)] != 0; };
  if (place == kRing1 && isTaken(kRing1) && !isTaken(kRing2)) place = kRing2;
  // A selector above 0 overrides the choice made so far, the ring's included.
  if (worn.selector > 0) place = items()._getEquipPlaceByItemIdx(slot);
  items().AutoEquip(positionOf({worn.fromPlace, worn.fromX, worn.fromY}),
                    positionOf({worn.toPlace, worn.toX, worn.toY}), worn.item, place, worn.selector);
}

// Also the answer to a refused request: what automatic play couldn't throw away, it may try again.
void FinishedItemExchange(const ItemExchangeFinished&) {
  items().UnlockOperation();
  // The search is used as a loop: returning false makes it go on to the next item, so all that are
  // marked as thrown away are released and not just one.
  findOwnItem([](const KItem&, const ItemListEntry& entry) {
    if (entry.nLock == ItemLock::kThrownAway) items().setLock(entry.nIdx, 0);
    return false;
  });
}

// The sizes in these rows matter even for a message that is ignored, since the next message in a
// frame is found by them.
constexpr OlderHandler kRows[] = {
    onOlder<ItemReceived, s2cSyncItem>(),
    onOlder<ItemChanged, s2csyncequipitem>(),
    onOlder<ItemGone, s2cRemoveItem>(),
    onOlder<ItemMoved, s2cMoveItem>(),
    onOlder<ItemMovedByItself, s2cItemAutoMove>(),
    onOlder<ItemExchangeFinished, FinishedItemExchange>(),
    onOlder<DurabilityChanged, ItemChangeDurability>(),
    onOlder<MaskLock, SyncMaskLock>(),
    onOlder<ItemWorn, s2cpautoMovecallback>(),
    onOlder<ItemLocked, s2creturnitemlock>(),
    onOlder<QuickItemChanged, s2crefitemsync>(),
    ignoredOlder(195, OlderHandler::kVariable),  // s2csyncitemposition
};

}  // namespace

extern const std::span<const OlderHandler> kItemMessages = kRows;
