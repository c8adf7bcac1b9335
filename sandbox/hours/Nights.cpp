/*
 * Plays one night of a table in hours of up to sixty minutes and prints a line for each. The
 * night's commands join the simulation's before it runs; then come `begin`, a `watch` after each
 * second waited, and an `endHour` for each hour. A failed hour leaves the result false but the
 * night goes on, while an exception ends it.
 */
#include "sandbox/hours/Nights.h"

#include <cstdio>
#include <cstdlib>

bool playNight(const NightRow& row, tour::Simulation simulation, engine::Application& application,
               unsigned minutes) {
  constexpr unsigned kMinutesPerHour = 60, kSecondsPerDrawing = 60;
  constexpr float kSecondsPerMinute = 60;
  const std::unique_ptr<Night> night = row.create(simulation.seed);
  for (const std::string& command : night->commands()) simulation.commands.push_back(command);
  // Stays false until `begin` has returned, so a night that never starts counts as failed.
  bool isWell = false;
  simulation.run(application, [&](tour::Player& player) {
    try {
      std::srand(simulation.seed);  // chooses the random ways
      night->begin(player);
      simulation.framesPerDrawing = simulation.frameRate * kSecondsPerDrawing;  // nobody presses anything
      isWell = true;
      for (unsigned played = 0; played < minutes;) {
        // 100 minutes are played as 60 and 40.
        const unsigned next = std::min(minutes - played, kMinutesPerHour);
        // Reckoned anew for each hour, since `endHour` may itself let time pass.
        const float end = player.seconds() + static_cast<float>(next) * kSecondsPerMinute;
        while (player.seconds() < end) {
          player.input.wait(1);
          night->watch(player);
        }
        played += next;
        const Night::Hour hour = night->endHour(player, next);
        std::printf("%3u min  %s\n", played, hour.numbers.c_str());
        if (!hour.failure.empty()) std::printf("FAILED: %s\n", hour.failure.c_str());
        std::fflush(stdout);
        isWell &= hour.failure.empty();
      }
    } catch (const std::exception& problem) {
      std::printf("FAILED: %s\n", problem.what());
      isWell = false;
    }
  });
  return isWell;
}
