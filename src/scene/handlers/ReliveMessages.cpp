// Command 12: the player's death, the relive dialog and the return to life.
#include "engine/scene/Touches.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/hud/ZELGuiMain.h"
#include "gui/popups/ZELGuiMessageBox.h"
#include "protocol/Relive.h"
#include "protocol/Send.h"
#include "scene/entities/ZELMainPlayer.h"
#include "scene/handlers/SceneHandlers.h"

namespace {

// The name identifies the pending question, so that it can be cancelled on return to life and
// isn't started twice.
constexpr char kDialogTimer[] = "relive_dlg_delay";
constexpr float kDialogDelaySeconds = 2;

struct Choice {
  ReliveOption option;
  const char* text;
  bool arrest = false;
};
constexpr Choice kChoices[] = {
    {ReliveOption::InTown, "Về thành"},
    {ReliveOption::Here, "Hồi sinh tại chỗ"},
    {ReliveOption::HereHealed, "Hồi phục tại chỗ"},
    {ReliveOption::ArrestOneMinute, "Chịu bắt 1 phút", true},
    {ReliveOption::ArrestFiveMinutes, "Chịu bắt 5 phút", true},
    {ReliveOption::ArrestTenMinutes, "Chịu bắt 10 phút", true},
};

// Each button is text, number and "_", joined by "|". The number is the ReliveOption itself, so
// the dialog's answer can be cast straight back. Without the arrest choice the last three options
// are left out.
std::string buttonsOf(bool arrestChoice) {
  std::string buttons;
  for (const Choice& choice : kChoices)
    if (arrestChoice || !choice.arrest)
      buttons += textf("%s%s|%d|_", buttons.empty() ? "" : "|", choice.text, static_cast<int>(choice.option));
  return buttons;
}

void askSoon(ZELGameScene& scene, bool arrestChoice) {
  scene.tasks().after(kDialogDelaySeconds, kDialogTimer, [&scene, arrestChoice] {
    // The character may have come back to life or gone during the delay, so both are checked again
    // when the time is up.
    if (scene.m_mainPlayer && scene.m_mainPlayer->isDeadOrDying()) scene.showReliveDialog(arrestChoice);
  });
}

}  // namespace

bool ZELGameScene::parseReliveMessage(const Message& message) {
  // The id is checked before the message is read as this record, since other messages of the
  // command have a different layout.
  const auto* const death = idOf(message) == CharacterDied::kId ? message.as<CharacterDied>() : nullptr;
  if (death && isMainPlayer(death->tempId)) {
    // Path, goal, joystick and repeated attack are all stopped, or the dead character would go on
    // acting on earlier input.
    m_mainPlayer->clearPath();
    leaveMoveGoal();
    if (m_hud) m_hud->resetJoystick();
    m_mainPlayer->m_repeatAttack = false;
    m_mainPlayer->addState(State::Dead);
    // Cleared so that updateReliveDialog waits for the timer started next instead of opening the
    // dialog at once.
    m_awaitingRelive = false;
    askSoon(*this, death->arrestChoice != 0);
    return true;
  }

  const auto* const life = idOf(message) == CharacterRelived::kId ? message.as<CharacterRelived>() : nullptr;
  if (life && isMainPlayer(life->tempId)) {
    // A quick return to life can come within the two seconds, and the dialog must not open after
    // it.
    tasks().cancel(kDialogTimer);
    m_awaitingRelive = false;
    if (m_reliveDialog) m_reliveDialog->closeBox();
    m_mainPlayer->removeState(State::Dead);
    m_mainPlayer->setAction(ZELEntityAction::Stand);
    // The character is placed last, when it is no longer dead and already stands.
    placeMainPlayer(life->x, life->y);
    return true;
  }
  // The death or return of somebody else isn't handled here, so the result is false as for an
  // unknown message.
  return false;
}

void ZELGameScene::showReliveDialog(bool arrestChoice) {
  if (m_leaving || !m_mainPlayer) return;
  // Both values are kept so that updateReliveDialog can open the same dialog again, with the same
  // choices, after another box has replaced it.
  m_awaitingRelive = true;
  m_arrestChoice = arrestChoice;
  m_reliveDialog = m_guiManager->AddMessageBox(
      "Bạn đã bị đánh bại, hãy chọn cách hồi sinh:",
      [tempId = m_mainPlayer->m_tempId](int option) {
        send(ReliveRequest{.tempId = tempId, .option = static_cast<ReliveOption>(option)});
      },
      buttonsOf(arrestChoice).c_str());
  if (!m_reliveDialog) return;
  m_reliveDialog->autoClose = false;  // the server may refuse a choice
  app().touches.markUnexpected(*m_reliveDialog);
}

// Any other message box replaces the dialog. It comes back afterwards, as it is the only way to live again.
void ZELGameScene::updateReliveDialog() {
  if (!m_mainPlayer || !m_mainPlayer->isDeadOrDying()) {
    // The exchange resets the flag while reading it, so the box is closed once and not on each
    // later update.
    if (std::exchange(m_awaitingRelive, false) && m_reliveDialog) m_reliveDialog->closeBox();
  } else if (!m_awaitingRelive) {  // has just died, or has entered the world dead
    // The check for a pending timer keeps repeated updates from pushing the question further away.
    // No death message has given a choice here, so the arrest options are left out.
    if (!tasks().pending(kDialogTimer)) askSoon(*this, false);
  } else if (!isMessageBoxOpen()) {
    showReliveDialog(m_arrestChoice);
  }
}
