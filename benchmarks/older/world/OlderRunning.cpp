// The older game: the character runs across a whole map, whose regions are read on the way.
#include <GLES2/gl2.h>
#include <SDL.h>

#include <algorithm>

#include "Bench.h"
#include "older/windows/OlderGame.h"
#include "older/world/figures/KNpc.h"
#include "older/world/map/FaceBook_link.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"
#include "protocol/older/Figures.h"
#include "sandbox/data/OlderMapPlace.h"

namespace {

constexpr SampleMap::Cell kWest{24, 56}, kEast{75, 55};
constexpr size_t kMostFrames = 10'000;

// As the server does: it confirms where the character goes. Unlike `feed`, this lets no frame go by.
void answerMoves(OlderSampleGame& game, uint32_t own) {
  for (const std::string& bytes : std::exchange(game.sent, {}))
    if (const auto run = readRecord<Run>({bytes.data(), bytes.size()});
        run && bytes[0] == static_cast<char>(Run::kId)) {
      const std::string answer = olderBytes(FigureRuns{.npc = own, .x = run->x, .y = run->y});
      game.shell.NetMsgCallbackFunc({answer.data(), answer.size()});
    }
}

std::vector<double> runAcross() {
  OlderSampleGame game(OlderSampleGame::kDefaultScreen, true);
  const OlderMapPlace west = OlderMapPlace::of(kWest), east = OlderMapPlace::of(kEast);
  game.enter({.x = west.x, .y = west.y});
  const uint32_t own = ::Player[1].npc().m_ID;
  ::Player[1].m_bRunMode = 1;
  if (!SDL_GL_GetCurrentWindow() || !g_fp->goTo(east.x, east.y)) return {};
  std::vector<double> times;
  while (g_fp->isFollowing() && times.size() < kMostFrames) {
    times.push_back(bench::seconds([&] {
      answerMoves(game, own);
      game.test.frame();
      SDL_GL_SwapWindow(SDL_GL_GetCurrentWindow());
      glFinish();
    }));
  }
  int map = 0, x = 0, y = 0;
  g_ScenePlace->GetSceneFocus(map, x, y);
  return std::abs(x - east.x) < 200 ? times : std::vector<double>();
}

// Both runs have the same frames. The shorter time of each counts, which leaves out what other programs took.
double slowAgainstMedianFrames() {
  std::vector<double> times = runAcross();
  const std::vector<double> again = runAcross();
  if (times.empty() || again.empty()) return -1;
  times.resize(std::min(times.size(), again.size()));
  std::ranges::transform(times, again, times.begin(), [](double a, double b) { return std::min(a, b); });
  const double slow = bench::percentile(times, 99), median = bench::median(times);
  bench::note(textf("%.2f ms against %.2f ms; the longest of %zu frames: %.2f ms", slow * 1000, median * 1000,
                    times.size(), std::ranges::max(times) * 1000));
  return slow / median;
}

const bench::Row running{"older game: 99th percentile of frames running across a map, against median", 3,
                         slowAgainstMedianFrames};

}  // namespace
