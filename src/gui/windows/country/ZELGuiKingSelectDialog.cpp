/*
 * A dialog that sends the player to a city, optionally to a cell in it, or to the place of an
 * enemy. Adding an entry changes only the stored vectors and sets a flag; a task then rebuilds the
 * tables. onOk reads the selected city and the cell box, a click on an enemy goes straight to
 * goToEnemy, and both end in sendScrollCmd. That request carries scrollId, which starts at 0 and
 * has to be set from outside.
 */
#include "gui/windows/country/ZELGuiKingSelectDialog.h"

#include "gui/ZELGameGuiManager.h"
#include "gui/kit/Widgets.h"
#include "protocol/Send.h"
#include "protocol/Travel.h"

namespace {

constexpr Color3B kHeadingColor{200, 200, 200};
constexpr Color4B kListFill{10, 10, 14, 200};

// A separator at the very end adds no piece.
std::vector<std::string> splitAt(std::string_view text, const char* separators) {
  std::vector<std::string> pieces;
  while (!text.empty()) {
    // Both limits are for the last piece: without a separator find_first_of returns npos, and
    // remove_prefix must not pass the end. With " ," as separators, "100, 200" gives "100", "" and
    // "200".
    const size_t end = std::min(text.find_first_of(separators), text.size());
    pieces.emplace_back(text.substr(0, end));
    text.remove_prefix(std::min(end + 1, text.size()));
  }
  return pieces;
}

// Text after the number is ignored and text without a number gives 0, so "12ab" is 12. The clamp
// keeps a value too large for an int from changing into another number in the cast.
int leadingNumber(const std::string& text) {
  return static_cast<int>(std::clamp<long>(std::strtol(text.c_str(), nullptr, 10), INT32_MIN, INT32_MAX));
}

void addHeading(Node& panel, const char* title, float top, float room, Color3B color = kHeadingColor) {
  panel.add(Sprite::create("UI/UIcommon/Header_C04_03.png"), {12, top}, -1)->setAnchor({0, 1});
  kit::addFittedLabel(panel, title, {.size = 14, .color = color}, {30, top - 14}, room, {0, 0.5f});
}

void addFootButton(Node& panel, const char* title, const char* normal, const char* pressed, float x,
                   std::function<void()> onClick) {
  // The whole button is scaled, so the font is enlarged first: 14 / 0.6 is about 23.3 and appears
  // as 14.
  constexpr float kScale = 0.6f;
  kit::addButton(panel,
                 {.picture = normal, .pressed = pressed, .title = title, .style = {.size = 14 / kScale}},
                 {x, 30}, std::move(onClick))
      ->setScale(kScale);
}

}  // namespace

ZELGuiKingSelectDialog* ZELGameGuiManager::AddKingSelectDlg(bool visible) {
  ZELGuiKingSelectDialog* const dialog = replaceWindow<ZELGuiKingSelectDialog>();
  dialog->setVisible(visible);
  return dialog;
}

bool ZELGuiKingSelectDialog::init() {
  if (!ZELGuiDialog::init()) return false;
  for (const char* sheet : {"UI/comm01.plist", "UI/UIcommon.plist"}) app().pictures.loadAtlas(sheet);
  Panel& panel = *kit::addBox(*this, {320, 420}, kit::screenCenter(), {0, 0, 0, 0}, 110);
  panel.setScale(1.2f);
  kit::addBackground(panel, "UI/comm01/common01_icon_106.png", kit::kBoxColor, -2);
  kit::addFittedLabel(panel, "Chuồn Chuồn Tre - Tìm Kẻ Địch", {.size = 16, .color = {255, 220, 120}},
                      {160, 410}, 244, {0.5f, 1});
  kit::addButton(
      panel,
      {.picture = "UI/UIcommon/Button_close_1.png",
       .pressed = "UI/UIcommon/Button_close_2.png",
       .name = "close"},
      {298, 398}, [this] { close(); }, 20)
      ->setScale(0.7f);

  addHeading(panel, "Thành phố:", 384, 270);
  const kit::TableStyle cities{.headerHeight = 0,
                               .rowHeight = 28,
                               .cellInset = 8,
                               .text = {.size = 14, .color = {220, 220, 220}},
                               .background = kListFill,
                               .even = {30, 30, 38},
                               .odd = {22, 22, 28},
                               .selected = {120, 90, 20}};
  m_cityTable = panel.add(kit::Table::create({296, 130}, {{}}, cities), {12, 224});
  m_cityTable->whenSelected([this](int row) { selectItem(row); });

  addHeading(panel, "Toạ độ (X,Y):", 204, 78);
  m_cellBox = panel.add(EditBox::create({198, 24}, "UI/UIcommon/Bg_C02_05.png"), {209, 190}, 1);
  m_cellBox->setStyle({.size = 14});
  m_cellBox->setPlaceholder("vd: 100,200", {.size = 14, .color = {160, 160, 160}});
  m_cellBox->setMaxLength(15);
  m_cellBox->setInput(EditBox::Decimal);

  addHeading(panel, "Kẻ địch xâm chiếm :", 168, 270, {255, 130, 120});
  const kit::TableStyle enemies{.headerHeight = 0,
                                .rowHeight = 26,
                                .cellInset = 8,
                                .text = {.size = 13, .color = {255, 200, 190}},
                                .background = kListFill,
                                .even = {50, 26, 26},
                                .odd = {38, 20, 20}};
  m_enemyTable = panel.add(kit::Table::create({296, 78}, {{}}, enemies), {12, 60});
  m_enemyTable->whenSelected([this](int row) {
    // No enemy stays marked. goToEnemy comes last because it may close the dialog.
    m_enemyTable->select(-1);
    goToEnemy(m_enemyTable->rows()[row].cells[0].text);
  });

  addFootButton(panel, "Đi", "UI/UIcommon/Button_B2_1.png", "UI/UIcommon/Button_B2_2.png", 110,
                [this] { onOk(); });
  addFootButton(panel, "Đóng", "UI/UIcommon/Button_B2_3.png", "UI/UIcommon/Button_B1_3.png", 210,
                [this] { onCancel(); });
  return true;
}

// ---- The lists

void ZELGuiKingSelectDialog::ClearList() {
  m_cities.clear();
  selectItem(-1);
  markListsDirty(true, false);
}

void ZELGuiKingSelectDialog::AddListItem(const std::string& city, uint32_t data) {
  m_cities.push_back({city, data});
  markListsDirty(true, false);
}

void ZELGuiKingSelectDialog::ClearListForeigner() {
  m_enemies.clear();
  markListsDirty(false, true);
}

void ZELGuiKingSelectDialog::AddForeigner(const std::string& entry) {
  m_enemies.push_back(entry);
  markListsDirty(false, true);
}

// Ten entries added in a row cause one rebuild: the flags add up, and a task already pending is
// not scheduled again. Until it runs, the tables lag behind the vectors.
void ZELGuiKingSelectDialog::markListsDirty(bool cities, bool enemies) {
  m_citiesDirty |= cities;
  m_enemiesDirty |= enemies;
  if (!tasks().pending("kingsel_build")) tasks().after(0, "kingsel_build", [this] { tickBuildLists(); });
}

void ZELGuiKingSelectDialog::tickBuildLists() {
  // Selecting the same index again rebuilds the rows and keeps the selection. exchange clears the
  // flag, so a list is built here only if it was marked since the last run.
  if (std::exchange(m_citiesDirty, false)) selectItem(m_selected);
  if (std::exchange(m_enemiesDirty, false)) resetForeignerList();
}

// Rebuilds all rows, as the chosen city gets its own colour. An index without a city is stored but
// shows no selection; index 3 with two cities takes effect at the rebuild after two more are
// added.
void ZELGuiKingSelectDialog::selectItem(int index) {
  m_selected = index;
  std::vector<kit::TableRow> rows;
  rows.reserve(m_cities.size());
  for (const City& city : m_cities) rows.push_back({{city.name}});
  // selectedCity has checked the index against m_cities, and rows has one row for each city.
  if (selectedCity()) rows[index].color = Color3B{255, 240, 200};
  m_cityTable->setRows(std::move(rows));
  m_cityTable->select(selectedCity() ? index : -1);
}

void ZELGuiKingSelectDialog::resetForeignerList() {
  std::vector<kit::TableRow> rows;
  rows.reserve(m_enemies.size());
  for (const std::string& enemy : m_enemies) rows.push_back({{enemy}});
  m_enemyTable->setRows(std::move(rows));
}

// The pointer goes into m_cities and must not be kept over a call that adds or clears cities.
const ZELGuiKingSelectDialog::City* ZELGuiKingSelectDialog::selectedCity() const {
  const int index = GetCurSelectItem();
  return index >= 0 && index < std::ssize(m_cities) ? &m_cities[index] : nullptr;
}

uint32_t ZELGuiKingSelectDialog::GetCurSelectItemData() const {
  return selectedCity() ? selectedCity()->data : 0;
}

std::string ZELGuiKingSelectDialog::GetCurItemText() const {
  return selectedCity() ? selectedCity()->name : "";
}

// ---- The choice

void ZELGuiKingSelectDialog::onOk() {
  if (const City* const city = selectedCity()) {
    std::vector<std::string> numbers = splitAt(m_cellBox->text(), " ,.");
    std::erase(numbers, "");
    // One number alone is dropped, so "100" goes out as 0, 0; a third is ignored. A point
    // separates too, and "100.200" means 100 and 200.
    if (numbers.size() < 2) numbers = {"0", "0"};
    sendScrollCmd(city->name, leadingNumber(numbers[0]), leadingNumber(numbers[1]), scrollId);
  }
  // Without a selected city nothing is sent, yet the dialog closes.
  close();
}

// Splits an entry at its first comma: "Abc,120,85" gives the name "Abc" and the cell 120, 85. An
// entry without a comma, or with fewer than two pieces after it, sends nothing and leaves the
// dialog open.
void ZELGuiKingSelectDialog::goToEnemy(const std::string& entry) {
  const size_t comma = entry.find(',');
  if (comma == std::string::npos) return;
  std::vector<std::string> numbers = splitAt(std::string_view(entry).substr(comma + 1), " ,");
  std::erase(numbers, "");  // between a comma and a blank
  if (numbers.size() < 2) return;
  sendScrollCmd(entry.substr(0, comma), leadingNumber(numbers[0]), leadingNumber(numbers[1]), scrollId);
  close();
}

// The name shown in the list is also the destination in the request, so changing it for display
// would change what is asked for.
void ZELGuiKingSelectDialog::sendScrollCmd(const std::string& name, int x, int y, uint32_t scrollId) {
  send(FlyToRequest{.itemId = scrollId, .x = x, .y = y, .itemCount = 1, .sceneName = fixedText<128>(name)});
}
