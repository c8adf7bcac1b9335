#pragma once
#include <vector>

#include "Bench.h"
#include "Child.h"
#include "engine/base/Geometry.h"
#include "engine/base/Text.h"

namespace bench {

// 5,000 moving sprites in LÖVE (swarm/main.lua), in a window of that size.
class LoveSwarm {
 public:
  explicit LoveSwarm(engine::Size window)
      : m_love({"love", BENCH_SOURCES "/engine/swarm", engine::textf("%.0f", window.width),
                engine::textf("%.0f", window.height)}) {}

  void frame() {  // returns when it is on the screen
    m_love.say("draw");
    m_answered = m_answered && m_love.hear("drawn");
  }
  bool hasAnswered() const { return m_answered; }  // to every frame
  double medianFrameSeconds(size_t frames) {       // -1 without all answers
    std::vector<double> times(frames);
    for (double& time : times) time = seconds([this] { frame(); });
    return m_answered ? median(times) : -1;
  }

 private:
  Child m_love;
  bool m_answered = true;
};

}  // namespace bench
