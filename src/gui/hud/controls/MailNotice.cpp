/*
 * Builds the letter and its badge once and afterwards only changes the number and the visibility.
 * refreshMailNotify reads the unread count from the player's mailbox and passes it to showUnread,
 * which can also be called with a count directly. Without a player the count is 0, which hides the
 * notice.
 */
#include "gui/hud/controls/MailNotice.h"

#include "engine/scene/Touches.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/hud/HudParts.h"
#include "gui/hud/ZELGuiMain.h"
#include "model/mail/ZELMailManager.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {
constexpr int kLargestCount = 99;
}

MailNotice::MailNotice(Node& hud) {
  buildMailNotifyButton(hud);
  refreshMailNotify();
}

void MailNotice::buildMailNotifyButton(Node& hud) {
  const float s = ZELGuiMain::layoutScale();
  constexpr float kMiniChatTop = 130, kHalfButton = 28;  // the notice must not cover the mini chat's tabs
  // At layout scale 1 and a height of 720, a fifth of the height is 144, so the lower limit of 158
  // applies.
  const float y = std::max(0.2f * hud.size().height, kMiniChatTop + kHalfButton * s);
  m_container = hud.add(make<Node>(), {hud.size().width / 2, y}, HudZ::MailNotice);
  Button* button = m_container->add(Button::create("UI/comm01/common01_icon_19.png"), {});
  button->setName("MailNotice");
  button->setScale(s);
  button->whenClicked([] { ZELGameGuiManager::getInstance()->AddRecvMailDlg(true); });

  const float radius = 11 * s;
  // The badge sits at the lower right corner, drawn inwards by 0.4 of its radius. The button's
  // width serves for both directions.
  const float corner = s * button->size().width / 2 - 0.4f * radius;
  const Vec2 center{corner, -corner};
  Shapes* badge = m_container->add(make<Shapes>(), center, 1);
  badge->disc({}, radius, Color4B::floats(0.85f, 0.1f, 0.1f), 24);
  badge->ring({}, radius, 1, Color4B::floats(1, 1, 1, 0.9f), 24);
  m_count = addLabel(*m_container, "0", hudText(15 * s, kWhite, 0), center, kCentered, 2);
  // The text may take 80% of the badge's diameter, so that "99+" stays within the disc.
  m_count->shrinkToWidth(1.6f * radius);
}

void MailNotice::refreshMailNotify() {
  int unread = 0;
  if (ZELMainPlayer* player = ZELGameScene::getMainPlayer())
    unread = static_cast<int>(player->mail().GetUnreadCount());
  showUnread(unread);
}

void MailNotice::showUnread(int count) {
  // This must come before setVisible, because the old visibility tells a newly appearing notice
  // from a mere change of the number.
  if (count > 0 && !m_container->isVisible()) app().touches.markNew(*m_container);
  m_container->setVisible(count > 0);
  if (count > 0) m_count->setText(count > kLargestCount ? "99+" : std::to_string(count));
}
