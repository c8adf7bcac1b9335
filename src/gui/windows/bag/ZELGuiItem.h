#pragma once
// The main bag: 42 cells, the two worn sub-bags and the player's money. It keeps no item data and redraws
// whenever the server changes the player's items.
#include <array>

#include "engine/engine.h"
#include "gui/kit/PanelDrag.h"

class ItemCell;
class ItemGrid;

class ZELGuiItem : public Layer {
 public:
  static ZELGuiItem* create() { return make<ZELGuiItem>(); }
  static Frame* panelArt();  // null if it is missing
  bool init();
  void onEnter() override;
  void update(float dt) override;

  const Node* panel() const { return m_panel; }  // null: the layout is missing
  void updateItems();
  void updateMoney(uint32_t silver, uint32_t second, uint32_t third);
  // Removes the window and makes the window manager forget it.
  void onClose();

  // For docking beside another window: the world x of the panel's edges.
  float ArtLeftEdgeX() const;
  float ArtRightEdgeX() const;
  void ShiftArtLeftEdgeTo(float x);

 private:
  void buildPanel();
  void buildButtons();
  void buildCells();
  void buildFallback();
  void listenForDrags();
  void showPlayerMoney();
  void onItemClicked(ItemCell& cell);

  Node* m_panel = nullptr;
  std::array<Label*, 3> m_moneyLabels{};
  ItemGrid* m_grid = nullptr;
  std::array<ItemCell*, 2> m_subBagCells{};
  PanelDrag m_drag;
  uint32_t m_shownSilver = 0, m_shownSecondMoney = 0;
};
