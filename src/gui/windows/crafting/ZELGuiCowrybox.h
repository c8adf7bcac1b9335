#pragma once
// The wheel of an opened treasure box: sixteen prizes in a ring and one in the center. The server has already
// decided where the marker stops, and gives the prize when the window closes after a spin.
#include <array>

#include "gui/kit/ZELGuiDialog.h"
#include "protocol/Crafting.h"

class ZELGuiCowrybox : public ZELGuiDialog {
 public:
  static ZELGuiCowrybox* create();
  bool init();
  void close() override;

  void AddItem(const stGetCowBoxInitCmd&);

 private:
  static constexpr int kCells = stGetCowBoxInitCmd::kPrizes, kRingCells = kCells - 1;

  void buildCells(Size panel, bool hasBackground);
  void buildButtons(Size panel);
  void addTickBox();
  void ResetSpin();
  void onSpinClicked();
  void scheduleSteps(float seconds);
  void stepSpin();
  void updateMarker();
  void setButtonsEnabled(bool spin, bool take);
  void onTakeClicked();
  void showCellTooltip(int cell);
  void closeCellTooltip();

  std::array<_Object, kCells> m_items{};  // 0 is the center
  std::array<Panel*, kCells> m_cellWidgets{};
  Shapes* m_marker = nullptr;
  Button *m_spinButton = nullptr, *m_takeButton = nullptr;
  WeakPtr<Node> m_cellTip;

  uint32_t m_boxBaseId = 0;
  int m_stopCell = 1;
  int m_markerCell = 1;  // where the marker moves next
  int m_stepsLeft = 0;
  bool m_hasItems = false, m_autoOpenNext = false;
  bool m_spinning = false, m_spun = false, m_closing = false;
};
