#include "net/Awaited.h"

#include <algorithm>

#include "core/Singleton.h"
#include "engine/base.h"

namespace {

constexpr int64_t kLeastMs = 3000;  // some servers answer pings while the world is still busy
constexpr int64_t kMostMs = 15000;  // by then a silent connection is given up; also for servers without pings

struct Reached {
  int64_t sentMs = 0;
};

}  // namespace

void Awaited::start() { m_sentMs = engine::app().clock.steadyMs(); }

bool Awaited::isOpen() const {
  if (!m_sentMs) return false;
  const int64_t ageMs = engine::app().clock.steadyMs() - *m_sentMs;
  return ageMs < kLeastMs || (ageMs < kMostMs && singleton<Reached>().sentMs <= *m_sentMs);
}

void Awaited::reached(int64_t sentMs) {
  int64_t& latest = singleton<Reached>().sentMs;
  latest = std::max(latest, sentMs);
}
