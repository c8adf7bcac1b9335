/*
 * Shows one table of countries with their temple bricks, taken from the rankings manager. Opening
 * it sends a request and then fills the table from the list already held, so old rows may stand
 * there until RefreshLoongPearlList runs again. The rows keep the manager's order; nothing is
 * sorted here.
 */
#include "gui/windows/rankings/ZELGuiTaiMiaoTopDialog.h"

#include "gui/ZELGameGuiManager.h"
#include "gui/kit/WindowFrame.h"
#include "gui/windows/rankings/RankingStyle.h"
#include "model/rankings/ZELRanksMgr.h"
#include "model/text/Vietnamese.h"
#include "protocol/Send.h"

ZELGuiTaiMiaoTopDialog* ZELGameGuiManager::AddTaiMiaoTopDialog() {
  auto* const list = openWindow<ZELGuiTaiMiaoTopDialog>({WindowParent::GameScene, zorder::kPanel});
  if (list) list->show();
  return list;
}

bool ZELGuiTaiMiaoTopDialog::init() {
  if (!Layer::init()) return false;
  hide();
  Panel& panel =
      *kit::addWindowFrame(*this, {.title = "Tài nguyên Thái Miếu", .closeScale = 0.6f}, [this] { hide(); });
  m_table = panel.add(kit::Table::create({727, 412}, columns(), rankingTableStyle(26)), {34, 20});
  m_table->setEmptyText("Chưa có dữ liệu Thái Miếu");
  RefreshLoongPearlList();
  return true;
}

// The order must match the cells built in RefreshLoongPearlList; the three widths add up to 1.
std::vector<kit::Column> ZELGuiTaiMiaoTopDialog::columns() {
  return {{"Quốc gia", 0.41f}, {"Số gạch", 0.29f, Align::End}, {"Hiệu quả", 0.30f}};
}

void ZELGuiTaiMiaoTopDialog::show() {
  setVisible(true);
  ShowLoongPearlRank(true);
  RefreshLoongPearlList();
}

void ZELGuiTaiMiaoTopDialog::ShowLoongPearlRank(bool on) {
  m_table->setVisible(on);
  if (on) send(TempleRankingRequest{});
}

void ZELGuiTaiMiaoTopDialog::RefreshLoongPearlList() {
  std::vector<kit::TableRow> rows;
  for (const LoongAltarInfo& country : GetRanksMgr()->loongPearlList) {
    const std::string name = zeltext::displayName(country.countryName.bytes, sizeof country.countryName);
    // rows.size() is read before the row is added, so the first country gets rankingColor(0).
    rows.push_back(
        {{name, std::to_string(country.bricks), {"Phòng ngự quốc gia", kGreen}}, rankingColor(rows.size())});
  }
  m_table->setRows(std::move(rows));
}
