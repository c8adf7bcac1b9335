#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "engine/base/Geometry.h"

namespace engine {

class Node;

// A plain value: each run() starts a fresh copy. Several run side by side on one node. A call may stop the
// node's actions, start others or remove the node; nothing more of its own action happens then.
class Action {
 public:
  struct Run {
    Node& node;
    bool ended = false;  // stopped, or the node was removed
  };
  class Step {  // how far one run has come
   public:
    virtual ~Step() = default;
    // Advances by dt seconds. Returns the time left over if it ended, a negative number while it runs.
    virtual float step(Run&, float dt) = 0;
  };
  using Start = std::function<std::unique_ptr<Step>()>;
  Action(float seconds, Start start, bool fades = false)
      : m_seconds(seconds), m_fades(fades), m_start(std::make_shared<const Start>(std::move(start))) {}
  float seconds() const { return m_seconds; }  // of a whole run; infinite: forever
  bool fades() const { return m_fades; }       // a fadeTo is part of it
  std::unique_ptr<Step> start() const { return (*m_start)(); }

 private:
  float m_seconds;
  bool m_fades;
  std::shared_ptr<const Start> m_start;
};

namespace act {
Action delay(float seconds);
Action call(std::function<void()>);
Action sequence(const std::vector<Action>&);
Action together(const std::vector<Action>&);
Action repeat(int times, const Action&);
Action forever(const Action&);  // a round that takes no time runs once a frame
Action easeOut(const Action&);  // both along a sine
Action easeInOut(const Action&);
Action moveTo(float seconds, Vec2);
Action moveBy(float seconds, Vec2);  // several add up
Action scaleTo(float seconds, float x, float y);
Action rotateBy(float seconds, float degrees);
Action fadeTo(float seconds, uint8_t opacity);   // the whole subtree: switches passOpacity on
Action tintTo(float seconds, Color3B);           // this node only
Action percentTo(float seconds, float percent);  // of a Gauge
Action place(Vec2);
Action show();
Action hide();
Action removeSelf();  // calls that directly follow it are still made
}  // namespace act

}  // namespace engine
