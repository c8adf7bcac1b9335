#pragma once
#include "gui/kit/Table.h"
#include "gui/kit/Widgets.h"

// The countries, ranked by the bricks in their Imperial Temple.
class ZELGuiTaiMiaoTopDialog : public Layer {
 public:
  static ZELGuiTaiMiaoTopDialog* create() { return make<ZELGuiTaiMiaoTopDialog>(); }
  bool init();

  void show();  // and asks the server for the list
  void hide() { setVisible(false); }
  void toggle() { kit::toggleWindow(*this); }
  void ShowLoongPearlRank(bool on);  // shows or hides the list; showing it asks the server
  void RefreshLoongPearlList();

  static std::vector<kit::Column> columns();

 private:
  kit::Table* m_table = nullptr;
};
