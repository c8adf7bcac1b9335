/*
 * Handles a few kinds of message on the socket thread and shares values with the main thread
 * through atomics. The main thread publishes the player's id and the time bases; the hook notes
 * when each message came, records refusals and ping echoes, and builds time replies from the
 * published values. Its result tells whether the message goes no further.
 */
#include "scene/connection/SocketHook.h"

#include <atomic>

#include "engine/engine.h"
#include "net/AppState.h"
#include "net/CGameClient.h"
#include "protocol/Login.h"
#include "protocol/Send.h"
#include "protocol/Time.h"
#include "scene/connection/Refusal.h"
#include "scene/connection/ZELAutoReconnect.h"
#include "scene/connection/ZELNetPing.h"

namespace {

std::atomic<uint32_t> s_hookPlayerId{0};
std::atomic<uint64_t> s_hookServerTimeSec{0}, s_hookServerTimeSyncMs{0}, s_hookTickBaseMs{0};
std::atomic<int64_t> s_hookLastReceiveMs{0};

void answerTimeRequest(uint64_t nowMs) {
  // A base of 0 means that nothing is published yet; the reply then carries 0 instead of a time
  // counted from it.
  const uint64_t baseMs = s_hookTickBaseMs, syncMs = s_hookServerTimeSyncMs;
  const int64_t passedMs = static_cast<int64_t>(nowMs - syncMs);  // negative once the clock is set back
  // With the clock set back by 5000 ms, `passedMs / 1000` is -5, and the unsigned addition wraps
  // around to five seconds less.
  send(stGameTimeConfirmUserCmd{
      .head = {.timeStamp = baseMs ? static_cast<uint32_t>(nowMs - baseMs) : 0},
      .tempId = s_hookPlayerId,
      .gameTime = syncMs ? s_hookServerTimeSec + static_cast<uint64_t>(passedMs / 1000) : 0});
}

}  // namespace

void installSocketHook() {
  // Singletons are created on the main thread only.
  ZELNetPing::getInstance();
  ZELAutoReconnect::getInstance();
  // Set last, because from here on the socket thread can enter the hook, which uses both
  // singletons.
  GetGameClient()->m_pfnPacketHook = socketMessageHook;
}

void removeSocketHook() { GetGameClient()->m_pfnPacketHook = nullptr; }

void resetSocketHook() {
  publishToSocketHook({});
  s_hookLastReceiveMs = 0;
}

void publishToSocketHook(const HookValues& values) {
  s_hookPlayerId = values.playerId;
  s_hookServerTimeSec = values.serverTimeSec;
  s_hookServerTimeSyncMs = values.serverTimeSyncMs;
  s_hookTickBaseMs = values.tickBaseMs;
}

int64_t lastSocketReceiveMs() { return s_hookLastReceiveMs; }

bool socketMessageHook(const char* body, size_t length) {
  s_hookLastReceiveMs = app().clock.steadyMs();
  const Message message(body, length);
  const MessageId id = idOf(message);
  if (id == stLoginFailUserCmd::kId) {
    const auto* const refusal = message.as<stLoginFailUserCmd>();
    // Only a refusal that comes while no player id is published counts as one of entry;
    // `kSessionInUse` is noted below in either case.
    if (refusal && s_hookPlayerId == 0) ZELAutoReconnect::getInstance()->m_entryRefusal = refusal->code;
    if (refusal && refusal->code == Refusal::kSessionInUse)
      ZELAutoReconnect::getInstance()->m_kickedElsewhere = true;
    return refusal != nullptr;
  }
  if (id == Ping::kId) {
    ZELNetPing::getInstance()->onEchoReceived();
    return true;
  }
  if (id == TimeRequest::kId && bInBackground) {
    answerTimeRequest(static_cast<uint64_t>(app().clock.wallMs()));
    return true;
  }
  return false;
}
