/*
 * Puts a button beside the avatar frame that shows the current PK mode and drops down a list of
 * all modes. Choosing a row sends a request if the mode differs from the player's and closes the
 * list. The label isn't changed by the choice, only through setText, so it keeps the old mode
 * until somebody calls that. m_list is null while the list is closed and decides what a press on
 * the button does.
 */
#include "gui/hud/controls/PkModeButton.h"

#include "gui/hud/HudParts.h"
#include "gui/hud/ZELGuiMain.h"
#include "protocol/Combat.h"
#include "protocol/Send.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {
constexpr char kPlate[] = "UI/operation1/operation1_arrow_di_2.png";
constexpr int kModeCount = 8;
constexpr float kRowStep = 30, kListMargin = 4;
constexpr Color3B kCurrentModeColor{255, 230, 80};
}  // namespace

PkModeButton::PkModeButton(Node& hud) : m_hud(hud) {
  // Without the frame there is no button, so setText and togglePkModeList have to cope with null
  // members.
  if (const Node* frame = hud.child("AvatarFrame")) buildPkModeButton(*frame, ZELGuiMain::layoutScale());
}

void PkModeButton::buildPkModeButton(const Node& frame, float scale) {
  m_button = m_hud.add(Button::create(kPlate), frame.position() + Vec2{120, -5} * scale, HudZ::PkButton);
  // A button without its picture gets a size from the frame, because the label and the list are
  // measured by it.
  if (!app().pictures.frame(kPlate)) m_button->setSize({frame.size().width * scale, 20});
  m_button->setAnchor({0, 1});
  m_button->setName("PkMode");
  m_button->whenClicked([this] { togglePkModeList(); });

  const Size size = m_button->size();
  m_label = addLabel(*m_button, "Hòa bình", hudText(17, kWhite, 1, 200), centerOf(size), kCentered, 1);
  m_label->setArea({size.width - 10, size.height - 6}, Align::Center, Align::Center);
  m_label->setShrink(true);
}

void PkModeButton::setText(const std::string& text) {
  if (m_label) m_label->setText(text);
}

void PkModeButton::togglePkModeList() {
  if (m_list) return closePkModeList();
  if (!m_button) return;
  const ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  // Without a player the first row is highlighted, and choosing a row sends nothing.
  const int current = player ? player->pkMode() : 0;

  m_list = addMenuCover(m_hud, HudZ::PkList, [this] { closePkModeList(); });
  m_list->setName("__pkmodelist__");
  const Size button = m_button->size();
  // The button is anchored at its top left, so the rows begin at its lower left corner, one margin
  // further down.
  Node& rows = *m_list->add(make<Node>(), m_button->position() - Vec2{0, button.height + kListMargin});
  // Eight rows of 30 and one margin make 244. The centre then lies at 4 - 122 = -118, so the box
  // reaches from 4 above the first row to 240 below its top, where the last step ends.
  const Size backdrop{button.width + 2 * kListMargin, kModeCount * kRowStep + kListMargin};
  kit::addBorder(*kit::addBox(rows, backdrop, {button.width / 2, kListMargin - backdrop.height / 2}),
                 kit::kGoldBorder);
  for (int mode = 0; mode < kModeCount; ++mode) {
    Button* row = rows.add(Button::create(kPlate), {0, -kRowStep * static_cast<float>(mode)});
    row->setAnchor({0, 1});
    row->setTitle(ZELMainPlayer::getPkAttackModeName(mode),
                  hudText(14, mode == current ? kCurrentModeColor : kWhite, 0));
    row->whenClicked([this, mode] {
      // The request goes out before the list is closed, since closing removes the row that this
      // handler belongs to.
      sendPkModeChange(mode);
      closePkModeList();
    });
  }
}

void PkModeButton::closePkModeList() {
  if (m_list) std::exchange(m_list, nullptr)->removeFromParent();
}

void PkModeButton::sendPkModeChange(int mode) {
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  if (player && player->pkMode() != mode) send(PkModeChange{.mode = static_cast<PkAttackMode>(mode)});
}
