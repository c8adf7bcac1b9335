// Using items, items that end, and copies of the bag while a trade can still fail.
#include <algorithm>
#include <vector>

#include "core/UiSound.h"
#include "core/text/Strings.h"
#include "older/world/figures/KNpc.h"
#include "older/world/items/ItemLocks.h"
#include "older/world/items/ItemWear.h"
#include "older/world/items/KItem.h"
#include "older/world/items/KItemList.h"
#include "older/world/items/Loot.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

constexpr int kUseSound = 7;
enum UseResult { Refused = 0, HandledHere = 1, AskServer = 2 };

}  // namespace

// Gear is dealt with completely by wearFrom, and HandledHere is returned even if it was turned
// down with a message. For the other kinds EatMecidineS checks and plays the local effects, and
// AskServer leaves the request to the caller.
int KItemList::UseItem(int item, const ItemPos& position) {
  const KItem& used = Item[item];
  if (m_PlayerIdx < 1 || !entryOf(item)) return Refused;
  switch (used.Genre) {
    case ItemGenre::kEquipment: wearFrom(item, position); return HandledHere;
    case ItemGenre::kMedicine:
    case ItemGenre::kMine:
    case ItemGenre::kQuest:
    case ItemGenre::kTownPortal: return EatMecidineS(item) ? AskServer : Refused;
    default: return Refused;
  }
}

void KItemList::wearFrom(int item, const ItemPos& position) {
  const KItem& gear = Item[item];
  int place = GetEquipPlace(gear.DetailType);
  constexpr int kSecondRing = static_cast<int>(Gear::Ring2);
  // A ring goes to the second place only if the first is taken and the second is free; with both
  // taken it replaces the one in the first.
  if (gear.DetailType == EquipKind::kRing && worn(place) && !worn(kSecondRing)) place = kSecondRing;
  if (!CanEquip(item, place)) {
    // CanEquip does not say why it refused, so the level requirement is looked up again to name
    // it: a level 35 player with gear for 40 is told 40. Gear without such a requirement gets the
    // general text.
    const auto level = std::ranges::find(gear.RequireAttrib, Attribute::kNeedsLevel, &KMagicAttrib::Type);
    const bool isTooHigh = level != gear.RequireAttrib.end() && owner()->m_Level < level->Value[0];
    showBox(isTooHigh ? textf("Cần đạt cấp %d để dùng trang bị này.", level->Value[0])
                      : "Trang bị này không thể sử dụng.");
  } else if (isBroken(gear)) {
    showBox("Trang bi nay ton hai khong the su dung duoc");
  } else if (gear.InForce == 0) {
    showBox("Trang bi nay khong the su dung");
  } else {
    sendWear(item, position, 0);
  }
}

// All refusals come before the first effect, so false means that nothing was applied, played or
// changed.
bool KItemList::EatMecidineS(int item, int, int) {
  KNpc* npc = owner();
  if (m_PlayerIdx < 1 || !npc) return false;
  KItem& used = Item[item];
  if (used.Genre == ItemGenre::kEquipment) return false;
  if (used.Genre == ItemGenre::kTownPortal && !npc->m_FightMode) {
    showBox(coreText("MSG_PK_ERROR_1"), "warring");
    return false;
  }
  if (used.Genre == ItemGenre::kMedicine && !worksHere(used)) {
    tellPlayer(coreText("MSG_ITEM_MEDICINE_CANNOT_USE"));
    return false;
  }
  // Counts all medicine, not just this kind. Exactly kMostMedicine pieces still pass; one more
  // blocks drinking.
  if (const int pieces = GetLimitItemCountID(ItemGenre::kMedicine);
      used.Genre == ItemGenre::kMedicine && pieces > kMostMedicine) {
    const std::string text =
        textf("Hành trang có quá nhiều bình dược phẩm: %d/%d, không thể sử dụng!", pieces, kMostMedicine);
    // A box would get in the way while the character fights by itself, so the text goes to
    // tellPlayer.
    if (npc->m_AutoFight) {
      tellPlayer(text);
    } else {
      showBox(text, "Cảnh báo");
    }
    return false;
  }
  constexpr int kPlainGrade[] = {0, 0};
  // Medicine acts on the player's figure at once, before the caller has asked the server; the
  // other kinds get only the sound and standUp.
  if (used.Genre == ItemGenre::kMedicine) used.ApplyMagicAttribToNPC(npc, 3, kPlainGrade);
  UiSoundPlay_Ui(kUseSound);
  standUp();
  return true;
}

// Goes through every entry in use, whether worn or not, for three things: bindings that run out,
// expiry, and worn gear on its last point of durability. GetNext starts from 0 and gives 0 at the
// end.
void KItemList::CheckBianShiItemTime() {
  for (int entry = m_UseIdx.GetNext(0); entry; entry = m_UseIdx.GetNext(entry)) {
    const ItemListEntry& place = at(entry);
    const bool isWorn = Place{place.nPlace} == Place::Worn;
    KItem& item = Item[place.nIdx];
    if (item.LockState == ItemBinding::kUntilLater && item.LockTime > 0 && item.LockTime <= hourNow())
      item.LockState = ItemBinding::kNone;
    if (item.GetIsWhere() > 0 && item.InForce && !item.CheckItemTime()) {
      // Clearing InForce makes this happen once per item, and wearFrom refuses the item from then
      // on.
      item.InForce = 0;
      if (isWorn) TimeUnEquip(place.nIdx, place.nX);
    }
    // Gear is exchanged at 1 point, before it reaches 0. This waits while operations are locked,
    // and the bag must first have room for the gear's width and height.
    if (item.InForce && item.Durability == 1 && isWorn && !m_bLockOperation) {
      KInventory::Cell cell;
      if (!m_Room[0].FindRoom(item.Width, item.Height, &cell)) return;
      item.InForce = 0;
      AutoChangeItem(place.nIdx);
    }
  }
}

// While a trade or a gift can still fail

void KItemList::backUp() {
  // Only the entries and the hand are copied, not the grids; recover rebuilds those from the
  // entries.
  m_ItemsBackup = m_Items;
  m_HandBackup = m_Hand;
}

// Puts everything back that is still there. What came meanwhile stays, but gives way to what returns.
void KItemList::recover() {
  constexpr Place kOpenInTrade[] = {Place::Bag, Place::Companion, Place::OwnOffer, Place::Give};
  const auto isOpenInTrade = [&](int place) {
    return std::ranges::find(kOpenInTrade, Place{place}) != std::end(kOpenInTrade);
  };
  std::vector<int> returned, others;
  for (int entry = m_UseIdx.GetNext(0); entry; entry = m_UseIdx.GetNext(entry)) {
    const ItemListEntry& before = m_ItemsBackup[static_cast<size_t>(entry)];
    // The same item number in the same entry means the item was there at the backup and goes back
    // to its old position. A different number means that it came since. If such a newcomer is in
    // the hand, it is listed too, so that it gets a place in the bag.
    const bool returns = before.nIdx == at(entry).nIdx;
    if (returns) moveEntry(before.nIdx, before.position());
    const bool isNewInHand = !returns && Place{at(entry).nPlace} == Place::Hand;
    if (isOpenInTrade(at(entry).nPlace) || isNewInHand)
      (returns ? returned : others).push_back(at(entry).nIdx);
  }

  // The grids are emptied first and the returning items laid before the others, so that no
  // newcomer can hold a cell they need. If a newcomer lies where an old item returns, its own
  // placeAt fails and a free place is searched for it.
  for (const Place place : kOpenInTrade) grid(infoOf(place)->room).SetRoomNull();
  for (const int item : returned) placeAt(item, entryOf(item)->position());
  for (const int item : others) {
    const ItemPos position = entryOf(item)->position();
    const Place place{position.nPlace};
    // Newcomers may keep a place in the bag or with the companion; those in an offer, the gift
    // window or the hand move to the bag.
    const bool mayStay = place == Place::Bag || place == Place::Companion;
    if (mayStay && placeAt(item, position)) continue;
    const int room = infoOf(mayStay ? place : Place::Bag)->room;
    ItemPos free;
    if (SearchItemPosition(Item[item].Width, Item[item].Height, &free, room) && placeAt(item, free))
      moveEntry(item, free);
  }
  // The hand gets its item back only if that item still exists and lies there again; otherwise it
  // is empty.
  const ItemListEntry* const held = entryOf(m_HandBackup);
  m_Hand = held && Place{held->nPlace} == Place::Hand ? m_HandBackup : 0;
}

void KItemList::BackupTrade() { backUp(); }
// The backup must be taken before anything is moved into the offer, because RecoverTrade returns
// to exactly this state.
void KItemList::StartTrade() {
  BackupTrade();
  grid(infoOf(Place::OwnOffer)->room).Clear();
  grid(infoOf(Place::PartnerOffer)->room).Clear();
}
// The partner's goods are removed first, since recover does not reset their grid.
void KItemList::RecoverTrade() {
  RemoveAllInOneRoom(infoOf(Place::PartnerOffer)->room);
  recover();
}
void KItemList::BackupGive() { backUp(); }
void KItemList::StartGive() {
  BackupGive();
  grid(infoOf(Place::Give)->room).Clear();
}
void KItemList::RecoverGive() { recover(); }

void KItemList::setLock(int item, int flag) {
  if (ItemListEntry* entry = find(item)) entry->nLock = flag;
}
// An item that is not in the list answers 0, just as one whose flag is 0.
int KItemList::getLock(int item) const {
  const ItemListEntry* entry = entryOf(item);
  return entry ? entry->nLock : 0;
}

// Crafting

bool KItemList::CheckItemType(int genre, int detail, int particular, int kind) {
  // Each kind has its own column of triples in g_CompEquip. An unlisted kind gets an empty name,
  // which keeps the loop from running and gives false.
  const char* column = kind == 2   ? "Distill"
                       : kind == 4 ? "Enchase"
                       : kind == 5 ? "Atlas"
                       : kind == 8 ? "RongHe"
                                   : "";
  for (int row = 11; *column && row < g_CompEquip->GetHeight(); ++row) {
    // Preset to -1, so that values the table does not fill in cannot match ordinary numbers of
    // zero or more.
    std::array<int, 3> listed{-1, -1, -1};
    g_CompEquip->GetInt3s(row, column, listed.data());
    if (listed == std::array{genre, detail, particular}) return true;
  }
  return false;
}

// The script decides: it gets both names and nine numbers, the six arguments followed by three
// zeros, and any result but 0 counts as success. Both slots index Item directly, so they must be
// valid.
bool KItemList::BlueRonHe(int first, int second, int c, int d, int e, int f) {
  return Player[m_PlayerIdx].ExeItemScriptA("\\script\\system\\sysitemronhe.lua", "ItemRonHe",
                                            Item[first].Name.c_str(), Item[second].Name.c_str(),
                                            {first, second, c, d, e, f, 0, 0, 0}) != 0;
}
