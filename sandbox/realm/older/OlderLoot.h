#pragma once
#include <optional>
#include <string>

#include "sandbox/realm/Event.h"
#include "sandbox/realm/older/OlderBag.h"
#include "sandbox/realm/older/OlderWorld.h"

namespace realm {

// Rows of sandbox/data/tables/older_objects.txt.
enum OlderObject { kOlderMoney = 2, kOlderChest = 3 };

struct OlderThing {  // on the ground
  int row = 0;       // an OlderObject; that of an item follows from the item
  std::string name;  // as players see it
  OlderPlace place;
  int money = 0;
  std::optional<OwnedItem> item;
  std::string owner;  // the character who at first may take it alone, with his team; "": anybody
};

uint32_t dropOlderThing(OlderWorld&, const OlderThing&);  // its id
bool liesOnGround(const OlderWorld&, uint32_t item);
void dropOwnItem(OlderPlayer&, uint32_t id);                        // at his feet
void giveOrDrop(OlderPlayer&, const std::string& item, int count);  // without room at his feet; he is told
void returnToBag(OlderPlayer&, uint32_t id);  // from a window; without room it is dropped

namespace events::older {
inline constinit Event<OlderWorld&, const OlderThing&, bool> lootGone;  // whether somebody has taken it
}

}  // namespace realm
