#pragma once
// The quest tracker: a panel at the left edge of the screen with the player's quests and, on its second tab,
// the party. It can walk the player to a quest's places.
#include <cstdint>
#include <memory>
#include <string>

#include "engine/engine.h"
#include "gui/kit/HeldParts.h"
#include "model/quests/ZELTask.h"

class ZELGuiTaskList : public Layer {
 public:
  enum class TabType { Tasks, Team };

  static ZELGuiTaskList* create() { return make<ZELGuiTaskList>(); }
  bool init();
  void update(float dt) override;

  void refresh(ZELTask* task);  // rebuilds the rows; null does nothing
  void setActiveTab(TabType tab);
  void showPanel();
  void hidePanel();
  void togglePanel();
  void keepForNextEntry() const;  // whether it is folded, and its tab
  void restoreKept();             // once the server has sent the team, which brings its tab forward
  void show() { setVisible(true); }
  void hide() { setVisible(false); }

  void showTaskDetail(uint32_t taskId);  // closes the pane if it shows that quest already
  void hideTaskDetail();

  // Walks to a link of the text. With `watchArrival` the player then talks to the quest NPC there.
  void gotoTaskLocation(const std::string& questText, int linkIndex, bool watchArrival);
  void gotoDetailLink(int x, int y);
  void confirmCancelTask(uint32_t taskId);  // abandons it without asking

  ListView* teamListView = nullptr;  // filled by the team window
  bool panelShown = true;
  TabType activeTab = TabType::Tasks;

 private:
  void buildPanel();
  void buildTabs();
  void buildDetailPanel();
  bool panelTouched(const Touch& touch);
  float bottomOfRows(const ListView&) const;  // in the panel; the ground below takes the touches
  void slideToggleButton(float x, float rotation);
  void addTaskRow(const ZELTask& task, const ZELTask::stTaskData& quest);
  void refreshTaskDetail();
  void buildDetailContent(const std::string& text);
  bool walkTo(int x, int y, bool watchArrival);

  float uiScale = 1;
  std::weak_ptr<ZELTask> boundTask;
  Node* panelNode = nullptr;
  Sprite *tasksTabImage = nullptr, *teamTabImage = nullptr;
  Label *tasksTabCaption = nullptr, *teamTabCaption = nullptr;
  ListView* taskListView = nullptr;
  kit::HeldParts heldParts{*this, [this] { refresh(boundTask.lock().get()); }};
  Button* toggleButton = nullptr;
  bool userHidden = false;  // by the toggle; then quest messages don't bring the panel back
  float buttonShownX = 0, buttonHiddenX = 0;

  Node* detailPane = nullptr;
  ScrollView* detailScroll = nullptr;
  Label* detailTitle = nullptr;
  uint32_t detailTaskId = 0;
  float detailWidth = 0, detailHeight = 0, detailTextWidth = 0, detailTextHeight = 0;

  bool arrivalWatch = false, arrivalIsHandIn = false;
  int arrivalX = 0, arrivalY = 0;  // map cell
};
