// ZELEntity: changing the action and the direction.
#include "res/tables/ZELPropertyManager.h"
#include "scene/entities/Facing.h"
#include "scene/entities/PartAnimation.h"
#include "scene/entities/Surroundings.h"
#include "scene/entities/ZELEntity.h"

namespace {

constexpr int64_t kAttackHoldMs = 300, kPendingAttackMs = 500;

}  // namespace

void ZELEntity::setAction(ZELEntityAction action, int param) {
  // Once the entity is dead, a late timer or request can't bring it back to another pose.
  if (m_dead && action != ZELEntityAction::Death) return;
  const float seconds = timedActionSeconds(action);
  const bool timed = seconds > 0;
  // A timed action may be set again while it runs, which starts its time afresh; any other is left
  // alone if it is already set.
  if (!timed && action == m_action) return;

  // A flinch plays to its end before the next one begins.
  const ZELCharAnimComponent* body = animationOf(m_bodySprite);
  const bool isFlinching = action == ZELEntityAction::Hurt && m_action == ZELEntityAction::Hurt && body &&
                           body->index + 1 < frameCountOf(*body);
  // The flag is or-ed in, so a restart that is already due isn't lost. A change between walking
  // and running asks for none, nor does a flinch during a flinch: of 6 frames, index 4 still plays
  // on, while at index 5 a new one may start over.
  m_startsOver |= !isFlinching && !(isMoveAction(m_action) && isMoveAction(action));
  m_action = action;
  m_actionParam = timed ? param : 0;
  refreshAnimation();
  startActionSound();

  // The check in `end` doesn't tell two runs of the same action apart, so the old timer must go,
  // or it would cut the new run short.
  stopAction(kTimedActionTag);
  if (!timed) return;
  const auto end = [this, action] {
    if (m_action != action) return;
    // An entity that is still walking goes back to its move animation; standing here would make it
    // glide.
    if (m_walking) {
      applyMoveAnimation(m_moveAction);
    } else {
      setAction(ZELEntityAction::Stand);
    }
  };
  run(act::sequence({act::delay(seconds), act::call(end)}), kTimedActionTag);
}

void ZELEntity::holdPose(ZELEntityAction action, int tag) {
  setAction(action);
  stopAction(tag);
  const auto end = [this, action] {
    if (m_action == action) setAction(ZELEntityAction::Stand);
  };
  run(act::sequence({act::delay(timedActionSeconds(action)), act::call(end)}), tag);
}

bool ZELEntity::canChangeToAction(ZELEntityAction next) const {
  // Whoever has just arrived already stands, although the move animation goes on for a moment.
  const bool hasArrived = isMoveAction(m_action) && isStandingStill();
  return m_animSoundId == 0 ||
         mayInterrupt(*ZELPropertyManager::getInstance()->getCharacterProperty(m_animSoundId),
                      hasArrived ? ZELEntityAction::Stand : m_action, next);
}

void ZELEntity::face(int direction) {
  if (direction == m_direction) return;
  m_direction = direction;
  refreshAnimation();
}

void ZELEntity::setDirection(int direction) {
  if (!isDeadOrDying()) face(direction);
}

int ZELEntity::computeDir8To(Vec2 point) const {
  // At the entity's own position there is no direction to compute, so the present one stays.
  return point == position() ? m_direction : directionOnGround(point - position());
}

void ZELEntity::turnToPosition(Vec2 point) { face(computeDir8To(point)); }

void ZELEntity::updateDirectionToTarget() {
  if (m_stepTarget != position()) face(directionOnScreen(m_stepTarget - position()));
}

void ZELEntity::applyMoveAnimation(ZELEntityAction action) {
  updateDirectionToTarget();
  setAction(action);
}

void ZELEntity::requestAttackAnimation(ZELEntityAction action, int param, Vec2 point) {
  // A new request replaces one that still waits. While the entity walks, the attack is only
  // stored; otherwise it plays at once.
  m_pendingAttack = {action, param, point, entityClockMs() + kPendingAttackMs};
  if (!m_walking) flushPendingAttackAnimation();
}

void ZELEntity::flushPendingAttackAnimation() {
  // Taken out before the checks, so an overdue attack is dropped as well. One requested at 1000
  // may play up to 1500 and is discarded from 1501 on.
  const std::optional<PendingAttack> attack = std::exchange(m_pendingAttack, std::nullopt);
  if (!attack || entityClockMs() > attack->deadlineMs) return;
  turnToPosition(attack->point);
  setAction(attack->action, attack->param);
  beginAttackHold();
}

void ZELEntity::beginAttackHold() { m_attackHoldUntilMs = entityClockMs() + kAttackHoldMs; }

bool ZELEntity::isAttackHoldActive() const { return entityClockMs() < m_attackHoldUntilMs; }
