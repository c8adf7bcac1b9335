/*
 * Implements an on-screen stick whose touches set a target and whose knob glides there frame by
 * frame. The base class keeps center and target; angle and pull are measured between these two,
 * not from the drawn knob. HRocker listens for touches itself, turns the pull into a direction in
 * onTouchMoved and walks from its update. KSkillRocker has no listener and only moves its picture
 * when its owner passes touches on. Both need build before anything else, since it adds the
 * sprites and sets the radius.
 */
#include "older/windows/hud/Rocker.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "older/windows/game/KgameWorld.h"
#include "older/windows/game/WorldTouches.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/OwnMoves.h"
#include "older/world/map/FaceBook_link.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"

namespace {

// A pull of up to this length counts as none, both when a touch moves and when a step is due.
constexpr float kDeadZone = 5;
constexpr uint8_t kFaint = 100, kClear = 255;
constexpr Rect kTouchArea{55, 40, 300, 250};
constexpr Vec2 kRestingPlace{200, 150};

constexpr float degrees(float radians) { return radians * 180 / std::numbers::pi_v<float>; }

// Windows beside which the character stands still.
bool isBlockedByWindow() {
  constexpr int kBlocking[] = {OpenUi::kGive, OpenUi::kShop, OpenUi::kOwnStall, OpenUi::kCompound,
                               OpenUi::kCrafting};
  return std::ranges::find(kBlocking, nOpenUiState) != std::end(kBlocking);
}

bool isFighting() {
  // The character is only read while the player is in the game; otherwise nothing counts as
  // fighting.
  const int doing = m_bIsPlayerInGame ? Player[1].npc().m_Doing : Doing::kNone;
  return doing == Doing::kMagic || doing == Doing::kAttack;
}

}  // namespace

// ---- Rocker

void Rocker::build(Vec2 center, float radius, Sprite* knob, Sprite* ring, bool follows) {
  m_radius = radius;
  m_follows = follows;
  m_ring = add(ring, center);
  m_knob = add(knob, center);
  place(center);
  showAs(kFaint);
}

void Rocker::place(Vec2 center) {
  // Setting both points together makes the pull zero, so moving the stick can't look like
  // steering.
  m_center = m_target = center;
  for (const WeakPtr<Sprite>& part : {m_ring, m_knob})
    if (part) part->setPosition(center);
}

void Rocker::showAs(uint8_t opacity) {
  for (const WeakPtr<Sprite>& part : {m_ring, m_knob})
    if (part) part->setOpacity(opacity);
}

void Rocker::Active() {
  // A second call changes nothing, so the knob isn't thrown back to the center during a touch.
  if (m_isActive) return;
  m_isActive = true;
  tasks().every(0, "knob", [this](float) { updatePos(); });
  if (m_knob) m_knob->setPosition(m_center);
}

void Rocker::Inactive() {
  m_isActive = m_isTouched = false;
  tasks().cancel("knob");
}

void Rocker::updatePos() {
  // Each call covers half of the remaining way: a knob 40 away is 20 away after one frame and 10
  // after two.
  if (m_knob) m_knob->setPosition(m_knob->position() + (m_target - m_knob->position()) * 0.5f);
}

void Rocker::pull(Vec2 touch) {
  const Vec2 way = touch - m_center;
  // The direction is kept and the length cut. With a radius of 50, a touch at (60, 80) from the
  // center puts the target at (30, 40).
  m_target = way.length() > m_radius ? m_center + way.normalized() * m_radius : touch;
}

void Rocker::release() {
  m_isTouched = false;
  // Only the target returns at once; the knob glides back through updatePos.
  m_target = m_center;
  showAs(kFaint);
  if (!m_knob) return;
  m_knob->stopActions();
  m_knob->setRotation(0);
}

float Rocker::getRad(Vec2 from, Vec2 to) {
  const Vec2 way = to - from;
  const float angle = std::atan2(way.y, way.x);
  // atan2 gives negative angles for the lower half, and a full turn is added to them: straight
  // down becomes 270 degrees instead of -90.
  return angle < 0 ? angle + 2 * std::numbers::pi_v<float> : angle;
}

float Rocker::getAngleSigned() const { return degrees(getRad(m_center, m_target)); }
Vec2 Rocker::getDirection() const { return (m_center - m_target).normalized(); }

void Rocker::setTouchEnabled(bool on) {
  // Only HRocker sets m_listener, so this does nothing for a KSkillRocker.
  if (m_listener) m_listener->enabled = on;
}

bool Rocker::isTrading() { return g_pCoreShell && g_pCoreShell->getTradeState(); }

// ---- HRocker

HRocker* HRocker::HRockerWithCenter(Vec2 center, float radius, Sprite* knob, Sprite* ring, bool follows) {
  HRocker* const rocker = make<HRocker>();
  rocker->initWithCenter(center, radius, knob, ring, follows);
  return rocker;
}

void HRocker::initWithCenter(Vec2 center, float radius, Sprite* knob, Sprite* ring, bool follows) {
  // A following stick ignores the given center and waits at its resting place.
  build(follows ? kRestingPlace : center, radius, knob, ring, follows);
  m_listener = listen({.began = [this](const Touch& touch) { return onTouchBegan(touch); },
                       .moved = [this](const Touch& touch) { onTouchMoved(touch); },
                       .ended =
                           [this](const Touch& touch) {
                             // This must be read before onTouchEnded, which resets both flags.
                             // m_skipsFirstMove is still set if the finger never left the dead
                             // zone.
                             const bool isTap = m_isHeld && m_skipsFirstMove;
                             onTouchEnded();
                             if (isTap) tapBeside(touch.at);
                           },
                       .cancelled = [this](const Touch&) { onTouchEnded(); }});
  startUpdates();
  Active();
}

bool HRocker::isPointOnPad(Vec2 at) const {
  return m_isActive && m_follows && kTouchArea.contains(toOwn(at));
}

// Each of 8 directions has an eighth of the turn; the first one lies around the positive x axis.
int HRocker::directionOf(float degrees) {
  constexpr int kDirections[] = {48, 40, 32, 24, 16, 8, 0, 56};
  // Half a sector is added so that each direction lies around its axis. 90 degrees give 112.5 /
  // 45, index 2 and so 32; 350 degrees give index 8, which the mask wraps to 0 and so 48.
  return kDirections[static_cast<int>(std::floor((degrees + 22.5f) / 45)) & 7];
}

void HRocker::updatePos() {
  // The knob stands still during a blow or a spell, but m_target still follows the finger.
  if (!isFighting()) Rocker::updatePos();
}

void HRocker::updateMovement() {
  // m_isTouched stays set when the finger returns to the middle, so the length of the pull has to
  // be checked as well.
  if (!m_isTouched || !g_pCoreShell || isTrading() || getVelocity() <= kDeadZone) return;
  if (isFighting()) {
    g_pCoreShell->LockSomeoneAction(0);
  } else if (Player[1].npc().m_FreeForCommand && Player[1].m_nTickCount > 0) {  // once in a tick
    g_pCoreShell->Goto(m_direction, 0);
  }
}

bool HRocker::onTouchBegan(const Touch& touch) {
  // m_isHeld turns a second finger away while the first one steers.
  if (!g_pCoreShell || !m_isActive || m_isHeld || isBlockedByWindow() || isTrading()) return false;
  const Vec2 at = toOwn(touch.at);
  if (m_follows ? !isPointOnPad(touch.at) : at.distance(m_center) > m_radius) return false;
  if (m_follows) {
    g_fp->reSet(true);
    Player[1].m_orders.forget(PlayerOrders::kWay);
    _clientOperation = true;
    g_pCoreShell->resetPeopledx();
    // The center moves under the finger, so a following stick starts with no pull.
    place(at);
  } else {
    m_target = at;
  }
  m_isHeld = m_skipsFirstMove = true;
  showAs(kClear);
  return true;
}

void HRocker::onTouchMoved(const Touch& touch) {
  if (!g_pCoreShell || isTrading()) return;
  // onTouchEnded makes the opposite call, also when the touch is cancelled.
  g_pCoreShell->setPadCanMove(0, false);
  const Vec2 at = toOwn(touch.at);
  if (at.distance(m_center) <= kDeadZone) {  // back in the middle he stands
    m_target = m_center;
    return;
  }
  pull(at);
  // The first move beyond the dead zone only drops the attack orders. Steering starts with the
  // next one, and until then the touch still has no direction.
  if (std::exchange(m_skipsFirstMove, false)) {
    Player[1].m_orders.forgetAttacks();
    own::sitsWithGoods();
    return;
  }
  if (m_knob) m_knob->setRotation(-getAngleSigned());
  m_direction = directionOf(getAngleSigned());
  g_pCoreShell->LockSomeoneAction(0);
  g_pCoreShell->LockObjectAction(0);
  m_isTouched = true;
}

// Its touch area is larger than its ring; what stands there can be tapped.
void HRocker::tapBeside(Vec2 at) const {
  // The distance is taken from the resting place, where the ring stood before the touch moved it.
  // With a ring 120 wide, a tap 70 away is passed on and one 50 away isn't.
  if (m_follows && g_GameWorld && m_ring && toOwn(at).distance(kRestingPlace) > m_ring->size().width / 2)
    g_GameWorld->m_touches->tap(at);
}

void HRocker::onTouchEnded() {
  if (g_pCoreShell) g_pCoreShell->setPadCanMove(0, true);
  m_isHeld = false;
  m_skipsFirstMove = true;
  release();
  // place moves the knob too, so a following stick jumps back to its rest instead of gliding.
  if (m_follows) place(kRestingPlace);
}

// ---- KSkillRocker

KSkillRocker* KSkillRocker::KSkillRockerWithCenter(Vec2 center, float radius, Sprite* knob, Sprite* ring,
                                                   bool follows) {
  KSkillRocker* const rocker = make<KSkillRocker>();
  rocker->initWithCenter(center, radius, knob, ring, follows);
  return rocker;
}

void KSkillRocker::initWithCenter(Vec2 center, float radius, Sprite* knob, Sprite* ring, bool follows) {
  build(follows ? Vec2{} : center, radius, knob, ring, follows);
  // A following stick stays hidden until its first touch.
  setVisible(!follows);
  Active();
}

bool KSkillRocker::onTouchBegan(const Touch& touch) {
  if (!m_isActive || isTrading()) return false;
  const Vec2 at = toOwn(touch.at);
  // A fixed stick takes only touches within its radius; a following one starts anywhere.
  if (!m_follows && at.distance(m_center) > m_radius) return false;
  if (m_follows) {
    place(at);
  } else {
    m_target = at;
  }
  setVisible(true);
  showAs(kClear);
  m_isTouched = true;
  return true;
}

void KSkillRocker::onTouchMoved(const Touch& touch) {
  if (!isTrading()) pull(toOwn(touch.at));
}

void KSkillRocker::onTouchEnded() {
  release();
  // Active can set the knob to the center, so place has to come after it.
  Active();
  if (m_follows) place({size().width, -100});  // below the screen
}

void KSkillRocker::setSpritePiont(Vec2 at) {
  Active();
  place(at);
}
