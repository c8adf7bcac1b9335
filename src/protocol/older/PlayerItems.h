#pragma once
// The local player's items and money. `place` is a Place of older/world/items/Places.h; x and y count cells.
#include "protocol/older/OlderMessage.h"

#pragma pack(push, 1)
template <uint8_t number>
struct ItemRecord808 {  // server → client
  static constexpr ToClient kId{number};
  uint8_t id;
  uint32_t item;  // its id on the server
  int32_t genre, detail, particular, series, level;
  uint32_t place, x, y;
  int32_t luck;
  int32_t magicLevels[6], fused[6];
  int32_t materialValues[7];
  uint16_t version;  // of the item generator
  int32_t durability;
  int32_t randomSeed;
  int32_t goldId;  // 0 or less: an ordinary item
  int32_t stack;
  int32_t enhancement;
  int32_t grade;
  int32_t year, month, day, hour, minute;  // when it ends
  int32_t fusedCount;
  int32_t bound;
  int32_t values[4];
  FixedText<580> introduction;
  int32_t where;
  int32_t stallCurrency;  // 1: money, 2: Xu; older servers leave it at 0
  int32_t inForce;
  uint8_t quiet;  // 1: nothing is said about it
  int32_t value780;
  int32_t restriction;
  int32_t horseLook;
  int32_t restrictionIsLevel;
  int32_t lockState, lockTime;
  int32_t stallPrice;
};
using ItemReceived = ItemRecord808<118>;
using ItemChanged = ItemRecord808<192>;

struct ItemGone {  // server → client
  static constexpr ToClient kId{119};
  uint8_t id;
  uint32_t item;
  int32_t dropped;  // 1: by the player
  int32_t value9, value13, value17;
};
struct ItemPlace {
  int32_t place, x, y;
};
struct ItemMoved {  // server → client
  static constexpr ToClient kId{122};
  uint8_t id;
  ItemPlace from, to;
  int32_t fromExtra, toExtra;
  uint32_t value;
};
struct ItemMovedByItself {  // server → client
  static constexpr ToClient kId{158};
  uint8_t id;
  uint32_t item;
  ItemPlace from, to;
  int32_t toExtra, fromExtra;
};
struct ItemWorn {  // server → client; it was put on or taken off
  static constexpr ToClient kId{201};
  uint8_t id;
  uint32_t item;
  int32_t fromX, fromY, toX, toY;
  int32_t toPlace, fromPlace;
  int32_t selector;  // above 0: where it is worn follows from the item
};
struct ItemExchangeFinished {  // server → client; ends a request about items that changed nothing
  static constexpr ToClient kId{159};
  uint8_t id;
};
struct DurabilityChanged {  // server → client
  static constexpr ToClient kId{176};
  uint8_t id;
  uint32_t item;
  int32_t change;
  uint8_t inForce;  // 1: it works again
};
struct MaskLock {  // server → client
  static constexpr ToClient kId{183};
  uint8_t id;
  int32_t value;
  uint8_t unused[64];
};
struct ItemLocked {  // server → client
  static constexpr ToClient kId{217};
  uint8_t id;
  uint8_t lock;
  uint8_t unused1[2];
  uint32_t item;
  uint8_t unused2[12];
};
struct QuickItemChanged {  // server → client
  static constexpr ToClient kId{219};
  uint8_t id;
  uint32_t slot;  // 0 to 2
  uint32_t item;
};
struct MoneyChanged {  // server → client
  static constexpr ToClient kId{120};
  uint8_t id;
  uint32_t money, stored;
  int32_t trade;
};
struct XuChanged {  // server → client
  static constexpr ToClient kId{121};
  uint8_t id;
  uint32_t xu;
};
struct StoragePassword {  // server → client
  static constexpr ToClient kId{220};
  uint8_t id;
  uint8_t unlocked;
  uint8_t hasPassword;
  uint8_t unused[3846];
};

// ---- client → server

struct UseItem {
  static constexpr ToServer kId{97};
  uint8_t id;
  uint8_t place, x, y;
  int32_t slot;  // in the client's pool
};
struct MoveItem {
  static constexpr ToServer kId{99};
  uint8_t id;
  ItemPlace from, to;
  int32_t fromExtra, toExtra;
  int32_t value;
};
struct SellItem {
  static constexpr ToServer kId{100};
  uint8_t id;
  uint32_t item;
  uint32_t one;
};
struct BuyItem {
  static constexpr ToServer kId{101};
  uint8_t id;
  uint8_t goods, place, x, y;
  uint32_t flag1, flag2;
  uint32_t mapId;
  uint32_t count;
};
struct ThrowItem {
  static constexpr ToServer kId{102};
  uint8_t id;
  uint32_t named;  // 0: the item in the hand
  uint32_t item;
  uint8_t kind;
  uint32_t flag;
  ItemPlace from;
};
struct StoreMoney {
  static constexpr ToServer kId{132};
  uint8_t id;
  uint8_t takesOut;
  int32_t amount;
};
struct RepairItem {
  static constexpr ToServer kId{139};
  uint8_t id;
  uint32_t item;
};
struct SplitItem {
  static constexpr ToServer kId{141};
  uint8_t id;
  uint32_t item;
  int32_t count;
};
struct CompoundItems {
  static constexpr ToServer kId{142};
  uint8_t id;
  uint32_t items[16];
  int32_t kind, value;
};
struct FuseItems {
  static constexpr ToServer kId{163};
  uint8_t id;
  uint32_t items[11];
  int32_t kind;
};
struct BuyCollectedGoods {
  static constexpr ToServer kId{164};
  uint8_t id;
  uint32_t zero;
  uint32_t count, shop, goods;
};
struct MoveItemByItself {
  static constexpr ToServer kId{165};
  uint8_t id;
  uint8_t place, x, y;
  uint32_t item;
  int32_t room;
  int32_t width, height;
};
struct WearItem {
  static constexpr ToServer kId{177};
  uint8_t id;
  uint32_t item;
  int32_t takesOff;
  ItemPlace from;
};
struct LockItem {
  static constexpr ToServer kId{184};
  uint8_t id;
  uint8_t lock;
  uint16_t zero;
  uint32_t item;
  uint32_t zero2;
  int32_t width, height;
};
struct HideMask {
  static constexpr ToServer kId{189};
  uint8_t id;
  uint8_t on;  // 1: the mask isn't shown
};
struct MergeStacks {  // with others of its kind
  static constexpr ToServer kId{190};
  uint8_t id;
  uint32_t item;
  int32_t kind = 3;
};
struct ProtectItem {
  static constexpr ToServer kId{191};
  uint8_t id;
  uint16_t size = 9;  // with the id, unlike in all other messages
  uint16_t kind = 2;
  uint16_t item;  // the lower half of its id
  uint16_t on;
};
struct SetQuickItem {
  static constexpr ToServer kId{187};
  uint8_t id;
  uint32_t item;
  int32_t value;
};
struct ClearQuickItem {
  static constexpr ToServer kId{188};
  uint8_t id;
  int32_t slot;
};
struct GiveItems {
  static constexpr ToServer kId{152};
  uint8_t id;
  uint32_t items[24];
  uint8_t kind;
  int32_t value;
  FixedText<64> text1;
  FixedText<64> text2;
};
#pragma pack(pop)

static_assert(sizeof(ItemReceived) == 808 && sizeof(ItemGone) == 21 && sizeof(ItemMoved) == 37 &&
              sizeof(ItemMovedByItself) == 37 && sizeof(ItemWorn) == 33 && sizeof(DurabilityChanged) == 10 &&
              sizeof(MaskLock) == 69 && sizeof(ItemLocked) == 20 && sizeof(QuickItemChanged) == 9 &&
              sizeof(MoneyChanged) == 13 && sizeof(XuChanged) == 5 && sizeof(StoragePassword) == 3849);
static_assert(sizeof(UseItem) == 8 && sizeof(MoveItem) == 37 && sizeof(SellItem) == 9 &&
              sizeof(BuyItem) == 21 && sizeof(ThrowItem) == 26 && sizeof(StoreMoney) == 6 &&
              sizeof(RepairItem) == 5 && sizeof(SplitItem) == 9 && sizeof(CompoundItems) == 73 &&
              sizeof(FuseItems) == 49 && sizeof(BuyCollectedGoods) == 17 && sizeof(MoveItemByItself) == 20 &&
              sizeof(WearItem) == 21 && sizeof(LockItem) == 20 && sizeof(MergeStacks) == 9 &&
              sizeof(ProtectItem) == 9 && sizeof(SetQuickItem) == 9 && sizeof(ClearQuickItem) == 5 &&
              sizeof(GiveItems) == 230);
