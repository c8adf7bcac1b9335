// How the Vietnamese edition opens its options.
#include "core/UiSound.h"
#include "older/windows/options/KuiOptions.h"
#include "older/windows/vn/game/KgameWorldVN.h"
#include "older/world/shell/PlayerTexts.h"

// An options window that is already open is closed before CanOpenUI is asked, so it goes even when
// the answer is no.
void KgameWorldVN::mOptionsCallback(Node*) {
  UiSoundPlay_Ui(kClickSound);
  close(slot::kOptions);
  if (!CanOpenUI()) return tellPlayer("Hãy đóng bớt cửa sổ trước.");
  open(slot::kOptions, KuiOptions::create(true));
}
