/*
 * Turns points of the map into taps, and runs frames while playing the server's part so that the
 * player can walk.
 */
#pragma once
#include "protocol/Movement.h"
#include "scene/entities/EntityFixture.h"

// Adds taps on the world and a server that accepts every move.
class SceneFixture : public EntityFixture {
 protected:
  static constexpr char kTown[] = "fenghuangcheng-main";

  void tapPoint(Vec2 mapPoint) {
    test.frame();
    test.tap(scene().m_entityLayer->toWorld(mapPoint));
  }
  void tapEntity(const ZELEntity& entity) {
    const Rect box = entity.getTouchBoundingBox();
    tapPoint({box.x + box.width / 2, box.y + box.height / 2});
  }

  // Frames last 0.05 s, so play(0.2f) runs 4. Each new MoveRequest is echoed back as the player's
  // own move, and m_answered marks where the next frame resumes.
  void play(float seconds) {
    for (int frame = 0; frame < static_cast<int>(seconds * 20); ++frame) {
      test.frame(0.05f);
      const std::vector<MoveRequest> moves = allSent<MoveRequest>();
      for (; m_answered < moves.size(); ++m_answered) {
        const MoveRequest& move = moves[m_answered];
        feed(CharacterMoves{.tempId = kOwnId, .kind = move.kind, .x = move.x, .y = move.y});
      }
    }
  }

 private:
  size_t m_answered = 0;
};
