// The journal's panel, its quest rows and their links. The daily tab is in ZELGuiTaskDialogDaily.cpp.
#include "gui/windows/quests/ZELGuiTaskDialog.h"

#include "gui/ZELGameGuiManager.h"
#include "gui/kit/Widgets.h"
#include "gui/kit/WindowFrame.h"
#include "gui/popups/ZELGuiMessageBox.h"
#include "gui/windows/quests/QuestActions.h"
#include "gui/windows/quests/QuestText.h"
#include "model/quests/DailyQuests.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/PlayerNotices.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

// Lengths at scale 1.
constexpr Size kPanelSize{795, 478};
// The list is 0.3 * 727 = 218.1 wide and ends at 252.1; buildDetailPane starts its pane 14 further
// right, at 266.1.
constexpr float kListLeft = 34, kListWidth = 0.3f * 727, kContentBottom = 20, kContentHeight = 356,
                kRowHeight = 40;

// buildTabs casts a title's index to TabType, so the titles must stay in the order of that enum's
// values.
constexpr const char* kTabTitles[] = {"Chính tuyến", "Phụ tuyến", "Hàng ngày"};
constexpr char kTabActive[] = "UI/comm/common_button_39.png", kTabInactive[] = "UI/comm/common_button_38.png";

}  // namespace

bool ZELGuiTaskDialog::init() {
  if (!Layer::init()) return false;
  setVisible(false);
  for (const char* sheet : {"UI/UIcommon.plist", "UI/comm.plist", "UI/UIcommon_01.plist"})
    app().pictures.loadAtlas(sheet);
  // The atlases are loaded first because the panel creates its pictures at once.
  buildPanel();
  startUpdates();
  return true;
}

// ---- Building

void ZELGuiTaskDialog::buildPanel() {
  const Size screen = app().screen.visibleSize();
  // uiScale must be set before anything is built, as buildTabs, buildDetailPane and the rows
  // multiply their lengths by it. At a scale of 2 the panel measures 1590 by 956.
  const float s = uiScale = kit::scaleToScreen(kPanelSize, 0.92f);
  panelWidth = kPanelSize.width * s;
  panelHeight = kPanelSize.height * s;

  kit::addDimmer(*this, 120);
  rootNode = add(make<Node>(), {(screen.width - panelWidth) / 2, (screen.height - panelHeight) / 2}, 1);

  Sprite* background = rootNode->add(Sprite::create("UI/UIcommon/Background_E17.png"), {});
  background->setAnchor({0, 0});
  background->setScale(s);
  const TextStyle titleStyle{
      .size = 20 * s, .color = {255, 226, 140}, .outline = 1, .outlineColor = {0, 0, 0, 200}};
  rootNode->add(Label::create("Danh sách nhiệm vụ", titleStyle), {panelWidth / 2, 457 * s}, 3);

  Button* close = rootNode->add(Button::create("UI/UIcommon/Close_c1.png"), Vec2{755, 457} * s, 6);
  close->setName("JournalClose");
  close->setScale(0.9f * s);
  close->whenClicked([this] { hide(); });

  listView = rootNode->add(ListView::create(Size{kListWidth, kContentHeight} * s),
                           Vec2{kListLeft, kContentBottom} * s, 2);
  listView->setName("JournalList");
  listView->setFill({10, 14, 24, 140});
  buildTabs();
  buildDetailPane();
  // This comes last because it uses the tabs, the list and all parts of the detail pane. The quest
  // tabs have no rows until show or refresh supplies the player's quests.
  setActiveTab(TabType::Main);
}

void ZELGuiTaskDialog::buildTabs() {
  for (size_t i = 0; i < tabButtons.size(); ++i) {
    const auto column = static_cast<float>(i);
    // The tabs are 145 wide with gaps of 6, so at scale 1 their centres are at 106.5, 257.5 and
    // 408.5.
    const Vec2 at{kListLeft + 145 * (column + 0.5f) + 6 * column, 409};
    Button* tab = tabButtons[i] = rootNode->add(Button::create(kTabActive, kTabInactive), at * uiScale, 3);
    tab->setScale(uiScale);
    tab->setTitle(kTabTitles[i], {.size = 14});
    tab->whenClicked([this, i] { setActiveTab(static_cast<TabType>(i)); });
  }
}

void ZELGuiTaskDialog::buildDetailPane() {
  const float s = uiScale, left = (kListLeft + kListWidth + 14) * s;
  // At scale 1 the pane is 761 - 266.1 = 494.9 wide, which leaves 466.9 for the text between the
  // margins.
  const float width = 761 * s - left, height = kContentHeight * s, margin = 14 * s;
  bodyWidth = width - 2 * margin;
  // At scale 1 the text is 356 - 110 = 246 high and its lower edge lies at 356 - 62 - 246 = 48,
  // clear of the cancel button, which covers 8 to 38.
  bodyHeight = height - 110 * s;

  detailNode = rootNode->add(make<Node>(), {left, kContentBottom * s}, 2);
  detailNode->setName("JournalDetail");
  detailNode->addChild(LayerColor::create({184, 138, 0, 255}, {width, height}));
  // Being inset by 3 on each side, this layer leaves the one below visible as a border, whose
  // thickness does not follow the scale.
  detailNode->add(LayerColor::create({0, 0, 0, 220}, {width - 6, height - 6}), {3, 3});

  detailTitle = detailNode->add(
      shrinkingLabel("", {.size = 18 * s, .color = {255, 225, 120}}, {bodyWidth, 22 * s}, {0, 1}),
      {margin, height - margin});
  detailSubtitle = detailNode->add(Label::create("", {.size = 16.5f * s, .color = {200, 200, 200}}),
                                   {margin, height - 40 * s});
  detailSubtitle->setAnchor({0, 1});
  bodyScroll =
      detailNode->add(ScrollView::create({bodyWidth, bodyHeight}), {margin, height - 62 * s - bodyHeight});
  hintLabel = detailNode->add(Label::create("", {.size = 15 * s, .color = {170, 170, 170}}),
                              {width / 2, height / 2}, 3);

  cancelButton = detailNode->add(
      Button::create("UI/UIcommon_01/button_big_focus.png", "UI/UIcommon_01/button_big_focus_press.png"),
      {width / 2, 8 * s});
  cancelButton->setSlices(true);
  cancelButton->setSize(Size{120, 30} * s);
  cancelButton->setAnchor({0.5f, 0});
  cancelButton->setTitle("Hủy nhiệm vụ", {.size = 13 * s, .color = {255, 210, 210}});
  cancelButton->whenClicked([this] { confirmCancelTask(); });
}

// ---- Opening and selecting

void ZELGuiTaskDialog::show() {
  setVisible(true);
  // The journal holds the quests only weakly, so it fetches them again at each opening. Without a
  // player the former reference stays.
  if (ZELMainPlayer* player = ZELGameScene::getMainPlayer()) task = player->quests().watch();
  if (activeTab == TabType::Daily) requestAllQuestStates();
  redraw();
}

// A null argument clears the reference, which empties the quest tabs. The reference changes even
// while the window is hidden; only the drawing is skipped then.
void ZELGuiTaskDialog::refresh(ZELTask* quests) {
  task = quests ? quests->watch() : std::weak_ptr<ZELTask>();
  redrawUnlessHeld();
}

void ZELGuiTaskDialog::redraw() {
  rebuildList();
  refreshDetail();
}

void ZELGuiTaskDialog::redrawUnlessHeld() {
  // A redraw replaces the rows and links that heldParts watches, so it may be put off while one is
  // in use. Visibility is tested first: a hidden window postpones nothing, since show redraws
  // anyway.
  if (isVisible() && !heldParts.postponeRefresh()) redraw();
}

void ZELGuiTaskDialog::setActiveTab(TabType tab) {
  activeTab = tab;
  for (size_t i = 0; i < tabButtons.size(); ++i)
    tabButtons[i]->setPictures(static_cast<TabType>(i) == tab ? kTabActive : kTabInactive, kTabInactive);
  if (tab == TabType::Daily) requestAllQuestStates();
  // The daily tab opens with its row 0 selected, the others with nothing, for which 0 stands.
  // activeTab must be set by now, because selectTask rebuilds the list for it.
  selectTask(tab == TabType::Daily ? dailySelection(0) : 0);
  listView->toTop();
}

void ZELGuiTaskDialog::selectTask(uint32_t id) {
  // The row colours and the detail pane are derived from this id, so it is set before the redraw.
  // Scrolling to the top happens here and not in redraw, so a mere refresh keeps the reader's
  // place.
  selectedId = id;
  requestSelectedGuide();
  redraw();
  bodyScroll->toTop();
}

// The result points into the quest list, and the shared pointer that holds the list is released on
// return. Use it at once and don't store it.
const ZELTask::stTaskData* ZELGuiTaskDialog::findQuest(uint32_t id) const {
  const std::shared_ptr<const ZELTask> quests = task.lock();
  return quests ? quests->GetTaskItByID(id) : nullptr;
}

// ---- Rows

void ZELGuiTaskDialog::rebuildList() {
  kit::refill(*listView, [this] {
    if (activeTab == TabType::Daily) {
      for (int row = 0; row < kDailyRowCount; ++row) addDailyRow(row);
    } else if (const std::shared_ptr<ZELTask> quests = task.lock()) {
      // The comparison sorts quests into two tabs: on the main tab isMain() must be true, on the
      // other it must be false. The lock taken above keeps the list alive during the loop.
      for (const ZELTask::stTaskData& quest : quests->tasks)
        if (quest.isListed() && quest.isMain() == (activeTab == TabType::Main)) addRow(quest);
    }
  });
  // The rows are counted after the refill, so the hint fits the new list.
  hintLabel->setText(listView->rows() > 0 ? "Chọn 1 nhiệm vụ để xem chi tiết" : "Chưa có nhiệm vụ nào");
}

Panel* ZELGuiTaskDialog::appendRow(uint32_t selection, const std::string& name, Color3B color,
                                   float reservedWidth) {
  const float s = uiScale;
  Panel* row = Panel::create(Size{kListWidth, kRowHeight} * s);
  // The highlight is fixed when the row is built, which is why a new selection rebuilds the whole
  // list.
  row->setFill(selection == selectedId ? Color4B{90, 70, 10, 200} : Color4B{20, 26, 40, 160});
  // The 16 are margins of 8 on both sides. With nothing reserved at the right, a name gets 202.1
  // by 36 at scale 1 and shrinks if it needs more.
  const Size area = Size{kListWidth - reservedWidth - 16, kRowHeight - 4} * s;
  row->add(shrinkingLabel(name, {.size = 15.5f * s, .color = color}, area, {0, 0.5f}),
           Vec2{8, kRowHeight / 2} * s);
  row->whenClicked([this, selection] { selectTask(selection); });
  heldParts.watch(*row);
  listView->append(row);
  return row;
}

void ZELGuiTaskDialog::addRow(const ZELTask::stTaskData& quest) {
  appendRow(quest.id, quest.title(), quest.isReady() ? Color3B{140, 230, 140} : kRowTextColor, 0);
}

// ---- The detail pane

void ZELGuiTaskDialog::refreshDetail() {
  // selectedId holds daily selections as well as quest ids, so the daily case has to be ruled out
  // before the id is looked up as a quest.
  if (const std::optional<int> row = selectedDailyRow()) {
    showDailyDetail(*row);
  } else {
    showQuestDetail();
  }
}

void ZELGuiTaskDialog::showDetailParts(bool selected, bool cancellable) {
  // The hint shares the pane with the other parts, so it shows exactly when they are hidden.
  hintLabel->setVisible(!selected);
  detailTitle->setVisible(selected);
  detailSubtitle->setVisible(selected);
  bodyScroll->setVisible(selected);
  cancelButton->setVisible(cancellable);
}

void ZELGuiTaskDialog::showQuestDetail() {
  const ZELTask::stTaskData* quest = selectedId != 0 ? findQuest(selectedId) : nullptr;
  // A quest may have left the list since it was selected. Forgetting its id brings back the hint
  // and keeps confirmCancelTask from asking about it.
  if (!quest) selectedId = 0;
  showDetailParts(quest != nullptr, quest != nullptr);
  detailTitle->setText(quest ? quest->title() : "");
  detailSubtitle->setText(quest && quest->level > 0 ? "Cấp độ: " + std::to_string(quest->level) : "");
  buildBodyContent(quest ? quest->text : "");
}

void ZELGuiTaskDialog::confirmCancelTask() {
  // The id is copied now, so selecting another quest while the question is open does not change
  // which one is abandoned.
  const auto abandon = [id = selectedId] { abandonQuest(id); };
  if (selectedId != 0) askToConfirm("Xác nhận hủy nhiệm vụ?", abandon);
}

// ---- The text and its links

bool ZELGuiTaskDialog::showsQuestUnderWay() const {
  // A quest that is ready, or no longer in the list, does not count as under way; its links then
  // mean the map in the player's own country.
  if (const std::optional<int> row = selectedDailyRow()) return dailyStatusOf(*row) == kDailyInProgress;
  const ZELTask::stTaskData* const quest = findQuest(selectedId);
  return quest && !quest->isReady();
}

void ZELGuiTaskDialog::buildBodyContent(const std::string& text) {
  const auto linkTapped = [this](const std::string& mapName, int x, int y) {
    // The state is asked for at the tap, not when the text was drawn. An empty map name is never
    // another map, so such links go to gotoLink.
    if (isAnotherMap(mapName, showsQuestUnderWay())) {
      confirmFlyToMap(mapName, x, y);
    } else {
      gotoLink(x, y);
    }
  };
  // The temporary shared pointer lives until the end of this statement, so the raw pointer stays
  // valid for the whole call; it is null if the list is gone.
  showStackedQuestText(*bodyScroll, markup::paragraphs(text, task.lock().get()), uiScale, linkTapped);
  // The links were just replaced, so the new ones have to be watched again.
  heldParts.watchLinks(*bodyScroll);
}

void ZELGuiTaskDialog::gotoLink(int x, int y) {
  ZELGameScene* scene = ZELGameScene::getInstance();
  // Standing there is tested first, because no route leads to a cell this near and the walk would
  // be refused.
  if (scene && standsAt(x, y)) {
    hide();
    scene->talkToFunctionNpcNear(x, y);  // nobody waits at a hunting ground
  } else if (scene && scene->gotoGridAndCallNpc(x, y)) {
    hide();
  } else {
    // Reached without a scene or without a route. The journal stays open, so the player can pick
    // another link.
    ZELGameGuiManager::showToast(noRouteText(kNoRouteToQuestPlace), 0);
  }
}

void ZELGuiTaskDialog::confirmFlyToMap(const std::string& mapName, int x, int y) {
  // The journal may be gone by the time the player answers, so the callback holds it weakly and
  // then does nothing. It hides the journal only after the flight request went out.
  offerFlight(mapName, x, y, [journal = WeakPtr(this)] {
    if (journal) journal->hide();
  });
}

ZELGuiTaskDialog* ZELGameGuiManager::AddTaskDialog() {
  return openWindow<ZELGuiTaskDialog>({WindowParent::RunningScene, zorder::kPanel});
}
