#include "legacy/ui/maps/KuiMaxMap.h"
#include "legacy/vn/game/KgameWorldVN.h"
#include "world/figures/KNpc.h"
#include "world/player/KPlayer.h"
#include "world/shell/Globals.h"

void KgameWorldVN::maxmapCallBackFunc(Node* sender) {
  if (Player[1].hasNpc() && Player[1].npc().m_BayBan)
    return ccMessageBox_new("Ban dang buon ban khong the mo ban do!", "", false, kTextBox, 0, 0);
  for (const DialogSlot* const other : {&slot::kQuestion, &slot::kTalk, &slot::kStorage, &slot::kGuide})
    close(*other);
  if (!Player[1].CheckTrading()) KgameWorld::maxmapCallBackFunc(sender);
}
