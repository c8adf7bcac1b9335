/*
 * Keeps the current line of one followed task on the screen. In each frame update runs the task's
 * script, whose line and path come back through the game layer's arrival methods into
 * addmsgIntolist and addmsgTraceBtnInfo. The list holds a single row, rebuilt only when its text
 * differs, and a touch on it goes to the stored path. Further down, a map of watched values tells
 * which task a changed value belongs to.
 */
#include "older/windows/tasks/Kuitasktrace.h"

#include "older/windows/game/KgameWorld.h"
#include "older/windows/kit/Markup.h"
#include "older/windows/kit/PanelPlace.h"
#include "older/windows/kit/SprFrame.h"
#include "older/windows/tasks/KuiTaskInfo.h"
#include "older/world/figures/KNpc.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

using namespace panelSize;
constexpr PanelPlace kOnScreen{10, H / 2 + 30}, kTitle{W / 2, H - 12}, kLine{5, 1};
constexpr float kTitleHeight = 25;
constexpr int kOnlyLine = 1;  // the key of its place

Kuitasktrace* tracker(KgameWorld& world) { return world.dialog<Kuitasktrace>(slot::kTaskTracker); }

}  // namespace

void KgameWorld::taskTraceMsgArrival(KNewsMessage* line, int, int) {
  if (Kuitasktrace* const panel = tracker(*this)) panel->addmsgIntolist(line->text, line->type);
}
void KgameWorld::taskTraceFindPathArrival(KTaskPathInfo* path, int, int) {
  if (Kuitasktrace* const panel = tracker(*this)) panel->addmsgTraceBtnInfo(*path);
}
void KgameWorld::upTaskdata(int value) {
  if (Kuitasktrace* const panel = tracker(*this)) panel->upTaskdata(value);
  if (auto* const journal = dialog<KuiTaskInfo>(slot::kTasks)) journal->taskChanged();
}

void KgameWorld::hideTaskCallback(Node* sender) {
  Kuitasktrace* const panel = tracker(*this);
  auto* const key = dynamic_cast<Button*>(sender);
  if (!panel || !key) return;
  const bool shows = !panel->getCurVisible();
  panel->setCurVisible(shows);
  const std::string picture = packPicture(shows ? "\\ui\\main\\task02.png" : "\\ui\\main\\task01.png");
  key->setPictures(picture, picture);
  // Read after the pictures are changed, as the new one may have another size.
  const Size keySize = key->size();
  // The key sits against the panel's right edge, or at the screen's left edge while the panel is
  // hidden. For a panel at x 10, 200 wide, and a key 30 wide, its centre is at 225 or at 15.
  const float edge = shows ? panel->getcurPosition().x + panel->getcurSize().width : 0;
  key->setPosition({edge + keySize.width / 2, panel->getcurPosition().y + panel->getcurSize().height / 2});
}

bool Kuitasktrace::init() {
  if (!Layer::init()) return false;
  Sprite* const picture = Sprite::create(sprFrame("\\spr\\ui3\\uitasktrace\\tasktrace.png", 0));
  if (!picture->frame()) return false;
  picture->setAnchor({0, 0});
  m_panel = add(picture, kOnScreen.on(size()));
  const Size panel = picture->size();
  Label* const title = Label::create(coreText("Btn_Task_Tracking"), olderText(kWhite, 16));
  picture->add(title, kTitle.on(panel));
  ListView* const list = ListView::create({panel.width, panel.height - kTitleHeight});
  list->setAnchor({0, 0});
  list->setBounce(false);
  m_list = picture->add(list, kLine.on(panel));
  // Stands there until a script writes the first line. It needs m_panel and m_list, so it comes
  // after both.
  addmsgIntolist("<c=yellow>" + coreText("Btn_Task_Tracking") + "<c> <c=cyan>Bạn chưa có nhiệm vụ nào<c>", 0);
  listen({.began =
              [this](const Touch& touch) {
                // A hidden panel must not take touches meant for what lies below it.
                if (!m_panel->isVisible() || !m_panel->covers(touch.at)) return false;
                m_drag.begin(m_panel, touch);
                return true;
              },
          .moved = [this](const Touch& touch) { m_drag.move(touch); },
          .ended = [this](const Touch&) { m_drag.end(); },
          .cancelled = [this](const Touch&) { m_drag.end(); }});
  startUpdates();
  return true;
}

void Kuitasktrace::follow(int task) {
  // Paths of the former task would lead to the wrong place; following the same task again keeps
  // them.
  if (task != nTraceTaskNo) m_paths.clear();
  nTraceTaskNo = task;
}

void Kuitasktrace::update(float) {
  if (!g_pCoreShell || nTraceTaskNo == kNone) return;
  Player[1].ClientExeItemScript("\\Ui\\FsNewTaskWindow.lua", "newtaskmaintrace", nTraceTaskNo, 0, "");
  // A zero script id after the call counts as failure and ends the following; the last line stays
  // on the panel.
  if (!Player[1].npc().m_ActionScriptId) follow(kNone);  // a script that fails would do so in each frame
}

void Kuitasktrace::addmsgIntolist(const std::string& text, int) {
  // The script writes the line in each frame.
  if (m_list->rows() && (text == m_text || m_held.postponeRefresh())) return;
  // Remembered only when the row is really replaced. A line that was postponed therefore still
  // differs in the next frame and gets its turn then.
  m_text = text;
  m_list->clear();
  constexpr engine::Color3B kColor{186, 196, 218};
  Button* const row =
      makeTaskRow(text, {.color = kColor, .width = m_panel->size().width - kLine.x.points, .gap = 2},
                  [this] { m_paths.goTo(kOnlyLine); });
  m_held.watch(*row);
  m_list->append(row);
}

// Stored under the one key that the row's touch looks up, whatever line the path was meant for.
void Kuitasktrace::addmsgTraceBtnInfo(const KTaskPathInfo& path) { m_paths.store(path, kOnlyLine); }

void Kuitasktrace::Clear() {
  m_list->clear();
  m_text.clear();
}

// A task that is already watched keeps its first entry; closeTaskNoTrace has to remove it before
// other values can be set.
void Kuitasktrace::openTaskNoTrace(const nOpenTaskNo& task) { m_openTasks.try_emplace(task.task, task); }

int Kuitasktrace::checkTaskNo(int value) const {
  // The map is sorted by task number, so if two tasks watch the same value, the lower number is
  // returned.
  for (const auto& [number, task] : m_openTasks)
    if (std::find(task.values.begin(), task.values.end(), value) != task.values.end()) return number;
  return 0;
}

void Kuitasktrace::upTaskdata(int value) {
  if (const int task = checkTaskNo(value)) tellPlayer(textf("--updata--:%d %d", task, value));
}
