/*
 * Fills the player's status display from nodes that the HUD layout already holds, and adds the
 * portrait and the text labels. The constructor finds the bars first, because the labels are
 * placed and created according to them; afterwards the update and show methods push new numbers
 * into those nodes. HP, MP and experience each pass through an Amount, which keeps the last
 * accepted pair and stops updates that change nothing. Their values are stored even if the layout
 * has no bar for them.
 */
#include "gui/hud/controls/PlayerGauges.h"

#include "gui/hud/HudParts.h"
#include "gui/hud/ZELGuiMain.h"

namespace {
constexpr int kDefaultFace = 1;
constexpr int kExpSections = 10;
}  // namespace

// With 80/100 stored, set(-1, 120) gives 80/120. The first call returns true even for the initial
// 0/1, since nothing has been shown yet.
bool PlayerGauges::Amount::set(long long newValue, long long newMaximum) {
  if (newValue < 0) newValue = value;
  // The maximum starts at 1 and is only replaced by values of at least 1, so fraction() never
  // divides by zero.
  if (newMaximum < 1) newMaximum = maximum;
  if (shown && newValue == value && newMaximum == maximum) return false;
  *this = {newValue, newMaximum, true};
  return true;
}

// A value above its maximum, such as 150/100, fills the bar and no more, while the label still
// shows the real numbers. Doubles are used because large experience values would lose digits in a
// float.
float PlayerGauges::Amount::fraction() const {
  return static_cast<float>(std::min(static_cast<double>(value) / static_cast<double>(maximum), 1.0));
}

void PlayerGauges::Bar::show(const char* name, int value, int maximum) {
  if (!amount.set(value, maximum)) return;
  if (gauge) gauge->setPercent(amount.fraction() * 100);
  // The text comes from the stored pair, since the arguments may be the negative or zero values
  // that set() has replaced.
  if (label) label->setText(textf("%s:%lld/%lld", name, amount.value, amount.maximum));
}

PlayerGauges::PlayerGauges(Node& hud) : m_hud(hud) {
  m_hp.gauge = hud.child<Gauge>("HpBar");
  m_mp.gauge = hud.child<Gauge>("MpBar");
  m_expBar = hud.child<Sprite>("ExpBar");
  m_avatar = hud.child("AvatarFace");
  if (const Node* frame = hud.child("AvatarFrame")) {
    buildAvatar(*frame);
    buildLabels(*frame);
  }
  // The label exists exactly when the bar does; updateExp() checks only the bar before it uses
  // both.
  if (m_expBar)
    m_expLabel = addLabel(hud, "", hudText(16, kWhite, 2, 200),
                          {hud.size().width / 2, m_expBar->position().y - 3}, {0.5f, 0}, HudZ::GaugeText);
  buildExperienceBar();
}

// Within a ring, the portrait is clipped to a circle and shrunk if it is larger.
void PlayerGauges::buildAvatar(const Node& frame) {
  const float s = ZELGuiMain::layoutScale();
  const Size room = frame.size() * s;
  // The frame's position is taken as its top left corner with y pointing up: a 100 by 100 room at
  // (10, 500) has its center at (60, 450).
  const Vec2 center = frame.position() + Vec2{room.width / 2, -room.height / 2};
  if (m_hud.child("AvatarRing")) {
    // The empty node marks the place inside the clip. placeAvatar() adds the portrait to this
    // node's parent, so that each later portrait is clipped as well.
    m_avatar =
        m_hud.add(createRoundClip({}, room.width / 2 - s), center, frame.z() - 1)->add(make<Node>(), {});
    m_avatarRoom = room;
  } else {
    m_avatar = m_hud.add(make<Node>(), center, frame.z() - 1);
  }
  // m_face stays -1 here, so the first showFace() replaces this picture even if it asks for the
  // same face.
  placeAvatar(kDefaultFace, 1.2f * s);
}

// Swaps the current node for a new portrait at the same place and depth. The old node must be
// removed last, because its parent, position and z are read from it; without a new portrait it
// stays.
void PlayerGauges::placeAvatar(int face, float scale) {
  Sprite* portrait = createFacePortrait(face);
  if (!portrait) return;
  if (m_avatarRoom.width > 0) scale = std::min(scale, scaleToFit(portrait->size(), m_avatarRoom));
  portrait->setScale(scale);
  portrait->setName("Avatar");
  m_avatar->parent()->add(portrait, m_avatar->position(), m_avatar->z());
  m_avatar->removeFromParent();
  m_avatar = portrait;
}

void PlayerGauges::buildLabels(const Node& frame) {
  const float s = ZELGuiMain::layoutScale();
  const Vec2 origin = frame.position();
  const Node* plate = m_hud.child("PlayerInfoBg");
  const Vec2 levelAt =
      plate ? plate->position() + Vec2{45, -0.2f * plate->size().height} * s : origin + Vec2{10, -10} * s;
  m_levelLabel = addLabel(m_hud, "1", hudText(14, kHudGold, 1, 220), levelAt, kCentered, HudZ::Level);
  if (!m_hp.gauge) return;
  m_hp.label = addLabel(m_hud, "", hudText(14, {255, 136, 128}), origin + Vec2{130, -40} * s, kCentered,
                        HudZ::GaugeText);
  m_mp.label = addLabel(m_hud, "", hudText(14, {33, 150, 243}), origin + Vec2{130, -53} * s, kCentered,
                        HudZ::GaugeText);
}

// If a part of the groove is absent, m_expBarWidth stays 0 and updateExp() hides the bar.
void PlayerGauges::buildExperienceBar() {
  const Node* leftEnd = m_hud.child("ExpBar_Left");
  const Node* rightEnd = m_hud.child("ExpBar_Right");
  auto* groove = m_hud.child<Sprite>("ExpBar_BgCenter");
  if (!leftEnd || !rightEnd || !groove) return;
  const Vec2 left = leftEnd->position();
  m_expBarWidth = rightEnd->position().x - left.x;
  groove->setPosition(left + Vec2{m_expBarWidth / 2, 0});
  groove->setSlices(true);
  groove->setSize({m_expBarWidth, 12 * ZELGuiMain::layoutScale()});
  groove->setScale(1);

  auto* first = m_hud.child<Sprite>("ExpBar_Center");
  if (!first) return;
  // Nine ticks separate ten sections: on a bar 500 wide they stand at 50, 100 and so on up to 450.
  // The layout's own tick becomes the first, and the others are copies of it.
  for (int i = 1; i < kExpSections; ++i) {
    Sprite* tick = i == 1 ? first : m_hud.add(first->copy(), {}, first->z());
    tick->setAnchor(first->anchor());
    tick->setPosition(left + Vec2{m_expBarWidth * static_cast<float>(i) / kExpSections, 0});
    tick->setName(textf("ExpBar_Center_%d", i));
  }
}

void PlayerGauges::updateHealth(int hp, int maxHp) { m_hp.show("HP", hp, maxHp); }
void PlayerGauges::updateMana(int mp, int maxMp) { m_mp.show("MP", mp, maxMp); }

void PlayerGauges::updateExp(long long exp, long long maxExp) {
  const bool isHighest = maxExp < 1;  // there is no next level
  // At the highest level the value serves as its own maximum: 5000 with a maximum of 0 is stored
  // as 5000/5000, which fills the bar, and the label shows just "5000".
  if (!m_exp.set(exp, isHighest ? std::max(exp, 1LL) : maxExp) || !m_expBar) return;
  // The full width is in points, and the bar is scaled like every laid-out element.
  const float scale = m_expBar->scaleX();
  // Half of 600 points at scale 1.5 gives a width of 200, which covers 300 points once scaled.
  const float width = scale > 0 ? m_exp.fraction() * m_expBarWidth / scale : 0;
  m_expBar->setSize({width, m_expBar->size().height});
  m_expBar->setVisible(width > 0);
  m_expLabel->setText(isHighest ? std::to_string(m_exp.value)
                                : textf("%lld/%lld", m_exp.value, m_exp.maximum));
}

void PlayerGauges::showLevel(int level) {
  // m_level starts at 1 to match the text that buildLabels() gives the label.
  if (level <= 0 || level == m_level || !m_levelLabel) return;
  m_level = level;
  m_levelLabel->setText(std::to_string(level));
}

void PlayerGauges::showFace(int face) {
  if (face < 0 || face == m_face || !m_avatar) return;
  m_face = face;
  placeAvatar(face, ZELGuiMain::layoutScale());
}

void PlayerGauges::buildCombatPowerLabel(Node* frame, float scale) {
  if (!frame) return;
  m_combatPowerLabel = addLabel(m_hud, std::to_string(std::max(m_combatPower, 0)),
                                {.size = 20, .font = "fonts/common_font_effective_02.fnt"},
                                frame->position() + Vec2{160, -40} * scale, {0, 1}, HudZ::CombatPower);
}

void PlayerGauges::updateCombatPower(int power) {
  m_combatPower = std::max(power, 0);
  if (m_combatPowerLabel) m_combatPowerLabel->setText(std::to_string(m_combatPower));
}
