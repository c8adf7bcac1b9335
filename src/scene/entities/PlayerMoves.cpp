// ZELMainPlayer: reporting its steps to the server, and the server's answers.
#include "gui/windows/rankings/ZELGuiProgressBarDlg.h"
#include "protocol/Movement.h"
#include "protocol/Send.h"
#include "scene/ZELGameScene.h"
#include "scene/connection/ZELNetPing.h"
#include "scene/entities/Cells.h"
#include "scene/entities/MovePacer.h"
#include "scene/entities/Surroundings.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

// Stands in for the round trip when the ping has timed out or its measured value is negative.
constexpr int kAssumedRoundTripMs = 150;
constexpr float kSmoothCorrectionCells = 2.5f;  // a walk survives a correction up to this size
constexpr float kLongestCorrectionCells = 12;   // a longer way is a journey, which replaces the move goal

// The longer axis decides, so 3 cells across and 1 down make 3, and a diagonal step counts as one.
// The result keeps its fraction.
float cellDistance(Vec2 from, Vec2 to) {
  return std::max(std::abs(to.x - from.x) / kMapCellWidth, std::abs(to.y - from.y) / kMapCellHeight);
}

}  // namespace

MovePace ZELMainPlayer::movePace() const { return {m_moveSpeed, getMoveSpeed(), m_riding, m_state578On}; }

uint32_t ZELMainPlayer::serverMinGapMs(int cells) const { return movePace().minGapMs(cells); }

// Rounds the way to whole cells, with at least one: 2.4 cells count as 2, and 0.3 as 1. An invalid
// pace also counts as one cell. Both output pointers may be null.
uint32_t ZELMainPlayer::moveIntervalMsFor(Vec2 point, uint32_t* gapOut, int* cellsOut) const {
  const MovePace pace = movePace();
  const int cells =
      pace.isValid() ? std::max(static_cast<int>(std::lround(cellDistance(position(), point))), 1) : 1;
  if (gapOut) *gapOut = pace.minGapMs(cells);
  if (cellsOut) *cellsOut = cells;
  return pace.intervalMs(cells);
}

int ZELMainPlayer::maxOutstandingMoves() const {
  const ZELNetPing* ping = ZELNetPing::getInstance();
  const int measured = ping->m_rttMs;
  return movePace().maxOutstanding(ping->m_timedOut || measured < 0 ? kAssumedRoundTripMs : measured);
}

bool ZELMainPlayer::canStartNextPathNode() { return m_pacer->hasRoom(); }

void ZELMainPlayer::onPathNodeStarted(Vec2 point) {
  ZELGuiProgressBarDlg::shutDownAll();
  sendMovePacket(point);
}

// Without a connection the step is dropped, not queued. The direction is fixed here, whereas
// riding, walking or running is read only when the step is sent.
void ZELMainPlayer::sendMovePacket(Vec2 point) {
  if (!isConnected()) return;
  MovePacer::PendingMove move{.target = point, .direction = m_direction};
  move.intervalMs = moveIntervalMsFor(point, &move.gapMs, &move.cells);
  m_pacer->add(move);
  sendPendingMoves();
}

// Sends each move that the pacer releases at this moment. Those it holds back wait for a later
// call, which comes from the next step, a server answer or the frame update.
void ZELMainPlayer::sendPendingMoves() {
  const uint32_t now = entityClockMs32();
  while (const auto move = m_pacer->takeDue(now, movePace(), maxOutstandingMoves())) {
    const Vec2 cell = cellOfPoint(move->target);
    send(MoveRequest{.head = {.timeStamp = static_cast<uint32_t>(app().clock.wallMs())},
                     .direction = static_cast<uint8_t>(move->direction),
                     .kind = m_riding       ? MoveKind::Ride
                             : m_state578On ? MoveKind::Walk
                                            : MoveKind::Run,
                     .x = static_cast<uint16_t>(static_cast<int>(cell.x)),
                     .y = static_cast<uint16_t>(static_cast<int>(cell.y))});
  }
}

void ZELMainPlayer::discardPendingMoves() { m_pacer->discardPending(); }

// Steps of the abandoned path that haven't been sent yet must not reach the server, so they go
// together with the path.
void ZELMainPlayer::clearPath() {
  ZELEntity::clearPath();
  discardPendingMoves();
}

void ZELMainPlayer::setWorldPosition(Vec2 point) {
  ZELEntity::setWorldPosition(point);
  m_pacer->reset();
}

// Only a Placed answer to this character moves it. Its other answers are merely a chance to send
// what was waiting.
void ZELMainPlayer::handleMoveAnswer(const CharacterMoves& answer) {
  m_pacer->noteAnswer();
  if (answer.tempId != m_tempId) return;
  if (answer.kind != MoveKind::Placed) {
    sendPendingMoves();
    return;
  }
  correctPosition(pointOfCell(answer.x, answer.y));
}

bool ZELMainPlayer::isSmallCorrection(Vec2 point) const {
  return cellDistance(position(), point) <= kSmoothCorrectionCells;
}

void ZELMainPlayer::correctPosition(Vec2 point) {
  // Computed before the position changes, because the interval depends on the distance to the
  // point. Afterwards that distance would be 0 and count as one cell.
  const uint32_t nextSendMs = entityClockMs32() + moveIntervalMsFor(point);
  ZELGameScene* scene = ZELGameScene::getInstance();
  if (scene && cellDistance(position(), point) > kLongestCorrectionCells) scene->dropMoveGoal();
  // While walking, a correction of 2 cells keeps the walk and starts its segment anew. One of 5
  // cells places the character and lets it stand, and one of 13 also drops the move goal.
  if (m_walking && isSmallCorrection(point)) {
    setPosition(point);
    beginMoveSegment();
  } else {
    setWorldPosition(point);
    setAction(ZELEntityAction::Stand);
  }
  // Has to come last, since setWorldPosition() resets the pacer and would discard this note.
  m_pacer->notePlacement(point, nextSendMs);
}
