// What merchants offer, as their windows lay it out.
#include "older/world/items/ShopPages.h"
#include "older/world/items/KBuySell.h"
#include "older/world/messages/Senders.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/Records.h"

namespace {

// Without `goods`: how many there are; with it, they are put onto pages of that grid, and the last page
// returned.
int layOut(int shop, KUiShopPageItem* goods, int capacity, KInventory& page) {
  if (shop < 0 || shop >= BuySell->shops()) return 0;
  // Set even if the goods are just being counted.
  Player[1].m_nShopState[0] = shop;
  page.Clear();
  int count = 0, number = 0;
  for (int column = 0; column < BuySell->columns(); ++column) {
    const int index = BuySell->GetItemIndex(shop, column);
    const KItem* const item = index < 0 ? nullptr : BuySell->GetItemidx(index);
    if (!item) continue;
    if (!goods) {
      ++count;
      continue;
    }
    if (count >= capacity) break;
    KInventory::Cell at{};
    // Pages are filled in the order of the columns. Once something doesn't fit, the grid is
    // emptied for the next page, and gaps on earlier pages stay open even if smaller goods follow.
    if (!page.FindRoom(item->Width, item->Height, &at)) {
      page.Clear();
      ++number;
      if (!page.FindRoom(item->Width, item->Height, &at)) continue;  // larger than a page
    }
    page.PlaceItem(at.x, at.y, index + 1, item->Width, item->Height);
    // Sent again each time that the pages are laid out, but not when the goods are merely counted.
    if (item->Intro.find(".lua") != std::string::npos) SendClientAddItem(shop, column, 1);
    goods[count++] = {{.kind = UiObject::kShopGoods,
                       .index = column,
                       .x = at.x,
                       .y = at.y,
                       .width = item->Width,
                       .height = item->Height},
                      number};
  }
  // Pages count from 0, so goods on two pages return 1, and so do not tell an empty shop from one
  // with a single page.
  return goods ? number : count;
}

}  // namespace

// `layOut` clears and refills the grid it is given, so the grid holds just the last page
// afterwards.
int KCoreShell::GetDataNpcShop(int shop, KUiShopPageItem* goods, int capacity) {
  return layOut(shop, goods, capacity, BuySell->m_NpcShopRoom);
}

int KCoreShell::GetDataDynamicShop(int shop, KUiShopPageItem* goods, int capacity) {
  return layOut(shop, goods, capacity, BuySell->m_DynamicShopRoom);
}
