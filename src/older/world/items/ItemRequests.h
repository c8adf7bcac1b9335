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
void carryOut(const UseItem&);
struct TakeOffGear {
  int item = 0;
};
void carryOut(const TakeOffGear&);
struct MoveItem {  // to the first place where it fits
  KUiObjAtRegion item;
  int room = 0;  // an itemRoom
};
bool carryOut(const MoveItem&);
struct PutItem {  // elsewhere in the bag, or there what the pointer holds
  int item = 0;
  int column = 0, row = 0;
};
void carryOut(const PutItem&);
struct ArrangeBag {};
bool carryOut(const ArrangeBag&);  // false: a window beside the bag holds something
struct ArrangeStorage {            // nothing is sent unless something there takes several cells
  Place place = Place::Storage;    // or a box that extends it
};
void carryOut(const ArrangeStorage&);
struct LayItem {  // a window takes the item: it is locked until the server has decided
  KUiObjAtRegion item;
  int room = 0;
};
bool carryOut(const LayItem&);
struct SplitStack {
  int item = 0, count = 1;
};
bool carryOut(const SplitStack&);
struct MergeStacks {  // with the other stacks of its kind
  int item = 0;
};
void carryOut(const MergeStacks&);
struct ProtectItem {  // against being sold or thrown away
  int item = 0;
  bool on = true;
};
void carryOut(const ProtectItem&);
struct SetQuickItem {
  int item = 0;
  int slot = 0;  // 0 to 2
};
void carryOut(const SetQuickItem&);
struct ForgetQuickItem {  // nothing asks for it
  int slot = 0;
};
void carryOut(const ForgetQuickItem&);
struct ThrowItem {
  int item = 0;
  bool automatic = false;  // while the character plays by itself
};
void carryOut(const ThrowItem&);

// ---- The storage's password; see also LockStorage

struct SetStoragePassword {
  int password = 0;  // 0: it needs none any more
};
void carryOut(const SetStoragePassword&);
struct ChangeStoragePassword {
  int old = 0, password = 0;
};
void carryOut(const ChangeStoragePassword&);
struct UnlockStorage {
  int password = 0;
};
void carryOut(const UnlockStorage&);

// ---- Shops

struct BuyGoods {
  int goods = 0;  // their position in the shop
  int count = 1;
  int shop = -1;  // refused if another one is open by now; -1: whichever is open
};
bool carryOut(const BuyGoods&);
struct SellItem {
  int item = 0;
};
bool carryOut(const SellItem&);
struct RepairItem {
  int item = 0;
};
bool carryOut(const RepairItem&);
struct OpenMarket {
  int shop = 0, page = 0;
};
void carryOut(const OpenMarket&);

// ---- Crafting and giving

struct CraftItem {
  // Compound has two more kinds, by what is put together.
  enum Kind { Compound = 1, Distill = 4, Forge = 5, Enchase = 6, Atlas = 7 };
  ItemCounmd materials;
  int kind = Compound;
  int count = 0;  // of the materials
  int value = 0;  // Atlas: what the plan says
};
void carryOut(const CraftItem&);
struct GiveItems {
  enum Kind { Cancel = 0, AsAsked = 1, Anything = 2, ToEnhance = 3 };
  KUiGiveInfo given;
  Kind kind = AsAsked;
};
void carryOut(const GiveItems&);
struct TakeBackGift {  // that lies in the window for gifts
  KUiObjAtRegion item;
};
void carryOut(const TakeBackGift&);
struct DismantleItem {
  int item = 0;
};
bool carryOut(const DismantleItem&);
struct ForgeGear {  // at the smith
  int kind = 0, series = 0, level = 0;
};
bool carryOut(const ForgeGear&);

}  // namespace request

namespace query {

struct Items {  // what lies in a place; money comes first, except in the bag
  Place place = Place::Bag;
  bool onlyPriced = false;  // for the stall
};
std::vector<KUiObjAtPlace> answer(const Items&);
struct WornGear {        // by Gear; UiObject::kNone: nothing is worn there
  bool byOther = false;  // whose gear the player looks at
};
std::vector<KUiObjAtPlace> answer(const WornGear&);
struct IsUnwearable {  // or worn out
  KUiObjAtRegion item;
  int gear = -1;  // where it would be worn; -1: only the requirements count
};
bool answer(const IsUnwearable&);
struct CountOfSame {
  int item = 0;
};
int answer(const CountOfSame&);
struct CountOfGenre {
  int genre = 0;  // an ItemGenre
};
int answer(const CountOfGenre&);

}  // namespace query
