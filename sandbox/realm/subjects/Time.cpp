// The server's clock and the ping, which keep the line from falling silent.
#include <ctime>

#include "model/CGameTime.h"
#include "sandbox/realm/Subject.h"

namespace realm {
namespace {

constexpr std::chrono::seconds kAskEvery{5};
constexpr uint64_t kOpeningDay = 1735689600;  // 1 January 2025, from which the game's time counts

void askForTime(World&, Session& session) {
  if (Clock::now() - session.timeAsked < kAskEvery) return;
  session.timeAsked = Clock::now();
  session.send(stNullUserCmd{2, 2});
}

void tellTime(World& world, Session& session) {
  const uint64_t now = std::max<uint64_t>(std::time(nullptr), kOpeningDay);
  session.send(stGameTimeTimerUserCmd{{2, 1}, now - kOpeningDay, now});
  askForTime(world, session);
}

void takeTime(World&, Session&, const stGameTimeConfirmUserCmd&) {
}  // nobody is suspected of a fast clock here

void echo(World&, Session& session, const stNullUserCmd& ping) { session.send(ping); }

const Subject kTime{{
    .handlers =
        {
            on(2, 3, Stage::Playing, "time", takeTime),
            on(2, 4, Stage::Playing, "ping", echo),
        },
    .entered = tellTime,
    .everySecond = askForTime,
}};

}  // namespace
}  // namespace realm
