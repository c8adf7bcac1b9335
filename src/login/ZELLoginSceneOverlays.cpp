// The login scene's overlays: the notice that this version is too old, and the reconnect message.
#include <cmath>
#include <numbers>

#include "core/settings/Settings.h"
#include "gui/kit/Widgets.h"
#include "login/ZELLoginScene.h"

namespace {

// Names the timer, so that applyForcedUpdate can cancel the one started by checkForcedUpdate.
constexpr char kCheckTimeout[] = "update_check_timeout";
constexpr float kCheckSeconds = 8;
constexpr int kSpinnerDots = 8;

int versionCode() {  // -1: unknown
  const std::string text = app().device.ask<std::string>("getVersionCode").value_or("");
  // Only a text that begins with a digit counts: "127" gives 127, "v12" and a missing answer give
  // -1. The test is needed because atoi would return 0 for text without a number, which looks like
  // a known version.
  return !text.empty() && text[0] >= '0' && text[0] <= '9' ? std::atoi(text.c_str()) : -1;
}

bool fromPlayStore() {
  return app().device.ask<std::string>("getInstallerPackage").value_or("") == "com.android.vending";
}

Node* spinner() {
  Shapes* const dots = make<Shapes>();
  for (int i = 0; i < kSpinnerDots; ++i) {
    // Divided by the number of dots, so they stand 45 degrees apart and the last doesn't fall on
    // the first. The alpha is divided by one less, so it runs from 0.2 to a full 1.
    const float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(i) / kSpinnerDots;
    const float alpha = 0.2f + 0.8f * static_cast<float>(i) / (kSpinnerDots - 1);
    dots->disc({26 * std::cos(angle), 26 * std::sin(angle)}, 5, Color4B::floats(1, 1, 1, alpha));
  }
  dots->run(act::forever(act::rotateBy(1, 360)));
  return dots;
}

// A dark full-screen layer that takes all touches. Its content is positioned relative to its center.
Node* addOverlay(Node& parent, int z, uint8_t darkness) {
  Node* const overlay = parent.add(make<Node>(), kit::screenCenter(), z);
  // The overlay's origin is the screen's center, so the dimmer is moved back by that much to start
  // at the corner.
  kit::addDimmer(*overlay, darkness)->setPosition(-kit::screenCenter());
  return overlay;
}

}  // namespace

// ---- Whether this version may play

void ZELLoginScene::checkForcedUpdate() {
  // Without a version there is nothing to compare, so the check ends at once and no request is
  // sent.
  if (versionCode() < 0) {
    m_flow.finishUpdateCheck();
    return;
  }
  // An answer that never comes must not hold the player up: after 8 seconds the check counts as
  // finished.
  tasks().after(kCheckSeconds, kCheckTimeout, [this] { m_flow.finishUpdateCheck(); });
  // The reply can arrive after the scene is gone or has left the stage, hence the weak pointer and
  // the test. A failed request takes the same path with an empty text.
  const auto answered = [scene = WeakPtr<ZELLoginScene>(this)](const HttpReply& reply) {
    if (scene && scene->onStage()) scene->applyForcedUpdate(reply.ok ? engine::textOf(reply.body) : "");
  };
  app().http.send({.url = settings().webAddress + "/game/mobile/", .tag = "check_forced_update"}, answered);
}

void ZELLoginScene::applyForcedUpdate(std::string_view reply) {
  // The answer is here, so the timer must not finish the check a second time. An answer later than
  // the 8 seconds is still applied.
  tasks().cancel(kCheckTimeout);
  const auto notice = forcedUpdate(reply, versionCode(), fromPlayStore());
  if (!notice) {
    m_flow.finishUpdateCheck();
    return;
  }
  // Stored before the flow is told, because showForcedUpdateUI reads its text and address from
  // here.
  m_notice = *notice;
  m_flow.forceUpdate();
}

void ZELLoginScene::showForcedUpdateUI() {
  if (m_noticeOverlay) return;
  // A server list that arrives now would open its panel again; the raised counter makes it stale.
  ++m_turns;
  if (m_account) m_account->endEditing();
  if (m_password) m_password->endEditing();
  closePanels();  // permanently; their text would show through the notice
  setStatus("");
  // Hangs on the scene itself and at 1000, so it lies above m_root with all its panels and the
  // reconnect message.
  m_noticeOverlay = addOverlay(*this, 1000, 210);

  std::string text = m_notice.message;
  if (text.empty()) text = "Đã có phiên bản mới.\nVui lòng cập nhật để tiếp tục chơi.";
  if (m_notice.url.empty()) text += "\n\nVui lòng tải bản mới nhất từ trang chủ hoặc fanpage.";
  Label* const label = m_noticeOverlay->add(Label::create(text, style(24, kWhite, 1)), {0, 50}, 1);
  label->setArea({0.7f * size().width, 0}, Align::Center);
  // Without an address there is nothing to open, so the notice has no button.
  if (m_notice.url.empty()) return;
  static constexpr Look kUpdateButton{"UI/CommonUI/btn7_2_btn.png", "UI/CommonUI/btn7_3_btn.png"};
  addChoice(*m_noticeOverlay,
            {"Cập nhật", 20, kWhite, kUpdateButton, {0, -80}, "btn_update", &Here::openUpdateAddress});
}

void ZELLoginScene::openUpdateAddress() { app().device.openUrl(m_notice.url); }

// ---- The reconnect

void ZELLoginScene::showReconnect(const std::string& text) {
  // While the message is open only its text changes, so the spinner keeps turning and no second
  // overlay is added.
  if (m_reconnectText) {
    m_reconnectText->setText(text);
    return;
  }
  if (m_showsChosenServer && m_panel) m_panel->setVisible(false);
  m_reconnectOverlay = addOverlay(*m_root, 40, 150);
  m_reconnectOverlay->add(spinner(), {0, 60}, 1);
  Label* const label = m_reconnectOverlay->add(Label::create(text, style(22, kWhite, 1)), {0, -20}, 1);
  label->setArea({}, Align::Center);
  m_reconnectText = label;
  static constexpr Choice kCancel{
      "Hủy", 18, {220, 220, 220}, kDarkButton, {0, -100}, "btn_cancel_reconnect", &Here::cancelReconnect};
  addChoice(*m_reconnectOverlay, kCancel);
}

void ZELLoginScene::hideReconnect() {
  if (m_reconnectOverlay) m_reconnectOverlay->removeFromParent();
  m_reconnectOverlay = nullptr;
  m_reconnectText = nullptr;
  // Shows whichever panel is open now; for one that was never hidden this changes nothing.
  if (m_panel) m_panel->setVisible(true);
}

void ZELLoginScene::cancelReconnect() {
  // The button's action runs a frame after the tap, and the reconnect may have ended by then.
  if (m_flow.reconnecting()) m_flow.abortReconnect("Đã hủy tự động kết nối lại.");
}
