/*
 * Builds the actions that animate a node. The functions in act wrap a factory in an Action, and
 * each start() makes a fresh Step that holds the progress of one run. A step is given the frame's
 * seconds and returns what it didn't use; the containers pass that on, so chained actions keep
 * time across frame borders. All steps of a run share its Run, whose `ended` flag keeps the
 * containers from going on. Timed actions read the node's values at their first step, not when
 * they are built.
 */
#include "engine/scene/Action.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numbers>

#include "engine/scene/Gauge.h"
#include "engine/scene/Node.h"

namespace engine::act {
namespace {

using Run = Action::Run;
using Step = Action::Step;
constexpr float kRunning = -1;
constexpr float kShortestRound = 1e-3f;  // seconds

// An action over time: `begin` sees the node at the start and returns the function to apply at each fraction
// of the duration.
using Change = std::function<void(Node&, float share)>;
using Begin = std::function<Change(Node&)>;

// The first step() calls m_begin, so in a sequence the start values are those of the moment the
// action gets its turn. For 0.5 s and frames of 0.2 s the shares are 0.4, 0.8 and 1, and the third
// step returns about 0.1.
class Timed : public Step {
 public:
  Timed(float seconds, Begin begin) : m_seconds(seconds), m_begin(std::move(begin)) {}
  float step(Run& run, float dt) override {
    if (!m_change) m_change = m_begin(run.node);
    m_passed += dt;
    const float left = m_passed - m_seconds;
    const bool over = left > -1e-5f;  // allows for rounding in summed frame times
    // The last share is exactly 1, so rounding can't miss the target; with zero seconds this also
    // avoids the division.
    m_change(run.node, over ? 1 : m_passed / m_seconds);
    return over ? std::max(left, 0.f) : kRunning;
  }

 private:
  float m_seconds, m_passed = 0;
  Begin m_begin;
  Change m_change;
};

Action timed(float seconds, const Begin& begin, bool fades = false) {
  seconds = std::max(seconds, 0.f);
  return Action(seconds, [=] { return std::make_unique<Timed>(seconds, begin); }, fades);
}

Action instant(std::function<void(Run&)> call) {
  class Once : public Step {
   public:
    explicit Once(std::function<void(Run&)> call) : m_call(std::move(call)) {}
    float step(Run& run, float dt) override {
      m_call(run);
      return dt;
    }

   private:
    std::function<void(Run&)> m_call;
  };
  return Action(0, [call = std::move(call)] { return std::make_unique<Once>(call); });
}

class Sequence : public Step {
 public:
  explicit Sequence(std::vector<Action> actions) : m_actions(std::move(actions)) {}
  float step(Run& run, float dt) override {
    // One frame can finish several actions, each getting the rest of the one before: with 0.1 s
    // and 0.2 s and a dt of 0.15, the second starts with 0.05. Once `ended` is set, no further
    // action starts.
    for (; m_next < m_actions.size() && !run.ended; ++m_next, m_now = nullptr) {
      if (!m_now) m_now = m_actions[m_next].start();
      dt = m_now->step(run, dt);
      if (dt < 0) return kRunning;
    }
    return dt;
  }

 private:
  std::vector<Action> m_actions;
  std::unique_ptr<Step> m_now;
  size_t m_next = 0;
};

class Together : public Step {
 public:
  explicit Together(const std::vector<Action>& actions) {
    for (const Action& action : actions) m_steps.push_back(action.start());
  }
  float step(Run& run, float dt) override {
    // The time left is that of the last to finish. It starts from dt on each call, so steps that
    // ended in earlier frames don't count: with 0.2 s and 0.5 s and two frames of 0.3 s, the
    // second frame returns 0.1.
    float left = dt;
    bool running = false;
    for (auto& one : m_steps) {
      if (!one || run.ended) continue;
      const float rest = one->step(run, dt);
      if (rest < 0) {
        running = true;
      } else {
        one = nullptr;
        left = std::min(left, rest);
      }
    }
    return running ? kRunning : left;
  }

 private:
  std::vector<std::unique_ptr<Step>> m_steps;
};

class Repeat : public Step {
 public:
  Repeat(int times, Action action) : m_times(times), m_action(std::move(action)) {}
  float step(Run& run, float dt) override {
    // A round of zero length runs once per frame; otherwise an endless repeat would never return.
    const bool instant = m_action.seconds() < kShortestRound;
    // Time left from a round flows into the next: rounds of 0.1 s with a dt of 0.25 give two whole
    // rounds and half of a third. With no rounds to do, dt comes back whole.
    while (m_times != 0 && !run.ended) {
      if (!m_now) m_now = m_action.start();
      dt = m_now->step(run, dt);
      if (dt < 0) return kRunning;
      m_now = nullptr;
      if (m_times > 0) --m_times;
      // Instant rounds wait for the next frame except after the last, so three of them end in the
      // third frame, which hands on its remaining time.
      if (instant && m_times != 0) return kRunning;
    }
    return dt;
  }

 private:
  int m_times;  // negative: forever
  Action m_action;
  std::unique_ptr<Step> m_now;
};

// Runs an action with easing: at the fraction t of its duration, its progress is ease(t).
Action eased(const Action& action, float (*ease)(float)) {
  // Drives the inner step by an eased clock: m_passed is real time, m_eased the time already given
  // to the inner step, and each call passes on the difference. For 2 s with easeOut, after 1 s the
  // inner step stands at 2 * sin(45°), about 1.41 s.
  class Eased : public Step {
   public:
    Eased(const Action& action, float (*ease)(float))
        : m_seconds(action.seconds()), m_ease(ease), m_inner(action.start()) {}
    float step(Run& run, float dt) override {
      m_passed += dt;
      const float left = m_passed - m_seconds;
      // Goes past the end, so that rounding can't skip the last step.
      const float to = left > -1e-5f ? m_seconds + 1 : m_seconds * m_ease(m_passed / m_seconds);
      m_inner->step(run, to - m_eased);
      m_eased = to;
      // The rest comes from the real clock, because the inner step's own result would include the
      // extra second.
      return left > -1e-5f ? std::max(left, 0.f) : kRunning;
    }

   private:
    float m_seconds, m_passed = 0, m_eased = 0;
    float (*m_ease)(float);
    std::unique_ptr<Step> m_inner;
  };
  // An infinite duration would give infinity times ease(0), which is NaN, and a zero one has no
  // fraction to ease, so both come back as they are.
  if (action.seconds() <= 0 || std::isinf(action.seconds())) return action;
  return Action(action.seconds(), [=] { return std::make_unique<Eased>(action, ease); }, action.fades());
}

// One fading part is enough, at any depth, since nested containers report the flag too.
bool anyFades(const std::vector<Action>& actions) {
  return std::any_of(actions.begin(), actions.end(), [](const Action& action) { return action.fades(); });
}

Change between(float from, float to, void (*set)(Node&, float)) {
  return [=](Node& node, float share) { set(node, from + (to - from) * share); };
}

}  // namespace

Action delay(float seconds) {
  return timed(seconds, [](Node&) { return [](Node&, float) {}; });
}

Action call(std::function<void()> call) {
  return instant([call = std::move(call)](Run&) {
    if (call) call();
  });
}

Action sequence(const std::vector<Action>& actions) {
  // An endless part makes the sum infinite, which eased() checks for.
  float seconds = 0;
  for (const Action& action : actions) seconds += action.seconds();
  return Action(seconds, [=] { return std::make_unique<Sequence>(actions); }, anyFades(actions));
}

Action together(const std::vector<Action>& actions) {
  float seconds = 0;
  for (const Action& action : actions) seconds = std::max(seconds, action.seconds());
  return Action(seconds, [=] { return std::make_unique<Together>(actions); }, anyFades(actions));
}

Action repeat(int times, const Action& action) {
  // Negative counts are raised to 0, because Repeat takes a negative one as forever.
  return Action(
      action.seconds() * std::max(times, 0),
      [=] { return std::make_unique<Repeat>(std::max(times, 0), action); }, action.fades());
}

Action forever(const Action& action) {
  return Action(
      std::numeric_limits<float>::infinity(), [=] { return std::make_unique<Repeat>(-1, action); },
      action.fades());
}

Action easeOut(const Action& action) {
  return eased(action, [](float t) { return std::sin(t * std::numbers::pi_v<float> / 2); });
}

Action easeInOut(const Action& action) {
  return eased(action, [](float t) { return (1 - std::cos(t * std::numbers::pi_v<float>)) / 2; });
}

// Sets absolute positions along the line from its start, so it overrides other moves made in the
// meantime.
Action moveTo(float seconds, Vec2 to) {
  return timed(seconds, [=](Node& node) -> Change {
    return
        [from = node.position(), to](Node& it, float share) { it.setPosition(from + (to - from) * share); };
  });
}

Action moveBy(float seconds, Vec2 way) {  // adds to whatever else moves the node
  return timed(seconds, [=](Node&) -> Change {
    // Only the progress since the last call is added: for a way of 100 and shares of 0.25, 0.75
    // and 1, that is 25, 50 and 25. Each run has its own `done`.
    return [way, done = 0.f](Node& it, float share) mutable {
      it.setPosition(it.position() + way * (share - done));
      done = share;
    };
  });
}

Action scaleTo(float seconds, float x, float y) {
  return timed(seconds, [=](Node& node) -> Change {
    return [fromX = node.scaleX(), fromY = node.scaleY(), x, y](Node& it, float share) {
      it.setScale(fromX + (x - fromX) * share, fromY + (y - fromY) * share);
    };
  });
}

Action rotateBy(float seconds, float degrees) {
  return timed(seconds, [=](Node& node) -> Change {
    // fmod takes off whole turns only and keeps the sign: 725 becomes 5, and -370 becomes -10.
    node.setRotation(std::fmod(node.rotation(), 360.f));  // after days of turning it would be too coarse
    return [degrees, done = 0.f](Node& it, float share) mutable {
      it.setRotation(it.rotation() + degrees * (share - done));
      done = share;
    };
  });
}

Action fadeTo(float seconds, uint8_t opacity) {
  const auto begin = [=](Node& node) {
    node.passOpacity(true);
    // The value stays between two opacities, so it fits the byte once rounded; 255 to 0 at share
    // 0.5 gives 127.5, rounded to 128.
    return between(node.opacity(), opacity,
                   [](Node& it, float value) { it.setOpacity(static_cast<uint8_t>(std::lround(value))); });
  };
  return timed(seconds, begin, true);
}

Action tintTo(float seconds, Color3B color) {
  return timed(seconds, [=](Node& node) -> Change {
    return [from = node.color(), color](Node& it, float share) {
      // b - a is an int, so falling channels work too: 200 to 100 at share 0.25 gives 175.
      const auto mix = [share](uint8_t a, uint8_t b) {
        return static_cast<uint8_t>(std::lround(static_cast<float>(a) + static_cast<float>(b - a) * share));
      };
      it.setColor({mix(from.r, color.r), mix(from.g, color.g), mix(from.b, color.b)});
    };
  });
}

Action percentTo(float seconds, float percent) {
  return timed(seconds, [=](Node& node) -> Change {
    // Checked once per run; the static_cast below relies on getting the same node each time.
    // Another kind of node stays as it is, but the action still takes its seconds.
    auto* gauge = dynamic_cast<Gauge*>(&node);
    if (!gauge) return [](Node&, float) {};
    return [from = gauge->percent(), percent](Node& it, float share) {
      static_cast<Gauge&>(it).setPercent(from + (percent - from) * share);
    };
  });
}

Action place(Vec2 at) {
  return instant([=](Run& run) { run.node.setPosition(at); });
}
Action show() {
  return instant([](Run& run) { run.node.setVisible(true); });
}
Action hide() {
  return instant([](Run& run) { run.node.setVisible(false); });
}
// Sequence looks at `ended` before each action, so with the flag cleared, instant actions right
// behind this one still run in the same step.
Action removeSelf() {
  return instant([](Run& run) {
    run.node.removeFromParent();
    run.ended = false;  // the node has dropped this run, but it finishes its current step
  });
}

}  // namespace engine::act
