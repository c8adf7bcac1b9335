// The tracker's panel, rows and detail pane. Walking is in ZELGuiTaskListWalk.cpp.
#include "gui/windows/quests/ZELGuiTaskList.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "core/Singleton.h"
#include "gui/KeptForNextEntry.h"
#include "gui/hud/ZELGuiState.h"
#include "gui/kit/DoubleClick.h"
#include "gui/kit/Widgets.h"
#include "gui/windows/quests/QuestActions.h"
#include "gui/windows/quests/QuestText.h"

namespace {

// Lengths at scale 1.
constexpr float kTabWidth = 0.42f * 205, kTabHeight = 0.42f * 80, kListHeight = 180, kButtonWidth = 0.8f * 48;

constexpr char kTabSelected[] = "UI/CommonUI/tab2_btn_P.png", kTabNormal[] = "UI/CommonUI/tab2_btn_N.png";
constexpr Color3B kGold{255, 230, 80}, kGray{200, 200, 200}, kSideQuestColor{160, 215, 255};
constexpr float kShowSeconds = 0.18f, kHideSeconds = 0.15f;

TextStyle outlined(float size, Color3B color) {
  return {.size = size, .color = color, .outline = 1, .outlineColor = {0, 0, 0, 200}};
}

// The link that leads to the hand-in, once the objectives are met: the second, or else the only one.
std::optional<int> handInLink(const ZELTask& task, const ZELTask::stTaskData& quest) {
  // Either sign of completion will do: the quest's own ready state or the counters written in its
  // text.
  if (!quest.isReady() && !task.AreCountersComplete(quest.text)) return std::nullopt;
  int x = 0, y = 0;
  for (const int index : {1, 0})
    if (ZELTask::ParseGotoLink(quest.text, x, y, index)) return index;
  return std::nullopt;
}

}  // namespace

bool ZELGuiTaskList::init() {
  if (!Layer::init()) return false;
  for (const char* sheet : {"UI/comm01.plist", "UI/CommonUI.plist", "UI/UIcommon.plist"})
    app().pictures.loadAtlas(sheet);
  connectQuestNotices();
  buildPanel();
  startUpdates();
  return true;
}

// ---- Building

void ZELGuiTaskList::buildPanel() {
  const Size screen = app().screen.visibleSize();
  // The smaller ratio keeps the panel in proportion on any screen shape: 1920 x 1080 gives 2, but
  // 1200 x 540 gives 1, not 1.25.
  const float s = uiScale = std::min(screen.width / 960, screen.height / 540);
  const float tabsWidth = 2 * kTabWidth * s, listHeight = kListHeight * s;
  // The HUD grows with the screen's width, and on a very wide one its buff icons push the panel down.
  const float height = listHeight + kTabHeight * s;
  // The panel sits 60 above the vertical centre unless the HUD's player row reaches lower. At
  // scale 1 and height 540 the panel is 213.6 high, so centring gives 223.2; with the player row's
  // bottom at 400, the limit of 181.4 wins.
  const float bottom =
      std::min(60 + (screen.height - height) / 2, ZELGuiState::playerRowBottom() - 5 - height);

  panelNode = add(make<Node>(), {0, bottom}, 5);
  panelNode->setName("QuestTracker");
  panelNode->listen({.began = [this](const Touch& touch) { return panelTouched(touch); }});

  buttonShownX = tabsWidth;
  buttonHiddenX = kButtonWidth * s;
  toggleButton =
      add(Button::create("UI/CommonUI/btn20_btn.png"), {tabsWidth + 10, bottom + 120 + listHeight / 2}, 10);
  toggleButton->setName("QuestTrackerToggle");
  toggleButton->setScale(0.8f * s);
  toggleButton->setAnchor({0, 0.5f});
  toggleButton->whenClicked(kit::oncePerDoubleClick([this] { togglePanel(); }));

  for (ListView** list : {&taskListView, &teamListView}) {
    *list = ListView::create({tabsWidth + 30, listHeight - 8 * s});
    (*list)->setGap(4 * s);
    panelNode->add(*list, {0, 4 * s}, 3);
  }
  buildTabs();
  buildDetailPanel();
  // Must come last: it uses the tab pictures, the captions, both lists and, for the team tab, the
  // detail pane, which are all null until built.
  setActiveTab(TabType::Tasks);
}

void ZELGuiTaskList::buildTabs() {
  const float width = kTabWidth * uiScale, bottom = kListHeight * uiScale;
  const auto addPicture = [&](float x) {
    Sprite* picture = panelNode->add(Sprite::create(kTabNormal), {x, bottom}, 2);
    picture->setAnchor({0, 0});
    // At scale 1 a tab is 86.1 wide, so a picture 150 wide is scaled to 0.574, while one 100 wide
    // stops at the 0.7 cap.
    picture->setScale(std::min(0.7f, width / picture->size().width));  // tabs must not overlap
    return picture;
  };
  const auto addCaption = [&](const char* text, float x) {
    return panelNode->add(Label::create(text, {.size = 14.5f * uiScale, .outline = 1}),
                          {x, bottom + kTabHeight * uiScale / 2}, 3);
  };
  tasksTabImage = addPicture(0);
  teamTabImage = addPicture(width);
  tasksTabCaption = addCaption("Nhiệm vụ", width / 2);
  teamTabCaption = addCaption("Tổ đội", 1.5f * width);
}

void ZELGuiTaskList::buildDetailPanel() {
  const float s = uiScale;
  detailWidth = 300 * s;
  detailHeight = kListHeight * s;
  detailTextWidth = detailWidth - 12 * s;
  // At scale 1 the text area is 150 high and starts at 3, so it ends at 153, just under the rule
  // at 156.
  detailTextHeight = detailHeight - 30 * s;

  const float belowNotices = -20 * s;
  // Placed beyond the two tabs and the width of the toggle button, and in the panel's own
  // coordinates, so it moves and hides with the panel.
  detailPane = panelNode->add(make<Node>(), {(2 * kTabWidth + kButtonWidth) * s + 14, belowNotices}, 6);
  detailPane->setName("QuestDetail");
  detailPane->setVisible(false);
  detailPane->addChild(LayerColor::create({8, 16, 32, 235}, {detailWidth, detailHeight}));

  Shapes* lines = detailPane->add(make<Shapes>(), {});
  const float ruleY = detailHeight - 24 * s, titleY = detailHeight - 12 * s;
  lines->frame({0, 0, detailWidth, detailHeight}, 1, Color4B::floats(0.72f, 0.54f, 0));
  lines->line({6 * s, ruleY}, {detailWidth - 6 * s, ruleY}, 1, Color4B::floats(0.72f, 0.54f, 0, 0.8f));

  detailTitle = detailPane->add(
      shrinkingLabel("", outlined(15.5f * s, kGold), {detailWidth - 36 * s, 22 * s}, {0, 0.5f}),
      {6 * s, titleY});

  Button* close =
      detailPane->add(Button::create("UI/UIcommon/Close_c1.png"), {detailWidth - 12 * s, titleY}, 4);
  close->setName("QuestDetailClose");
  close->setScale(0.9f);
  close->whenClicked([this] { hideTaskDetail(); });

  detailScroll = detailPane->add(ScrollView::create({detailTextWidth, detailTextHeight}), {6 * s, 3 * s});
  detailScroll->setBar(true, {184, 138, 0, 200}, 4, {-5, 0});
}

bool ZELGuiTaskList::panelTouched(const Touch& touch) {
  // hidePanel() clears panelShown before the fade begins, so a panel that is fading out already
  // lets touches through.
  if (!panelShown) return false;
  const Vec2 at = panelNode->toOwn(touch.at);
  const float tabWidth = kTabWidth * uiScale, listHeight = kListHeight * uiScale;
  // The tab strip lies directly above the list. At scale 1 it spans 0 to 172.2 across, and a touch
  // left of 86.1 picks the quests.
  if (Rect{0, listHeight, 2 * tabWidth, kTabHeight * uiScale}.contains(at)) {
    setActiveTab(at.x < tabWidth ? TabType::Tasks : TabType::Team);
    return true;
  }
  // Only the part of the list that holds rows takes touches. If the last row ends at 70 at scale
  // 1, the strip from 70 to 180 is taken and the ground below stays free for walking.
  const float bottom = bottomOfRows(activeTab == TabType::Tasks ? *taskListView : *teamListView);
  const Rect list{0, bottom, 2 * tabWidth + kButtonWidth * uiScale, listHeight - bottom};
  const Rect detail{detailPane->position().x, detailPane->position().y, detailWidth, detailHeight};
  return list.contains(at) || (detailPane->isVisible() && detail.contains(at));
}

float ZELGuiTaskList::bottomOfRows(const ListView& list) const {
  const Node* const last = list.row(list.rows() - 1);
  // Without rows this returns the list's full height, which leaves panelTouched() a rectangle of
  // no height. The clamp to 0 covers a last row that is scrolled below the list's edge.
  return last ? std::max(panelNode->toOwn(last->toWorld({})).y, 0.f) : kListHeight * uiScale;
}

// ---- Tabs and sliding

void ZELGuiTaskList::setActiveTab(TabType tab) {
  activeTab = tab;
  const auto showTab = [](bool active, Sprite* picture, Label* caption, ListView* list) {
    picture->setPicture(active ? kTabSelected : kTabNormal);
    caption->setColor(active ? kGold : kGray);
    list->setVisible(active);
  };
  showTab(tab == TabType::Tasks, tasksTabImage, tasksTabCaption, taskListView);
  showTab(tab == TabType::Team, teamTabImage, teamTabCaption, teamListView);
  // The detail pane belongs to the quests, so it closes with their tab.
  if (tab == TabType::Team) hideTaskDetail();
}

void ZELGuiTaskList::showPanel() {
  panelShown = true;
  // Any showing cancels the player's earlier folding, so refresh() may bring the panel up again
  // later.
  userHidden = false;
  panelNode->stopActions();  // a fade-out that is still running would hide it again
  panelNode->setVisible(true);
  panelNode->passOpacity(true);
  panelNode->setOpacity(0);
  panelNode->run(act::fadeTo(kShowSeconds, 255));
  slideToggleButton(buttonShownX, 0);
}

void ZELGuiTaskList::hidePanel() {
  hideTaskDetail();
  panelShown = false;
  panelNode->stopActions();
  // The node stays visible until the fade ends; showPanel() stops this sequence so that its final
  // hide can't run afterwards.
  panelNode->run(act::sequence({act::fadeTo(kHideSeconds, 0), act::hide()}));
  slideToggleButton(buttonHiddenX, 180);
}

void ZELGuiTaskList::togglePanel() {
  if (panelShown) {
    hidePanel();
    // Set here and not in hidePanel(), so refresh() can reopen a panel that other code hid, but
    // not one the player folded.
    userHidden = true;
  } else {
    showPanel();
  }
}

void ZELGuiTaskList::keepForNextEntry() const {
  // Keeps userHidden rather than panelShown, so a panel hidden by other code is not restored as
  // folded.
  singleton<KeptForNextEntry>().tracker = {.isFolded = userHidden, .showsTeam = activeTab == TabType::Team};
}

void ZELGuiTaskList::restoreKept() {
  // The exchange empties the store, so a kept state is applied once at most.
  const auto kept = std::exchange(singleton<KeptForNextEntry>().tracker, std::nullopt);
  if (!kept) return;
  // The team tab returns only if the party list already has rows, hence the need to call this
  // after the team has arrived.
  setActiveTab(kept->showsTeam && teamListView->rows() > 0 ? TabType::Team : TabType::Tasks);
  // Goes through togglePanel() because hidePanel() alone would not set userHidden, and the next
  // refresh() would unfold the panel.
  if (kept->isFolded && panelShown) togglePanel();
}

void ZELGuiTaskList::slideToggleButton(float x, float rotation) {
  // Ends a slide still in progress, which would otherwise compete with the new one for the
  // button's position.
  toggleButton->stopActions();
  toggleButton->setRotation(rotation);
  toggleButton->run(act::easeOut(act::moveTo(kShowSeconds, {x, toggleButton->position().y})));
}

// ---- Rows

void ZELGuiTaskList::refresh(ZELTask* task) {
  if (!task) return;
  // Stored before the possible postponement, because the delayed refresh takes its task from
  // boundTask.
  boundTask = task->watch();
  if (heldParts.postponeRefresh()) return;
  kit::refill(*taskListView, [&] {
    for (const bool main : {true, false})  // main quests first: hardly three rows are seen at once
      for (const ZELTask::stTaskData& quest : task->tasks)
        if (quest.isListed() && quest.isMain() == main) addTaskRow(*task, quest);
  });

  // Also closes the pane if its quest has gone from the log.
  if (detailTaskId != 0) refreshTaskDetail();
  if (taskListView->rows() > 0 && !panelShown && !userHidden) showPanel();
}

void ZELGuiTaskList::addTaskRow(const ZELTask& task, const ZELTask::stTaskData& quest) {
  const float s = uiScale, width = taskListView->size().width;
  const std::optional<int> link = handInLink(task, quest);
  // The title and progress give up 70 units at scale 1 when the row has a hand-in button: with a
  // list 202.2 wide, 122.2 remain instead of 192.2.
  const float textWidth = width - 10 * s - (link ? 70 * s : 0), titleHeight = 20 * s;
  const std::string title = (quest.isMain() ? "[Chính] " : "[Phụ] ") + quest.name;
  const TextStyle titleStyle = outlined(14 * s, quest.isMain() ? kGold : kSideQuestColor);

  std::string progress = task.ExtractProgressText(quest.text);
  if (progress.empty() && quest.level > 0) progress = "Cấp độ: " + std::to_string(quest.level);
  // The row is as high as the progress needs, and the title may wrap in the rest.
  Label* const label = Label::create(progress, outlined(14 * s - 1.5f, {200, 220, 200}));
  // The width has to be set before the height is read below, since wrapping decides how high the
  // text gets.
  label->setArea({textWidth, 0});
  label->setAnchor({0, 0});
  const float progressHeight = progress.empty() ? 0 : label->size().height;
  // At scale 1 the minimum is about 63.2. Progress text 30 high needs only 57, so the row stays at
  // 63.2 and the title gets 26.2; text 60 high makes the row 87 and leaves the title 20.
  const float height = std::max(width / 160 * 50, titleHeight + progressHeight + 7 * s);

  Panel* row = Panel::create({width + 20, height});
  row->addChild(LayerColor::create({0, 0, 0, 99}, {width, height}));
  // Captures the id, not the quest, whose data may have changed or gone by the time of the click.
  row->whenClicked(kit::oncePerDoubleClick([this, id = quest.id] { showTaskDetail(id); }));
  heldParts.watch(*row);
  row->add(label, {6 * s, 3 * s}, 1);
  row->add(shrinkingLabel(title, titleStyle, {textWidth, height - 7 * s - progressHeight}, {0, 1}),
           {6 * s, height - 4 * s}, 1);

  if (link) {
    Button* button = row->add(Button::create("UI/comm/common_button_42.png", "UI/comm/common_button_45.png"),
                              {width - 4 * s, height / 2}, 20);
    button->setSlices(true);
    button->setSize({62 * s, 26 * s});
    button->setAnchor({1, 0.5f});
    button->setTitle("Hoàn thành", {.size = 12 * s, .color = kGold});
    button->title()->shrinkToWidth(54 * s);
    // The text and link index are copied for the same reason; a refresh builds a new row with
    // current ones.
    button->whenClicked([this, text = quest.text, index = *link] { gotoTaskLocation(text, index, true); });
    heldParts.watch(*button);
  }
  taskListView->append(row);
}

// ---- The detail pane

void ZELGuiTaskList::showTaskDetail(uint32_t taskId) {
  // A second click on the same quest closes the pane.
  if (taskId == detailTaskId && detailPane->isVisible()) return hideTaskDetail();
  detailTaskId = taskId;
  refreshTaskDetail();
  // Only a new choice scrolls to the top; refresh() calls refreshTaskDetail() directly and so
  // doesn't ask for this jump while the player is reading.
  detailScroll->toTop();
}

void ZELGuiTaskList::refreshTaskDetail() {
  // The shared_ptr is held for the whole function because quest points into the task's data.
  const std::shared_ptr<ZELTask> task = boundTask.lock();
  const ZELTask::stTaskData* quest = task ? task->GetTaskItByID(detailTaskId) : nullptr;
  if (!quest) return hideTaskDetail();
  detailTitle->setText(quest->title());
  buildDetailContent(quest->text);
  detailPane->setVisible(true);
}

void ZELGuiTaskList::hideTaskDetail() {
  // Zero means no quest, and makes refresh() leave the pane alone.
  detailTaskId = 0;
  detailPane->setVisible(false);
}

void ZELGuiTaskList::buildDetailContent(const std::string& text) {
  showFlowingQuestText(*detailScroll, markup::paragraphs(text, boundTask.lock().get()), uiScale,
                       [this](const std::string& mapName, int x, int y) {
                         // The quest is looked up when the link is clicked, not when the text is
                         // laid out, so the choice between flying and walking uses its current
                         // state.
                         const std::shared_ptr<ZELTask> task = boundTask.lock();
                         const auto* const quest = task ? task->GetTaskItByID(detailTaskId) : nullptr;
                         if (isAnotherMap(mapName, quest && !quest->isReady())) {
                           // The answer can come after the tracker is gone, hence the weak
                           // pointer.
                           offerFlight(mapName, x, y, [list = WeakPtr(this)] {
                             if (list) list->hideTaskDetail();
                           });
                         } else {
                           gotoDetailLink(x, y);
                         }
                       });
  // Follows the layout, which creates the links to be watched; a refresh then waits while one of
  // them is pressed.
  heldParts.watchLinks(*detailScroll);
}

void ZELGuiTaskList::confirmCancelTask(uint32_t taskId) { abandonQuest(taskId); }
