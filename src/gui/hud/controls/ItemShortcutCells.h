#pragma once
#include <vector>

#include "engine/engine.h"

class ZELGuiMain;

// The five cells that show the item hot keys. A tap uses the item.
class ItemShortcutCells {
 public:
  explicit ItemShortcutCells(ZELGuiMain& hud);  // adds the cells that the layout lacks
  void refresh();

 private:
  std::vector<Sprite*> m_cells;
};
