#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "engine/base/Geometry.h"

namespace engine {

class Node;

// A plain value: each run() starts a fresh copy.
class Action {
 public:
  // One run of it.
  class Step {
   public:
    virtual ~Step() = default;
    // Goes on by dt seconds; the time left over when it ended, negative while it runs.
    virtual float step(Node&, float dt) = 0;
  };
  using Start = std::function<std::unique_ptr<Step>()>;
  Action(float seconds, Start start)
      : m_seconds(seconds), m_start(std::make_shared<const Start>(std::move(start))) {}
  float seconds() const { return m_seconds; }  // of a whole run; infinite: forever
  std::unique_ptr<Step> start() const { return (*m_start)(); }

 private:
  float m_seconds;
  std::shared_ptr<const Start> m_start;
};

namespace act {
Action delay(float seconds);
Action call(std::function<void()>);
Action sequence(std::vector<Action>);
Action together(std::vector<Action>);
Action repeat(int times, Action);
Action forever(Action);
Action easeOut(Action);
Action easeInOut(Action);  // sine
Action moveTo(float seconds, Vec2);
Action moveBy(float seconds, Vec2);
Action scaleTo(float seconds, float x, float y);
Action rotateTo(float seconds, float degrees);
Action rotateBy(float seconds, float degrees);
Action fadeTo(float seconds, uint8_t opacity);   // the whole subtree
Action percentTo(float seconds, float percent);  // of a Gauge
Action place(Vec2);
Action show();
Action hide();
Action removeSelf();
}  // namespace act

}  // namespace engine
