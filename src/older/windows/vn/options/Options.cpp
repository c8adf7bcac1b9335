// How the Vietnamese edition opens its options.
#include "core/UiSound.h"
#include "older/windows/options/KuiOptions.h"
#include "older/windows/vn/game/KgameWorldVN.h"

void KgameWorldVN::mOptionsCallback(Node*) {
  UiSoundPlay_Ui(kClickSound);
  close(slot::kOptions);
  if (CanOpenUI()) open(slot::kOptions, KuiOptions::create(true));
}
