#pragma once
// The character's titles on three tabs. The player wears at most one. Titles are numbered from 1.
#include <array>
#include <vector>

#include "engine/engine.h"
#include "protocol/CharacterSheet.h"

class ZELGuiChenghaoDlg : public Layer {
 public:
  static ZELGuiChenghaoDlg* create();
  bool init();

  void show();  // also asks for the list
  void hide() { setVisible(false); }
  void setActiveTab(int tab);
  void setChenghaoData(const stResponsePropertyUserCmdChenghao*);
  void onCellClicked(int tab, int cell);  // `cell` counts from 1
  void onToggleClicked();

  static void requestFromServer();
  static uint32_t wornSelect();  // 0: none
  static void setWornSelectLocal(uint32_t title);

 private:
  struct Tab {
    Button* button;
    Label* caption;
    Node* cells;
  };
  struct Cell {
    int title;
    Sprite *off, *on;  // null: there is no such picture
    Label* text;
  };

  static Sprite* makeCellIcon(int group, int frame, float width, float height);
  void addTab(Node& panel, int tab);
  void UpdateChenghao();
  void refreshToggleState();
  void refreshExpireText();

  std::array<TitleEntry, kTitleCount> m_titles{};
  uint32_t m_selection = 0;  // 0: none
  std::vector<Tab> m_tabs;
  std::vector<Cell> m_cells;
  Label* m_expiryLabel = nullptr;
  Button* m_toggleButton = nullptr;
};
