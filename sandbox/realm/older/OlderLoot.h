#pragma once
#include <optional>
#include <string>

#include "sandbox/realm/older/OlderBag.h"
#include "sandbox/realm/older/OlderWorld.h"

namespace realm {

// Rows of sandbox/data/tables/older_objects.txt.
enum OlderObject { kOlderItem = 1, kOlderMoney = 2, kOlderChest = 3 };

struct OlderThing {      // on the ground
  int row = kOlderItem;  // an OlderObject
  std::string name;      // as players see it
  OlderPlace place;
  int money = 0;
  std::optional<OwnedItem> item;
  uint32_t owner = 0;  // only he may take it at first; 0: anybody
  uint8_t color = 0;   // of its name, see objnamecolor.ini
};

uint32_t dropOlderThing(OlderWorld&, const OlderThing&);  // its id

}  // namespace realm
