// Any record of an item, and any row of the tables that it comes from, gives a description or none.
#include <cstring>

#include "core/Singleton.h"
#include "core/StorageFolder.h"
#include "engine/test/TestApp.h"
#include "older/world/items/ItemLines.h"
#include "older/world/items/ItemSources.h"
#include "older/world/items/KItem.h"
#include "older/world/items/KSellItem.h"
#include "older/world/items/KViewItem.h"
#include "older/world/shell/Globals.h"

// A record of 808 bytes, then the text of every table that it uses.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  if (size < sizeof(ItemReceived)) return 0;
  TestApp test;
  StorageFolder folder;
  ItemReceived record;
  std::memcpy(&record, data, sizeof record);
  const std::string rest(reinterpret_cast<const char*>(data) + sizeof record, size - sizeof record);
  for (const char* table :
       {"MeleeWeapon",  "rangeweapon", "Armor",    "Helm",       "Boot",
        "Belt",         "Amulet",      "Ring",     "Cuff",       "Pendant",
        "Horse",        "Mask",        "Pifeng",   "Yinjian",    "Shipin",
        "GoldItem",     "potion",      "questkey", "TownPortal", "mine",
        "platinaequip", "magicattrib", "fusion",   "GoldMagic",  "magicattriblevel_index"})
    folder.write("update10/settings/item/004/" + std::string(table) + ".txt", rest);

  if (const int slot = ItemSet->Create(sourceOf(record))) {
    for (const auto mode : {ItemView::Plain, ItemView::Own, ItemView::Linked}) {
      describe(Item[slot], {.place = ItemView::InShop, .mode = mode});
      describeVN(Item[slot], {.mode = mode});
    }
    Item[slot].GetDesc(true, 1, 3, 0);
  }
  const Message message{data, size};
  g_cSellItem->GetData(message, 0);
  g_cSellItem->GetDataL(message, 0);
  g_cViewItem->GetData(message, 0);
  resetSingletons();
  return 0;
}
