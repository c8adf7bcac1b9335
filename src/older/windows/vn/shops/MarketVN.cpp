#include "core/UiSound.h"
#include "older/windows/shops/KuiDynamicShop.h"
#include "older/windows/vn/game/KgameWorldVN.h"
#include "older/world/figures/KNpc.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"

// The market of the edition: each of its goods has a card.

namespace {

KuiDynamicShop::Style style() {
  using namespace panelSize;
  return {.panel = "\\spr\\ui3\\uidynamicshop\\main1.spr",
          .tab = "\\spr\\ui3\\uidynamicshop\\menu.spr",
          .card = "\\spr\\ui3\\uidynamicshop\\cell.spr",
          .buy = "\\ui\\dynamicshop\\btn_buy.spr",
          .at = {W / 2, H / 2 + 20},
          .firstTab = {75, 66},
          .tabStep = {87, 20},
          .firstCell = {125, 165},
          .cellStep = {205, 95},
          .balanceAt = {105, 434},
          .pageAt = {510, 432},
          .close = {"\\ui\\dynamicshop\\btn_close.spr", {330, 15}},
          .previous = {"\\ui\\dynamicshop\\btn_prev.spr", {440, 432}},
          .next = {"\\ui\\dynamicshop\\btn_next.spr", {580, 432}}};
}

}  // namespace

void KgameWorldVN::mQizCallback(Node*) {
  UiSoundPlay_Ui(kClickSound);
  if (Player[1].npc().m_FightMode || (g_pCoreShell && g_pCoreShell->GetAutoplayid(true))) {
    close(slot::kMarket);
    return replaceBox(coreText("G_DYN_SHOP_INVALID_OPEN"));
  }
  open(slot::kMarket, make<KuiDynamicShop>(0, style()));
}
