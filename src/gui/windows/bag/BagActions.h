#pragma once
// What the buttons of the item menus do. The menu has closed by then; nothing changes until the server
// answers.
#include "engine/engine.h"
#include "protocol/ItemRecord.h"

struct _ObjectBase;

namespace bag {

// The menus of the bag and of the sub-bags and their questions share this name, so only one is open at a
// time.
inline constexpr char kMenuName[] = "__bag_tip__";

// The item as it was when its menu opened, with its present count.
struct Choice {
  _Object item;
  const _ObjectBase* row;
  Vec2 menuCenter;  // where a question appears
};

// For a right click on an item, without its menu. Null: an empty cell.
void useAtOnce(const _Object* item, void (*action)(const Choice&));

// Both menus
void carry(const Choice&);
void split(const Choice&);
void merge(const Choice&);

// The main bag
void wearTakeOffOrUse(const Choice&);
void openSubBag(const Choice&);
void takeOffBesideShop(const Choice&);
void moveToSubBag(const Choice&);
void sell(const Choice&);
void discard(const Choice&);

// Sub-bags
void wearOrUseFromSubBag(const Choice&);
void moveToMainBag(const Choice&);
void sellFromSubBag(const Choice&);
void discardFromSubBag(const Choice&);

}  // namespace bag
