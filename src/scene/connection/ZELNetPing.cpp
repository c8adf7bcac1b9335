#include "scene/connection/ZELNetPing.h"

#include "core/Singleton.h"
#include "engine/engine.h"
#include "protocol/Send.h"
#include "protocol/Time.h"

ZELNetPing* ZELNetPing::getInstance() { return &singleton<ZELNetPing>(); }

void ZELNetPing::update(float dt) {
  // The exchange lets either the time-out or an echo on the socket thread finish a ping, never both.
  if (app().clock.steadyMs() - m_sentAtMs >= kTimeoutMs && m_awaitingEcho.exchange(false)) {
    m_timedOut = true;
    m_rttMs = kTimeoutMs;
  }
  m_elapsed += dt;
  if (m_awaitingEcho || m_elapsed < kIntervalSeconds) return;
  m_elapsed = 0;
  sendPing();
}

void ZELNetPing::sendPing() {
  // Set first: on a fast connection the echo arrives before `send` returns.
  m_sentAtMs = app().clock.steadyMs();
  m_awaitingEcho = true;
  if (!send(Ping{})) m_awaitingEcho = false;
}

void ZELNetPing::onEchoReceived() {
  if (!m_awaitingEcho.exchange(false)) return;
  m_rttMs = static_cast<int32_t>(std::clamp<int64_t>(app().clock.steadyMs() - m_sentAtMs, 0, INT32_MAX));
  // After a time-out this may be the late echo of the ping before.
  if (!m_timedOut.exchange(false)) m_reachedMs = +m_sentAtMs;
}

void ZELNetPing::reset() {
  m_awaitingEcho = false;
  m_rttMs = -1;
  m_timedOut = false;
  m_sentAtMs = m_reachedMs = 0;
  m_elapsed = 0;
}
