/*
 * Adds a button that opens the stat point panel and swells and shrinks without end. The
 * constructor builds it once at a place derived from the PK button; after that, refresh() only
 * shows or hides it by the player's unspent points.
 */
#include "gui/hud/controls/StatPointButton.h"

#include "gui/hud/HudParts.h"
#include "gui/hud/ZELGuiMain.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {
constexpr float kScale = 0.8f, kPulse = 1.15f, kPulseSeconds = 0.6f;
}

StatPointButton::StatPointButton(ZELGuiMain& hud, const Node* pkButton) {
  if (pkButton) buildStatPointButton(hud, pkButton->position(), kScale);
  refresh();
}

void StatPointButton::buildStatPointButton(ZELGuiMain& hud, Vec2 origin, float scale) {
  m_button = Button::create("UI/operation_2/operation2_button_30.png");
  const Vec2 half = centerOf(m_button->size());
  // The offset is scaled along with the button: a 60 by 40 picture at scale 0.8 is moved by (88,
  // -16).
  hud.add(m_button, origin + Vec2{half.x + 80, -half.y} * scale, HudZ::PkButton);
  m_button->setName("StatPoints");
  m_button->setScale(scale);
  m_button->whenClicked([&hud] { hud.openStatPointPanel(); });
  const auto growTo = [](float size) { return act::easeInOut(act::scaleTo(kPulseSeconds, size, size)); };
  // The pulse swings between 0.8 and 0.92.
  m_button->run(act::forever(act::sequence({growTo(kPulse * scale), growTo(scale)})));
}

void StatPointButton::refresh() {
  const ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  if (m_button) m_button->setVisible(player && player->m_mainUserData.unspentPoints != 0);
}
