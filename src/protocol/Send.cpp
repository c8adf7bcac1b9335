/*
 * Turns a message into bytes, stamps them if the record asks for it and hands them to the
 * redirection, if set, or else to the game connection.
 */
#include "protocol/Send.h"

#include <cstddef>
#include <cstring>

#include "engine/engine.h"
#include "net/CGameClient.h"

namespace {

std::atomic<uint64_t> clockBaseMs{0};
std::atomic<bool> clockRuns{false};
RequestSink redirection;

}  // namespace

bool send(const MessageBuilder& message) {
  std::string bytes = message.bytes();
  // Bytes shorter than the header have no room for a stamp.
  if (message.stamped() && bytes.size() >= sizeof(stNullUserCmd)) {
    const uint32_t stamp = messageClock();
    std::memcpy(&bytes[offsetof(stNullUserCmd, timeStamp)], &stamp, sizeof stamp);
  }
  return redirection ? redirection(bytes) : GetGameClient()->SendPackToServer(bytes.data(), bytes.size());
}

bool isConnected() { return GetGameClient()->m_bConnected; }

// The cast wraps after 2^32 ms, about 49.7 days.
uint32_t messageClock() { return clockRuns ? static_cast<uint32_t>(app().clock.wallMs() - clockBaseMs) : 0; }

void setMessageClockBase(uint64_t wallMs) {
  // Base before flag: a thread that sees the clock running also sees its base.
  clockBaseMs = wallMs;
  clockRuns = true;
}
void stopMessageClock() { clockRuns = false; }

void redirectRequests(RequestSink sink) { redirection = std::move(sink); }
