// The character runs across a large map, so that tiles and objects keep coming into view.
#include <algorithm>
#include <filesystem>

#include "Bench.h"
#include "protocol/Movement.h"
#include "sandbox/data/DataBundle.h"
#include "sandbox/data/MapWriter.h"
#include "scene/LargeMap.h"
#include "scene/WindowedGame.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

constexpr int kRepeats = 7;  // of the sample field in each direction
constexpr size_t kMostFrames = 20'000;

// As the server does: every step is confirmed.
void answerMoves(TestGame& game) {
  for (const MoveRequest& move : game.allSent<MoveRequest>()) {
    const MessageBuilder answer(CharacterMoves{.tempId = TestGame::kOwnId,
                                               .direction = move.direction,
                                               .kind = move.kind,
                                               .x = move.x,
                                               .y = move.y});
    game.scene().processPacket(answer.message());
  }
  game.sent.clear();
}

// The seconds of each frame; empty if the character doesn't arrive.
std::vector<double> runAcross(const LargeMap& map) {
  bench::WindowedGame game(bench::Gl::With);
  writeFile(app().files.writableFolder() + "data/map/large.map", asText(mapFileBytes(map.file)));
  game.enterMap("large", map.start.x, map.start.y);
  game.scene().gotoGrid(map.goal.x, map.goal.y, true);
  std::vector<double> times;
  while (game.scene().m_goalActive && times.size() < kMostFrames) {
    times.push_back(bench::seconds([&] {
      answerMoves(game);
      game.frame();
    }));
  }
  const Vec2 goal{static_cast<float>(map.goal.x), static_cast<float>(map.goal.y)};
  return game.isAsAsked() && game.player().getMapGrid() == goal ? times : std::vector<double>();
}

// Both runs have the same frames. The shorter time of each counts, which leaves out what other programs took.
double slowAgainstMedianFrames() {
  const LargeMap map = makeLargeMap(kRepeats);
  std::vector<double> times = runAcross(map);
  const std::vector<double> again = runAcross(map);
  if (times.empty() || times.size() != again.size()) return -1;
  std::ranges::transform(times, again, times.begin(), [](double a, double b) { return std::min(a, b); });
  const double slow = bench::percentile(times, 99), median = bench::median(times);
  bench::note(textf("%.2f ms against %.2f ms; the longest of %zu frames on %d x %d cells: %.2f ms",
                    slow * 1000, median * 1000, times.size(), map.file.width, map.file.height,
                    std::ranges::max(times) * 1000));
  return slow / median;
}

const bench::Row running{"99th percentile of frames running across a large map, against median", 3,
                         slowAgainstMedianFrames};

}  // namespace
