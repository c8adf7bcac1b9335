// What the keys of the HUD do. Those that open a window are written beside it.
#include "core/UiSound.h"
#include "legacy/game/Hud.h"
#include "legacy/game/KgameWorld.h"
#include "world/figures/KNpc.h"
#include "world/player/KPlayer.h"
#include "world/shell/CoreShell.h"
#include "world/shell/Globals.h"

namespace {

constexpr int kClick = 2;
enum Posture { kRun = 1, kSit = 2, kRide = 4 };  // what Request::SetPosture switches

}  // namespace

// The key flashes even when there is no core shell to take the attack.
void KgameWorld::mianSkillCallback(Node* sender) {
  m_hud->flash(sender);
  if (g_pCoreShell) g_pCoreShell->MainAttack(0);
}

void KgameWorld::pickCallback(Node*) {
  UiSoundPlay_Ui(kClick);
  if (Player[1].npc().m_BayBan) {
    ccMessageBox_new("Ban khong the nhat do khi dang bay ban!", "", false, kTextBox, 0, 0);
  } else if (g_pCoreShell) {
    g_pCoreShell->clientPickItem();
  }
}

void KgameWorld::mianRunCallback(Node*) {
  UiSoundPlay_Ui(kClick);
  // The posture callbacks send one flag each and don't track the current posture here.
  request(Request::SetPosture, kRun);
}

void KgameWorld::mianSitCallback(Node*) {
  UiSoundPlay_Ui(kClick);
  request(Request::SetPosture, kSit);
}

void KgameWorld::mianHorseCallback(Node*) {
  UiSoundPlay_Ui(kClick);
  request(Request::SetPosture, kRide);
}

void KgameWorld::mianExcCallback(Node*) {
  UiSoundPlay_Ui(kClick);
  request(Request::SeekTrade, 0, 1);
}

void KgameWorld::mianPkCallback(Node*) {
  const int mode = query(Query::PkMode);
  UiSoundPlay_Ui(kClick);
  // Steps through 0, 1, 2 and back to 0; a mode outside that range also goes to 0.
  request(Request::SetPkMode, 0, mode == 0 || mode == 1 ? mode + 1 : 0);
}

void KgameWorld::useModelCallback(Node* sender) {
  // Any positive mode turns into 0, and zero or a negative one into 1.
  m_nSkillAimMode = m_nSkillAimMode <= 0 ? 1 : 0;
  UiSoundPlay_Ui(kClick);
  const std::string picture = m_nSkillAimMode ? "attack/model/kind_s.png" : "attack/model/kind_z.png";
  // Both states of the button get the same picture, so it shows the mode even while pressed. A
  // sender that isn't a button, or is null, leaves the mode switched without a new picture.
  if (auto* const key = dynamic_cast<Button*>(sender)) key->setPictures(picture, picture);
}
