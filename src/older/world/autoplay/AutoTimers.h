#pragma once
// Times of automatic play, by the steady clock: how often its steps run depends on the frame rate.
#include <cstdint>
#include <optional>

#include "engine/base/App.h"
#include "engine/base/Clock.h"

class AutoPause {  // over until it is started
 public:
  void start(int64_t ms) { m_end = now() + ms; }
  bool isOver() const { return !m_end || now() >= *m_end; }
  static int64_t now() { return engine::app().clock.steadyMs(); }

 private:
  std::optional<int64_t> m_end;
};

class AutoLasting {  // for how long something has been so
 public:
  // Whether it has now lasted longer than that. If so, it counts from the beginning again.
  bool isOver(int64_t ms, bool isSo) {
    if (!isSo) m_since.reset();
    if (isSo && !m_since) m_since = AutoPause::now();
    if (!m_since || AutoPause::now() - *m_since <= ms) return false;
    m_since.reset();
    return true;
  }

 private:
  std::optional<int64_t> m_since;
};
