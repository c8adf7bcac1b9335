#pragma once
// Founding an army: its name, and its general from the server's candidates.
#include <string>
#include <vector>

#include "gui/kit/SelectableList.h"
#include "net/Message.h"

class ZELGuiCreateArmy : public Layer {
 public:
  static ZELGuiCreateArmy* create() { return make<ZELGuiCreateArmy>(); }

  bool init();
  void show();
  void hide();
  void SetGenList(const Message&);  // a GeneralCandidates
  void onConfirm();

 private:
  void rebuildGenList();

  std::vector<std::string> m_candidates;
  TextField* m_name = nullptr;
  kit::SelectableList* m_list = nullptr;
  Label* m_emptyLabel = nullptr;
};
