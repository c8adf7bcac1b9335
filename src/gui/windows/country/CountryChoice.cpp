/*
 * Builds the windows in which a player picks a country from a list and confirms. The shared base
 * keeps the rows beside the list widget, enables the confirm button while a row is selected and
 * hands that row to confirmChoice, where each derived window sends its own request. Two windows
 * fill their rows from the local country table whenever they are shown; the battlefield window
 * waits for a server message. The base init must succeed first, because the other methods use the
 * widgets it creates.
 */
#include "gui/windows/country/CountryChoice.h"

#include "gui/kit/Usable.h"
#include "gui/kit/Widgets.h"
#include "gui/kit/WindowFrame.h"
#include "gui/popups/ZELGuiMessageBox.h"
#include "model/countries/CCountry.h"
#include "protocol/CountryWars.h"
#include "protocol/Send.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

// The middle of the list, which starts at x 34 and is 727 wide: 34 + 363.5 = 397.5.
constexpr float kCenterX = 397.5f;
constexpr Color3B kNoteColor{255, 200, 90};
constexpr char kNoCountries[] = "Chưa nhận được danh sách quốc gia từ máy chủ.";
constexpr char kLeavingNote[] =
    "Rời bỏ quốc gia sẽ mất 20 đĩnh vàng và sẽ mất toàn bộ\nquan hệ xã hội ngoại trừ bạn bè. Vui lòng cân "
    "nhắc kỹ.";

// The slot keeps two windows of one class apart: travelling uses ZELGuiChangeWarField in slot 0,
// declaring war uses it in slot 1.
template <class Window, class... A>
Window* openChoice(ZELGameGuiManager& manager, int slot, A... arguments) {
  Window* const window = manager.openWindow<Window>({.z = zorder::kLowPanel, .slot = slot}, arguments...);
  ZELGameGuiManager::raise(window);  // the NPC dialogue has risen above it since the last opening
  window->show();
  return window;
}

}  // namespace

ZELGuiChangeCountry* ZELGameGuiManager::AddChangeCountryDialog() {
  return openChoice<ZELGuiChangeCountry>(*this, 0);
}

ZELGuiChangeWarField* ZELGameGuiManager::AddChangeWarFieldDialog() {
  return openChoice<ZELGuiChangeWarField>(*this, 0, ZELGuiChangeWarField::kTravel);
}

ZELGuiChangeWarField* ZELGameGuiManager::AddChoiceWarFieldDialog() {
  return openChoice<ZELGuiChangeWarField>(*this, 1, ZELGuiChangeWarField::kDeclareWar);
}

ZELGuiAntiDareCountry* ZELGameGuiManager::AddAntiDareCountryDlg(COUNTRYLIST_USAGE usage) {
  ZELGuiAntiDareCountry* const window = openChoice<ZELGuiAntiDareCountry>(*this, 0, usage);
  // openWindow can give back a window from an earlier opening, made for another usage, so the
  // usage is set again here.
  window->SetUsage(usage);
  return window;
}

// ---- What the three share

bool CountryChoiceWindow::init(const std::string& title, float listHeight, const char* emptyText) {
  if (!Layer::init()) return false;
  for (const char* sheet : {"UI/UIcommon.plist", "UI/UIcommon_01.plist"}) app().pictures.loadAtlas(sheet);
  hide();
  m_panel = kit::addWindowFrame(*this, {.title = title, .closeScale = 0.6f}, [this] { hide(); });
  m_list = m_panel->add(
      kit::SelectableList::create({727, listHeight}, {.gap = 3}, [this](int row) { setSelected(row); }),
      {34, 74}, 2);
  m_list->setFill({10, 14, 24, 140});
  m_emptyLabel = kit::addLabel(*m_panel, emptyText, {.size = 15, .color = {180, 180, 180}},
                               {42, 54 + listHeight}, {0, 0.5f}, 3);

  const auto addFootButton = [this](const char* label, float x, Color3B color,
                                    std::function<void()> onClick) {
    const kit::ButtonSpec spec{.picture = "UI/UIcommon_01/button_big_focus.png",
                               .pressed = "UI/UIcommon_01/button_big_focus_press.png",
                               .size = {150, 38},
                               .title = label,
                               .style = {.size = 15, .color = color}};
    return kit::addButton(*m_panel, spec, {x, 42}, std::move(onClick), 3);
  };
  m_confirm = addFootButton("Đồng ý", kCenterX - 90, {255, 235, 200}, [this] {
    if (m_list->selected() >= 0) confirmChoice(m_rows[m_list->selected()]);
  });
  addFootButton("Đóng", kCenterX + 90, {235, 225, 200}, [this] { hide(); });
  return true;
}

Label* CountryChoiceWindow::addNote(const std::string& text, float size, Color3B color, bool centered) {
  return kit::addTextArea(*m_panel, text, {.size = size, .color = color, .outline = 1}, {kCenterX, 404},
                          {727, 44}, centered ? Align::Center : Align::Start, Align::Start);
}

void CountryChoiceWindow::show() {
  select(-1);
  setVisible(true);
}

// Rows outside the list are ignored, which keeps the index in select valid; the selection cannot
// be cleared this way.
void CountryChoiceWindow::setSelected(int row) {
  if (row >= 0 && row < std::ssize(m_rows)) select(row);
}

// Expects -1 or a valid index. The button and the subclass learn of a change here, so selecting in
// m_list directly would leave them behind. The pointer given to onSelected lasts until rebuildList
// replaces the rows.
void CountryChoiceWindow::select(int row) {
  m_list->select(row);
  kit::setUsable(*m_confirm, row >= 0);
  onSelected(row >= 0 ? &m_rows[row] : nullptr);
}

// The list gets its rows in the order of m_rows, so an index from the list also addresses m_rows.
// An old index could now name another country, hence the cleared selection.
void CountryChoiceWindow::rebuildList(std::vector<Row> rows) {
  m_rows = std::move(rows);
  m_list->clearRows();
  for (const Row& row : m_rows) m_list->addRow(row.name);
  m_emptyLabel->setVisible(m_rows.empty());
  select(-1);
}

void CountryChoiceWindow::listOtherCountries() {
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  // Without a main player, only a country with id 0 would be left out as the player's own.
  const uint32_t ownCountry = player ? player->countryId() : 0;
  std::vector<Row> rows;
  for (const CCountry::Country& country : CCountry::Singleton->m_countries)
    if (country.id != ownCountry && !CCountry::isNeutralRegion(country.name.view()))
      rows.push_back({country.id, country.name.text()});
  rebuildList(std::move(rows));
}

// ---- Diplomacy

bool ZELGuiAntiDareCountry::initWithUsage(COUNTRYLIST_USAGE usage) {
  if (!CountryChoiceWindow::init("Ngoại giao quốc gia", 322, kNoCountries)) return false;
  m_usageLabel = addNote("", 16, kNoteColor, false);
  // Comes after addNote, since SetUsage writes to the label.
  SetUsage(usage);
  return true;
}

void ZELGuiAntiDareCountry::SetUsage(COUNTRYLIST_USAGE usage) {
  m_usage = usage;
  m_usageLabel->setText(usage == COUNTRYLIST_ANTI_DARE ? "Yêu cầu phản công quốc chiến:"
                                                       : "Kết lập liên minh:");
}

void ZELGuiAntiDareCountry::show() {
  listOtherCountries();
  CountryChoiceWindow::show();
}

// A usage other than these two sends nothing and merely closes the window.
void ZELGuiAntiDareCountry::confirmChoice(const Row& row) {
  if (m_usage == COUNTRYLIST_ANTI_DARE) send(CounterAttackRequest{.value = row.countryId});
  if (m_usage == COUNTRYLIST_ALLY) send(AllianceRequest{.countryId = row.countryId});
  hide();
}

// ---- Changing one's country

bool ZELGuiChangeCountry::init() {
  if (!CountryChoiceWindow::init("Chuyển quốc gia", 300, kNoCountries)) return false;
  addNote(kLeavingNote, 15, kNoteColor, true);
  return true;
}

void ZELGuiChangeCountry::show() {
  listOtherCountries();
  CountryChoiceWindow::show();
}

// The answer may come after the window is gone or its rows are replaced. The callback therefore
// holds a weak pointer and its own copy of the id, and touches the window only if it still exists.
void ZELGuiChangeCountry::confirmChange(const Row& row) {
  const auto change = [window = WeakPtr<ZELGuiChangeCountry>(this), countryId = row.countryId] {
    send(ChangeCountryRequest{.value = countryId});
    if (window) window->hide();
  };
  askToConfirm(textf("Bạn có chắc muốn tiêu tốn 20 đĩnh vàng để gia nhập [%s] không?", row.name.c_str()),
               change);
}

// ---- Battlefields

bool ZELGuiChangeWarField::initWithState(int state) {
  const bool travel = state == kTravel;
  if (!CountryChoiceWindow::init(travel ? "Chuyển chiến trường" : "Phát động quốc chiến", travel ? 322 : 352,
                                 "Chưa có quốc gia nào để chọn."))
    return false;
  m_state = state;
  // The window for declaring war has no such note, so m_info stays null there and its list is 30
  // higher, 352 instead of 322.
  if (travel) m_info = addNote("", 16, {255, 80, 80}, true);
  return true;
}

// Replaces the list with the rows that follow the fixed part of the message; a message of another
// type changes nothing. Countries without a known name are left out. Since show is not overridden
// here, reopening the window shows the last list received.
void ZELGuiChangeWarField::RefreshWarField(const Message& message) {
  const auto* const list = message.as<WarFieldList>();
  if (!list) return;
  std::vector<Row> rows;
  for (const auto& field : message.list<WarFieldList::Row>(sizeof *list, list->count))
    if (std::string name = CCountry::Singleton->nameOf(field.countryId); !name.empty())
      rows.push_back({field.countryId, std::move(name), field.state});
  rebuildList(std::move(rows));
}

void ZELGuiChangeWarField::onSelected(const Row* row) {
  if (m_info) m_info->setText(!row ? "" : row->state ? "Đang mở" : "Chưa mở");
}

void ZELGuiChangeWarField::confirmChoice(const Row& row) {
  uint32_t ally = 0;
  if (m_state == kTravel) {
    send(ChangeWarFieldRequest{.value = row.countryId});
  } else if (CCountry::Singleton->GetAllyCountry(ally) && ally == row.countryId) {
    // The window stays open here, so that another country can be picked.
    return ZELGameGuiManager::tellPlayer("Không thể khiêu chiến Đồng minh!");
  } else {
    send(DeclareWarRequest{.value = row.countryId});
  }
  hide();  // the answer is a line in the chat, which the window covers
}
