#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace engine {

class TaskList;

// Keyed timers: every node has one, any other object may. A key names at most one task; scheduling it again
// replaces function and time. What is pending ends with this object. Any task may cancel or schedule any
// key, its own too; a one-shot that runs counts as finished.
class Tasks {
 public:
  Tasks() = default;
  ~Tasks();
  Tasks(const Tasks&) = delete;
  Tasks& operator=(const Tasks&) = delete;
  void after(float seconds, const std::string& key, std::function<void()>);  // 0: the next frame
  // At most once a frame; 0: each frame. dt: the time since its last run.
  void every(float seconds, const std::string& key, std::function<void(float dt)>);
  bool postpone(const std::string& key, float seconds);  // same function, new wait; false: none pending
  void cancel(const std::string& key);                   // an unknown one: nothing
  bool pending(const std::string& key) const;

 private:
  friend class Node;
  friend class TaskList;
  struct Task;
  void add(std::shared_ptr<Task>);
  void rest(bool);  // paused while the node is off stage
  void step(float dt);
  void join();
  void leave();
  std::vector<std::shared_ptr<Task>> m_tasks;
  std::shared_ptr<TaskList> m_list;  // where it is listed; null: nothing to do
  bool m_resting = false;
};

}  // namespace engine
