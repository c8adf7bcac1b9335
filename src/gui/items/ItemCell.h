#pragma once
// The cells of item grids: bag, sub-bag, trade, stalls, mail. For equipment slots with their glows, see
// ZELItemTooltipBuilder::fillItemSlot.
#include <functional>
#include <optional>
#include <vector>

#include "engine/engine.h"
#include "engine/scene/Touches.h"
#include "model/items/ItemStore.h"

// The scale at which a picture fits; never above 1.
float shrinkToFit(Size picture, Size room);

struct ItemCellStyle {
  float iconScale = 1;   // smaller if the icon would not fit the cell
  float countSize = 12;  // font size; 0: no count
  float countOutline = 2;
  bool aura = true;
};

// Shows an item's icon, aura and count, and is named after the item so that tests and scenarios find it.
class ItemCell : public Panel, public engine::RightClickable {
 public:
  static constexpr int kCountTag = 101;

  static ItemCell* create(Size size, const ItemCellStyle& style = {});
  bool init(Size size, const ItemCellStyle& style);

  // Keeps a copy; null empties the cell. Setting the same record again costs nothing.
  void setItem(const _Object* item);
  const _Object* item() const { return m_item ? &*m_item : nullptr; }

  void whenRightClicked(std::function<void()> handler) { m_rightClicked = std::move(handler); }
  // The second half of a double click does nothing. Nor does a click on what takes the place of the item that
  // was clicked last, for a second after that one has gone.
  bool rightClicked() override;

  Vec2 topLeftInWorld() const { return toWorld({0, size().height}); }

 private:
  void redraw();

  ItemCellStyle m_style;
  std::optional<_Object> m_item;
  std::function<void()> m_rightClicked;
  uint32_t m_clickedId = 0;         // the item that was right-clicked last
  std::optional<int64_t> m_goneMs;  // when it left the cell
};

// A grid of cells, placed by its lower-left corner. Cell i has tag i, counted row by row from the top left.
class ItemGrid : public Node {
 public:
  static ItemGrid* create(BagGrid grid, Size cellSize, const ItemCellStyle& style = {});
  bool init(BagGrid grid, Size cellSize, const ItemCellStyle& style);

  BagGrid grid() const { return m_grid; }
  const std::vector<ItemCell*>& cells() const { return m_cells; }
  ItemCell* cell(int index) const;  // null: beyond the grid

  // Shows the items of one bag (0: the main bag) and empties all other cells.
  void showBag(const ItemStore& items, uint32_t table);
  // Called for a tap on any cell, empty or not.
  void whenCellClicked(const std::function<void(ItemCell&)>& handler);
  // The same for the right mouse button.
  void whenCellRightClicked(const std::function<void(ItemCell&)>& handler);

 private:
  BagGrid m_grid{};
  std::vector<ItemCell*> m_cells;
};
