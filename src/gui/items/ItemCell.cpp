/*
 * Draws items in cells and arranges the cells in a grid. ItemGrid::showBag() picks a record or
 * null for each cell and hands it to ItemCell::setItem(), which rebuilds the picture only if the
 * record differs from its own copy. setItem() also notes when the item clicked last leaves the
 * cell, and rightClicked() uses that time to swallow clicks that come too late.
 */
#include "gui/items/ItemCell.h"

#include <algorithm>
#include <cstring>

#include "gui/items/ZELItemAura.h"
#include "gui/kit/Widgets.h"
#include "model/items/ItemUtil.h"
#include "res/sprites/ZELPakManager.h"

// The smaller ratio wins, so both sides fit: 100 by 50 in a room of 50 by 50 gives 0.5. The early
// return also keeps an empty picture out of the division.
float shrinkToFit(Size picture, Size room) {
  if (picture.width <= room.width && picture.height <= room.height) return 1;
  return std::min(room.width / picture.width, room.height / picture.height);
}

ItemCell* ItemCell::create(Size size, const ItemCellStyle& style) { return make<ItemCell>(size, style); }

bool ItemCell::init(Size size, const ItemCellStyle& style) {
  if (!Panel::init()) return false;
  setSize(size);
  m_style = style;
  return true;
}

void ItemCell::setItem(const _Object* item) {
  // Compares all bytes, so a change in any field leads to a redraw. Null on an empty cell returns
  // here too.
  if (item ? m_item && std::memcmp(item, &*m_item, sizeof *item) == 0 : !m_item) return;
  // Has to run before m_item is overwritten. A new count under the same id does not make the item
  // gone.
  if (m_item && m_item->thisId == m_clickedId && (!item || item->thisId != m_clickedId))
    m_goneMs = app().clock.steadyMs();
  m_item = item ? std::optional(*item) : std::nullopt;
  redraw();
}

bool ItemCell::rightClicked() {
  constexpr int64_t kPauseMs = 1000;  // the clicks may be meant for a stack that has just been used up
  if (!m_rightClicked) return false;
  const uint32_t id = m_item ? m_item->thisId : 0;
  // If item 7 was clicked and item 9 takes its place, a click 400 ms later is consumed without
  // calling the handler; from 1000 ms on it counts for item 9.
  if (id != m_clickedId && m_goneMs && app().clock.steadyMs() - *m_goneMs < kPauseMs) return true;
  // Stored before the handler runs, as the handler may change this very cell and setItem() needs
  // the id.
  m_clickedId = id;
  m_rightClicked();
  return true;
}

void ItemCell::redraw() {
  constexpr float kIconShare = 0.88f;  // leaves the cell's border free
  removeChildren();
  setName(m_item ? plainItemName(*m_item) : "");
  if (!m_item) return;
  if (Sprite* icon = ZELPakManager::getInstance()->createSprite(GetItemPicLocation(*m_item))) {
    icon->setScale(std::min(m_style.iconScale, shrinkToFit(icon->size(), size() * kIconShare)));
    icon->setTag(ZELItemAura::kIconTag);
    add(icon, kit::centerOf(*this), 1);
  } else {
    // Without a picture the item's name is shown instead, which is why setName() comes first.
    kit::addTextArea(*this, name(), {.size = 10}, kit::centerOf(*this), size() * kIconShare, Align::Center,
                     Align::Center, 1)
        ->setShrink(true);
  }
  if (m_style.aura) ZELItemAura::addAuraEffect(this, *m_item, GetObjectBase(m_item->baseId));
  if (const uint32_t count = shownCount(*m_item); count > 1 && m_style.countSize > 0)
    kit::addLabel(*this, std::to_string(count), {.size = m_style.countSize, .outline = m_style.countOutline},
                  {size().width - 2, 2}, {1, 0}, 2)
        ->setTag(kCountTag);
}

ItemGrid* ItemGrid::create(BagGrid grid, Size cellSize, const ItemCellStyle& style) {
  return make<ItemGrid>(grid, cellSize, style);
}

bool ItemGrid::init(BagGrid grid, Size cellSize, const ItemCellStyle& style) {
  m_grid = grid;
  setSize({cellSize.width * grid.columns, cellSize.height * grid.rows});
  for (int row = 0; row < grid.rows; ++row)
    for (int column = 0; column < grid.columns; ++column) {
      // Cells hang from their top-left corner, so y starts at the full height and falls with each
      // row.
      ItemCell* cell = add(ItemCell::create(cellSize, style),
                           {column * cellSize.width, size().height - row * cellSize.height});
      cell->setAnchor({0, 1});
      cell->setTag(static_cast<int>(m_cells.size()));
      m_cells.push_back(cell);
    }
  return true;
}

ItemCell* ItemGrid::cell(int index) const {
  return index >= 0 && index < std::ssize(m_cells) ? m_cells[index] : nullptr;
}

void ItemGrid::showBag(const ItemStore& items, uint32_t table) {
  std::vector<const _Object*> shown(m_cells.size());
  for (const auto& [id, item] : items) {
    if (!item.location.isInBag() || item.location.table != table || !GetObjectBase(item.baseId)) continue;
    // cell() is null for an index beyond the grid, which guards the access to shown. If two items
    // claim one cell, the first stays.
    if (const int index = m_grid.indexOf(item.location); cell(index) && !shown[index]) shown[index] = &item;
  }
  // Each cell is set exactly once, so unchanged ones are not emptied and redrawn.
  for (size_t i = 0; i < shown.size(); ++i) m_cells[i]->setItem(shown[i]);
}

void ItemGrid::whenCellClicked(const std::function<void(ItemCell&)>& handler) {
  for (ItemCell* cell : m_cells) cell->whenClicked([cell, handler] { handler(*cell); });
}

void ItemGrid::whenCellRightClicked(const std::function<void(ItemCell&)>& handler) {
  for (ItemCell* cell : m_cells) cell->whenRightClicked([cell, handler] { handler(*cell); });
}
