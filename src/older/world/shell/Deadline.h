#pragma once
#include <cstdint>
#include <optional>

#include "engine/base/App.h"
#include "engine/base/Clock.h"

// A time limit, by the steady clock. It counts as over until it is started.
class Deadline {
 public:
  void start(int64_t ms) { m_end = now() + ms; }
  bool isOver() const { return !m_end || now() >= *m_end; }
  static int64_t now() { return engine::app().clock.steadyMs(); }

 private:
  std::optional<int64_t> m_end;
};
