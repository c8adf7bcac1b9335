/*
 * Fills one table from whichever ranking list the active tab stands for. A tab press goes through
 * setActiveRank, which drops the selection, sends the request and redraws at once from the lists
 * in ZELRanksMgr; a later Refresh call for the active ranking redraws again. rebuildContent does
 * that work: collectRows turns the list into m_rows, the table gets a styled copy, and selectRow
 * restores the selection. m_rows and the table must keep the same order, because a selected row is
 * looked up by its index.
 */
#include "gui/windows/rankings/ZELGuiTopDialog.h"

#include "gui/ZELGameGuiManager.h"
#include "gui/kit/Widgets.h"
#include "gui/kit/WindowFrame.h"
#include "gui/windows/character/ZELGuiCharacterProperty.h"
#include "gui/windows/rankings/RankingStyle.h"
#include "model/text/Vietnamese.h"
#include "protocol/Properties.h"
#include "protocol/Send.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

constexpr Size kTabSize{218.1f, 46};
// Widening the tabs narrows the list and moves its left edge, while the right edge stays put:
// 262.1 + 498.9 = 761.
constexpr Rect kListArea{44 + kTabSize.width, 54, 717 - kTabSize.width, 378};
constexpr Color4B kOwnRowFill{20, 60, 30, 190};
constexpr const char* kMedals[] = {"UI/CommonUI/icon6_1.png", "UI/CommonUI/icon6_2.png",
                                   "UI/CommonUI/icon6_3.png"};

// These rows hold name, guild and kills but no place or character id, so medals and the line with
// the player's own rank do not apply.
bool listsDefenders(RANK_TYPE rank) { return rank == RANK_HERO_T || rank == RANK_HERO_Y; }
bool offersEquipment(RANK_TYPE rank) {
  return rank == RANK_LEVELUP || rank == RANK_ZHANLI || rank == RANK_TICKETUP;
}

template <size_t N>
std::string shownName(const FixedText<N>& name) {
  return zeltext::displayName(name.bytes, 32);
}

std::string guildOf(const PlayerRankInfo& row) {
  const std::string name = shownName(row.unionName);
  return row.unionId == 0 || name.empty() ? "Không có" : name;
}

}  // namespace

ZELGuiTopDialog* ZELGameGuiManager::AddTopDialog() {
  return openWindow<ZELGuiTopDialog>({WindowParent::RunningScene, zorder::kPanel});
}

bool ZELGuiTopDialog::init() {
  if (!Layer::init()) return false;
  hide();
  buildPanel();
  return true;
}

void ZELGuiTopDialog::buildPanel() {
  Panel& panel = *kit::addWindowFrame(*this, {.title = "Bảng xếp hạng"}, [this] { hide(); });
  const kit::TabStyle tabStyle{.size = kTabSize, .step = {0, -kTabSize.height - 6}};
  // The tab index is cast straight to RANK_TYPE, and setActiveRank casts back, so these titles
  // must stay in the order of the enum's values.
  m_tabs =
      panel.add(kit::TabRow::create({"BXH Cấp", "BXH Lực Chiến", "Hộ Quốc Hôm Nay", "Hộ Quốc Hôm Qua",
                                     "Điểm Cá Nhân", "BXH Liên Trảm", "BXH Hoa Hồng"},
                                    tabStyle, [this](int tab) { SelectRank(static_cast<RANK_TYPE>(tab)); }),
                {34 + kTabSize.width / 2, 382});

  m_table = panel.add(kit::Table::create({kListArea.width, kListArea.height}, {}, rankingTableStyle(24)),
                      {kListArea.x, kListArea.y});
  m_table->setEmptyText("Chưa có dữ liệu xếp hạng");
  m_table->whenSelected([this](int row) { selectRow(row); });

  m_myRankLabel =
      kit::addFittedLabel(panel, "", {.size = 13}, {kListArea.x, 37}, kListArea.width - 140, {0, 0.5f});
  m_viewEquipButton =
      kit::addButton(panel,
                     {.picture = tabStyle.closed,
                      .pressed = tabStyle.open,
                      .size = {130, 30},
                      .title = "Xem trang bị",
                      .style = {.size = 13, .color = tabStyle.text.color}},
                     {kListArea.x + kListArea.width - 65, 37}, [this] { onViewEquipClicked(); });
  // Comes last because it redraws the content and so needs the tabs, table, label and button to
  // exist. Nothing is requested yet; show does that.
  setActiveRank(RANK_LEVELUP, false);
}

void ZELGuiTopDialog::show() {
  setVisible(true);
  requestCurrentRank();
  rebuildContent();
}

void ZELGuiTopDialog::setActiveRank(RANK_TYPE rank, bool request) {
  if (rank >= kRankTypeCount) return;
  m_activeRank = rank;
  // Clearing these before rebuildContent keeps a character chosen in one ranking from being
  // selected again in the next.
  m_selectedCharId = 0;
  m_selectedName.clear();
  GetRanksMgr()->SetCurRank(rank);
  m_tabs->select(static_cast<int>(rank));
  if (request && isVisible()) requestCurrentRank();
  rebuildContent();
  m_table->scrollTo(0);
}

void ZELGuiTopDialog::requestCurrentRank() const {
  switch (m_activeRank) {
    case RANK_LEVELUP: send(LevelRankingRequest{}); break;
    case RANK_ZHANLI: send(CombatPowerRankingRequest{}); break;
    case RANK_TICKETUP: send(TicketRankingRequest{}); break;
    case RANK_LIANZHAN: send(KillStreakRankingRequest{}); break;
    case RANK_FLOWER: send(FlowerRankingRequest{}); break;
    case RANK_HERO_T:
    case RANK_HERO_Y:
      // The defender lists are asked for with the player's ranking key, so without a player no
      // request goes out.
      if (const ZELMainPlayer* player = ZELGameScene::getMainPlayer())
        send(DefenderRankingRequest{.rankingKey = player->m_mainUserData.rankingKey,
                                    .today = m_activeRank == RANK_HERO_T});
      break;
  }
}

void ZELGuiTopDialog::refreshIfActive(RANK_TYPE rank) {
  // A hidden board can skip this, since show rebuilds the content itself.
  if (isVisible() && rank == m_activeRank) rebuildContent();
}

// Titles and widths must follow the cell order of collectRows. The widths in each set add up to 1,
// as in 0.11 + 0.25 + 0.19 + 0.19 + 0.26, so widening one column means narrowing another.
std::vector<ZELGuiTopDialog::ColumnSpec> ZELGuiTopDialog::columnsFor(RANK_TYPE rank) {
  const auto withGuild = [](const char* figure) -> std::vector<ColumnSpec> {
    return {{"Hạng", 0.11f, Align::End},
            {"Tên", 0.25f},
            {"Quốc gia", 0.19f},
            {figure, 0.19f, Align::End},
            {"Bang hội", 0.26f}};
  };
  const auto withoutGuild = [](const char* figure) -> std::vector<ColumnSpec> {
    return {{"Hạng", 0.12f, Align::End}, {"Tên", 0.30f}, {"Quốc gia", 0.28f}, {figure, 0.30f, Align::End}};
  };
  switch (rank) {
    case RANK_LEVELUP:
      return {{"Hạng", 0.11f, Align::End},
              {"Tên", 0.27f},
              {"Quốc gia", 0.21f},
              {"Cấp", 0.15f, Align::End},
              {"Bang hội", 0.26f}};
    case RANK_ZHANLI: return withGuild("Chiến lực");
    case RANK_HERO_T:
    case RANK_HERO_Y:
      return {{"Tên", 0.34f}, {"Bang hội", 0.34f}, {"Số kẻ địch tiêu diệt", 0.32f, Align::End}};
    case RANK_TICKETUP: return withoutGuild("Điểm hiện tại");
    case RANK_LIANZHAN: return withGuild("Liên trảm");
    case RANK_FLOWER: return withoutGuild("Hoa hồng");
  }
  return {};
}

std::vector<ZELGuiTopDialog::RowData> ZELGuiTopDialog::collectRows(RANK_TYPE rank, int& ownRank) {
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  // Id 0 stands for no player and never marks a row as the player's own.
  const uint32_t ownId = player ? player->m_mainUserData.playerId : 0;
  std::vector<RowData> rows;
  const auto addPlayer = [&](const auto& row, uint32_t figure) {
    // The place is the position in the list, which is not sorted here: with two rows present, the
    // next gets place 3.
    const int place = static_cast<int>(rows.size()) + 1;
    const bool isSelf = ownId != 0 && row.charId == ownId;
    if (isSelf) ownRank = place;
    rows.push_back(
        {{std::to_string(place), shownName(row.name), shownName(row.countryName), std::to_string(figure)},
         row.charId,
         isSelf});
  };
  const auto addPlayers = [&](const std::vector<PlayerRankInfo>& list, bool withGuild) {
    for (const PlayerRankInfo& row : list) {
      addPlayer(row, row.value);
      if (withGuild) rows.back().cells.push_back(guildOf(row));
    }
  };

  const ZELRanksMgr& ranks = *GetRanksMgr();
  switch (rank) {
    case RANK_LEVELUP: addPlayers(ranks.levelupList, true); break;
    case RANK_ZHANLI: addPlayers(ranks.zhanLiList, true); break;
    case RANK_LIANZHAN: addPlayers(ranks.lianZhanList, true); break;
    case RANK_TICKETUP: addPlayers(ranks.ticketupList, false); break;
    case RANK_FLOWER:
      for (const FlowerAltarInfo& row : ranks.flowerList) addPlayer(row, row.roses);
      break;
    case RANK_HERO_T:
    case RANK_HERO_Y:
      // charId stays 0 in these rows, so name() reads the first cell instead of the second.
      for (const HeroAltarInfo& row : rank == RANK_HERO_T ? ranks.heroListT : ranks.heroListY)
        rows.push_back({{shownName(row.name), shownName(row.unionName), std::to_string(row.kills)}});
      break;
  }
  return rows;
}

void ZELGuiTopDialog::rebuildContent() {
  // collectRows leaves this alone if the player is not listed, so -1 ends up as the text for
  // unranked players.
  int ownRank = -1;
  m_rows = collectRows(m_activeRank, ownRank);
  std::vector<kit::TableRow> rows;
  for (const RowData& data : m_rows) {
    // Read before the row is added, so that it is the new row's index and picks its color and
    // medal.
    const size_t index = rows.size();
    kit::TableRow& row =
        rows.emplace_back(kit::TableRow{{data.cells.begin(), data.cells.end()}, rankingColor(index)});
    if (data.isSelf) row.fill = kOwnRowFill;
    // Here the first cell holds a name, not a place, so it gets neither the yellow color nor a
    // medal.
    if (listsDefenders(m_activeRank)) continue;
    row.cells[0].color = kYellow;
    if (index < std::size(kMedals)) row.cells[0].picture = kMedals[index];
  }
  m_table->setColumns(columnsFor(m_activeRank));
  m_table->setRows(std::move(rows));

  // The selection stays with its character, whose rank may have changed.
  const auto selected = std::ranges::find_if(m_rows, [&](const RowData& row) {
    // The id alone would not do: rows of the defender lists all have id 0 and are told apart by
    // name.
    return row.charId == m_selectedCharId && row.name() == m_selectedName;
  });
  // If the character has left the list, -1 clears the selection and hides the equipment button.
  selectRow(selected == m_rows.end() ? -1 : static_cast<int>(selected - m_rows.begin()));

  const bool listed = ownRank >= 1;
  m_myRankLabel->setVisible(!listsDefenders(m_activeRank) && !m_rows.empty());  // empty: no answer yet
  m_myRankLabel->setText(listed ? textf("Bạn hiện xếp hạng %d", ownRank)
                                : "Xin lỗi, hiện tại bạn chưa có tên trong bảng xếp hạng!");
  m_myRankLabel->setColor(listed ? Color3B{120, 255, 120} : Color3B{210, 210, 210});
}

// Takes -1 for no selection; other indexes must lie within m_rows. Clicks and rebuilds both end
// here, which keeps the stored character and the button in step with the marked row.
void ZELGuiTopDialog::selectRow(int index) {
  m_table->select(index);
  m_selectedCharId = index < 0 ? 0 : m_rows[index].charId;
  m_selectedName = index < 0 ? "" : m_rows[index].name();
  m_viewEquipButton->setVisible(offersEquipment(m_activeRank) && m_selectedCharId != 0);
}

void ZELGuiTopDialog::onViewEquipClicked() {
  if (m_selectedCharId == 0)
    return ZELGameGuiManager::showToast("Hãy chọn một người chơi trong bảng xếp hạng.");
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  // The player's own equipment opens in a local window; for anyone else the server is asked.
  if (!player || player->m_mainUserData.playerId != m_selectedCharId) {
    send(ViewCharacterRequest{.id = m_selectedCharId});
  } else if (auto* own = ZELGameGuiManager::getInstance()->replaceWindow<ZELGuiCharacterProperty>()) {
    zorder::lift(own);
  }
}
