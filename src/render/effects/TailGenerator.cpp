/*
 * Decides at each step whether one spawner fires now. The clock runs backwards: the time passed is
 * `lastRemaining` minus the remaining life, and some repeating kinds restart it by storing the
 * present value. `fireCount` is only read here, so the caller has to raise it after a true result,
 * or the once-only kinds would fire again.
 */
#include "render/effects/TailGenerator.h"

#include <numeric>

#include "render/effects/MagicText.h"

namespace {

int truncated(float value) { return static_cast<int>(std::clamp(value, -1e9f, 1e9f)); }

std::vector<int> parseSchedule(std::string_view text) {
  std::vector<int> pauses;
  while (!text.empty()) {
    pauses.push_back(leadingInteger(text));
    const size_t comma = text.find(',');
    text = comma == std::string_view::npos ? "" : text.substr(comma + 1);
  }
  return pauses;
}

}  // namespace

bool stTailGenerator::runGenerator(float remaining, float dt, bool lifeIsLimited, Vec2 position) {
  const float passed = lastRemaining - remaining;
  const auto restartIf = [&](bool due) {
    if (due) lastRemaining = remaining;
    return due;
  };
  switch (kind) {
    case SpawnTiming::BeforeEnd: return fireCount == 0 && remaining < interval;
    case SpawnTiming::AfterStart: return fireCount == 0 && passed > interval;
    case SpawnTiming::FirstStep: return fireCount == 0 && lifeIsLimited;
    case SpawnTiming::EveryInterval: return restartIf(remaining > 0 && passed > interval);
    case SpawnTiming::EveryOtherInterval:
      // The clock restarts before the toss, so a lost toss costs a whole interval.
      return restartIf(remaining != 0 && passed > interval) && std::rand() % 2 == 1;
    // Picks a moment more than 0.1 s before the end, then acts as AfterStart from the next step
    // on.
    case SpawnTiming::RandomMoment: {
      const int spanMs = truncated((lastRemaining - 0.1f) * 1000);
      interval = spanMs < 1 ? 0 : static_cast<float>(std::rand() % spanMs) / 1000;
      kind = SpawnTiming::AfterStart;
      return false;
    }
    case SpawnTiming::EveryTimer:
      timer += dt;
      if (timer < interval) return false;
      timer = 0;
      return true;
    // With `interval` 1 and 0.25 s passed, the chance is one in 4 + 2 = 6.
    case SpawnTiming::RandomlyOften:
      return restartIf(remaining != 0 && passed > 0.0001f) &&
             std::rand() % (truncated(interval / passed) + 2) == 0;
    case SpawnTiming::EveryDistance:
      // Vertical distance counts double: 15 pixels down equal 30 across.
      if (std::hypot(position.x - lastPos.x, 2 * (position.y - lastPos.y)) <= interval) return false;
      lastPos = position;
      return true;
    case SpawnTiming::Schedule: {
      if (schedule.empty()) schedule = parseSchedule(params);
      if (remaining == 0 || static_cast<size_t>(fireCount) >= schedule.size()) return false;
      // The pauses add up from the start: "500,300" fires after 0.5 s and after 0.8 s.
      return passed > std::accumulate(schedule.begin(), schedule.begin() + fireCount + 1, 0.f) / 1000;
    }
    default: return false;
  }
}
