// Keys of the plain HUD that open windows with items.
#include "core/UiSound.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/items/KuiItem.h"
#include "older/windows/shops/KuiDynamicShop.h"
#include "older/world/autoplay/AutoPlayRequests.h"
#include "older/world/figures/KNpc.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"

// With the give window or the own stall open, this press only closes the bag. It returns before
// the click sound, so it is silent.
void KgameWorld::mItemsCallback(Node*) {
  if (isOpen(slot::kGive) || isOpen(slot::kOwnStall)) return close(slot::kBag);
  UiSoundPlay_Ui(kClickSound);
  open(slot::kBag, KuiItem::create());
}

void KgameWorld::mQizCallback(Node*) {
  // Fighting or automatic play refuses the market. One that is already open is closed first, and
  // the bag isn't touched.
  if (Player[1].npc().m_FightMode || ask(query::IsAutomatic{.orPaused = false})) {
    close(slot::kMarket);
    return replaceBox(coreText("G_DYN_SHOP_SELL _AUTO_ERROR"));
  }
  UiSoundPlay_Ui(kClickSound);
  open(slot::kMarket, KuiDynamicShop::create(0));
  open(slot::kBag, KuiItem::create());
  closeWithBag(slot::kMarket);
}
