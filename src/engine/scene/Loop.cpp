/*
 * Runs one frame in a fixed order: posted calls, tasks, actions, node steps and updates, scenes,
 * then drawing and the end of dropped objects' lives. Between the phases settle() lets a requested
 * scene change take effect and shortens or stretches dt to one frame interval for the phases that
 * remain. Other code enters through post(), whose queue is guarded by a lock.
 */
#include "engine/scene/Loop.h"

#include "engine/base/App.h"
#include "engine/base/Clock.h"
#include "engine/picture/Graphics.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Touches.h"
#include "engine/system/Screen.h"

namespace engine {

void App::later(std::function<void()> call) { loop.post(std::move(call)); }
void App::quit(int exitCode) { loop.quit(exitCode); }

void TaskList::step(float dt) {
  tasks.each([dt](Tasks& one) { one.step(dt); });
}

void Loop::post(std::function<void()> call) {
  if (!call) return;
  std::lock_guard guard(m_lock);
  m_posted.push_back(std::move(call));
}

bool Loop::dropPosted() {
  std::vector<std::function<void()>> dropped;  // destroying their captures may post again
  // Declared after `dropped`, so it unlocks before the calls are destroyed; otherwise a destructor
  // could post while the lock is held.
  std::lock_guard guard(m_lock);
  dropped.swap(m_posted);
  return !dropped.empty();
}

void Loop::runPosted() {
  std::vector<std::function<void()>> now;
  {
    std::lock_guard guard(m_lock);
    // Taking the whole queue lets the calls run unlocked; what they post waits for the next
    // runPosted().
    now.swap(m_posted);
  }
  for (const auto& call : now) call();
}

// A new scene starts with one frame interval, however long it took to build.
bool Loop::settle(float& dt) {
  if (!app().scenes.settle()) return false;
  dt = 1 / app().screen.frameRate();
  skipTime();
  return true;
}

void Loop::frame(float dt) {
  App& now = app();
  const auto tasks = m_tasks;
  // Counted here and again at the end, so that work done within a frame and between frames gets
  // different numbers.
  ++tasks->frame;
  settle(dt);
  runPosted();
  settle(dt);
  tasks->step(dt);
  settle(dt);
  acting.each([&](Node& node) { node.stepActions(dt); });
  stepping.each([&](Node& node) { node.step(dt); });
  settle(dt);
  updating.each([&](Node& node) { node.update(dt); });
  settle(dt);
  now.scenes.step(dt);
  if (m_draws) {
    m_painter.begin(now.screen.visibleSize());
    now.scenes.draw(m_painter);
    // Needs the finished drawing, and happens even if m_renders is off.
    now.touches.setOrder(m_painter);
    if (m_renders) now.graphics.show(m_painter);
    settle(dt);
  }
  ++tasks->frame;
  Life::endFrame();
  if (now.touches.cancelLeft()) Life::endFrame();  // only nodes that are still alive are notified
}

float Loop::measure() {
  const int64_t now = app().clock.steadyMicros();
  const int64_t last = std::exchange(m_last, now);
  // A zero m_last means there is nothing to measure from, at the start or after skipTime(), so one
  // frame interval is assumed.
  return last ? static_cast<float>(now - last) / 1e6f : 1 / app().screen.frameRate();
}

void Loop::skipTime() { m_last = 0; }
void Loop::setDrawing(bool on) { m_draws = on; }

}  // namespace engine
