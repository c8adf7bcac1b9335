#include "legacy/ui/maps/KuiMaxMap.h"
#include "legacy/vn/game/KgameWorldVN.h"
#include "world/figures/KNpc.h"
#include "world/map/FaceBook_link.h"
#include "world/player/KPlayer.h"
#include "world/shell/Globals.h"

namespace {

// Every tap but the first one ends the way that he goes.
class KuiMaxMapVN : public KuiMaxMap {
  void tapped(const OlderMap::Tap& tap) override {
    constexpr uint32_t kForgotten = 1500;  // ticks
    constexpr MapRefusals kRefusals{"G_TEXT_LOADING", "G_TEXT_WAITING", "MINMAP_INVALID_POS"};
    m_map->showGoal(tap.place);
    if (tap.sinceLast >= kForgotten) return;
    m_runs |= tap.sinceLast <= OlderMap::Tap::kQuick;
    g_fp->setFaceBookState(0, false);
    if (m_runs ? runTo(tap.place, kRefusals) : canRun(kRefusals)) m_runs = false;
  }

  bool m_runs = false;  // two quick taps were refused: the next one sends him
};

}  // namespace

void KgameWorldVN::maxmapCallBackFunc(Node*) {
  if (Player[1].hasNpc() && Player[1].npc().m_BayBan)
    return ccMessageBox_new("Ban dang buon ban khong the mo ban do!", "", false, kTextBox, 0, 0);
  for (const DialogSlot* const other : {&slot::kQuestion, &slot::kTalk, &slot::kStorage, &slot::kGuide})
    close(*other);
  if (Player[1].CheckTrading()) return;
  if (isOpen(slot::kWorldMap)) return close(slot::kWorldMap);
  open(slot::kWorldMap, make<KuiMaxMapVN>());
}
