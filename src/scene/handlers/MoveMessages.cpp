// Command 6: entities walk or are placed.
#include "protocol/Movement.h"
#include "scene/entities/Cells.h"
#include "scene/entities/ZELMainPlayer.h"
#include "scene/entities/ZELNpc.h"
#include "scene/handlers/SceneHandlers.h"

namespace {

// A figure that is further behind the server skips its queued steps.
constexpr size_t kMaxQueuedSteps = 3;

template <class Move>
void applyMove(ZELEntity& entity, const Move& move) {
  // A compile-time constant in a plain if: both branches below must compile for characters and for
  // NPCs, though only one can run for each.
  constexpr bool kIsNpc = std::is_same_v<Move, NpcMoves>;
  const Vec2 cell{static_cast<float>(move.x), static_cast<float>(move.y)};
  entity.noteMoveMessage();
  const bool hasPlace = entity.position() != Vec2{};  // else only its data has come
  // An entity without a place can't walk from anywhere, so its first move message puts it down
  // directly, whatever the kind. The old path is cleared first, so that it doesn't lead away from
  // the new place.
  if (move.kind == MoveKind::Placed || !hasPlace) {
    entity.setDirection(move.direction);
    entity.clearPath();
    entity.setWorldPosition(pointOfCell(cell));
  } else if (!entity.m_walking && !entity.isAttackHoldActive()) {
    // An idle entity starts at once. NPCs walk whatever the kind says, while a character runs
    // unless the kind is Walk.
    entity.moveTo(cell, kIsNpc || move.kind == MoveKind::Walk ? ZELEntityAction::Walk : ZELEntityAction::Run);
  } else {
    // With 4 steps waiting, the queue is emptied and the new cell becomes the only one in it. With
    // 3 waiting, they stay and the new cell is the fourth.
    if (entity.m_pathQueue.size() > kMaxQueuedSteps) entity.clearQueuedPath();
    if (kIsNpc) {
      entity.appendPathNode(cell, ZELEntityAction::Walk);
    } else {
      entity.addPathNode(cell);
    }
  }
}

void onCharacterMoves(ZELGameScene& scene, const CharacterMoves& move, const Message& message) {
  if (scene.isMainPlayer(move.tempId)) {
    // The server's cell is recorded at once, while the move itself goes to the player as a
    // command. The own character never goes through applyMove.
    scene.m_serverCellX = move.x;
    scene.m_serverCellY = move.y;
    scene.m_mainPlayer->PushCommand(message);
  } else if (ZELEntity* const character = scene.findEntity(ZELGameScene::Kind::Character, move.tempId)) {
    applyMove(*character, move);
  }
}

void onNpcMoves(ZELGameScene& scene, const NpcMoves& move) {
  if (ZELNpc* const npc = scene.FindNpcByID(move.tempId)) applyMove(*npc, move);
}

void placeOwnCharacter(ZELGameScene& scene, uint32_t x, uint32_t y) {
  const Vec2 point = pointOfCell(static_cast<uint16_t>(x), static_cast<uint16_t>(y));
  // Without a character, or when the point is too far off for a small correction, the scene does
  // the full placing.
  if (!scene.m_mainPlayer || !scene.m_mainPlayer->isSmallCorrection(point))
    return scene.placeMainPlayer(x, y);
  // This path bypasses placeMainPlayer, so the server's cell has to be recorded here before the
  // character is shifted.
  scene.m_serverCellX = x;
  scene.m_serverCellY = y;
  scene.m_mainPlayer->correctPosition(point);
}

void onCharacterPlaced(ZELGameScene& scene, const CharacterPlaced& place) {
  if (scene.isMainPlayer(place.tempId)) {
    placeOwnCharacter(scene, place.x, place.y);
  } else if (ZELEntity* const character = scene.findEntity(ZELGameScene::Kind::Character, place.tempId)) {
    character->setWorldPosition(pointOfCell(place.x, place.y));
  }
}

void onAllOthersLeave(ZELGameScene& scene, const AllOthersLeave&) {
  scene.removeAllOtherEntities();
  // The player's character is the one that stays, but it drops the path it was following.
  if (scene.m_mainPlayer) scene.m_mainPlayer->clearPath();
}

const SceneHandler kHandlers[] = {
    onScene<CharacterMoves>(onCharacterMoves),
    onScene<NpcMoves>(onNpcMoves),
    onScene<OwnPosition>(
        [](ZELGameScene& scene, const OwnPosition& own) { placeOwnCharacter(scene, own.x, own.y); }),
    onScene<CharacterPlaced>(onCharacterPlaced),
    onScene<AllOthersLeave>(onAllOthersLeave),
};

}  // namespace

bool ZELGameScene::parseMoveMessage(const Message& message) { return dispatch(kHandlers, message, *this); }
