#pragma once
// The lists of guilds and families that the player can apply to.
#include <array>
#include <string>
#include <vector>

#include "engine/engine.h"
#include "model/social/Group.h"

class ZELGuiApplyConn : public Layer {
 public:
  static ZELGuiApplyConn* create() { return make<ZELGuiApplyConn>(); }
  bool init();
  void show();  // starts with empty lists on the guild tab, and asks the server
  void hide() { setVisible(false); }
  void setActiveTab(GroupKind);
  void OnGroupList(GroupKind, const GroupDirectory&, const Message&);
  void requestJoin(const std::string& name);

 private:
  struct Row {
    std::string name, leader, description;
  };
  struct Tab {
    Button* button = nullptr;
    std::vector<Row> rows;
  };

  Tab& tab(GroupKind kind) { return m_tabs[static_cast<size_t>(kind)]; }
  void refreshList();

  std::array<Tab, 2> m_tabs;
  GroupKind m_activeTab = GroupKind::Guild;
  ListView* m_list = nullptr;
};
