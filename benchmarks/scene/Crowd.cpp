#include <vector>

#include "Bench.h"
#include "protocol/Movement.h"
#include "scene/ZELGameScene.h"
#include "support/TestGame.h"

namespace {

// Other players around the character in town. They walk one cell east and back.
class Crowd {
 public:
  explicit Crowd(int size) : m_size(size) {
    game.enterMap("fenghuangcheng-main", kCenterX, kCenterY);
    for (int i = 0; i < size; ++i)
      game.addCharacter(kFirstId + i, "HiệpKhách" + std::to_string(i), homeX(i), homeY(i));
  }

  void moveNext() {
    const int figure = m_moves % m_size;
    const bool outward = m_moves++ / m_size % 2 == 0;
    const auto move = withId(CharacterMoves{.tempId = kFirstId + figure,
                                            .direction = outward ? kEast : kWest,
                                            .kind = MoveKind::Walk,
                                            .x = static_cast<uint16_t>(homeX(figure) + outward),
                                            .y = homeY(figure)});
    game.scene().processPacket(Message(reinterpret_cast<const char*>(&move), sizeof move));
  }

  TestGame game;

 private:
  static constexpr uint32_t kFirstId = 1000;
  static constexpr int kCenterX = 45, kCenterY = 54, kSide = 10;  // larger crowds share the same cells
  static constexpr uint8_t kEast = 2, kWest = 6;

  static uint16_t homeX(int figure) { return kCenterX - kSide / 2 + figure % kSide; }
  static uint16_t homeY(int figure) { return kCenterY - kSide / 2 + figure / kSide % kSide; }

  int m_size, m_moves = 0;
};

double secondsForMoves(int figures) {
  constexpr int kMessages = 10'000;
  Crowd crowd(figures);
  return bench::fastest([&] {
    for (int i = 0; i < kMessages; ++i) crowd.moveNext();
  });
}

double secondsForFrames(int figures) {
  constexpr int kFramesPerStep = 25;
  Crowd crowd(figures);
  return bench::fastest([&] {
    for (int frame = 0; frame < kFramesPerStep; ++frame) {
      for (int i = 0; i < figures / kFramesPerStep; ++i) crowd.moveNext();
      crowd.game.test.frame();
    }
  });
}

const bench::Row moves{"10,000 move messages with 400 entities, against 25", 1.5,
                       [] { return secondsForMoves(400) / secondsForMoves(25); }};
const bench::Row town{"a frame in town without GL with 400 walking figures, against 100", 4.4,
                      [] { return secondsForFrames(400) / secondsForFrames(100); }};

}  // namespace
