// The bag, which the trade and the own stall show too, follows the player's items.
#include "older/windows/crafting/CraftingWindow.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/items/KuiItem.h"
#include "older/windows/trade/GiftWithBag.h"
#include "older/windows/trade/KuiPlayerTrade.h"
#include "older/windows/trade/KuiSellItem.h"

// Passes one change to every window that shows items; those not open are skipped. object may be
// null, so it is checked before its index is read below.
void KgameWorld::UpdateItem(KUiObjAtRegion* object, int placed) {
  if (auto* const bag = dialog<KuiItem>(slot::kBag)) bag->UpdateItem(object, placed);
  if (auto* const trade = dialog<KuiPlayerTrade>(slot::kTrade)) trade->UpdateItem(object, placed);
  if (auto* const stall = dialog<KuiSellItem>(slot::kOwnStall)) stall->UpdateItem(object, placed);
  if (auto* const give = dialog<Kuigive>(slot::kGive)) give->UpdateItem(object, placed);
  // Crafting windows only hear of items that leave, so that they drop them.
  if (object && !placed)
    for (const DialogSlot* const crafting : {&slot::kCompound, &slot::kCrafting})
      if (auto* const window = dialog<CraftingWindow>(*crafting)) window->forget(object->index);
  UpdateItemImmediacyBox();  // it counts what the bag holds
}

void KgameWorld::open2CloseItemPad(bool reopen) {
  close(slot::kBag);
  if (reopen) open(slot::kBag, KuiItem::create());
}

void KgameWorld::closeWithBag(const DialogSlot& slot) {
  // The button keeps a reference to slot, which must therefore outlive it. The bag has to be open
  // already, or nothing is set.
  if (auto* const bag = dialog<KuiItem>(slot::kBag))
    bag->setcoloseButton([this, &slot](Node*) { close(slot); });
}
