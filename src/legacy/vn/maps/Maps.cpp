#include <algorithm>
#include <utility>

#include "legacy/ui/maps/KuiMaxMap.h"
#include "legacy/vn/game/KgameWorldVN.h"
#include "world/figures/KNpc.h"
#include "world/map/FaceBook_link.h"
#include "world/map/KSubWorldSet.h"
#include "world/player/KPlayer.h"
#include "world/shell/Globals.h"

namespace {

// Every tap but the first one ends the way that he goes.
class KuiMaxMapVN : public KuiMaxMap {
  void tapped(OlderMap::Place place, bool) override {
    constexpr uint32_t kQuick = 5, kForgotten = 1500;  // ticks
    const uint32_t now = std::max(1u, g_SubWorldSet->GetGameTime()), last = std::exchange(m_lastTap, now);
    m_map->showGoal(place);
    if (last == 0 || now - last >= kForgotten) return;
    m_runs |= now - last <= kQuick;
    g_fp->setFaceBookState(0, false);
    if (m_runs ? runTo(place) : canRun()) m_runs = false;
  }

  uint32_t m_lastTap = 0;  // ticks; 0: none
  bool m_runs = false;     // two quick taps were refused: the next one sends him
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
