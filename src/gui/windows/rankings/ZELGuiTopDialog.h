#pragma once
#include <string>
#include <vector>

#include "gui/kit/TabRow.h"
#include "gui/kit/Table.h"
#include "gui/kit/Widgets.h"
#include "model/rankings/ZELRanksMgr.h"

// The ranking board. Showing it or changing the tab asks the server for that ranking.
class ZELGuiTopDialog : public Layer {
 public:
  struct RowData {
    std::vector<std::string> cells;
    uint32_t charId = 0;  // 0: a row without rank and character, which begins with the name
    bool isSelf = false;
    const std::string& name() const { return cells[charId ? 1 : 0]; }
  };
  using ColumnSpec = kit::Column;

  static ZELGuiTopDialog* create() { return make<ZELGuiTopDialog>(); }
  bool init();

  void show();
  void hide() { setVisible(false); }
  void toggle() { kit::toggleWindow(*this); }
  void SelectRank(RANK_TYPE rank) { setActiveRank(rank, true); }
  void setActiveRank(RANK_TYPE, bool request);
  void onViewEquipClicked();

  // Each rebuilds the rows if the board shows that list.
  void RefreshLevelupList() { refreshIfActive(RANK_LEVELUP); }
  void RefreshZhanLiList() { refreshIfActive(RANK_ZHANLI); }
  void RefreshReroListT() { refreshIfActive(RANK_HERO_T); }
  void RefreshReroListY() { refreshIfActive(RANK_HERO_Y); }
  void RefreshTicketupList() { refreshIfActive(RANK_TICKETUP); }
  void RefreshLianZhanList() { refreshIfActive(RANK_LIANZHAN); }
  void RefreshFlowerList() { refreshIfActive(RANK_FLOWER); }

  static std::vector<ColumnSpec> columnsFor(RANK_TYPE);
  static std::vector<RowData> collectRows(RANK_TYPE, int& ownRank);  // sets `ownRank` if the player is listed

 private:
  void buildPanel();
  void requestCurrentRank() const;
  void refreshIfActive(RANK_TYPE);
  void rebuildContent();
  void selectRow(int index);

  RANK_TYPE m_activeRank = RANK_LEVELUP;
  std::vector<RowData> m_rows;
  uint32_t m_selectedCharId = 0;
  std::string m_selectedName;
  kit::TabRow* m_tabs = nullptr;
  kit::Table* m_table = nullptr;
  Label* m_myRankLabel = nullptr;
  Button* m_viewEquipButton = nullptr;
};
