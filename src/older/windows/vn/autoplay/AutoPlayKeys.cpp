// The keys of the HUD for automatic play, and the auras that it uses.
#include "core/UiSound.h"
#include "core/settings/KIniFile.h"
#include "older/windows/game/AttackKeys.h"
#include "older/windows/game/Hud.h"
#include "older/windows/vn/game/KgameWorldVN.h"
#include "older/world/autoplay/AutoPlay.h"
#include "older/world/figures/KNpc.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/DisplayOptions.h"
#include "older/world/shell/Globals.h"

void KgameWorldVN::ActiveAuto(Node* sender) {
  UiSoundPlay_Ui(kClickSound);
  if (sender) m_hud->flash(sender);
  if (!autoCallback(nullptr, false)) return;
  _clientOperation = true;
  const bool runs = AutoPlay::isWanted();
  AutoPlay::setAutoPlay(runs);
  KIniFile file;
  file.Load(kOptionsFile, 1);
  file.WriteInteger("BBBB", "IsAutoPlay", !runs);
  file.Save(kOptionsFile);
}

// The player has put these auras on his keys, so they take turns.
void KgameWorldVN::useAura(int key) {
  if (const int skill = auxiliarySkill(key); skill > 0) AttackKeys::switchOnAura(skill);
}
