/*
 * Decides whether an automatic reconnect may begin and how long each attempt waits. `start` opens
 * a series and records its time, `getRetryDelaySec` reads the delay for `m_attempt`, and `finish`
 * closes the series.
 */
#include "scene/connection/ZELAutoReconnect.h"

#include <algorithm>

#include "core/Singleton.h"
#include "engine/engine.h"
#include "scene/connection/Refusal.h"

namespace {

constexpr int64_t kRecentMs = 600000;
constexpr int kMostRecentStarts = 5;
constexpr float kRetryDelays[] = {0.5f, 2, 3, 5, 5, 8, 10, 10};

}  // namespace

ZELAutoReconnect* ZELAutoReconnect::getInstance() { return &singleton<ZELAutoReconnect>(); }

void ZELAutoReconnect::rememberCharacter(const std::string& name) {
  m_character = name;
  m_kickedElsewhere = false;
  m_entryRefusal = -1;
}

bool ZELAutoReconnect::canStart() const {
  const int refusal = m_entryRefusal;
  // The sign is tested first, since -1 stands for no refusal and the cast would make it code 255.
  const bool isRefused = refusal >= 0 && !Refusal::of(static_cast<uint8_t>(refusal)).retried;
  if (m_character.empty() || m_kickedElsewhere || isRefused) return false;
  const int64_t now = app().clock.steadyMs();
  // Only `start` drops old entries, so they are left out of the count here.
  const auto recent = std::count_if(m_startTimes.begin(), m_startTimes.end(),
                                    [&](int64_t start) { return now - start < kRecentMs; });
  return recent < kMostRecentStarts;
}

void ZELAutoReconnect::start() {
  const int64_t now = app().clock.steadyMs();
  while (!m_startTimes.empty() && now - m_startTimes.front() >= kRecentMs) m_startTimes.pop_front();
  m_startTimes.push_back(now);
  m_attempt = 0;
  m_active = true;
}

void ZELAutoReconnect::finish() {
  m_active = false;
  m_attempt = 0;
}

float ZELAutoReconnect::getRetryDelaySec() const {
  // Attempt 0 waits 0.5 s, attempt 7 waits 10 s, and 8 is past the table and gives -1.
  return m_attempt < std::size(kRetryDelays) ? kRetryDelays[m_attempt] : -1;
}
