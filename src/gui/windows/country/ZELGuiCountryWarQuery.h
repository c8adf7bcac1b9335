#pragma once
// The schedule, results and statistics of the wars between countries.
#include <array>
#include <optional>

#include "gui/kit/TabRow.h"
#include "gui/kit/Table.h"
#include "net/Message.h"

class ZELGuiCountryWarQuery : public Layer {
 public:
  enum WarTab { Schedule, Results, Statistics, TabCount };

  static ZELGuiCountryWarQuery* create() { return make<ZELGuiCountryWarQuery>(); }
  static std::vector<kit::Column> columnsFor(WarTab);

  bool init();
  void show();
  void hide() { setVisible(false); }
  void ResetContents();
  void setActiveTab(WarTab);

  void SetWarPlanList(const Message&);    // a WarPlanList
  void SetWarResultList(const Message&);  // a WarResultList
  void SetWarStatList(const Message&);    // a WarStatisticsList

 private:
  template <class List>
  void takeRows(WarTab, const Message&);
  void rebuildContent();

  std::array<std::optional<std::vector<kit::TableRow>>, TabCount> m_rows;  // none: not received yet
  kit::TabRow* m_tabs = nullptr;
  kit::Table* m_table = nullptr;
};
