// The server's clock and the ping, which keep the connection from going silent.
#include "protocol/Time.h"

#include <ctime>

#include "sandbox/realm/Service.h"

namespace realm {
namespace {

constexpr auto kAskInterval = 5s;
constexpr uint64_t kOpeningDay = 1735689600;  // 1 January 2025, from which the game's time counts

void askForTime(Player& player) {
  player.send(TimeRequest{});
  player.after(kAskInterval, askForTime);
}

void sendTime(Player& player) {
  const uint64_t now = std::max<uint64_t>(Clock::wallSeconds(), kOpeningDay);
  player.send(stGameTimeTimerUserCmd{.gameTime = now - kOpeningDay, .realTime = now});
  askForTime(player);
}

const Service kTime{
    on<stGameTimeConfirmUserCmd>("time", [](Player&, const stGameTimeConfirmUserCmd&) {}),  // not checked
    on<Ping>("ping", [](Player& player, const Ping& ping) { player.send(ping); }),
    when(events::entered, sendTime, entry::Time),
};

}  // namespace
}  // namespace realm
