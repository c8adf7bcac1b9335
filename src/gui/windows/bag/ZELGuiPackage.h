#pragma once
// The window of one sub-bag. Several may be open at once; each lives until it is closed or its
// bag is taken off.
#include "gui/kit/ZELGuiDialog.h"
#include "model/items/ItemStore.h"

class ItemCell;
class ItemGrid;

class ZELGuiPackage : public ZELGuiDialog {
 public:
  // `itemId`: the `thisId` of the sub-bag item.
  static ZELGuiPackage* create(uint32_t itemId) { return make<ZELGuiPackage>(itemId); }
  bool init(uint32_t itemId);
  void update(float dt) override;

  void updateItems();
  void onClose() { removeFromParent(); }

  uint32_t itemId() const { return m_itemId; }
  BagGrid grid() const { return m_gridSize; }

 private:
  void addBackground(Node& panel);
  void onItemClicked(ItemCell& cell, TouchPhase phase);

  uint32_t m_itemId = 0;
  BagGrid m_gridSize = kDefaultSubBagGrid;
  ItemGrid* m_grid = nullptr;
  Label* m_silverLabel = nullptr;  // only for item id 0
};
