#pragma once
#include <array>
#include <cstdint>

#include "core/memory/KLinkArray.h"
#include "older/world/items/KInventory.h"
#include "older/world/items/Places.h"

class KItem;
class KNpc;
struct KMagicAttrib;
struct KUiObjAtRegion;

struct ItemListEntry {
  int nIdx = 0;  // slot of the item; 0: the entry isn't used
  int nPlace = 0, nX = 0, nY = 0;
  int nLock = 0;

  ItemPos position() const { return {.nPlace = nPlace, .nX = nX, .nY = nY}; }
};

// Everything that the local player has: in hand, worn, in bags and boxes, with the money in each. The server
// decides every change; windows learn of it by notice::ItemMoved and HeldItem.
class KItemList {
 public:
  static constexpr int kWorn = 15, kBoxSlots = 100, kEntries = 395, kRooms = 15;
  static constexpr int kFirstCompanionSlot = 53, kLastCompanionSlot = 77;  // of m_ItemBox

  int m_PlayerIdx = 0;
  int m_Hand = 0;
  std::array<int, kWorn> m_EquipItem{};  // by Gear
  std::array<int, kBoxSlots> m_ItemBox{};
  int m_nCount = 0;
  int m_bAllActive = 0;  // a complete set activates all hidden attributes
  int m_bMaskLock = 0;   // the mask isn't shown
  int m_bLockOperation = 0;
  std::array<KInventory, kRooms> m_Room;

  int Init(int player);

  // Adding and removing
  int Add(int item, int place, int x, int y, int, int, int, int equipFlag);  // the entry; 0: refused
  int Remove(int item, int x, int y, int useGiven, int mode);  // mode -1: by slot, otherwise by position
  void RemoveAll();
  void RemoveAllInOneRoom(int room);
  void ClearRoom(int room);

  // Looking up, newest first
  int FindFree() const { return m_FreeIdx.GetNext(0); }
  int FindSame(int item, int mode, int x, int y) const;  // the entry
  int SearchID(uint32_t serverId) const;                 // the item's slot
  int SearchItemsIdx(uint32_t serverId) const;           // its entry
  const ItemListEntry* entryOf(int item) const;          // null: it isn't in the list
  const ItemListEntry* GetFirstItem();
  const ItemListEntry* GetNextItem();  // null, or an entry without an item: the end
  int GetItemNum(int genre, int detail, int particular, int level, int place) const;
  int GetLimitItemCountID(int genre) const;  // pieces in the bag and the quick slots
  int GetCountWithNameID(uint32_t nameId) const;
  int GetImmediacyItemIndex(int column) const;
  int GetSameEquipmentItemNum(int item) const;
  bool SearchPosition(int width, int height, ItemPos*) const;
  bool SearchItemPosition(int width, int height, ItemPos*, int room) const;
  int GetFreePositionCount(int width, int height, int room) const;
  bool PlaceItem(int x, int y, int item, int width, int height, int room);
  bool PickUpItem(int x, int y, int item, int width, int height, int room);

  // Money. Room 0 is carried, room 1 stored.
  int GetMoneyAmount() const { return m_Room[0].m_nMoney + m_Room[1].m_nMoney; }
  int GetEquipmentMoney() const { return m_Room[0].m_nMoney; }
  int GetEquipmentXu() const { return m_Room[0].m_nXu; }
  void ExchangeMoney(int from, int to, int amount);
  void SetRoomMoney(int room, int amount);
  void SetRoomXu(int room, int amount);
  void SetClient(int carried, int stored, int offered);  // negative: unchanged
  void SetServer(int xu);

  // Wearing. Places are those of Gear.
  static int GetEquipPlace(int detail);  // -1: it can't be worn
  bool Fit(int item, int place) const;
  bool Fit(const KItem*, int place) const;
  bool CanEquip(int item, int place = -1) const;
  bool CanEquip(const KItem*, int place = -1) const;
  bool EnoughAttrib(const KMagicAttrib* requirement, int argument, uint32_t serverId) const;
  bool CanTonEquip(int item, int slot) const;
  bool Equip(int item, int place = -1, int updateFlag = 0);
  bool UnEquip(int item, int place = -1);
  bool tempUnEquip(int item, int place);
  bool TimeUnEquip(int item, int place = -1);
  bool TonEquip(int item, int slot, int updateFlag = 0);
  bool UnTonEquip(int item, int slot = -1);
  int GetEquipEnhance(int place) const;  // how many of the item's hidden attributes are active
  void InfectionNextEquip(int place, int apply);
  int GetIfActive();
  int GetActiveAttribNum(int item) const;
  int _getEquipPlaceByItemIdx(int item) const;
  int GetWeaponType() const;
  int GetWeaponParticular() const;
  void GetWeaponDamage(int* min, int* max) const;
  int GetGoldColor(int suit, int firstId) const;  // 2: worn, 1: owned
  void SetMaskLock(int flag) { m_bMaskLock = flag; }
  static void ApplySetMaskLock(int flag);

  // Moving
  void ExchangeItem(const ItemPos& from, const ItemPos& to, int = 0);
  bool AutoMoveItem(const ItemPos& from, const ItemPos& to, uint32_t serverId);
  void AutoEquip(ItemPos from, const ItemPos& to, uint32_t serverId, int place, int takingOff);
  bool AutoChangeItem(int item);

  // Using, expiry, backups and locks
  int UseItem(int item, const ItemPos&);  // 2: the caller sends the request; 1: done here; 0: refused
  bool EatMecidineS(int item, int = 0, int = 0);
  void CheckBianShiItemTime();  // with each tick of the player's character
  void StartTrade();
  void BackupTrade();
  void RecoverTrade();
  void LockOperation() { m_bLockOperation = 1; }
  void UnlockOperation() { m_bLockOperation = 0; }
  void setLock(int item, int flag);
  int getLock(int item) const;

  // Nothing calls these.
  int GetItemCount() const { return m_UseIdx.GetCount(); }
  int IsTaskItemExist(int) const { return 1; }
  int GetSameDetailItemNum(int column) const;
  bool FindSameDetailTypeInEquipment(int genre, int detail, int particular, int* item, int* x, int* y) const;
  bool CheckCanPlaceInEquipment(int width, int height, int* x, int* y, int room) const;
  int GetXuAmount() const { return m_Room[0].m_nXu; }
  bool AddmServer(int room, int amount);
  bool AddxCliet(int room, int amount);
  bool CostMoney(int amount);
  bool CostXu(int amount);
  bool DecMoney(int amount);
  static void ClientShowMsg(const char* text, int = 0);
  bool RemoveItemBox(int item, int slot);
  int GetWeaponPhysicDamagePoint() const;
  static void ReSkillEnhance(int, int npc);
  void MenuSetMouseItem() const;
  void StartGive();
  void BackupGive();
  void RecoverGive();
  static bool CheckItemType(int genre, int detail, int particular, int kind);
  // Crafting by scripts; only the first does anything.
  bool BlueRonHe(int first, int second, int, int, int, int);
  static int BlueTiLian(int, int) { return 0; }
  static int TiLian(int, int) { return 0; }
  static int WenGang(int, int) { return 0; }
  static int BlueBianShi(int, int) { return 0; }
  static int PurpleWenGang(int, int) { return 0; }
  static int BlueWenGang(int, int) { return 0; }
  static int QiangHua(int, int) { return 0; }
  static int RongLian(int, int) { return 0; }
  static int LingHe(int, int) { return 0; }
  static int CilentAddItem(int, int) { return 0; }

 private:
  static bool isCompanionSlot(int x) { return x >= kFirstCompanionSlot && x <= kLastCompanionSlot; }
  static Place placeOf(int room);
  KInventory& grid(int room) { return m_Room[static_cast<size_t>(room)]; }
  const KInventory& grid(int room) const { return m_Room[static_cast<size_t>(room)]; }
  ItemListEntry& at(int entry) { return m_Items[static_cast<size_t>(entry)]; }
  const ItemListEntry& at(int entry) const { return m_Items[static_cast<size_t>(entry)]; }
  ItemListEntry* find(int item);

  // These visit the used entries, the newest first.
  template <class Matches>
  int findEntry(Matches matches) const {
    int entry = m_UseIdx.GetNext(0);
    while (entry && !matches(at(entry))) entry = m_UseIdx.GetNext(entry);
    return entry;
  }
  template <class Visit>
  void eachEntry(Visit visit) const {
    for (int entry = m_UseIdx.GetNext(0); entry; entry = m_UseIdx.GetNext(entry)) visit(at(entry));
  }
  template <class Matches>
  void removeWhere(Matches);
  template <class Matches>
  int carriedPieces(Matches) const;

  bool putInto(int item, ItemPos&);
  bool takeFrom(const ItemListEntry&);
  void release(int entry);
  static void tellMoved(KUiObjAtRegion, const ItemPos&, int arrives);
  KNpc* owner() const;      // null: there is no character yet
  KNpc* companion() const;  // null: the player has none
  int worn(int place) const {
    return place >= 0 && place < kWorn ? m_EquipItem[static_cast<size_t>(place)] : 0;
  }
  int lookOf(const KItem&, int place) const;
  void changeLook(int place);
  void takeOffEffects(int item, int place);
  void moveEntry(int item, const ItemPos&);
  void takeInHand(int item);
  bool exchangeWorn(const ItemPos& from, const ItemPos& to);
  bool exchangeInBox(const ItemPos& from, const ItemPos& to);
  bool exchangeInGrid(KInventory&, const ItemPos& from, const ItemPos& to);
  bool stackHeld(int other);
  bool placeAt(int item, const ItemPos&);
  bool sendWear(int item, const ItemPos& from, int takesOff);
  void wearFrom(int item, const ItemPos&);
  void standUp() const;  // a character that sits
  void backUp();
  void recover();

  std::array<ItemListEntry, kEntries> m_Items, m_ItemsBackup;
  int m_HandBackup = 0;
  KLinkArray m_FreeIdx, m_UseIdx;
  int m_nIterIdx = 0;
};

// The record that tells windows where an item is. `container`: a code of Places.h.
KUiObjAtRegion itemObject(int item, const ItemPos&);
