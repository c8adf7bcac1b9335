// What the player sees of a weak or lost connection.
#include <numbers>

#include "gui/ZELGameGuiManager.h"
#include "gui/loading/ZELLoadingLayer.h"
#include "gui/popups/ZELGuiMessageBox.h"
#include "gui/windows/trade/ZELGuiTrade.h"
#include "net/AppState.h"
#include "net/CGameClient.h"
#include "scene/ZELGameScene.h"
#include "scene/connection/ConnectionWatch.h"
#include "scene/connection/SocketHook.h"
#include "scene/connection/ZELAutoReconnect.h"
#include "scene/connection/ZELNetPing.h"

namespace {

Node* createSpinner() {
  constexpr int kDots = 8;
  constexpr float kDotRadius = 4, kRingRadius = 20;
  Shapes* const spinner = make<Shapes>();
  for (int i = 0; i < kDots; ++i) {
    const float angle = static_cast<float>(i) * 2 * std::numbers::pi_v<float> / kDots;
    const float opacity = 0.2f + 0.8f * static_cast<float>(i) / (kDots - 1);
    spinner->disc(Vec2{std::cos(angle), std::sin(angle)} * kRingRadius, kDotRadius,
                  Color4B::floats(1, 1, 1, opacity));
  }
  spinner->setName("weak_net_spinner");
  spinner->run(act::forever(act::rotateBy(1, 360)));
  return spinner;
}

}  // namespace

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
  ZELGuiTrade::abandon();
  if (ZELAutoReconnect::getInstance()->canStart()) {
    returnToLoginScene(true);
  } else {
    showLossDialog();
  }
}

void ZELGameScene::showLossDialog() {
  if (m_loadingLayer) m_loadingLayer->close();  // it would hide the dialog
  const std::string reason = ZELAutoReconnect::getInstance()->m_kickedElsewhere
                                 ? "Tài khoản của bạn vừa được đăng nhập ở nơi khác."
                                 : "Mất kết nối tới máy chủ.";
  m_guiManager->AddMessageBox(
      reason + "\nBạn có thể quay lại màn hình đăng nhập để vào lại.",
      [this](int) { returnToLoginScene(false); }, "Về đăng nhập|1|");
}

bool ZELGameScene::isMessageBoxOpen() const {
  const ZELGuiMessageBox* const box = m_guiManager->window<ZELGuiMessageBox>();
  return box && box->parent();
}

void ZELGameScene::showWeakNetSpinner() {
  if (m_weakNetSpinner) return;
  m_weakNetSpinner = add(createSpinner(), {size().width / 2, size().height / 2}, zorder::next());
}

void ZELGameScene::hideWeakNetSpinner() {
  if (m_weakNetSpinner) m_weakNetSpinner->removeFromParent();
  m_weakNetSpinner = nullptr;
}
