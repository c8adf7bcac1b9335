#pragma once
#include "gui/kit/HeldParts.h"
#include "older/windows/kit/OlderDialog.h"
#include "older/windows/tasks/TaskRows.h"

struct KTaskIndexNode {  // a section of the index: a category, or one of the tasks that follow it
  static constexpr int kCategory = -1;
  std::string Name, Unit;
  int TaskId = kCategory, Type = 0, Class = 0, Trace = 0;
  int SectionNo = 0;
  int Count = 0;  // of a category's tasks
};
std::vector<KTaskIndexNode> AddTaskIndex(const char* file);

// The task journal: categories and tasks at the left, what a task's script says about it at the right.
class KuiTaskInfo : public OlderDialog {
 public:
  struct Style {
    const char* index = "\\Ui\\uitasklist.ini";
    const char *panel, *title, *close;  // title "": none
    int closePressed = 2;               // its frame
    float scale = 1;
    const char *button = "ui/textbg_1.png", *pressed = "ui/state/life_pk.png";
    Rect categories{20, 26, 120, 250}, lines{150, 56, 265, 220};
    float textWidth = 240;  // of the lines
    uint8_t opacity = 10;
  };

  static KuiTaskInfo* create() { return make<KuiTaskInfo>(plainStyle()); }
  static const Style& plainStyle();
  bool init(const Style&);
  void addDialogData() override;

  void taskChanged() { m_isOutdated = true; }
  void update(float) override;  // asks the chosen task's script again once a task has changed
  void addmsgInfo(const std::string& text, bool touchable, int line);
  void addmsgBtnInfo(const KTaskPathInfo&);

 private:
  ListView* addList(const Rect&);
  static Button* makeKey(const char* picture, const char* pressed, const std::string& text, engine::Color3B,
                         Size);
  Button* makeKey(const std::string& text, engine::Color3B color, Size size) const {
    return makeKey(m_style->button, m_style->pressed, text, color, size);
  }
  void addTrackingButtons();
  Node* makeCategory(const KTaskIndexNode&);
  Node* makeTask(const KTaskIndexNode&);
  void leaveTask();
  void touchCategory(const KTaskIndexNode&);
  void touchTask(const KTaskIndexNode&);
  void rebuildCategories(size_t opened = SIZE_MAX);  // the section whose first task is to be seen

  const Style* m_style = nullptr;
  std::vector<KTaskIndexNode> m_index;
  std::vector<bool> m_open;  // by section
  TaskPaths m_paths;
  WeakPtr<ListView> m_categories, m_lines;
  int _curTaskIndex = 0;
  bool m_isOutdated = false;
  kit::HeldParts m_heldLines{*this, [this] { update(0); }};
};
