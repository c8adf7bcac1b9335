// The keys of the HUD for automatic play, and what it asks of the game layer.
#include "core/settings/KIniFile.h"
#include "older/windows/game/AttackKeys.h"
#include "older/windows/game/Hud.h"
#include "older/windows/vn/chat/ChatBarVN.h"
#include "older/windows/vn/game/KgameWorldVN.h"
#include "older/world/autoplay/AutoPlay.h"
#include "older/world/figures/KNpc.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/DisplayOptions.h"
#include "older/world/shell/Globals.h"

void KgameWorldVN::ActiveAuto(Node* sender) {
  if (sender) m_hud->flash(sender);
  if (!autoCallback(nullptr, false)) return;
  const bool runs = AutoPlay::OpenAutoPlay() != 0;
  AutoPlay::setAutoPlay(runs);
  setAutoButtonBlink(!runs);
  KIniFile file;
  file.Load(kOptionsFile, 1);
  file.WriteInteger("BBBB", "IsAutoPlay", !runs);
  file.Save(kOptionsFile);
}

void KgameWorldVN::setAutoButtonBlink(bool on) { m_hud->showAutoPlay(on); }

int KgameWorldVN::auxiliarySkill(int key) {
  return key >= 0 && key < AttackKeys::kCount ? m_attackKeys->keys()[static_cast<size_t>(key)].skill : 0;
}

void KgameWorldVN::useAuxiliarySkill(int key) {
  if (const int skill = auxiliarySkill(key); skill > 0) m_attackKeys->auxiliaryskillCallback(skill);
}

uint32_t KgameWorldVN::takeWaitingQuestion(int kind) {
  ChatBarVN::Question question;
  const auto bar = std::dynamic_pointer_cast<ChatBarVN>(m_chatBar);
  return bar && bar->takeQuestion(kind, question) ? question.value : 0;
}
