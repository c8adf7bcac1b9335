// ZELEntity: walking along the path, its speed, and the cell that the entity blocks.
#include "render/map/ZELMapLayer.h"
#include "res/tables/ZELPropertyManager.h"
#include "scene/entities/Cells.h"
#include "scene/entities/FigurePose.h"
#include "scene/entities/PartAnimation.h"
#include "scene/entities/Surroundings.h"
#include "scene/entities/ZELEntity.h"

namespace {

constexpr float kMaxSecondsPerFrame = 0.25f;  // a long frame doesn't carry an entity over several cells
constexpr int64_t kStandAfterMs = 350;
constexpr int64_t kNextStepMs = 80;  // the steps of others may arrive one by one, a little apart
constexpr int64_t kStaleWalkMs = 651;
constexpr int kWalkLevel = 1, kRunLevel = 2, kRideLevel = 3;
constexpr float kCellMs = kMapCellWidth * 1000;  // divided by the milliseconds per cell: pixels per second

// What is left of a step, at the velocity that leads to its end. The faster axis counts: on the other one,
// the moves may be too small to change the position.
float secondsFor(Vec2 way, Vec2 velocity) {
  if (velocity == Vec2{}) return 0;
  const bool isAcross = std::abs(velocity.x) > std::abs(velocity.y);
  return std::max(isAcross ? way.x / velocity.x : way.y / velocity.y, 0.f);
}

}  // namespace

Vec2 ZELEntity::getMapGrid() const { return cellOfPoint(position()); }

Vec2 ZELEntity::getMoveSourceGrid() const {
  if (!m_pathQueue.empty()) return cellOfPoint(m_pathQueue.back());
  return m_walking ? cellOfPoint(m_stepTarget) : getMapGrid();
}

// ---- Path orders

bool ZELEntity::refusesPathOrders() const { return isDeadOrDying() || isAttackHoldActive(); }

void ZELEntity::moveTo(Vec2 cell, ZELEntityAction action) {
  if (refusesPathOrders()) return;
  m_moveAction = action;
  m_pathQueue.clear();
  startStep(pointOfCell(cell));
}

void ZELEntity::appendPathNode(Vec2 cell, ZELEntityAction action) {
  if (!m_walking) {
    moveTo(cell, action);
  } else if (!refusesPathOrders()) {
    m_moveAction = action;
    addPathNode(cell);
  }
}

void ZELEntity::setPath(const std::deque<Vec2>& cells) {
  if (refusesPathOrders()) return;
  m_pathQueue.clear();
  if (cells.empty()) return;
  for (const Vec2 cell : cells) addPathNode(cell);
  m_moveAction = ZELEntityAction::Run;
  if (!m_walking) startQueuedStep();
}

void ZELEntity::addPathNode(Vec2 cell) { m_pathQueue.push_back(pointOfCell(cell)); }

void ZELEntity::noteMoveMessage() { m_lastMoveMessageMs = entityClockMs(); }

void ZELEntity::stopWalking() {
  m_pathQueue.clear();
  m_walking = false;
  m_velocity = {};
  if (isMoveAction(m_action)) setAction(ZELEntityAction::Stand);
}

void ZELEntity::clearPath() {
  m_lastMoveMessageMs = 0;
  stopWalking();
}

void ZELEntity::setWorldPosition(Vec2 point) {
  setPosition(point);
  m_idleSinceMs = 0;
  stopWalking();
}

// ---- Steps

void ZELEntity::startStep(Vec2 point) {
  m_stepTarget = point;
  m_walking = true;
  beginMoveSegment();
  applyMoveAnimation(m_moveAction);
  onPathNodeStarted(point);
}

void ZELEntity::startQueuedStep() {
  const Vec2 point = m_pathQueue.front();
  m_pathQueue.pop_front();
  startStep(point);
}

void ZELEntity::beginMoveSegment() {
  m_idleSinceMs = 0;
  const Vec2 way = m_stepTarget - position();
  const float speed = getMoveSpeed(), rowSpeed = speed / 2;
  const float seconds = speed > 0 ? std::max(std::abs(way.x) / speed, std::abs(way.y) / rowSpeed) : 0;
  m_velocity = seconds > 0 ? Vec2{way.x / seconds, way.y / seconds} : Vec2{};
  m_stepDueMs = entityClockMs() + static_cast<int64_t>(seconds * 1000);
  updateDynamicObstacle(cellOfPoint(m_stepTarget));
}

void ZELEntity::advanceWalk(float dt) {
  float left = std::min(dt, kMaxSecondsPerFrame);
  while (m_walking && left > 0) {
    const float needed = secondsFor(m_stepTarget - position(), m_velocity);
    if (left < needed) {
      setPosition(position() + m_velocity * left);
      return;
    }
    setPosition(m_stepTarget);
    left -= needed;
    finishStep();
  }
}

void ZELEntity::finishStep() {
  m_walking = false;
  if (m_pendingAttack) {
    m_pathQueue.clear();
    flushPendingAttackAnimation();
  } else if (m_pathQueue.empty()) {
    if (!isAttackAnimPlaying() && (IsMainRole() || !isMoveAction(m_action)))
      setAction(ZELEntityAction::Stand);
  } else if (canStartNextPathNode()) {
    startQueuedStep();
  }
}

// A short pause between two steps keeps the move animation.
void ZELEntity::standAfterPause() {
  const int64_t now = entityClockMs();
  if (m_idleSinceMs == 0) m_idleSinceMs = now;
  const int64_t pauseMs = IsMainRole() || !m_pathQueue.empty() ? kStandAfterMs : kNextStepMs;
  if (now - m_idleSinceMs >= pauseMs) setAction(ZELEntityAction::Stand);
}

void ZELEntity::updateMovement(float dt) {
  if (m_walking && isDeadOrDying()) stopWalking();
  // A point that had to wait for the server is taken up as soon as it may be.
  if (!m_walking && !m_pathQueue.empty() && !refusesPathOrders() && canStartNextPathNode()) startQueuedStep();
  advanceWalk(dt);

  if (!m_walking) {
    if (isMoveAction(m_action)) standAfterPause();
  } else if (!IsMainRole() && m_lastMoveMessageMs != 0 &&
             entityClockMs() - std::max(m_lastMoveMessageMs, m_stepDueMs) >= kStaleWalkMs) {
    // After slow frames the figure is behind the server, which has it at the end of its path already.
    const Vec2 destination = m_pathQueue.empty() ? m_stepTarget : m_pathQueue.back();
    clearPath();
    setPosition(destination);
  }
  syncDynamicObstacle();
}

// ---- Speed

int ZELEntity::speedLevel() const {
  if (m_state578On && !m_riding) return kWalkLevel;
  int level = m_speedLevel;
  if (level <= 0)
    level = m_moveAction == ZELEntityAction::Walk ? kWalkLevel : m_riding ? kRideLevel : kRunLevel;
  return level > kRunLevel && !serverAcceptsRideSpeed() ? kRunLevel : level;
}

float ZELEntity::getMoveSpeed() const {
  if (m_moveSpeed <= 0) return 0;
  const float factor = moveSpeedSafetyFactor();
  return static_cast<float>(speedLevel()) * kCellMs / (m_moveSpeed * (factor > 0 ? factor : 1));
}

// A model that gives a step length moves as far in one cycle of its animation as its feet do.
void ZELEntity::updateMoveSpeedLevel(int frameCount) {
  if (m_animSoundId == 0) return;
  int index = animationIndexOf(m_action);
  if (m_riding) index = (m_action == ZELEntityAction::Walk ? Pose::RidingWalk : Pose::RidingRun) + 1;
  const uint32_t key = m_animSoundId << 8 | static_cast<uint8_t>(index);
  if (key == m_speedLevelKey && m_speedLevel > 0) return;

  const CharacterAction* entry = ZELPropertyManager::getInstance()
                                     ->getCharacterProperty(isPlayerFigure() ? 0 : m_animSoundId)
                                     ->action(index);
  int level = 0;
  if (entry && entry->stepLength > 0) {
    const double cycleMs = (frameCount >= 1 ? frameCount : 8) * (entry->frameMs > 0 ? entry->frameMs : 100.0);
    level = static_cast<int>(std::clamp<double>(cycleMs * entry->stepLength / kCellMs + 0.5, kWalkLevel,
                                                m_riding ? kRideLevel : kRunLevel));
  }
  if (level == 0 || frameCount >= 1) m_speedLevelKey = key;
  if (level == m_speedLevel) return;
  m_speedLevel = level;
  if (m_walking) beginMoveSegment();
}

void ZELEntity::applyMoveAnimationSpeed() {
  constexpr float kShortestCycleMs = 120;
  if (!isMoveAction(m_action) || m_moveSpeed <= 0 || m_state333On) return;
  const ZELCharAnimComponent* body = animationOf(m_bodySprite);
  updateMoveSpeedLevel(body ? frameCountOf(*body) : 0);
  for (const Sprite* part : {m_horseSprite, m_bodySprite})
    if (ZELCharAnimComponent* animation = animationOf(part))
      animation->frameDurationMs =
          std::max(m_moveSpeed, kShortestCycleMs) / static_cast<float>(frameCountOf(*animation));
}

// ---- The blocked cell

void ZELEntity::updateDynamicObstacle(Vec2 cell) {
  const bool blocks = shouldBlockPath();
  if (blocks && m_obstacleCell == cell) return;
  removeDynamicObstacle();
  ZELMapLayer* layer = currentMapLayer();
  if (!blocks || !layer) return;
  layer->addDynamicObstacle(static_cast<int>(cell.x), static_cast<int>(cell.y));
  m_obstacleCell = cell;
  m_obstacleLayer = layer;
}

// A walking entity blocks the cell that it is walking to.
void ZELEntity::syncDynamicObstacle() {
  updateDynamicObstacle(cellOfPoint(m_walking ? m_stepTarget : position()));
}

void ZELEntity::removeDynamicObstacle() {
  const std::optional<Vec2> cell = std::exchange(m_obstacleCell, std::nullopt);
  if (cell && m_obstacleLayer)
    m_obstacleLayer->removeDynamicObstacle(static_cast<int>(cell->x), static_cast<int>(cell->y));
}
