/*
 * Keeps track of which items a player has and where each one is. An item is known by its slot in
 * `Item`, and each used entry of the list pairs such a slot with a place and a position; entry 0
 * stands for none. `Add` and `Remove` keep the entries, the grids, the worn items, the box and the
 * hand in step, and then notify the windows. `Init` must run first, because it sizes the grids and
 * fills the list of free entries. Money and Xu are balances of the grids and don't use entries.
 */
#include "older/world/items/KItemList.h"

#include <algorithm>

#include "core/files/Paths.h"
#include "older/world/items/KItem.h"
#include "older/world/items/KItemSet.h"
#include "older/world/messages/Senders.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/Notices.h"
#include "older/world/shell/PlayerTexts.h"
#include "older/world/shell/Records.h"

namespace {

// Guards the calls to `grid`, which come after it in the same condition, so a bad room number is
// refused before it is used as an index.
bool isRoom(int room) { return room >= 0 && room < KItemList::kRooms; }

// Only the partner of a running trade has a part in it.
bool canUse(int place) { return Place{place} != Place::PartnerOffer || Player[1].CheckTrading(); }

}  // namespace

int KItemList::Init(int player) {
  m_PlayerIdx = player;
  m_Hand = m_HandBackup = m_bMaskLock = 0;
  // Places with a negative room have no grid to size.
  for (const PlaceInfo& info : kPlaces)
    if (info.room >= 0) grid(info.room).Init(info.width, info.height);
  m_EquipItem = {};
  m_Items = {};
  m_nIterIdx = 0;
  m_FreeIdx.Init(kEntries);
  m_UseIdx.Init(kEntries);
  // Stops before entry 0, which must never be handed out because searches return 0 for not found.
  for (int entry = kEntries - 1; entry > 0; --entry) m_FreeIdx.Insert(entry);
  return 1;
}

Place KItemList::placeOf(int room) {
  for (const PlaceInfo& info : kPlaces)
    if (info.room == room) return info.place;
  // Room 12 is answered here because the table doesn't list it. Any other unlisted room counts as
  // the bag, so callers must check the room first.
  return room == 12 ? Place::ItemBox : Place::Bag;
}

// Looking up

int KItemList::FindSame(int item, int mode, int x, int y) const {
  // Mode -1 looks for the item's slot. Any other mode ignores `item` and takes an entry with these
  // coordinates, whatever its place.
  return findEntry([&](const ItemListEntry& entry) {
    return mode == -1 ? entry.nIdx == item : entry.nPlace != 0 && entry.nX == x && entry.nY == y;
  });
}

// Returns the number of an entry, not an item slot; `SearchID` goes on to the slot.
int KItemList::SearchItemsIdx(uint32_t serverId) const {
  if (m_PlayerIdx < 1) return 0;
  return findEntry([serverId](const ItemListEntry& entry) { return Item[entry.nIdx].ServerId == serverId; });
}

int KItemList::SearchID(uint32_t serverId) const { return at(SearchItemsIdx(serverId)).nIdx; }

const ItemListEntry* KItemList::entryOf(int item) const {
  const int entry = item > 0 ? FindSame(item, -1, 0, 0) : 0;
  return entry ? &at(entry) : nullptr;
}

ItemListEntry* KItemList::find(int item) { return const_cast<ItemListEntry*>(entryOf(item)); }

// The position is kept in the list itself, so only one such walk can run at a time, and starting
// another moves the first.
const ItemListEntry* KItemList::GetFirstItem() {
  m_nIterIdx = m_UseIdx.GetNext(0);
  return &at(m_nIterIdx);
}

const ItemListEntry* KItemList::GetNextItem() {
  // The end shows up first as entry 0, which holds no item, and only the call after that returns
  // null. A caller therefore has to check `nIdx` as well as the pointer.
  if (m_nIterIdx == 0) return nullptr;
  m_nIterIdx = m_UseIdx.GetNext(m_nIterIdx);
  return &at(m_nIterIdx);
}

// Counts entries, so a stack of 20 adds 1. `carriedPieces` adds up the stacks instead.
int KItemList::GetItemNum(int genre, int detail, int particular, int level, int place) const {
  int count = 0;
  eachEntry([&](const ItemListEntry& entry) {
    const KItem& item = Item[entry.nIdx];
    count += entry.nPlace == place && item.Genre == genre && item.DetailType == detail &&
             item.ParticularType == particular && item.Level == level;
  });
  return count;
}

template <class Matches>
int KItemList::carriedPieces(Matches matches) const {
  int pieces = 0;
  eachEntry([&](const ItemListEntry& entry) {
    const bool isCarried = Place{entry.nPlace} == Place::Bag || Place{entry.nPlace} == Place::QuickItems;
    if (isCarried && matches(Item[entry.nIdx])) pieces += Item[entry.nIdx].StackCount;
  });
  return pieces;
}

int KItemList::GetLimitItemCountID(int genre) const {
  return carriedPieces([genre](const KItem& item) { return item.Genre == genre; });
}

int KItemList::GetCountWithNameID(uint32_t nameId) const {
  // Names are compared by their hash, computed anew for each carried item.
  return carriedPieces([nameId](const KItem& item) { return g_FileName2Id(item.Name.c_str()) == nameId; });
}

int KItemList::GetImmediacyItemIndex(int column) const {
  const int item = m_Room[9].FindItem(column, 0);
  // `FindItem` answers -1 outside the grid or off an item's upper left cell; callers get 0 for
  // that as for an empty cell.
  return item > 0 ? item : 0;
}

int KItemList::GetSameDetailItemNum(int column) const {
  const int item = GetImmediacyItemIndex(column);
  // Adds the stack in the quick slot to the matching pieces in room 0: 5 here and 20 there give
  // 25.
  return item ? Item[item].StackCount + GetSameEquipmentItemNum(item) : 0;
}

int KItemList::GetSameEquipmentItemNum(int item) const {
  const KItem& wanted = Item[item];
  return item < 1 ? 0 : m_Room[0].CalcSameDetailType(wanted.Genre, wanted.DetailType, wanted.ParticularType);
}

bool KItemList::FindSameDetailTypeInEquipment(int genre, int detail, int particular, int* item, int* x,
                                              int* y) const {
  return m_Room[0].FindSameDetailType(genre, detail, particular, item, x, y);
}

bool KItemList::SearchPosition(int width, int height, ItemPos* out) const {
  return SearchItemPosition(width, height, out, 0);
}

bool KItemList::SearchItemPosition(int width, int height, ItemPos* out, int room) const {
  KInventory::Cell cell;
  // `out` is written even on failure, as place 1 at 0, 0, so only the return value tells whether
  // there is room. `CheckCanPlaceInEquipment` leaves its outputs alone instead.
  const bool found = isRoom(room) && grid(room).FindRoom(width, height, &cell);
  *out = found ? ItemPos{static_cast<int>(placeOf(room)), cell.x, cell.y} : ItemPos{1, 0, 0};
  return found;
}

bool KItemList::CheckCanPlaceInEquipment(int width, int height, int* x, int* y, int room) const {
  KInventory::Cell cell;
  if (!isRoom(room) || !grid(room).FindRoom(width, height, &cell)) return false;
  *x = cell.x;
  *y = cell.y;
  return true;
}

int KItemList::GetFreePositionCount(int width, int height, int room) const {
  return isRoom(room) ? grid(room).GetFreeRoomCount(width, height) : 0;
}

bool KItemList::PlaceItem(int x, int y, int item, int width, int height, int room) {
  return isRoom(room) && grid(room).PlaceItem(x, y, item, width, height);
}

bool KItemList::PickUpItem(int x, int y, int item, int width, int height, int room) {
  return isRoom(room) && grid(room).PickUpItem(item, x, y, width, height);
}

// Adding and removing

KUiObjAtRegion itemObject(int item, const ItemPos& position) {
  const PlaceInfo* info = infoOf(Place{position.nPlace});
  KUiObjAtRegion object{.container = info ? info->container : 0};
  object.kind = item > 0 ? UiObject::kItem : UiObject::kNone;
  object.index = item;
  object.x = position.nX;
  object.y = position.nY;
  // The size is read from the item, so this must run while the slot still belongs to it.
  if (item > 0) {
    object.width = Item[item].Width;
    object.height = Item[item].Height;
  }
  if (Place{position.nPlace} == Place::Hand) object.x = object.y = 0;
  // The list keeps the worn slot in `nX`, but the notice carries it in `y`: slot 5 is sent as 0,
  // 5.
  if (Place{position.nPlace} == Place::Worn) object.x = 0, object.y = position.nX;
  if (Place{position.nPlace} == Place::Materials) object.extra = 1;
  return object;
}

void KItemList::tellMoved(KUiObjAtRegion object, const ItemPos& position, int arrives) {
  if (Place{position.nPlace} == Place::PartnerOffer) {
    notify(notice::PartnerOffer{object, arrives != 0});
  } else {
    notify(notice::ItemMoved{object, arrives != 0});
  }
}

// Claims the spot and may correct `position`, which the caller then stores. On false nothing has
// been claimed.
bool KItemList::putInto(int item, ItemPos& position) {
  const Place place{position.nPlace};
  switch (place) {
    case Place::Hand:
      if (m_Hand) return false;
      m_Hand = item;
      position.nX = position.nY = 0;
      return true;
    case Place::Worn:
      position.nY = 0;
      // Only checks that the slot is free; `Add` calls `Equip` once the entry exists.
      return position.nX >= 0 && position.nX < kWorn && !m_EquipItem[static_cast<size_t>(position.nX)];
    case Place::ItemBox:
      if (position.nX < 0 || position.nX >= kBoxSlots) return false;
      m_ItemBox[static_cast<size_t>(position.nX)] = item;
      return true;
    case Place::OwnOffer: return false;  // only moves fill it
    default: break;
  }
  const PlaceInfo* info = infoOf(place);
  if (!info || !canUse(position.nPlace)) return false;
  // The grid refuses an item that doesn't fit and stays as it was, so a failure needs no undoing.
  if (grid(info->room).PlaceItem(position.nX, position.nY, item, Item[item].Width, Item[item].Height))
    return true;
  if (place == Place::Bag) tellPlayer(coreText("MSG_TRADE_SELF_ROOM_FULL"));
  if (place == Place::Companion) tellPlayer(coreText("MSG_EQUIP_ROOM_FULL"));
  return false;
}

int KItemList::Add(int item, int place, int x, int y, int, int, int, int equipFlag) {
  const int entry = FindFree();
  ItemPos position{place, x, y};
  // `putInto` comes last because it is the only one of these checks that changes anything. If an
  // earlier one fails, there is nothing to take back.
  if (item < 1 || Item[item].ServerId == 0 || !entry || !putInto(item, position)) return 0;
  m_FreeIdx.Remove(entry);
  m_UseIdx.Insert(entry);
  // Uses the position as `putInto` left it, for example 0, 0 for the hand whatever the caller
  // passed.
  at(entry) = {.nIdx = item, .nPlace = place, .nX = position.nX, .nY = position.nY};
  ++m_nCount;
  if (Place{place} == Place::Worn) Equip(item, x, equipFlag);
  if (Place{place} == Place::ItemBox && isCompanionSlot(x)) TonEquip(item, x, equipFlag);
  tellMoved(itemObject(item, position), position, 1);
  return entry;
}

// Undoes what `putInto` and the equipping did. False means that the place is unknown or belongs to
// a trade that is no longer running, and nothing was taken out.
bool KItemList::takeFrom(const ItemListEntry& entry) {
  switch (Place{entry.nPlace}) {
    case Place::Hand: m_Hand = 0; return true;
    case Place::Worn: UnEquip(entry.nIdx, -1); return true;
    case Place::ItemBox:
      // The companion's gear is taken off before its box slot is emptied.
      if (isCompanionSlot(entry.nX)) UnTonEquip(entry.nIdx, -1);
      std::ranges::replace(m_ItemBox, entry.nIdx, 0);
      return true;
    default: break;
  }
  const PlaceInfo* info = infoOf(Place{entry.nPlace});
  if (!info || !canUse(entry.nPlace)) return false;
  grid(info->room)
      .PickUpItem(entry.nIdx, entry.nX, entry.nY, Item[entry.nIdx].Width, Item[entry.nIdx].Height);
  return true;
}

int KItemList::Remove(int item, int x, int y, int useGiven, int mode) {
  const int index = item ? FindSame(item, mode, x, y) : 0;
  if (!index) return 0;
  // A copy, because `release` blanks the entry and the notice below still needs its place and
  // position.
  const ItemListEntry entry = at(index);
  if (!takeFrom(entry)) return 0;

  // Built before the item is given up, since it reads the size from the slot.
  KUiObjAtRegion object = itemObject(entry.nIdx, entry.position());
  if (Place{entry.nPlace} == Place::Hand) object.kind = UiObject::kNone;
  // For the bag, the caller can have its own coordinates reported in place of the stored ones.
  if (Place{entry.nPlace} == Place::Bag && useGiven == 1) object.x = x, object.y = y;
  ItemSet->Remove(entry.nIdx);
  release(index);  // before windows count what is left
  tellMoved(object, entry.position(), 0);
  return 1;
}

void KItemList::release(int entry) {
  at(entry) = {};
  m_ItemsBackup[static_cast<size_t>(entry)] = {};  // the next item here may get the same slot
  m_UseIdx.Remove(entry);
  m_FreeIdx.Insert(entry);
  m_nCount = std::max(m_nCount - 1, 0);
}

template <class Matches>
void KItemList::removeWhere(Matches matches) {
  for (int entry = m_UseIdx.GetNext(0); entry;) {
    // The next entry is fetched first, because removing this one unlinks it from the list being
    // walked.
    const int next = m_UseIdx.GetNext(entry), item = at(entry).nIdx;
    if (matches(at(entry)) && !Remove(item, 0, 0, 0, -1)) {
      ItemSet->Remove(item);  // of a trade that has ended
      release(entry);
    }
    entry = next;
  }
}

void KItemList::RemoveAll() {
  // Items go one by one, so that worn ones are taken off and windows are told. The resets below
  // then wipe what a refused removal leaves behind, such as cells of the partner's offer.
  removeWhere([](const ItemListEntry&) { return true; });
  m_EquipItem = {};
  m_ItemBox = {};
  m_Hand = 0;
  m_Items = m_ItemsBackup = {};
  for (KInventory& each : m_Room) each.Clear();
}

void KItemList::RemoveAllInOneRoom(int room) {
  // Width 0 means that the grid was never set up. Without this test, an unlisted room would be
  // taken for the bag by `placeOf`, and the bag would be emptied.
  if (!isRoom(room) || grid(room).m_nWidth == 0) return;
  removeWhere([place = placeOf(room)](const ItemListEntry& entry) { return Place{entry.nPlace} == place; });
}

void KItemList::ClearRoom(int room) {
  // Wipes the cells and the balances only; entries of the list that point to this room stay.
  if (isRoom(room)) grid(room).Clear();
}

// Money

bool KItemList::AddmServer(int room, int amount) { return isRoom(room) && grid(room).AddmClient(amount); }
bool KItemList::AddxCliet(int room, int amount) { return isRoom(room) && grid(room).AddxCliet(amount); }
// A negative cost is refused, since negating it would add money.
bool KItemList::CostMoney(int amount) { return amount >= 0 && m_Room[0].AddmClient(-amount); }
bool KItemList::CostXu(int amount) { return amount >= 0 && m_Room[0].AddxCliet(-amount); }

bool KItemList::DecMoney(int amount) {  // true even if all the money together was too little
  if (amount < 0) return false;
  // Carried money goes first and stored money covers the rest: with 70 carried and 50 stored,
  // paying 100 takes 70 and 30 and leaves 20 stored.
  const int carried = std::min(amount, m_Room[0].m_nMoney);
  m_Room[0].m_nMoney -= carried;
  m_Room[1].m_nMoney -= std::min(amount - carried, m_Room[1].m_nMoney);
  return true;
}

void KItemList::ExchangeMoney(int from, int to, int amount) {
  if (m_bLockOperation) return;  // the server wouldn't be asked
  if (from < 0 || from > 6 || to < 0 || to > 6 || amount < 0 || !grid(from).AddmClient(-amount)) return;
  // The amount has already left the first room, so it is put back if the second can't take it.
  if (!grid(to).AddmClient(amount)) {
    grid(from).AddmClient(amount);
    return;
  }
  // Only moves between rooms 0 and 1 are sent to the server: 0 stores money, 1 takes it out. Other
  // pairs change just the balances here.
  if (from == 0 && to == 1) SendClientCmdStoreMoney(0, amount);
  if (from == 1 && to == 0) SendClientCmdStoreMoney(1, amount);
}

// Replaces the balance rather than adding to it; a negative amount leaves the old one.
void KItemList::SetRoomMoney(int room, int amount) {
  if (isRoom(room) && amount >= 0) grid(room).m_nMoney = amount;
}
void KItemList::SetRoomXu(int room, int amount) {
  if (isRoom(room) && amount >= 0) grid(room).m_nXu = amount;
}
// Each sum is checked on its own, so a negative one is skipped while the others still take effect.
void KItemList::SetClient(int carried, int stored, int offered) {
  SetRoomMoney(0, carried);
  SetRoomMoney(1, stored);
  SetRoomMoney(6, offered);
}
void KItemList::SetServer(int xu) { SetRoomXu(0, xu); }

// Null is shown as an empty text.
void KItemList::ClientShowMsg(const char* text, int) { tellPlayer(text ? text : ""); }
