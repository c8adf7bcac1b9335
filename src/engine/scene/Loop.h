#pragma once
// One frame: input, functions posted with later, tasks, actions, updates by order, drawing, release of what
// nobody owns. Time is measured: a stall counts in full, but the first frame after a pause or of a new scene
// gets one frame interval.
#include <algorithm>
#include <cstdint>
#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <utility>
#include <vector>

#include "engine/picture/Painter.h"

namespace engine {

class Node;
class Tasks;

// A list that may change during iteration: removed members are not called again, and added ones wait for the
// next iteration.
template <class T>
class Roster {
 public:
  void add(T* member, int order = 0) {
    if (m_walked) {
      m_waiting.push_back({member, order});
      return;
    }
    const auto behind = [](int value, const Entry& entry) { return value < entry.order; };
    m_entries.insert(std::upper_bound(m_entries.begin(), m_entries.end(), order, behind), {member, order});
  }
  void remove(T* member) {
    const auto is = [&](const Entry& entry) { return entry.member == member; };
    std::erase_if(m_waiting, is);
    const auto found = std::find_if(m_entries.begin(), m_entries.end(), is);
    if (found != m_entries.end()) found->member = nullptr;  // the next iteration closes the gap
  }
  template <class Call>
  void each(Call call) {
    ++m_walked;
    for (size_t i = 0; i < m_entries.size(); ++i)
      if (T* member = m_entries[i].member) call(*member);
    if (--m_walked) return;
    std::erase_if(m_entries, [](const Entry& entry) { return !entry.member; });
    for (const Entry& entry : std::exchange(m_waiting, {})) add(entry.member, entry.order);
  }

 private:
  struct Entry {
    T* member;
    int order;
  };
  std::vector<Entry> m_entries, m_waiting;
  int m_walked = 0;
};

// Outlives the app as long as some static object's timers are listed in it.
class TaskList {
 public:
  Roster<Tasks> tasks;
  uint64_t frame = 0;  // odd while a frame runs: what is scheduled then waits for the next one
  void step(float dt);
};

class Loop {
 public:
  void frame(float dt);
  float measure();        // seconds since the last call; one frame interval after a pause
  void skipTime();        // a pause begins or ends
  void setDrawing(bool);  // off: a minimized window
  void setRendering(bool on) { m_renders = on; }  // off: drawn frames do not go to the graphics device
  void post(std::function<void()>);               // any thread
  bool dropPosted();                              // false: there was nothing
  void quit(int exitCode) { m_exit = exitCode; }
  std::optional<int> exit() const { return m_exit; }

  // The nodes in the running scene that need each kind of call.
  Roster<Node> updating, stepping, acting;
  const std::shared_ptr<TaskList>& tasks() const { return m_tasks; }

 private:
  void runPosted();
  bool settle(float& dt);

  std::shared_ptr<TaskList> m_tasks = std::make_shared<TaskList>();
  std::mutex m_lock;
  std::vector<std::function<void()>> m_posted;
  Painter m_painter;
  std::optional<int> m_exit;
  int64_t m_last = 0;
  bool m_draws = true, m_renders = true;
};

}  // namespace engine
