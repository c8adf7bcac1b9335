/*
 * Sells a new hair style and color, or a new face, in one window class with two modes. `show`
 * fills the columns from the tables, leaving out the current look, and the chosen rows then
 * determine the price line and the preview. `onConfirm` compares the price with the silver in the
 * bags, sends the request and, if that worked, changes the local player and refreshes the
 * character window. A column's choices and its list rows must stay in the same order, because a
 * choice is found by its row's index.
 */
#include "gui/windows/character/ZELGuiLookChange.h"

#include "gui/ZELGameGuiManager.h"
#include "gui/items/ItemCell.h"
#include "gui/items/PlayerItems.h"
#include "gui/kit/SelectableList.h"
#include "gui/kit/Widgets.h"
#include "gui/kit/WindowFrame.h"
#include "gui/windows/character/ZELGuiCharacterProperty.h"
#include "protocol/CharacterSheet.h"
#include "protocol/Send.h"
#include "res/sprites/ZELPakManager.h"
#include "res/tables/ZELTableManager.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

// The alpha byte. Choices and requests carry it, while the player's user data stores the color
// without it, so it is added or removed wherever the two meet.
constexpr uint32_t kOpaque = 0xFF000000;
constexpr int kFaceGroup = 33, kMaleHairGroup = 7, kFemaleHairGroup = 8;
constexpr Color3B kCaptionColor{255, 226, 140};
constexpr Color4B kAreaColor{0, 0, 0, 130};

// In design units.
constexpr float kLeft = 34, kRight = 761, kGap = 10, kBottom = 60, kListHeight = 348, kRowHeight = 28;
// The width between the edges is 727: the preview gets 218.1 and the lists 727 - 218.1 - 10 =
// 498.9.
constexpr float kPreviewWidth = 0.3f * (kRight - kLeft), kListsWidth = kRight - kLeft - kPreviewWidth - kGap;

// Without a player the answer is false, so the male choices are listed.
bool isFemale(const ZELMainPlayer* player) { return player && player->getSex() == 1; }

std::string labelOf(const std::string& name, const char* prefix, uint32_t id) {
  return name.empty() ? prefix + std::to_string(id) : name;
}

Sprite* createHairPicture(uint32_t style) {
  const _HairStyle* row = ZELTableManager::getInstance()->getHairStyle(style);
  if (!row) return nullptr;
  const ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  auto group = static_cast<int>(
      ZELTableManager::getCharTypeInfo(player ? static_cast<int>(player->m_bodyType) : 1)->hairPicture);
  // Used when the character type names no picture group of its own.
  if (group <= 0) group = isFemale(player) ? kFemaleHairGroup : kMaleHairGroup;
  return ZELPakManager::getInstance()->createSprite({"items", group, static_cast<int>(row->pictureFrame)});
}

// These two show the new look at once. False: not connected.
bool changeHead(ZELMainPlayer& player, uint32_t face) {
  // Sent first, so that a failure leaves the player's look untouched.
  if (!send(HeadChangeRequest{.value = face})) return false;
  player.m_faceId = face;
  player.m_userData.face = static_cast<uint16_t>(face);
  return true;
}

bool changeHair(ZELMainPlayer& player, uint32_t style, uint32_t color) {
  if (!send(HairChangeRequest{.style = static_cast<uint8_t>(style), .color = color | kOpaque})) return false;
  t_MapUserSculpt sculpt = player.m_sculpt;
  sculpt.hairStyle = style;
  // Set before the two calls below, so that both run with the new color in place.
  player.m_userData.hairColor = color & ~kOpaque;
  player.setEquipment(sculpt);
  player.refreshAnimation();
  return true;
}

// The mode also serves as the slot, which keeps the hair window and the face window apart.
ZELGuiLookChange* openLookChange(ZELGameGuiManager& gui, LookMode mode) {
  auto* window =
      gui.openWindow<ZELGuiLookChange>({.z = zorder::kPanel, .slot = static_cast<int>(mode)}, mode);
  if (window) window->show();
  return window;
}

}  // namespace

ZELGuiLookChange* ZELGameGuiManager::AddHairDlg() { return openLookChange(*this, LookMode::Hair); }
ZELGuiLookChange* ZELGameGuiManager::AddHeadListDlg() { return openLookChange(*this, LookMode::Head); }

ZELGuiLookChange* ZELGuiLookChange::create(LookMode mode) { return make<ZELGuiLookChange>(mode); }

bool ZELGuiLookChange::init(LookMode mode) {
  if (!Layer::init()) return false;
  // `buildPanel` reads the mode, so it has to be set first.
  m_mode = mode;
  hide();
  buildPanel();
  return true;
}

void ZELGuiLookChange::buildPanel() {
  const bool hair = m_mode == LookMode::Hair;
  m_panel = kit::addWindowFrame(*this, {.title = hair ? "Đổi kiểu tóc" : "Đổi kiểu đầu", .closeScale = 0.6f},
                                [this] { hide(); });
  // In `Head` mode `m_colors.list` stays null, which `rebuildList` and `chosen` allow for.
  if (hair) {
    constexpr float kWidth = (kListsWidth - kGap) / 2;
    buildList(m_styles, "Kiểu tóc", kLeft, kWidth);
    buildList(m_colors, "Màu tóc", kLeft + kWidth + kGap, kWidth);
  } else {
    buildList(m_styles, "Kiểu đầu", kLeft, kListsWidth);
  }
  Node* box = kit::addFill(*m_panel, kAreaColor, {kRight - kPreviewWidth, kBottom, kPreviewWidth, 372}, 1);
  // Only this inner node is emptied when the preview changes; the dark box around it stays.
  m_previewNode = box->add(make<Node>(), kit::centerOf(*box));
  m_totalLabel = kit::addLabel(*m_panel, "", {.size = 14, .color = kCaptionColor}, {kLeft, 40}, {0, 0.5f});

  const auto button = [](const char* title) {
    return kit::ButtonSpec{.picture = "UI/UIcommon/Frame_C07_04.png",
                           .size = {120, 34},
                           .title = title,
                           .style = {.size = 14, .color = {235, 225, 195}}};
  };
  kit::addButton(*m_panel, button("Xác nhận"), {kRight - 200, 40}, [this] { onConfirm(); });
  kit::addButton(*m_panel, button("Hủy"), {kRight - 65, 40}, [this] { hide(); });
}

void ZELGuiLookChange::buildList(Column& column, const char* title, float x, float width) {
  kit::addLabel(*m_panel, title, {.size = 14, .color = kCaptionColor}, {x + 4, 420}, {0, 0.5f});
  const kit::RowStyle rows{
      .height = kRowHeight, .even = {0, 0, 0, 70}, .odd = {0, 0, 0, 110}, .selected = {105, 105, 105, 235}};
  // The row's index is not needed: both calls ask the columns afresh for what is chosen.
  column.list = kit::SelectableList::create({width, kListHeight}, rows, [this](int) {
    updateTotalLabel();
    refreshPreview();
  });
  m_panel->add(column.list, {x, kBottom}, 2)->setFill(kAreaColor);
}

void ZELGuiLookChange::show() {
  setVisible(true);
  // The choices come first because the rows are made from them; the price and preview come last
  // because they read the new state of the lists.
  fillChoices();
  rebuildList(m_styles);
  rebuildList(m_colors);
  updateTotalLabel();
  refreshPreview();
}

void ZELGuiLookChange::fillChoices() {
  m_styles.choices.clear();
  m_colors.choices.clear();
  const ZELTableManager& tables = *ZELTableManager::getInstance();
  const ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  // The tables use 1 for male and 2 for female, unlike `getSex`, where 1 is female.
  const uint32_t sexCode = isFemale(player) ? 2 : 1;
  if (m_mode == LookMode::Head) {
    // A face is identified by its picture number, not by its row's id, which only serves as a
    // label when the name is empty.
    for (const _HeadList& row : tables.headList)
      if (row.characterType == sexCode && row.picture != (player ? player->m_faceId : 0))
        m_styles.choices.push_back({labelOf(row.name.text(), "Kiểu ", row.id), row.price, row.picture});
    return;
  }
  for (const _HairStyle& row : tables.hairStyleList)
    if (row.characterType == sexCode && row.id != (player ? +player->m_sculpt.hairStyle : 0))
      m_styles.choices.push_back({labelOf(row.name.text(), "Kiểu ", row.id), row.price, row.id});
  // Colors are offered to both sexes. The player's color gets the alpha byte before comparing, so
  // 0x00A05020 matches a row with 0xFFA05020.
  for (const _HairColor& row : tables.hairColorList)
    if (!player || row.colour != (player->hairColor() | kOpaque))
      m_colors.choices.push_back({labelOf(row.name.text(), "Màu ", row.id), row.price, row.colour});
}

// Adds one row per choice, in order, because `Column::chosen` uses the row's index to look up the
// choice. Does nothing for a column the mode lacks.
void ZELGuiLookChange::rebuildList(Column& column) {
  constexpr float kInset = 6, kSwatch = kRowHeight - 10, kMiddle = kRowHeight / 2;
  if (!column.list) return;
  column.list->clearRows();
  const float width = column.list->size().width;
  for (const Choice& choice : column.choices) {
    Panel& row = *column.list->addRow();
    float x = kInset;
    if (&column == &m_colors) {
      // Takes one byte of 0xAARRGGBB: 0xFFA05020 gives red 0xA0, green 0x50 and blue 0x20.
      const auto part = [&](int shift) { return static_cast<uint8_t>(choice.value >> shift); };
      kit::addFill(row, {part(16), part(8), part(0)}, {x, kMiddle - kSwatch / 2, kSwatch, kSwatch});
      x += kSwatch + kInset;
    }
    // The name is limited to 58% of the row, leaving space for the price, which is aligned to the
    // right edge.
    kit::addFittedLabel(row, choice.label, {.size = 13, .color = {220, 220, 220}}, {x, kMiddle},
                        0.58f * width, {0, 0.5f});
    kit::addLabel(row, std::to_string(choice.cost), {.size = 13, .color = {255, 215, 0}},
                  {width - kInset, kMiddle}, {1, 0.5f});
  }
}

// Points into `choices`, so the result must not be kept beyond the next `fillChoices`.
const ZELGuiLookChange::Choice* ZELGuiLookChange::Column::chosen() const {
  return list && list->selected() >= 0 ? &choices[list->selected()] : nullptr;
}

// Adds up both columns: a style for 500 and a color for 300 make 800. A column with nothing chosen
// adds nothing.
uint32_t ZELGuiLookChange::totalCost() const {
  uint32_t total = 0;
  for (const Choice* choice : {m_styles.chosen(), m_colors.chosen()})
    if (choice) total += choice->cost;
  return total;
}

void ZELGuiLookChange::updateTotalLabel() {
  m_totalLabel->setText(textf("Chi phí: %u bạc      (đang có: %u)", totalCost(), silverInBags(ownedItems())));
}

// Shows the style alone; choosing just a color leaves the preview empty.
void ZELGuiLookChange::refreshPreview() {
  m_previewNode->removeChildren();
  const Choice* style = m_styles.chosen();
  if (!style) return;
  Sprite* picture = m_mode == LookMode::Hair
                        ? createHairPicture(style->value)
                        : ZELPakManager::getInstance()->createSprite(
                              {"interfaces", kFaceGroup, static_cast<int>(style->value)});
  // `add` gives null when there is no picture, and then there is nothing to scale.
  if (m_previewNode->add(picture, {})) picture->setScale(shrinkToFit(picture->size(), {160, 220}));
}

void ZELGuiLookChange::onConfirm() {
  ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  if (!player) return;
  // Also the way out when nothing is chosen, as both columns then add nothing.
  if (totalCost() == 0) return hide();  // a price of 0 keeps a look off sale
  ZELGameGuiManager& gui = *ZELGameGuiManager::getInstance();
  const bool hair = m_mode == LookMode::Hair;
  // Only a comparison: no silver is taken from the bags here.
  if (silverInBags(ownedItems()) < totalCost())
    return ZELGameGuiManager::tellPlayer(hair ? "Xin lỗi, bạn không đủ tiền"
                                              : "Đừng lừa tôi nữa, bạn làm gì có tiền để làm đẹp đâu!");

  // A column without a choice keeps the current value, so a player who picks only a color sends
  // the present style along with it.
  const auto valueOr = [](const Column& column, uint32_t current) {
    const auto* const chosen = column.chosen();
    return chosen ? chosen->value : current;
  };
  const bool sent = hair ? changeHair(*player, valueOr(m_styles, player->m_sculpt.hairStyle),
                                      valueOr(m_colors, player->hairColor()))
                         : changeHead(*player, valueOr(m_styles, player->m_faceId));
  // The window stays open with its choices, so the player can confirm again.
  if (!sent) return;
  // Comes after the player has been changed, so that the character window picks up the new look.
  if (auto* character = gui.window<ZELGuiCharacterProperty>()) character->RefreshLook();
  hide();
}
