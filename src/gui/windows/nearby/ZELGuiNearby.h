#pragma once
// The players around the character and the map's function NPCs, with what one can do with them.
#include <array>
#include <optional>
#include <string>
#include <vector>

#include "engine/engine.h"
#include "gui/kit/HeldParts.h"

class ZELEntity;

class ZELGuiNearby : public Layer, public EditBoxDelegate {
 public:
  enum TabType { Players, Npcs, TabCount };

  static ZELGuiNearby* create() { return make<ZELGuiNearby>(); }
  static void toggle();

  bool init();
  ~ZELGuiNearby() override;
  void show(TabType);
  void hide();
  void setActiveTab(TabType);
  void refreshCurrentTab();
  void refreshPlayerList();
  void refreshNpcList();
  bool hasSelectedPlayer() const { return m_lists[Players].selected >= 0; }

  void onAddFriend();
  void onChat();
  void onTeam();
  void onTrade();
  void onGiveGift();
  void gotoNpc();  // the character talks to the NPC when it arrives

  void editBoxTextChanged(EditBox*, const std::string& text) override;
  void editBoxReturn(EditBox*) override;

 private:
  struct Row {
    std::string name;
    std::string detail;  // the second column
    int x = 0, y = 0;    // the cell of an NPC
  };
  struct List {
    Node* page = nullptr;
    Sprite* tab = nullptr;
    Label* tabLabel = nullptr;
    ListView* view = nullptr;
    std::vector<Row> rows;
    int selected = -1;
  };

  void buildPanel();
  void buildPage(Node& panel, TabType);
  void buildButtons(Node& panel);
  void setRows(TabType, std::vector<Row>);  // keeps the selected row
  void applySelection(TabType);
  void watchWalk();
  const std::string* selectedPlayer() const;  // null: none, and the player has been told

  std::array<List, TabCount> m_lists;
  std::vector<std::pair<Button*, TabType>> m_buttons;
  EditBox* m_searchBox = nullptr;
  TabType m_tab = Players;
  std::string m_searchText;
  std::optional<Row> m_walkTarget;
  kit::HeldParts m_heldRows{*this, [this] { refreshCurrentTab(); }};
};
