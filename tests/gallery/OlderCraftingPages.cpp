// The crafting windows of the older game, with something in most slots.
#include "OlderData.h"
#include "older/windows/crafting/CraftingWindow.h"
#include "older/windows/crafting/Kuiduan.h"
#include "older/world/items/KItem.h"
#include "older/world/items/KItemList.h"
#include "older/world/items/KItemSet.h"
#include "older/world/items/Places.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

// An empty name makes a single piece of equipment without a name of its own; any other name, even
// a lone space, makes a stackable item.
void lay(CraftingWindow& window, const char* name, const char* picture, int count = 1) {
  // The counter keeps running across calls and pages, so each item gets its own type and server
  // id: 1001 and 1 for the first, 1002 and 2 for the second.
  static uint32_t made = 0;
  KItem item;
  item.Genre = *name ? ItemGenre::kMine : ItemGenre::kEquipment;
  item.ParticularType = static_cast<int>(++made) + 1000;
  if (*name) item.Name = coreText(name);
  item.ImageFile = textf("\\spr\\item\\%s.spr", picture);
  item.Width = item.Height = 1;
  item.Durability = 10;
  item.StackCount = count;
  item.Stackable = *name != 0;
  item.MagicAttrib[0].Type = 85;
  item.ServerId = made;
  // The window receives only a reference to a slot, so the item has to be in the set before the
  // object is made. The object names the bag as the place it comes from.
  const int slot = ItemSet->Add(&item);
  KUiObjAtRegion object = itemObject(slot, {static_cast<int>(Place::Bag), 0, 0});
  window.UpdateCurComItem(&object, 1);
}

// Returns null if the window can't be created. Callers that go on to fill the window have to test
// for that.
CraftingWindow* show(Node& area, CraftingPage page, Vec2 from) {
  CraftingWindow* const window = KuiWenGamgItem::create();
  if (!window) return nullptr;
  area.add(window, area.toOwn(from));
  window->showPage(page);
  return window;
}

const gallery::Page kPages[] = {
    {"Older crafting",
     [](Node& area) {
       openOlderWorld();
       // The four windows form two columns, at -90 and 360, and two rows, at 140 and -160.
       show(area, CraftingPage::Compound, {-90, 140});
       // The distilling page appears twice, filled here and empty below.
       if (CraftingWindow* const filled = show(area, CraftingPage::Distill, {360, 140})) {
         lay(*filled, "", "equip\\ring1");
         lay(*filled, "Label_Blue_GemStone", "goods\\bluestone", 12);
         lay(*filled, "Label_PhucDuyen", "goods\\blessing", 3);
       }
       show(area, CraftingPage::Distill, {-90, -160});
       show(area, CraftingPage::Enchase, {360, -160});
     }},
    {"Older crafting and forging",
     [](Node& area) {
       openOlderWorld();
       show(area, CraftingPage::Forge, {-90, 140});
       show(area, CraftingPage::Atlas, {360, 140});
       // The single space counts as a name in lay, so these become stackable items, 20 of each.
       // The path made by textf lives until the call ends, which is as long as lay reads it.
       if (CraftingWindow* const filled = show(area, CraftingPage::Atlas, {-90, -160}))
         for (const char* picture : {"ore", "herb", "box"})
           lay(*filled, " ", textf("goods\\%s", picture).c_str(), 20);
       if (Node* const forge = Kuiduan::create(0)) area.add(forge, area.toOwn({400, -250}));
     }},
};

}  // namespace
