/*
 * Sends a request to sit when its button is clicked, and keeps the pictures of the sit and mount
 * buttons in step with the player. A click changes no picture itself: that happens when
 * refreshSitButton() finds the player's action changed. Both refresh methods remember the state
 * they last showed, so repeated calls do little.
 */
#include "gui/hud/controls/PostureButtons.h"

#include "gui/ZELGameGuiManager.h"
#include "gui/hud/HudParts.h"
#include "protocol/Movement.h"
#include "protocol/Send.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {
constexpr int64_t kSitRequestGapMs = 500;
}

PostureButtons::PostureButtons(Node& hud)
    : m_sitButton(hud.child<Widget>("ChucNangNgoi")), m_mountButton(hud.child<Button>("LenNgua")) {
  if (m_sitButton) m_sitButton->whenClicked([this] { onSitButtonClicked(); });
}

void PostureButtons::onSitButtonClicked() {
  notePlayerActivity();
  ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  if (!player || player->isDeadOrDying()) return;
  const int64_t now = app().clock.steadyMs();
  // Only a request that was really sent starts the gap, so a click refused below or a failed send
  // can be repeated at once.
  if (m_lastSitRequestMs && now - *m_lastSitRequestMs < kSitRequestGapMs) return;
  if (player->m_riding)
    return ZELGameGuiManager::getInstance()->AddClientSystemMessage("Đang cưỡi ngựa, không thể ngồi!");
  if (player->m_walking)
    return ZELGameGuiManager::getInstance()->AddClientSystemMessage("Đang di chuyển, không thể ngồi!");
  player->breakOffAttack();  // the next blow would make him stand up
  if (send(SitRequest{})) m_lastSitRequestMs = now;
}

void PostureButtons::refreshSitButton() {
  const ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  const bool seated = player && player->m_action == ZELEntityAction::Sit;
  // The optional is empty at first and so differs from both true and false, which makes the first
  // refresh set a picture.
  if (std::exchange(m_shownSeated, seated) == seated) return;
  const char* picture = seated ? "UI/zel_icons/dung.png" : "UI/zel_icons/ngoi.png";
  if (auto* button = dynamic_cast<Button*>(m_sitButton)) button->setPictures(picture);
  if (auto* sprite = dynamic_cast<Sprite*>(m_sitButton)) sprite->setPicture(picture);
}

void PostureButtons::refreshMountButton() {
  const ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  const bool riding = player && player->m_riding;
  if (!m_mountButton || std::exchange(m_shownRiding, riding) == riding) return;
  m_mountButton->setPictures(riding ? "UI/icons_zel/xuong_ngua.png" : "UI/icons_zel/len_ngua.png");
}
