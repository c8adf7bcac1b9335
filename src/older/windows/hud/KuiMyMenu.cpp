/*
 * Turns a press on a skill key into casts. onTouchBegan settles the skill and its mode; the
 * stick's modes then aim through onTouchMoved, updateMode repeats the cast for the modes that do
 * so, and onTouchEnded makes the last cast and resets the state. m_aim carries the target between
 * these steps, and m_mode decides which of them act. AtOnce is also the mode at rest, so that
 * moves and updates do nothing without a press.
 */
#include "older/windows/hud/KuiMyMenu.h"

#include <numbers>

#include "older/windows/game/AttackKeys.h"
#include "older/windows/game/Hud.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/hud/Rocker.h"
#include "older/world/figures/KNpc.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"
#include "older/world/skills/KSkillManager.h"

namespace {

constexpr float kStickRadius = 60, kReach = 0.9f;  // the knob moves this share of the radius
constexpr float kBodyHeight = 40;                  // the marker stands so far above the aimed ground
constexpr float kPressedScale = 1.1f;

bool isTrading() { return g_pCoreShell && g_pCoreShell->getTradeState(); }

}  // namespace

bool KuiMyMenu::init() {
  if (!Node::init()) return false;
  const auto addHidden = [this](const char* picture, uint8_t opacity) {
    Sprite* const sprite = add(Sprite::create(picture), {});
    sprite->setOpacity(opacity);
    sprite->setVisible(false);
    return sprite;
  };
  m_ring = addHidden("ui/radius_skill.png", 150);
  m_base = addHidden("useskill_b.png", 105);
  m_knob = addHidden("useskill_z.png", 255);
  listen({.began = [this](const Touch& touch) { return onTouchBegan(touch); },
          .moved = [this](const Touch& touch) { onTouchMoved(touch); },
          .ended = [this](const Touch&) { onTouchEnded(false); },
          .cancelled = [this](const Touch&) { onTouchEnded(true); }});
  // While one is held, a second key does nothing, nor does the ground behind it.
  listen({.began = [this](const Touch& touch) { return m_pressed && keyAt(touch.at); }});
  startUpdates();
  return true;
}

Vec2 KuiMyMenu::facing(int direction) {
  constexpr Vec2 kVectors[] = {{0, -1}, {-0.5f, -1}, {-1, -1}, {-1, -0.5f}, {-1, 0}, {-1, 0.5f},
                               {-1, 1}, {-0.5f, 1},  {0, 1},   {0.5f, 1},   {1, 1},  {1, 0.5f},
                               {1, 0},  {1, -0.5f},  {1, -1},  {0.5f, -1}};
  // Four neighbouring directions share a vector, and the mask closes the circle: 61 to 63 and 0
  // all give entry 0, straight down, 1 to 4 give entry 1, and 16 gives entry 4, to the left.
  return kVectors[(direction + 3) / 4 & 15].normalized();
}

Node* KuiMyMenu::keyAt(Vec2 world) const {
  for (Node* node : children())
    if (node->tag() > 0 && node->isVisible() && node->covers(world)) return node;
  return nullptr;
}

void KuiMyMenu::showMarker(bool visible) const {
  if (!g_GameWorld) return;
  g_GameWorld->m_hud->setAttackSprPosition(m_aim);
  g_GameWorld->m_hud->setAttackSprVisible(visible);
}

// The map lies slanted: up and down, a way looks half as long.
void KuiMyMenu::aimAt(Vec2 fromPlayer) {
  // An offset of {100, 100} moves the aim by 100 to the right and by 50 + 40 = 90 up.
  m_aim = m_player + Vec2{fromPlayer.x, fromPlayer.y / 2 + kBodyHeight};
}

void KuiMyMenu::cast() const {
  if (g_GameWorld)
    g_GameWorld->customSkillAttack(m_skill, m_aim.x, visibleSize.height - m_aim.y + kBodyHeight);
}

int KuiMyMenu::GetModelSkillByID(int skill) {
  if (!g_GameWorld) return AtOnce;
  const int own = g_GameWorld->m_attackKeys->modeOf(skill);
  return own == AtOnce ? g_GameWorld->m_nSkillAimMode : own;  // the HUD's key is for all the others
}

void KuiMyMenu::setSpritePiont(Vec2 at) {
  // m_knobAt is where the knob should be, and its sprite only follows. Setting all of them
  // together starts the stick at rest.
  m_center = m_knobAt = at;
  m_base->setPosition(at);
  m_knob->setPosition(at);
}

void KuiMyMenu::setSpriteVisible(bool visible) {
  m_base->setVisible(visible);
  m_knob->setVisible(visible);
}

void KuiMyMenu::setSpriteOrder(int z) {
  m_base->setZ(std::max(z, 0));
  m_knob->setZ(std::max(z, 0));
}

float KuiMyMenu::getAngleSigned() const {
  return Rocker::getRad(m_center, m_knobAt) * 180 / std::numbers::pi_v<float>;
}

bool KuiMyMenu::onTouchBegan(const Touch& touch) {
  Node* const key = keyAt(touch.at);
  if (!m_isActive || !key || m_pressed || !g_GameWorld || isTrading()) return false;
  ISkill* const skill = g_SkillManager->GetSkill(key->tag(), 1);
  if (!skill) return false;
  m_pressed = key;
  m_skill = key->tag();
  const bool isLearned = Player[1].npc().m_SkillList.GetCurrentLevel(m_skill) > 0;  // else it only says so
  if (isLearned && !skill->IsAura() && skill->IsTargetEnemy() && !Player[1].npc().m_FightMode)
    tellPlayer(coreText("MSG_PK_ERROR_1"));  // in town
  // Auras and skills not yet learned skip the aiming whatever the key's mode is.
  m_mode = skill->IsAura() || !isLearned ? AtOnce : GetModelSkillByID(m_skill);
  setSpritePiont(key->position());
  // Kept before the key grows, so that the end of the touch can restore it exactly.
  m_keyScale = key->scaleX();
  key->setScale(m_keyScale * kPressedScale);
  if (m_mode == AtOnce) {
    m_base->setVisible(true);
    g_GameWorld->m_attackKeys->auxiliaryskillCallback(m_skill);
    return true;
  }
  // Stays empty until updateMode casts, by which onTouchEnded knows whether this press has cast
  // yet.
  m_firstCast.reset();
  m_radius = static_cast<float>(skill->getBackAttackRadius());
  const Vec2 middle{visibleSize.width / 2, visibleSize.height / 2};
  // A zero point means that no place of the character has been set, and the middle of the screen
  // stands in.
  if (m_player == Vec2{}) m_player = middle;
  // The facing is read once, at the press. The stick's modes start with the aim on the character
  // itself.
  aimAt(m_mode == WhereFacing ? facing(Player[1].npc().m_Dir) * (kReach * m_radius) : Vec2{});
  m_ring->setPosition(toOwn(m_player + Vec2{0, kBodyHeight}));
  // Stretches the picture's half width to the skill's reach: a half width of 100 and a reach of
  // 300 give 3. The lower limit of 1 prevents a division by zero.
  m_ring->setScale(m_radius / std::max(1.f, m_ring->size().width / 2));
  m_ring->setVisible(true);
  if (m_mode == WhereFacing) return true;
  setSpriteVisible(true);
  showMarker(true);
  return true;
}

void KuiMyMenu::onTouchMoved(const Touch& touch) {
  if (m_mode != OnRelease && m_mode != WhileHeld) return;
  const Vec2 way = toOwn(touch.at) - m_center;
  constexpr float kLongest = kStickRadius * kReach;
  m_knobAt = m_center + (way.length() > kLongest ? way.normalized() * kLongest : way);
  // The knob goes at most 54 of the 60 points, so a skill that reaches 300 is aimed at most 54 *
  // 300 / 60 = 270 away, before aimAt flattens it.
  aimAt((m_knobAt - m_center) * (m_radius / kStickRadius));
  showMarker(true);
}

// However the touch ends, nothing is cast after it. Only a press shorter than a tick still casts once.
void KuiMyMenu::onTouchEnded(bool cancelled) {
  // Without a first cast, as in town where updateMode casts nothing, a held key still casts once
  // on release.
  const bool isShort = !m_firstCast || *m_firstCast == SubWorld->m_dwCurrentTime;
  const bool castsNow = m_mode == OnRelease || m_mode == WhereFacing || (m_mode == WhileHeld && isShort);
  // Comes before the last cast, so that it only concerns orders from earlier ones.
  if (cancelled || m_mode == WhileHeld) Player[1].m_orders.forget(m_skill);
  if (!cancelled && !isTrading() && castsNow) cast();
  if (m_pressed) m_pressed->setScale(m_keyScale);
  m_pressed = nullptr;
  m_mode = AtOnce;
  m_skill = 0;
  showMarker(false);
  setSpriteVisible(false);
  m_ring->setVisible(false);
}

void KuiMyMenu::update(float) {
  updatePos();
  updateMode();
}

void KuiMyMenu::updatePos() {
  // Halves the remaining way in each update, 40 points to 20 and then 10. This is only for the
  // eye: the aim uses m_knobAt.
  m_knob->setPosition(m_knob->position() + (m_knobAt - m_knob->position()) * 0.5f);
}

void KuiMyMenu::updateMode() {
  if ((m_mode != WhileHeld && m_mode != WhereFacing) || isTrading()) return;
  if (!Player[1].npc().m_FightMode) return;  // in town no stroke holds back the next one: once, at the end
  // Only the first cast of a press sets the tick; later ones leave it.
  if (!m_firstCast) m_firstCast = SubWorld->m_dwCurrentTime;
  cast();
}
