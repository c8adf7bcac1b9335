#pragma once
// What the player can do with one item. Each function does it or says why not; true: it was done.
#include "older/windows/items/ItemRef.h"
#include "older/world/items/Places.h"

class KItem;

// The rooms of the item list between which items move.
namespace itemRoom {
inline constexpr int kBag = infoOf(Place::Bag)->room, kStorage = infoOf(Place::Storage)->room,
                     kBox1 = infoOf(Place::Box1)->room, kBox2 = infoOf(Place::Box2)->room,
                     kBox3 = infoOf(Place::Box3)->room, kCompanion = infoOf(Place::Companion)->room,
                     kOwnOffer = infoOf(Place::OwnOffer)->room, kQuickItems = infoOf(Place::QuickItems)->room,
                     kGive = infoOf(Place::Give)->room, kCrafting = 12,
                     kMaterials = infoOf(Place::Materials)->room;
}

namespace itemAction {

bool move(const KUiItemdObject&, int fromContainer, int room);  // an itemRoom
bool use(const KUiItemdObject&);
bool takeOff(const KUiItemdObject&);
bool repair(const KUiItemdObject&);
bool sell(const KUiItemdObject&);  // precious gear only after a question
bool throwAway(const KUiItemdObject&);
bool canBeThrown(const KItem&);         // by the keys of the plain edition
void letGo(int item);                   // throws it; stacks and what is locked or dear only after a question
bool dismantle(const KUiItemdObject&);  // only after a question
bool link(const KUiItemdObject&);       // into the chat line
bool split(const KUiItemdObject&, int pieces);
bool merge(const KUiItemdObject&);
bool lock(const KUiItemdObject&, bool on);
bool setQuickItem(const KUiItemdObject&, int slot);             // 0 to 2
bool setPrice(const KUiItemdObject&, int price, int currency);  // 2: Xu; less: money

bool isItem(const KUiItemdObject&);  // false: the player was told that it is none
bool isStorageLocked();              // it has a password that hasn't been entered
bool areGoodsHeldBack();  // the storage is locked, and the edition has a window to enter its password
bool areGoodsFree();      // false: they are held back, and the player was told so
bool isWindowAt(Vec2);    // or the HUD: an item that is dropped there isn't thrown away

}  // namespace itemAction
