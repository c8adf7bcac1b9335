#pragma once
#include "gui/kit/HeldParts.h"
#include "gui/kit/PanelDrag.h"
#include "older/windows/tasks/TaskRows.h"

// The small panel at the screen's left edge with the current line of the task that the player follows. The
// game layer keeps it for its whole life.
class Kuitasktrace : public Layer {
 public:
  static constexpr int kNone = -1;
  struct nOpenTaskNo {  // a task whose values are watched
    std::array<int, 3> values{};
    int task = 0;
    std::array<int, 3> more{};
  };

  static Kuitasktrace* create() { return make<Kuitasktrace>(); }  // null without its picture
  bool init();
  void update(float) override;

  void follow(int task);  // or kNone
  void setCurVisible(bool visible) { m_panel->setVisible(visible); }
  Vec2 getcurPosition() const { return m_panel->position(); }
  void setCurPosition(Vec2 at) { m_panel->setPosition(at); }

  void addmsgIntolist(const std::string& text, int line);
  void addmsgTraceBtnInfo(const KTaskPathInfo&);

  int checkTaskNo(int value) const;  // the task that watches it; 0: none
  void upTaskdata(int value);

  int nTraceTaskNo = kNone;

  // Nothing calls these.
  bool getCurVisible() const { return m_panel->isVisible(); }
  Size getcurSize() const { return m_panel->size(); }
  void Clear();
  void openTaskNoTrace(const nOpenTaskNo&);
  void closeTaskNoTrace(int task) { m_openTasks.erase(task); }

 private:
  WeakPtr<Node> m_panel;
  WeakPtr<ListView> m_list;
  std::string m_text;  // the line that is shown
  kit::HeldParts m_held{*this, [this] { update(0); }};
  TaskPaths m_paths;
  std::map<int, nOpenTaskNo> m_openTasks;
  PanelDrag m_drag;
};
