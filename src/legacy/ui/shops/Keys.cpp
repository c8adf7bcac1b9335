// Keys of the plain HUD that open windows with items.
#include "core/UiSound.h"
#include "legacy/game/KgameWorld.h"
#include "legacy/ui/items/KuiItem.h"
#include "legacy/ui/shops/KuiDynamicShop.h"
#include "world/figures/KNpc.h"
#include "world/player/KPlayer.h"
#include "world/shell/CoreShell.h"
#include "world/shell/Globals.h"

void KgameWorld::mItemsCallback(Node*) {
  UiSoundPlay_Ui(2);
  if (isOpen(slot::kBag)) return close(slot::kBag);
  open(slot::kBag, KuiItem::create(1));
}

void KgameWorld::mQizCallback(Node*) {
  UiSoundPlay_Ui(2);
  // The check for an open market comes first, so this key can still close it during a fight.
  if (isOpen(slot::kMarket)) return close(slot::kMarket);
  // Only opening is barred, by fight mode or a nonzero autoplay id; without a shell, fight mode
  // alone decides.
  if (Player[1].npc().m_FightMode || (g_pCoreShell && g_pCoreShell->GetAutoplayid(false))) return;
  open(slot::kMarket, KuiDynamicShop::create(0));
  open(slot::kBag, KuiItem::create(1));
}
