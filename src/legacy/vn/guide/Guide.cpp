// The edition's guide has only the page of rankings.
#include "core/UiSound.h"
#include "legacy/ui/guide/KuiCometoMap.h"
#include "legacy/vn/game/KgameWorldVN.h"
#include "world/player/KPlayer.h"
#include "world/shell/Globals.h"

namespace {
constexpr KuiCometoMap::Page kPages[] = {{"Btn_Event_TopServer", makeRankingPage}};
}

void KgameWorldVN::huodongCallback(Node*) {
  // Closing comes before the sound and the trading check, so an open guide closes silently, even
  // during a trade.
  if (isOpen(slot::kGuide)) return close(slot::kGuide);
  UiSoundPlay_Ui(2);
  // While trading, the key only plays its sound.
  if (!Player[1].CheckTrading()) open(slot::kGuide, KuiCometoMap::create(kPages));
}
