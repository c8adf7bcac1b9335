// Steering the player's character with the HUD's joystick.
#include "gui/hud/ZELGuiMain.h"
#include "protocol/Movement.h"
#include "protocol/Send.h"
#include "render/map/ZELMapLayer.h"
#include "scene/ZELGameScene.h"
#include "scene/connection/ZELNetPing.h"
#include "scene/entities/PlayerNotices.h"
#include "scene/entities/ZELMainPlayer.h"
#include "scene/paths/SteeringRules.h"

namespace {

constexpr size_t kMaxQueuedSteps = 2;

std::optional<GridPoint> nextCell(const ZELMapLayer& map, GridPoint source, GridPoint step, Vec2 stick) {
  const auto isObstacle = [&](GridPoint cell) { return map.isMoveObstacle(cell.x, cell.y); };
  const GridPoint ahead = source + step;
  if (!isObstacle(ahead)) return ahead;
  if (const auto beside = slideAlongObstacle(source, step, stick, isObstacle)) return beside;
  if (map.isPassable(ahead.x, ahead.y)) return ahead;  // only another entity stands there
  return std::nullopt;
}

}  // namespace

void ZELGameScene::updateJoystick() {
  if (!m_mainPlayer) return;
  ZELMainPlayer& player = *m_mainPlayer;
  const bool held = m_hud && m_hud->isJoystickActive(), mayWalk = player.mayWalk();
  if (held || (m_goalActive && !mayWalk)) leaveMoveGoal();
  if (held && !mayWalk) m_hud->resetJoystick();
  if (held && player.m_shopOpen) warnStallCantWalk();
  if (!held || !mayWalk) {
    // Letting go stops the character at the end of its step.
    if (std::exchange(m_joystickSector, kNoStickSector) != kNoStickSector) player.clearQueuedPath();
    return;
  }

  noteUserActivity();
  stopFollow();
  const Vec2 stick = m_hud->getJoystickDir();
  if (stick == Vec2{}) return;
  // What is pressed while the stick is held comes in its turn; only what was before it ends.
  if (m_joystickSector == kNoStickSector) player.breakOffAttack();
  player.m_repeatAttack = false;
  const int sector = stickSector(stick, m_hud->getJoystickPower(), m_joystickSector);
  if (std::exchange(m_joystickSector, sector) != sector) {
    if (!player.m_walking) player.setDirection(facingOfSector(sector));
    player.clearQueuedPath();
  }
  if (player.m_walking && player.m_pathQueue.size() >= kMaxQueuedSteps) return;

  const auto cell =
      nextCell(*m_mapLayer, GridPoint::of(player.getMoveSourceGrid()), stepOfSector(sector), stick);
  if (!cell) return;
  if (player.m_walking) {
    player.appendPathNode(cell->toVec2(), ZELEntityAction::Run);
  } else if (player.m_pathQueue.empty()) {  // a queued point waits until the server has caught up
    player.moveTo(cell->toVec2(), ZELEntityAction::Run);
  }
}

// The cells to queue ahead so that they last for one round trip to the server. Nothing calls this: the stick
// queues kMaxQueuedSteps.
int ZELGameScene::joystickStepCount() const {
  constexpr float kSpareMs = 30;
  const int most = m_mainPlayer && m_mainPlayer->m_riding ? 3 : 2;
  const ZELNetPing& ping = *ZELNetPing::getInstance();
  const int echoMs = ping.m_rttMs;
  if (!m_mainPlayer || ping.m_timedOut || echoMs < 0 || m_mainPlayer->m_moveSpeed <= 0) return most;
  const float stepMs = kMapCellWidth * 1000.f / m_mainPlayer->getMoveSpeed();
  return std::clamp(static_cast<int>(std::ceil((static_cast<float>(echoMs) + kSpareMs) / stepMs)), 1, most);
}

// A move that names the character and isn't paced; the character's own moves are `MoveRequest`s.
void ZELGameScene::sendMoveMessage(uint16_t x, uint16_t y, uint8_t direction, uint8_t speed) {
  if (!m_mainPlayer) return;
  send(CharacterMoves{.head = {.timeStamp = messageClock()},
                      .tempId = m_mainPlayer->m_tempId,
                      .direction = direction,
                      .kind = static_cast<MoveKind>(speed),
                      .x = x,
                      .y = y});
}
