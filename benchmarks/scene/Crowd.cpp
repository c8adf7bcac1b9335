/*
 * Measures how costs grow with the size of a crowd, and how a town frame compares with LOVE's
 * swarm. The comparisons of two crowd sizes build a new town without GL for each measurement; the
 * one with LOVE keeps one town and one swarm through all rounds.
 */
#include "Bench.h"
#include "engine/LoveSwarm.h"
#include "scene/BusyTown.h"

namespace {

using bench::BusyTown, bench::Gl;

constexpr int kRounds = 5;

double secondsForMoves(int figures) {
  constexpr int kMessages = 10'000;
  BusyTown town(figures, Gl::Without);
  return bench::fastest([&] {
    // The number of messages is the same for any crowd: 400 figures get 25 steps each, 25 figures
    // get 400. A ratio near 1 thus means that a message costs the same in a larger crowd.
    for (int i = 0; i < kMessages; ++i) town.sendMove(i % figures);
  });
}

double secondsForFrame(int figures) { return BusyTown(figures, Gl::Without).medianFrameSeconds(200); }

double moves() {
  return bench::ratioOfMeasured([] { return secondsForMoves(400); }, [] { return secondsForMoves(25); },
                                kRounds);
}

double largerCrowd() {
  return bench::ratioOfMeasured([] { return secondsForFrame(400); }, [] { return secondsForFrame(100); },
                                kRounds);
}

double townAgainstLove() {
  BusyTown town(100, Gl::With);
  bench::LoveSwarm love(bench::WindowedGame::kWindow);
  return bench::ratioOfMeasured([&] { return town.medianFrameSeconds(60); },
                                [&] { return love.medianFrameSeconds(15); }, kRounds);
}

const bench::Row moving{"10,000 move messages with 400 entities, against 25", 1.5, moves};
const bench::Row town{"a town frame with 100 figures and 10 effects, against LOVE's swarm", 0.3,
                      townAgainstLove};
// Four times the figures may take 4.4 times as long, which is linear growth and a tenth more.
const bench::Row crowd{"a town frame without GL with 400 figures, against 100", 4.4, largerCrowd};

}  // namespace
