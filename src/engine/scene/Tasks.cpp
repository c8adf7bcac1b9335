#include "engine/scene/Tasks.h"

#include <algorithm>

#include "engine/base/App.h"
#include "engine/scene/Loop.h"

namespace engine {

struct Tasks::Task {
  std::string key;
  std::function<void(float)> call;
  float due;
  float interval = -1;  // of a repeating one
  float passed = 0;     // since it last ran
  uint64_t frame = 0;   // the frame in which it was scheduled; it runs in a later one
  bool ended = false;
};

namespace {

constexpr float kRounding = 1e-4f;  // sixty frames of 1/60 s are a second

}  // namespace

Tasks::~Tasks() {
  for (const auto& task : m_tasks) task->ended = true;
  leave();
}

void Tasks::after(float seconds, const std::string& key, std::function<void()> call) {
  if (!call) return cancel(key);
  add(std::make_shared<Task>(Task{key, [call = std::move(call)](float) { call(); }, seconds}));
}

void Tasks::every(float seconds, const std::string& key, std::function<void(float)> call) {
  if (!call) return cancel(key);
  add(std::make_shared<Task>(Task{key, std::move(call), seconds, std::max(seconds, 0.f)}));
}

void Tasks::add(std::shared_ptr<Task> task) {
  cancel(task->key);
  task->frame = app().loop.tasks()->frame;
  m_tasks.push_back(std::move(task));
  join();
}

bool Tasks::postpone(const std::string& key, float seconds) {
  for (const auto& task : m_tasks) {
    if (task->key != key) continue;
    task->due = seconds;
    task->passed = 0;
    task->frame = app().loop.tasks()->frame;
    return true;
  }
  return false;
}

void Tasks::cancel(const std::string& key) {
  const auto found =
      std::find_if(m_tasks.begin(), m_tasks.end(), [&](const auto& task) { return task->key == key; });
  if (found == m_tasks.end()) return;
  const auto task = *found;  // destroyed last: its captures' destructors may cancel other tasks
  task->ended = true;
  m_tasks.erase(found);
  if (m_tasks.empty()) leave();
}

bool Tasks::pending(const std::string& key) const {
  return std::any_of(m_tasks.begin(), m_tasks.end(), [&](const auto& task) { return task->key == key; });
}

void Tasks::rest(bool resting) {
  m_resting = resting;
  join();
}

void Tasks::join() {
  const auto& current = app().loop.tasks();
  if (m_resting || m_tasks.empty()) {
    leave();
  } else if (m_list != current) {
    leave();
    m_list = current;
    m_list->tasks.add(this);
  }
}

void Tasks::leave() {
  if (const auto list = std::exchange(m_list, nullptr)) list->tasks.remove(this);
}

void Tasks::step(float dt) {
  // A copy: a call may change the tasks or destroy this object, which ends them all.
  const auto now = m_tasks;
  const uint64_t frame = m_list->frame;
  for (const auto& task : now) {
    if (task->ended || task->frame == frame) continue;
    if (m_resting) return;  // the previous task has removed the node
    task->due -= dt;
    task->passed += dt;
    if (task->due > kRounding) continue;
    if (task->interval < 0) {
      cancel(task->key);
    } else {
      task->due += task->interval;
      if (task->due <= 0) task->due = task->interval;  // don't catch up after a stall
    }
    task->call(std::exchange(task->passed, 0.f));
  }
}

}  // namespace engine
