#pragma once
// What the bag windows ask of, and hand to, the other item windows. An action does nothing if its window has
// closed since the item menu was opened.
#include <vector>

#include "protocol/ItemRecord.h"

class ZELGuiPackage;

namespace bag {

// Which windows are open when an item menu is built.
struct OpenWindows {
  bool shop = false;
  bool shopRepairsItem = false;  // the shop was opened for repairs and takes this item
  bool makeTo = false;
  bool trade = false;  // a trade is in progress
  bool stall = false;  // the own stall is shown and not selling yet
  bool storage = false;
  bool subBag = false;

  // Whoever right-clicks an item beside such a window wants to hand it over, not to use it up.
  bool takesItems() const { return shop || makeTo || trade || stall || storage; }
};
OpenWindows openWindowsFor(const _Object& item);

std::vector<ZELGuiPackage*> collectOpenSubBagWindows();

void repairAtShop(const _Object& item);
void handToUpgradeWindow(const _Object& item);
void offerInTrade(const _Object& item);
void offerInStall(const _Object& item);
void storeInChest(const _Object& item);
void putIntoRacePanel(const _Object& item);

void toggleOwnStall();
void openTradeMoneyInput();

}  // namespace bag
