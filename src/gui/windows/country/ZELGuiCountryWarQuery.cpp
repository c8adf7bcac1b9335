/*
 * Shows three tables about the wars between countries, one per tab. Each list from the server is
 * turned into text cells at once by the cellsOf overload for its row type and kept under its tab,
 * and rebuildContent draws whichever tab is selected. Opening the window through the manager
 * forgets the stored lists, so a tab says that it is loading until its message arrives.
 */
#include "gui/windows/country/ZELGuiCountryWarQuery.h"

#include <ctime>

#include "gui/ZELGameGuiManager.h"
#include "gui/kit/WindowFrame.h"
#include "model/countries/CCountry.h"
#include "protocol/CountryWars.h"

namespace {

constexpr float kTabWidth = 727 * 0.26f;
constexpr std::time_t kSecondsPerDay = 86'400;

std::string countryName(uint32_t id) {
  const std::string name = CCountry::Singleton->nameOf(id);
  return name.empty() ? textf("Quốc gia %u", id) : name;
}

// In the local time zone, like "ngày 16/11/2023".
std::string dateText(const char* prefix, uint32_t time, std::time_t delay = 0) {
  const std::time_t moment = time + delay;
  std::tm date{};
  // A time of 0 gives "-" whatever the delay is. tm_mon counts from 0 and tm_year from 1900, so 10
  // and 123 become 11/2023.
  if (time == 0 || !localtime_r(&moment, &date)) return "-";
  return textf("%sngày %d/%d/%d", prefix, date.tm_mday, date.tm_mon + 1, date.tm_year + 1900);
}

std::vector<kit::TableCell> cellsOf(const WarPlanList::Row& row) {
  // The date is one day after the row's time; the hour is fixed text and does not come from that
  // time.
  return {dateText("20:00 ", row.time, kSecondsPerDay), countryName(row.attacker), countryName(row.defender)};
}

std::vector<kit::TableCell> cellsOf(const WarResultList::Row& row) {
  const auto side = [](uint32_t id, const FixedText<32>& note) {
    return countryName(id) + (note.view().empty() ? "" : " (" + note.text() + ")");
  };
  // A result other than 0 and 1 reads as a counter-attack by the defence.
  return {dateText("", row.time), side(row.attacker, row.attackerNote), side(row.defender, row.defenderNote),
          row.result == 0   ? "Tấn công thắng"
          : row.result == 1 ? "Tấn công thất bại"
                            : "Phòng thủ phản công"};
}

std::vector<kit::TableCell> cellsOf(const WarStatisticsList::Row& row) {
  return {countryName(row.countryId), std::to_string(row.warsWon), std::to_string(row.warsLost),
          std::to_string(row.raidsWon), std::to_string(row.raidsLost)};
}

}  // namespace

ZELGuiCountryWarQuery* ZELGameGuiManager::AddCountryWarQueryDialog() {
  ZELGuiCountryWarQuery* const query = openWindow<ZELGuiCountryWarQuery>({.z = zorder::kPanel});
  query->ResetContents();
  query->show();
  return query;
}

// The columns stand in the order in which cellsOf gives the cells, and the widths of a tab add up
// to 1, as in 0.32 + 4 * 0.17.
std::vector<kit::Column> ZELGuiCountryWarQuery::columnsFor(WarTab tab) {
  switch (tab) {
    case Schedule: return {{"Thời gian", 0.3f}, {"Nước tấn công", 0.35f}, {"Nước phòng thủ", 0.35f}};
    case Results:
      return {{"Thời gian", 0.22f}, {"Tấn công", 0.25f}, {"Phòng thủ", 0.25f}, {"Kết quả", 0.28f}};
    case Statistics:
      return {{"Quốc gia", 0.32f},
              {"CT thắng", 0.17f, Align::End},
              {"CT thua", 0.17f, Align::End},
              {"NL thắng", 0.17f, Align::End},
              {"NL thua", 0.17f, Align::End}};
    default: return {};
  }
}

bool ZELGuiCountryWarQuery::init() {
  if (!Layer::init()) return false;
  app().pictures.loadAtlas("UI/UIcommon.plist");
  hide();
  Panel& panel =
      *kit::addWindowFrame(*this, {.title = "Tra cứu Quốc chiến", .closeScale = 0.6f}, [this] { hide(); });
  const kit::TabStyle style{
      .size = {kTabWidth, 46}, .step = {0, -54}, .text = {.size = 14, .color = {235, 225, 195}}};
  // The labels follow the order of WarTab, because the selected index is cast to it.
  m_tabs = panel.add(kit::TabRow::create({"Lịch giao tranh", "Kết quả các trận", "Thống kê quốc gia"}, style,
                                         [this](int) { rebuildContent(); }),
                     {34 + kTabWidth / 2, 280}, 3);
  // The table starts at 44 + kTabWidth and is 717 - kTabWidth wide, so its right edge stays at 761
  // whatever width the tabs take.
  m_table = panel.add(kit::Table::create({717 - kTabWidth, 412}), {44 + kTabWidth, 20}, 2);
  return true;
}

void ZELGuiCountryWarQuery::show() {
  setVisible(true);
  rebuildContent();
}

void ZELGuiCountryWarQuery::ResetContents() {
  m_rows = {};
  setActiveTab(Schedule);
}

void ZELGuiCountryWarQuery::setActiveTab(WarTab tab) {
  // TabCount is no tab and has no entry in m_rows.
  if (tab >= TabCount) return;
  m_tabs->select(tab);
  rebuildContent();
}

template <class List>
void ZELGuiCountryWarQuery::takeRows(WarTab tab, const Message& message) {
  const auto* const list = message.as<List>();
  if (!list) return;
  // Made before the loop, so that an empty list counts as received and the tab stops saying that
  // it is loading.
  m_rows[tab].emplace();
  for (const auto& row : message.list<typename List::Row>(sizeof *list, list->count))
    m_rows[tab]->push_back({cellsOf(row)});
  rebuildContent();
}

void ZELGuiCountryWarQuery::SetWarPlanList(const Message& message) {
  takeRows<WarPlanList>(Schedule, message);
}

void ZELGuiCountryWarQuery::SetWarResultList(const Message& message) {
  takeRows<WarResultList>(Results, message);
}

void ZELGuiCountryWarQuery::SetWarStatList(const Message& message) {
  takeRows<WarStatisticsList>(Statistics, message);
}

// Also runs when a list for another tab arrives, and then too scrolls the visible table back to
// the top.
void ZELGuiCountryWarQuery::rebuildContent() {
  const auto tab = static_cast<WarTab>(m_tabs->selected());
  m_table->setColumns(columnsFor(tab));
  m_table->setRows(m_rows[tab].value_or(std::vector<kit::TableRow>{}));
  m_table->scrollTo(0);
  m_table->setEmptyText(m_rows[tab] ? "Không có dữ liệu" : "Đang tải dữ liệu...");
}
