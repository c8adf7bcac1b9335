#pragma once
// What windows ask about the player's own items; see shell/CoreShell.h. `item` is a slot in `Item`, or an
// object that also says where the item lies.
#include <array>
#include <vector>

#include "older/world/items/Places.h"
#include "older/world/shell/NoticeRecords.h"
#include "older/world/shell/Records.h"

namespace request {

struct UseItem {
  KUiObjAtRegion item;
};
struct TakeOffGear {
  int item = 0;
};
struct MoveItem {  // to the first place where it fits
  KUiObjAtRegion item;
  int room = 0;  // an itemRoom
};
struct PutItem {  // elsewhere in the bag, or there what the pointer holds
  int item = 0;
  int column = 0, row = 0;
};
struct ArrangeBag {};
struct LayItem {  // a window takes the item: it is locked until the server has decided
  KUiObjAtRegion item;
  int room = 0;
};
struct SplitStack {
  int item = 0, count = 1;
};
struct MergeStacks {  // with the other stacks of its kind
  int item = 0;
};
struct ProtectItem {  // against being sold or thrown away
  int item = 0;
  bool on = true;
};
struct SetQuickItem {
  int item = 0;
  int slot = 0;  // 0 to 2
};
struct ForgetQuickItem {  // nothing asks for it
  int slot = 0;
};
struct ThrowItem {
  int item = 0;
  bool automatic = false;  // while the character plays by itself
};

// ---- The storage's password; see also LockStorage

struct SetStoragePassword {
  int password = 0;  // 0: it needs none any more
};
struct ChangeStoragePassword {
  int old = 0, password = 0;
};
struct UnlockStorage {
  int password = 0;
};

// ---- Shops

struct BuyGoods {
  int goods = 0;  // their position in the shop
  int count = 1;
  int shop = -1;  // refused if another one is open by now; -1: whichever is open
};
struct SellItem {
  int item = 0;
};
struct RepairItem {
  int item = 0;
};
struct OpenMarket {
  int shop = 0, page = 0;
};

// ---- Crafting and giving

struct CraftItem {
  // Compound has two more kinds, by what is put together.
  enum Kind { Compound = 1, Distill = 4, Forge = 5, Enchase = 6, Atlas = 7 };
  ItemCounmd materials;
  int kind = Compound;
  int count = 0;  // of the materials
  int value = 0;  // Atlas: what the plan says
};
struct GiveItems {
  enum Kind { Cancel = 0, AsAsked = 1, Anything = 2, ToEnhance = 3 };
  KUiGiveInfo given;
  Kind kind = AsAsked;
};
struct TakeBackGift {  // that lies in the window for gifts
  KUiObjAtRegion item;
};
struct DismantleItem {
  int item = 0;
};
struct ForgeGear {  // at the smith
  int kind = 0, series = 0, level = 0;
};

}  // namespace request

namespace query {

struct Items {  // what lies in a place; money comes first, except in the bag
  using Answer = std::vector<KUiObjAtPlace>;
  Place place = Place::Bag;
  bool onlyPriced = false;  // for the stall
};
struct WornGear {  // by Gear; UiObject::kNone: nothing is worn there
  using Answer = std::vector<KUiObjAtPlace>;
  bool byOther = false;  // whose gear the player looks at
};
struct IsUnwearable {  // or worn out
  using Answer = bool;
  KUiObjAtRegion item;
  int gear = -1;  // where it would be worn; -1: only the requirements count
};
struct CountOfSame {
  using Answer = int;
  int item = 0;
};
struct CountOfGenre {
  using Answer = int;
  int genre = 0;  // an ItemGenre
};

}  // namespace query
