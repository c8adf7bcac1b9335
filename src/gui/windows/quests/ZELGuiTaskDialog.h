#pragma once
// The quest journal: main quests, side quests and daily activities, with the text of the selected one.
#include <array>
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>

#include "engine/engine.h"
#include "gui/kit/HeldParts.h"
#include "gui/kit/Widgets.h"
#include "model/quests/ZELTask.h"

class ZELGuiTaskDialog : public Layer {
 public:
  enum class TabType { Main, Side, Daily };

  static ZELGuiTaskDialog* create() { return make<ZELGuiTaskDialog>(); }
  bool init();  // it starts hidden
  void update(float dt) override;

  void toggle() { kit::toggleWindow(*this); }
  void show();
  void hide() { setVisible(false); }
  void refresh(ZELTask* quests);
  void setActiveTab(TabType tab);
  void selectTask(uint32_t id);  // a quest id or a `dailySelection`
  static constexpr uint32_t dailySelection(int row) { return static_cast<uint32_t>(row - 65536); }
  void confirmCancelTask();  // asks, then abandons the selected quest

  // ---- Daily activities; `row` indexes g_dailyQuestRows
  void requestAllQuestStates();
  void requestQuestGuide(uint32_t questId);
  void UpdateQuestStates(std::span<const QuestStateEntry> records);
  void UpdateQuestGuide(uint32_t questId, std::string_view text);
  int dailyQuestIdFor(int row) const;
  int dailyStatusOf(int row) const;  // a DailyStatus
  int dailyDoneCount() const;

  // ---- The text and its links
  void buildBodyContent(const std::string& text);
  void gotoLink(int x, int y);
  void confirmFlyToMap(const std::string& mapName, int x, int y);

 private:
  static constexpr Color3B kRowTextColor{230, 225, 200};

  void buildPanel();
  void buildTabs();
  void buildDetailPane();
  void redraw();            // at once, after the player's own choice
  void redrawUnlessHeld();  // after news, which wait while he presses a row or a link
  void rebuildList();
  void refreshDetail();
  void requestSelectedGuide();
  Panel* appendRow(uint32_t selection, const std::string& name, Color3B color, float reservedWidth);
  void addRow(const ZELTask::stTaskData& quest);
  void addDailyRow(int row);
  void showDetailParts(bool selected, bool cancellable);
  void showQuestDetail();
  void showDailyDetail(int row);
  std::string dailyText(int row, uint32_t questId) const;
  std::optional<int> selectedDailyRow() const;
  bool showsDailyTab() const { return isVisible() && activeTab == TabType::Daily; }
  const ZELTask::stTaskData* findQuest(uint32_t id) const;
  bool showsQuestUnderWay() const;

  std::weak_ptr<ZELTask> task;
  TabType activeTab = TabType::Main;
  uint32_t selectedId = 0;  // 0: none

  std::map<uint32_t, int32_t> questStates;
  std::map<uint32_t, std::string> guideCache;
  uint32_t guideQuestId = 0;  // whose guide the detail pane wants
  std::string guideText;
  bool guideReceived = false, guideGaveUp = false;
  float guideElapsed = 0;
  uint32_t guideRetries = 0;

  Node* rootNode = nullptr;
  std::array<Button*, 3> tabButtons{};
  ListView* listView = nullptr;
  Node* detailNode = nullptr;
  Label *detailTitle = nullptr, *detailSubtitle = nullptr, *hintLabel = nullptr;
  ScrollView* bodyScroll = nullptr;
  kit::HeldParts heldParts{*this, [this] { redrawUnlessHeld(); }};
  Button* cancelButton = nullptr;
  float uiScale = 1, panelWidth = 0, panelHeight = 0, bodyWidth = 0, bodyHeight = 0;
};
