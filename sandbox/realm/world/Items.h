#pragma once
// The items of a character. Every function that changes them also tells the client.
#include <optional>

#include "protocol/Items.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/world/Ids.h"
#include "sandbox/realm/world/Tables.h"

namespace realm {

inline constexpr uint16_t kBagColumns = 7, kBagRows = 6;

// ---- Looking. Pointers stay valid until their item is removed.

std::map<uint32_t, _Object>& itemsOf(const Player&);  // by `thisId`, wherever they lie
_Object* findItem(const Player&, uint32_t thisId);
_Object* findInBag(const Player&, uint32_t baseId);
_Object* itemAt(const Player&, const stObjectLocation&);
_Object* wornItem(const Player&, uint16_t equipCell, uint16_t subSlot = 0);
uint32_t countItem(const Player&, uint32_t baseId);         // in the bags; of money, the amount
std::vector<stObjectLocation> freeBagCells(const Player&);  // those of the main bag first
bool hasRoomFor(const Player&, const _Object&);             // on existing stacks and in free cells
bool isMoney(uint32_t baseId);
bool canStack(World&, const _Object&, const _Object&);
bool isUnchanged(const _Object&, const _Object& before);  // wherever it lies now

// ---- Changing

// A new item with the values of its table row and an id of its own. Throws if the table has no such row.
_Object makeItem(World&, uint32_t baseId, uint32_t count = 1);
// These only edit the record. Each value that isn't 0 rises by part / whole of it, and by at least 1.
void strengthen(_Object& gear, uint32_t part, uint32_t whole = 100);
void addStars(_Object& gear, uint32_t count);

// Adds to existing stacks first, then to free cells. If there isn't room for all, gives nothing, tells the
// player so and returns false. `announce` shows the line "Bạn nhận được vật phẩm".
bool giveItem(Player&, const _Object&, bool announce = true);
bool giveItem(Player&, uint32_t baseId, uint32_t count = 1, bool announce = true);
_Object& putItem(Player&, _Object, const stObjectLocation&);  // exactly there, without any check

bool takeItem(Player&, uint32_t baseId, uint32_t count = 1);  // from the bags; all or nothing
void consumeItem(Player&, _Object&, uint32_t count = 1);      // removes the stack with its last unit
_Object removeItem(Player&, _Object&);                        // returns a copy
void moveItem(Player&, _Object&, stObjectLocation to);        // swaps with what lies there
void itemChanged(Player&, const _Object&);                    // call it after editing an item

// Money is an item too. `pay` tells the player if there isn't enough.
bool pay(Player&, uint32_t amount, uint32_t currency = item::Silver);
void earn(Player&, uint32_t amount, uint32_t currency = item::Silver);

namespace events {
inline constinit Event<Player&> itemsChanged;
inline constinit Hook<Player&, _Object&> itemUsed;  // return true if the use was handled
// Return true to allow a move to a place that the item service doesn't know, such as the storage.
inline constinit Hook<Player&, const _Object&, const stObjectLocation&> allowsItemPlace;
}  // namespace events

// What using an item does: void(Player&, _Object&). The function calls `consumeItem` if it uses the item up.
Registration onUse(uint32_t baseId, std::function<void(Player&, _Object&)>);

}  // namespace realm
