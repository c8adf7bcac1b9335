/*
 * Shows the character's titles as picture cells on three tabs and lets the player put one on or
 * take it off. `show` asks the server for the list, and `setChenghaoData` copies the answer in and
 * redraws the cells. A click on a cell sets `m_selection`, which the toggle button and the expiry
 * line both read; changing tabs clears it. The worn title is not stored here but read from the
 * main player's user data, which is changed locally as soon as a request has been sent.
 */
#include "gui/windows/character/ZELGuiChenghaoDlg.h"

#include "gui/ZELGameGuiManager.h"
#include "gui/items/ItemCell.h"
#include "gui/kit/DoubleClick.h"
#include "gui/kit/WindowFrame.h"
#include "gui/windows/character/CharacterParts.h"
#include "model/character/CharacterTexts.h"
#include "protocol/Send.h"
#include "res/sprites/ZELPakManager.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

constexpr struct {
  const char* text;
  float x;
  int cells, pictureGroup;
} kTabs[] = {{"Xếp Hạng", 102, 12, 25}, {"Sự Kiện", 226, 12, 26}, {"Vĩnh Viễn", 350, 6, 27}};
// `kTitlesPerTab` is the step between the tabs' title numbers, not their cell count: the last tab
// has 6 cells, yet its titles run from 2 * 12 + 1 = 25 to 30.
constexpr int kTabCount = std::size(kTabs), kTitlesPerTab = 12, kColumns = 3;
// Added to a cell's index within its tab: the fourth cell (i = 3) uses frame 104 when off and 204
// when on.
constexpr int kFirstOffFrame = 101, kFirstOnFrame = 201;

// In design units; rows count from the panel's top.
constexpr Size kPanelSize{1030, 586}, kCellSize{253, 96};
// Three columns by four rows give room for 12 cells, so no entry of `kTabs` may have more without
// another row here and in `kToggleY`.
constexpr float kCellLeft[] = {81, 386, 691}, kCellTop[] = {135, 235, 334, 433};
// One height per row, 72 to 74 units below the row's top, which puts the button in the lower part
// of the 96 unit high cell.
constexpr float kToggleY[] = {207, 307, 407, 507};

uint32_t characterId() {
  const ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  return player ? player->characterId() : 0;
}

}  // namespace

ZELGuiChenghaoDlg* ZELGameGuiManager::AddChenghao() {
  auto* titles = openWindow<ZELGuiChenghaoDlg>({WindowParent::RunningScene, zorder::kPanel});
  if (titles) titles->show();
  return titles;
}

ZELGuiChenghaoDlg* ZELGuiChenghaoDlg::create() { return make<ZELGuiChenghaoDlg>(); }

bool ZELGuiChenghaoDlg::init() {
  if (!Layer::init()) return false;
  // Closing only hides the dialog as well, so the last received titles are still there when it is
  // shown again.
  hide();
  addChild(LayerColor::create({0, 0, 0, 120}), -1);  // touches beside the panel pass through
  Panel& panel = *kit::addWindowFrame(*this,
                                      {.title = "Danh Hiệu",
                                       .picture = "UI/UIcommon_01/background_big_02.png",
                                       .size = kPanelSize,
                                       .dimmer = std::nullopt,
                                       .titleColor = {255, 230, 160},
                                       .titleOutline = 2,
                                       .titleAt = Vec2{515, 568},
                                       .closeAt = Vec2{1000, 568}},
                                      [this] { hide(); });
  for (int tab = 0; tab < kTabCount; ++tab) addTab(panel, tab);
  m_expiryLabel = kit::addLabel(panel, "", {.size = 15, .color = {255, 220, 100}, .outline = 1}, {515, 32});
  // Gets no position here because `onCellClicked` moves it to the chosen cell. Each run of
  // `onToggleClicked` reverses the one before, so two runs from a double click would put the title
  // on and take it off again.
  m_toggleButton = kit::addButton(panel,
                                  {.picture = "UI/UIcommon/Button_B2_2.png",
                                   .pressed = "UI/UIcommon/Button_B2_1.png",
                                   .size = {112, 44},
                                   .title = "Đeo lên",
                                   .style = {.size = 15, .outline = 1}},
                                  {}, kit::oncePerDoubleClick([this] { onToggleClicked(); }), 8);
  // Has to come last: it uses the tabs, the expiry label and the toggle button.
  setActiveTab(0);
  return true;
}

// Fits the picture into the cell less 6 units each way, so 247 x 90 for a cell of 253 x 96. Null
// if there is no picture.
Sprite* ZELGuiChenghaoDlg::makeCellIcon(int group, int frame, float width, float height) {
  constexpr float kMargin = 6;
  Sprite* icon = ZELPakManager::getInstance()->createSprite({"interfaces2", group, frame});
  if (icon) icon->setScale(shrinkToFit(icon->size(), {width - kMargin, height - kMargin}));
  return icon;
}

void ZELGuiChenghaoDlg::addTab(Node& panel, int tab) {
  Button* button = kit::addButton(panel, {.picture = "UI/UIcommon/Tab_A4_1.png", .size = {106, 36}},
                                  {kTabs[tab].x, 492}, [this, tab] { setActiveTab(tab); });
  Node* cells = panel.add(make<Node>(), {}, 2);
  // Not the button's own title, which would be dimmed with its picture.
  Label* const caption =
      kit::addLabel(*button, kTabs[tab].text, {.size = 15, .outline = 1}, kit::centerOf(*button));
  // `setActiveTab` finds a tab by its index here, so tabs must be added in the order of `kTabs`.
  m_tabs.push_back({button, caption, cells});
  for (int i = 0; i < kTabs[tab].cells; ++i) {
    const int title = tab * kTitlesPerTab + i + 1;
    // For i = 4 the column is 1 and the row is 1: x = 386, y = 586 - 235 = 351. The anchor below
    // makes this the cell's top left corner.
    Panel* cell = cells->add(Panel::create(kCellSize),
                             {kCellLeft[i % kColumns], kPanelSize.height - kCellTop[i / kColumns]});
    cell->setAnchor({0, 1});
    cell->setName(textf("title%d", title));
    cell->whenClicked([this, tab, i] { onCellClicked(tab, i + 1); });
    const auto addIcon = [&](int firstFrame) {
      return cell->add(
          makeCellIcon(kTabs[tab].pictureGroup, firstFrame + i, kCellSize.width, kCellSize.height),
          kit::centerOf(*cell));
    };
    // Braced values are evaluated from left to right, so the "off" picture is added before the
    // "on" picture and the text last.
    m_cells.push_back({title, addIcon(kFirstOffFrame), addIcon(kFirstOnFrame),
                       kit::addLabel(*cell, textf("Danh hiệu %d", title), {.size = 14, .outline = 1},
                                     kit::centerOf(*cell))});
  }
}

void ZELGuiChenghaoDlg::show() {
  setVisible(true);
  setActiveTab(0);
  requestFromServer();
}

void ZELGuiChenghaoDlg::requestFromServer() { send(TitleListRequest{.value = characterId()}); }

// Ignores a tab out of range. The selection is cleared before the refresh below so that the expiry
// line goes blank, and the button is hidden because it stands over a cell of the tab being left.
void ZELGuiChenghaoDlg::setActiveTab(int tab) {
  if (tab < 0 || tab >= kTabCount) return;
  m_selection = 0;
  m_toggleButton->setVisible(false);
  for (int i = 0; i < kTabCount; ++i) {
    m_tabs[i].button->setColor(i == tab ? kWhite : Color3B{140, 140, 140});
    m_tabs[i].caption->setColor(i == tab ? Color3B{255, 230, 80} : Color3B{190, 190, 190});
    m_tabs[i].cells->setVisible(i == tab);
  }
  refreshExpireText();
  UpdateChenghao();
}

// Keeps the selection, so the button and expiry line of a chosen title follow the new list. The
// copy does not check the target's size: the list may hold no more entries than `m_titles`.
void ZELGuiChenghaoDlg::setChenghaoData(const stResponsePropertyUserCmdChenghao* list) {
  if (!list) return;
  std::ranges::copy(list->titles, m_titles.begin());
  UpdateChenghao();
  refreshToggleState();
  refreshExpireText();
}

// With both pictures, one replaces the other; with only the "off" picture, its tint tells the
// states apart. The text stands in when a cell has neither. Cells of hidden tabs are updated too.
void ZELGuiChenghaoDlg::UpdateChenghao() {
  for (const Cell& cell : m_cells) {
    const bool activated = m_titles[cell.title - 1].isActivated();
    if (cell.on) {
      cell.on->setVisible(activated);
      if (cell.off) cell.off->setVisible(!activated);
    } else if (cell.off) {
      cell.off->setColor(activated ? kWhite : Color3B{120, 120, 120});
    }
    cell.text->setVisible(!cell.on && !cell.off);
    cell.text->setColor(activated ? Color3B{255, 230, 120} : Color3B{150, 150, 150});
  }
}

// For tab 2 and cell 5 the title is 2 * 12 + 5 = 29, in column 1 and row 1, so the button goes to
// x = 386 + 126.5 = 512.5 and y = 586 - 307 = 279.
void ZELGuiChenghaoDlg::onCellClicked(int tab, int cell) {
  if (tab < 0 || tab >= kTabCount || cell < 1 || cell > kTabs[tab].cells) return;
  m_selection = static_cast<uint32_t>(tab * kTitlesPerTab + cell);
  m_toggleButton->setPosition({kCellLeft[(cell - 1) % kColumns] + kCellSize.width / 2,
                               kPanelSize.height - kToggleY[(cell - 1) / kColumns]});
  m_toggleButton->setVisible(true);
  refreshToggleState();
  refreshExpireText();
}

void ZELGuiChenghaoDlg::refreshToggleState() {
  // Without the test for 0, no selection would match no worn title, and the button would offer to
  // take one off.
  const bool worn = m_selection != 0 && m_selection == wornSelect();
  m_toggleButton->title()->setText(worn ? "Gỡ xuống" : "Đeo lên");
  m_toggleButton->title()->setColor(worn ? Color3B{255, 200, 120} : kWhite);
}

void ZELGuiChenghaoDlg::refreshExpireText() {
  // Title n is at index n - 1; the test for 0 keeps the unsigned subtraction from wrapping around.
  m_expiryLabel->setText(m_selection != 0 ? titleExpiryText(m_titles[m_selection - 1]) : "");
}

void ZELGuiChenghaoDlg::onToggleClicked() {
  if (m_selection == 0) return;
  const bool worn = m_selection == wornSelect();
  // Only putting a title on needs it to be activated; a worn one can be taken off regardless.
  if (!worn && !m_titles[m_selection - 1].isActivated())
    return ZELGameGuiManager::tellPlayer("Bạn chưa kích hoạt danh hiệu này, không thể đeo!");
  const bool sent = worn ? send(RemoveTitleRequest{.playerId = characterId(), .title = m_selection})
                         : send(WearTitleRequest{.playerId = characterId(), .title = m_selection});
  if (!sent) return ZELGameGuiManager::showToast(kNotConnectedToast);
  // Done without waiting for an answer, so that the button's text changes at once. If sending
  // failed, the state has been left as it was.
  setWornSelectLocal(worn ? 0 : m_selection);
  refreshToggleState();
}

uint32_t ZELGuiChenghaoDlg::wornSelect() {
  const ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  return player ? +player->m_mainUserData.wornTitle : 0;
}

void ZELGuiChenghaoDlg::setWornSelectLocal(uint32_t title) {
  ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  if (!player) return;
  // Changes a copy and hands it back whole, so the change goes through the player's setter instead
  // of around it.
  t_MainUserData data = player->m_mainUserData;
  data.wornTitle = title;
  player->setMainUserData(data);
}
