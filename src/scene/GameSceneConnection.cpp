// What the player sees of a weak or lost connection.
#include "core/Singleton.h"
#include "gui/KeptForNextEntry.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/kit/Widgets.h"
#include "gui/loading/ZELLoadingLayer.h"
#include "gui/popups/ZELGuiMessageBox.h"
#include "gui/windows/crafting/ZELGuiMakeTo.h"
#include "gui/windows/trade/ZELGuiTrade.h"
#include "net/AppState.h"
#include "net/CGameClient.h"
#include "scene/ZELGameScene.h"
#include "scene/connection/ConnectionWatch.h"
#include "scene/connection/Refusal.h"
#include "scene/connection/SocketHook.h"
#include "scene/connection/ZELAutoReconnect.h"
#include "scene/connection/ZELNetPing.h"
#include "scene/entities/ZELEntity.h"

namespace {

// Also the key by which isServerSilent() finds the spinner, so both must use the same name.
constexpr char kSpinnerName[] = "weak_net_spinner";

// Being logged in elsewhere outranks a refusal, and a negative m_entryRefusal means that the
// server refused nothing.
std::string lossReason() {
  const ZELAutoReconnect& state = *ZELAutoReconnect::getInstance();
  if (state.m_kickedElsewhere) return kLoggedInElsewhere;
  if (state.m_entryRefusal < 0) return "Mất kết nối tới máy chủ.";
  return Refusal::of(static_cast<uint8_t>(state.m_entryRefusal)).shown("Máy chủ không cho vào game.");
}

}  // namespace

// The spinner itself is the state: this is true just while it hangs on the scene, and false when
// there is no scene.
bool isServerSilent() {
  const ZELGameScene* const scene = ZELGameScene::getInstance();
  return scene && scene->child(kSpinnerName);
}

// Hands the times and the client's state to the watch and acts on its verdict. Waiting shows the
// spinner and any other verdict hides it. The loss is handled once, when it is new; later calls
// only bring the dialog back if no message box is open.
void ZELGameScene::updateNetworkStatus() {
  if (m_leaving) return;
  CGameClient& client = *GetGameClient();
  const ConnectionWatch::Result result =
      m_connectionWatch->update({.nowMs = app().clock.steadyMs(),
                                 .lastReceiveMs = lastSocketReceiveMs(),
                                 .lastForegroundMs = g_lastForegroundMs,
                                 .connected = client.m_bConnected,
                                 .overflowed = client.ConsumeStreamOverflowFlag(),
                                 .queuedMessages = client.GetQueuedPackCount()});
  if (result.resumed) ZELNetPing::getInstance()->reset();
  if (result.verdict == ConnectionWatch::Verdict::Waiting) {
    showWeakNetSpinner();
  } else {
    hideWeakNetSpinner();
  }
  if (result.newlyLost) {
    handleConnectionLoss();
  } else if (result.verdict == ConnectionWatch::Verdict::Lost && !isMessageBoxOpen()) {
    showLossDialog();  // another box had replaced it, and it is the only way out
  }
}

void ZELGameScene::handleConnectionLoss() {
  if (isMapShown()) {  // else what the last scene has kept is still to be told
    const ZELEntity* const leader = findEntity(Kind::Character, m_followTargetId);
    auto& kept = singleton<KeptForNextEntry>();
    // Kept by name, not by temp id. It is empty when nobody is followed or the leader isn't in the
    // registry.
    kept.followed = m_followTargetId != 0 && leader ? leader->m_name : "";
    kept.huntsPlayers = m_autoTargetMode == AutoTargetMode::Players;
    kept.wasTrading = ZELGuiTrade::running() != nullptr;
    kept.hasLeftThingsInBox = std::ranges::any_of(
        ZELGuiMakeTo::openWindows(), [](ZELGuiMakeTo* window) { return window->GetItemCount() > 0; });
  }
  // Comes after the block above, which has to see the trade while it still runs.
  ZELGuiTrade::abandon();
  // The argument is true when the return starts by itself, and false when the player asks for it
  // in the dialog.
  if (ZELAutoReconnect::getInstance()->canStart()) {
    returnToLoginScene(true);
  } else {
    showLossDialog();
  }
}

void ZELGameScene::showLossDialog() {
  if (m_loadingLayer) m_loadingLayer->close();  // it would hide the dialog
  m_guiManager->AddMessageBox(
      lossReason() + "\nBạn có thể quay lại màn hình đăng nhập để vào lại.",
      [this](int) { returnToLoginScene(false); }, "Về đăng nhập|1|");
}

// The window may exist without being on screen, so it counts as open only while it has a parent.
bool ZELGameScene::isMessageBoxOpen() const {
  const ZELGuiMessageBox* const box = m_guiManager->window<ZELGuiMessageBox>();
  return box && box->parent();
}

// Called on each update that finds the connection waiting, so a spinner already shown is kept.
void ZELGameScene::showWeakNetSpinner() {
  if (m_weakNetSpinner) return;
  m_weakNetSpinner =
      add(kit::createSpinner(kSpinnerName), {size().width / 2, size().height / 2}, zorder::next());
}

void ZELGameScene::hideWeakNetSpinner() {
  if (m_weakNetSpinner) m_weakNetSpinner->removeFromParent();
  // Cleared so that the next wait makes a new spinner.
  m_weakNetSpinner = nullptr;
}
