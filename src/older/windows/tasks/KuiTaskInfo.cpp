/*
 * Runs the task journal. AddTaskIndex reads a flat list of sections, from which the left list is
 * built: categories, with the tasks of the open ones below them. Touching a task sends ShowTask;
 * the lines and paths of its script come back through the game layer's arrival methods into
 * addmsgInfo and addmsgBtnInfo. When a task value changes, taskChanged only sets a flag, and
 * update repeats the request for the chosen task.
 */
#include "older/windows/tasks/KuiTaskInfo.h"

#include "core/UiSound.h"
#include "core/settings/KIniFile.h"
#include "core/text/Translate.h"
#include "gui/kit/Widgets.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/kit/Markup.h"
#include "older/windows/kit/OlderButton.h"
#include "older/windows/kit/SprFrame.h"
#include "older/windows/tasks/Kuitasktrace.h"
#include "older/world/player/KPlayerTask.h"
#include "older/world/player/ServiceRequests.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

using namespace panelSize;
constexpr PanelPlace kTitle{W / 2 - 7, H - 12}, kTrack{W / 2, 38}, kUntrack{W / 2 + 130, 38},
    kClose{W / 2 - 9, 13};
constexpr Size kCategorySize{100, 28}, kTaskSize{100, 16};
constexpr engine::Color3B kCategoryColor{255, 255, 0};

}  // namespace

// ---- The layer's operations

void KgameWorld::mTaskCallback(Node*) {
  UiSoundPlay_Ui(kClickSound);
  if (closeOrRaise(slot::kTasks)) return;
  open(slot::kTasks, KuiTaskInfo::create());
}

void KgameWorld::taskCilentMsgArrival(KNewsMessage* line, int, int touchable) {
  // Lines that arrive while the journal is closed are dropped.
  if (auto* const journal = dialog<KuiTaskInfo>(slot::kTasks))
    journal->addmsgInfo(line->text, touchable != 0, line->type);
}
void KgameWorld::taskCilentFindPathArrival(KTaskPathInfo* path, int, int) {
  if (auto* const journal = dialog<KuiTaskInfo>(slot::kTasks)) journal->addmsgBtnInfo(*path);
}

// ---- The index

std::vector<KTaskIndexNode> AddTaskIndex(const char* name) {
  KIniFile file;
  std::vector<KTaskIndexNode> nodes;
  // An index that can't be loaded gives an empty list, and the journal then opens without
  // categories.
  if (!file.Load(name)) return nodes;
  const int count = file.GetSectionCount();
  for (int i = 0; i < count; ++i) {
    // Sections are named by their number, so a node's SectionNo is also its position in the
    // vector. m_open and touchCategory rely on that.
    const std::string section = std::to_string(i);
    char title[128] = "", unit[16] = "";
    KTaskIndexNode node{.SectionNo = i};
    file.GetString(section.c_str(), "Name", "", title, sizeof title);
    file.GetString(section.c_str(), "Unit", "", unit, sizeof unit);
    // A section without a TaskId gets -1 and thereby becomes a category.
    file.GetInteger(section.c_str(), "TaskId", KTaskIndexNode::kCategory, &node.TaskId);
    file.GetInteger(section.c_str(), "Type", 0, &node.Type);
    file.GetInteger(section.c_str(), "Class", 0, &node.Class);
    file.GetInteger(section.c_str(), "Trace", 0, &node.Trace);
    file.GetInteger(section.c_str(), "Count", 0, &node.Count);
    node.Name = title;
    node.Unit = unit;
    nodes.push_back(std::move(node));
  }
  return nodes;
}

// ---- The window

const KuiTaskInfo::Style& KuiTaskInfo::plainStyle() {
  static const Style style{.panel = "\\Spr\\Ui3\\����\\���Ӱ���2.spr",
                           .title = "\\spr\\Ui3\\������\\����\\����ָ��.spr",
                           .close = "\\Spr\\Ui3\\����\\���Ӱ���2-�ر�.spr"};
  return style;
}

bool KuiTaskInfo::init(const Style& style) {
  if (!OlderDialog::init({.panel = style.panel, .modal = false, .movable = true})) return false;
  // Only the address is kept, so a style has to outlive the window; the one of plainStyle is
  // static.
  m_style = &style;
  panel().setScale(style.scale);
  const Size size = panel().size();
  if (*style.title) panel().add(Sprite::create(sprFrame(style.title, 0)), kTitle.on(size), 1);
  const std::string normal = sprFrame(style.close, 0), pressed = sprFrame(style.close, style.closePressed);
  if (!normal.empty()) {
    Button* const close = panel().add(OlderButton::create(normal, pressed), kClose.on(size), 2);
    close->setName("close");
    close->whenClicked([this] { buttonCallBackFunc(); });
  }
  addTrackingButtons();
  addDialogData();
  return true;
}

ListView* KuiTaskInfo::addList(const Rect& place) {
  ListView* const list = ListView::create({place.width, place.height});
  list->setAnchor({0, 0});
  list->setFill({0, 30, 19, m_style->opacity});
  return panel().add(list, {place.x, place.y}, 1);
}

Button* KuiTaskInfo::makeKey(const char* picture, const char* pressed, const std::string& text,
                             engine::Color3B color, Size size) {
  Button* const button = OlderButton::create(picture, pressed);
  button->setSlices(true);
  button->setSize(size);
  // Rows lower than 28 get the smaller letters: a task's 16 leads to size 12, a category's 28 to
  // size 14.
  Label* const label = Label::create(text, olderText(color, size.height < kCategorySize.height ? 12 : 14));
  label->shrinkToWidth(size.width - 14);  // the frame's ends are round
  button->add(label, {size.width / 2, size.height / 2}, 1);
  return button;
}

void KuiTaskInfo::addDialogData() {
  // Without the core the lists are never made, which is why addmsgInfo and addmsgBtnInfo check
  // m_lines.
  if (!g_pCoreShell) return;
  m_index = AddTaskIndex(m_style->index);
  m_open.assign(m_index.size(), false);
  m_categories = addList(m_style->categories);
  m_lines = addList(m_style->lines);
  rebuildCategories();
}

void KuiTaskInfo::rebuildCategories(size_t opened) {
  const Node* first = nullptr;
  kit::refill(*m_categories, [&] {
    for (size_t i = 0; i < m_index.size(); ++i) {
      if (m_index[i].TaskId != KTaskIndexNode::kCategory) continue;
      m_categories->append(makeCategory(m_index[i]));
      if (!m_open[i]) continue;
      // A category's tasks are the Count sections right after it. For a category at 4 with Count 3
      // these are 5, 6 and 7; if the index has only 7 sections, the loop stops after 6.
      const size_t end = std::min(m_index.size(), i + 1 + static_cast<size_t>(m_index[i].Count));
      for (size_t task = i + 1; task < end; ++task) {
        Node* const row = makeTask(m_index[task]);
        m_categories->append(row);
        // The default of `opened` is SIZE_MAX, and adding 1 wraps it to 0. A task's position is at
        // least 1, so nothing matches then and the list isn't scrolled.
        if (task == opened + 1) first = row;
      }
    }
  });
  if (first) m_categories->scrollTo(*first);
}

Node* KuiTaskInfo::makeCategory(const KTaskIndexNode& node) {
  Button* const row = makeKey(translate(node.Name.c_str()), kCategoryColor, kCategorySize);
  // The handler holds a reference into m_index, so that vector must not change while rows exist.
  // The same goes for makeTask.
  row->whenClicked([this, &node] { touchCategory(node); });
  return row;
}
Node* KuiTaskInfo::makeTask(const KTaskIndexNode& node) {
  Button* const row =
      makeKey("ui/textbg.png", "ui/state/life_pk.png", translate(node.Name.c_str()), kWhite, kTaskSize);
  row->whenClicked([this, &node] { touchTask(node); });
  return row;
}

void KuiTaskInfo::leaveTask() {
  m_lines->clear();
  m_paths.clear();
  // 0 stands for no chosen task; it keeps update from asking a script.
  _curTaskIndex = 0;
}

void KuiTaskInfo::touchCategory(const KTaskIndexNode& node) {
  const auto section = static_cast<size_t>(node.SectionNo);
  leaveTask();
  // Touching an open category, or one without tasks, closes all of them. Touching a closed one
  // opens it and leaves the others as they are, so several can be open together.
  if (node.Count < 1 || m_open[section]) {
    m_open.assign(m_open.size(), false);
  } else {
    m_open[section] = true;
  }
  rebuildCategories(section);
}

void KuiTaskInfo::touchTask(const KTaskIndexNode& node) {
  leaveTask();
  if (node.TaskId < 1) return;
  _curTaskIndex = node.TaskId;
  ask(request::ShowTask{node.TaskId});
}

void KuiTaskInfo::update(float) {
  // Each of these returns leaves the flag set, so a refresh is put off and not lost. Changes
  // within the waiting second end up in one request.
  if (!m_isOutdated || tasks().pending("again") || m_heldLines.postponeRefresh()) return;
  // Cleared before the script is asked, so that a change reported meanwhile leads to another
  // refresh.
  m_isOutdated = false;
  tasks().after(1, "again", [] {});  // the script may ask for a value that changes each time
  if (_curTaskIndex == 0) return;
  m_paths.clear();
  kit::refill(*m_lines, [this] { ask(request::ShowTask{_curTaskIndex}); });
}

void KuiTaskInfo::addTrackingButtons() {
  struct Choice {
    const char *name, *key;
    PanelPlace at;
    bool tracks;
  };
  for (const Choice& choice : {Choice{"track", "Btn_Task_Tracking", kTrack, true},
                               Choice{"untrack", "Btn_Task_Un_Tracking", kUntrack, false}}) {
    Button* const button =
        panel().add(makeKey(coreText(choice.key), kWhite, kCategorySize), choice.at.on(panel().size()), 2);
    button->setName(choice.name);
    // `tracks` is copied because the list of choices lives only as long as the loop.
    button->whenClicked([this, tracks = choice.tracks] {
      auto* const tracker = g_GameWorld ? g_GameWorld->dialog<Kuitasktrace>(slot::kTaskTracker) : nullptr;
      if (!tracker) return;
      // Only tracking needs a chosen task; untracking passes kNone and hides the panel whatever is
      // chosen.
      if (tracks && _curTaskIndex == 0) return tellPlayer("Hãy chọn một nhiệm vụ trước.");
      tracker->follow(tracks ? _curTaskIndex : Kuitasktrace::kNone);
      tracker->setCurVisible(tracks);
    });
  }
}

void KuiTaskInfo::addmsgInfo(const std::string& text, bool touchable, int line) {
  if (!m_lines) return;
  std::function<void()> touched;
  // The path is looked up by the line's number at the touch, so it may arrive after its line.
  // Without `touchable` the function stays empty.
  if (touchable) touched = [this, line] { m_paths.goTo(line); };
  Button* const row = makeTaskRow(text, {.width = m_style->textWidth}, std::move(touched));
  m_heldLines.watch(*row);
  m_lines->append(row);
  m_lines->toBottom();
}

void KuiTaskInfo::addmsgBtnInfo(const KTaskPathInfo& path) {
  if (!m_lines || !m_paths.store(path)) return;
  auto* const tracker = g_GameWorld ? g_GameWorld->dialog<Kuitasktrace>(slot::kTaskTracker) : nullptr;
  // The tracker gets the path too if it follows the task shown here. With nothing chosen and
  // nothing followed the numbers are 0 and -1, so they don't match.
  if (tracker && tracker->nTraceTaskNo == _curTaskIndex) tracker->addmsgTraceBtnInfo(path);
}
