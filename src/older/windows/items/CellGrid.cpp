/*
 * Shows items as cells on a grid and turns touches into choices, drags and drops. A packed grid
 * puts each item into the first free square and lets the cells handle taps, as the scrolling
 * CellList needs; otherwise an item lies at its own x and y in its own size, and the grid handles
 * the touches. Cells are kept in m_cells by item index, one for each item. A drop only calls moved
 * or droppedOutside; a cell changes its place when place is called with new coordinates.
 */
#include "older/windows/items/CellGrid.h"

#include <cmath>

#include "engine/engine.h"
#include "older/world/items/KItem.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"

namespace {

constexpr float kTapReach = 10;  // a touch that moves less is a tap
constexpr int kGhostZ = 500;
constexpr Color4B kListGround{26, 20, 17, 255}, kSquareLine{94, 74, 52, 160};

// The limit itself no longer counts: a way of (6, 8) has length 10 and is a drag.
bool isTap(const Touch& touch) {
  const Vec2 way = touch.at - touch.start;
  return std::hypot(way.x, way.y) < kTapReach;
}

Vec2 middleOf(const Rect& box) { return {box.x + box.width / 2, box.y + box.height / 2}; }

}  // namespace

bool CellGrid::init(const Look& look) {
  if (!Node::init()) return false;
  m_look = look;
  if (look.packed) return true;  // its cells are tapped as widgets, so that the list can scroll
  m_touches = listen({.began =
                          [this](const Touch& touch) {
                            if (m_held || m_ghost) return false;  // another finger drags
                            m_held = cellAt(touch.at);
                            return static_cast<bool>(m_held);
                          },
                      .moved = [this](const Touch& touch) { drag(touch); },
                      .ended = [this](const Touch& touch) { drop(touch); },
                      .cancelled =
                          [this](const Touch&) {
                            if (m_ghost) m_ghost->removeFromParent();
                            if (m_held) m_held->setCovered(false);
                            m_held = nullptr;
                          }});
  return true;
}

// The origin is the grid's upper left corner, so rows run into negative y. With pitch 40, gap 2
// and margin 1, an item of 1 by 2 squares at column 1, row 0 gets x 41, y -77, width 36 and height
// 76.
Rect CellGrid::Look::boxAt(int column, int row, int width, int height) const {
  const float across = static_cast<float>(width) * pitch() - gap,
              down = static_cast<float>(height) * pitch() - gap;
  return {static_cast<float>(column) * pitch() + margin, -static_cast<float>(row) * pitch() - down + margin,
          across - 2 * margin, down - 2 * margin};
}

Rect CellGrid::boxOf(const KUiItemdObject& object) const {
  if (m_look.packed) return m_look.boxAt(object.column, object.row);
  return m_look.boxAt(object.x, object.y, object.width, object.height);
}

void CellGrid::show(std::span<const KUiObjAtPlace> objects) {
  // Everything is cleared first, so a packed grid is filled anew from its first square in the
  // order of objects.
  freeAllPosition();
  for (const KUiObjAtPlace& object : objects) place({object, m_look.container});
}

OlderCell* CellGrid::place(const KUiItemdObject& object) {
  const bool isItem = object.kind == UiObject::kItem || object.kind == UiObject::kStallGoods;
  if (!isItem || !decltype(Item)::Object::isSlot(object.index)) return nullptr;
  KUiItemdObject shown = object;
  if (OlderCell* const old = cellOf(object.index)) {
    // A packed item keeps its square when it changes. Its box is then the same, so the old cell is
    // always reused there; only other grids replace a cell.
    shown.row = old->object.row;
    shown.column = old->object.column;
    if (boxOf(shown) == boxOf(old->object)) {  // the player may have chosen it, or be dragging it
      old->object = shown;
      old->refresh();
      return old;
    }
    remove(object.index);
  } else if (m_look.packed && !getFreePosition(shown)) {
    // The packed grid is full, so the item isn't shown.
    return nullptr;
  }
  const Rect box = boxOf(shown);
  OlderCell* const cell =
      add(OlderCell::create(shown, {box.width, box.height}, m_look.marksWorn), {box.x, box.y});
  cell->setAnchor({0, 0});
  m_cells[object.index] = cell;
  if (m_look.packed) {
    // The touch area covers the whole pitch, which leaves no dead strips between neighbours.
    cell->setTouchArea({m_look.pitch(), m_look.pitch()});
    cell->whenClicked([this, cell] {
      choose(cell);
      if (tapped) tapped(*cell);
    });
  }
  return cell;
}

// Searches line by line, so a square freed by a removed item is filled before later ones. If it
// returns false, row and column lie outside the grid.
bool CellGrid::getFreePosition(KUiItemdObject& object) const {
  for (object.row = 0; object.row < m_look.rows; ++object.row)
    for (object.column = 0; object.column < m_look.columns; ++object.column)
      if (std::ranges::none_of(m_cells, [&](const auto& entry) {
            return entry.second && entry.second->object.row == object.row &&
                   entry.second->object.column == object.column;
          }))
        return true;
  return false;
}

void CellGrid::remove(int item) {
  if (OlderCell* const cell = cellOf(item)) cell->removeFromParent();
  m_cells.erase(item);
}

void CellGrid::change(const KUiObjAtRegion& object, int placed) {
  if (placed) {
    place({object, m_look.container});
  } else {
    remove(object.index);
  }
}

void CellGrid::refresh(int item) {
  if (OlderCell* const cell = cellOf(item)) cell->refresh();
}

void CellGrid::refreshAll() {
  for (const auto& [item, cell] : m_cells)
    if (cell) cell->refresh();
}

void CellGrid::upItemToOnePosition(int column, int row, bool on) {
  // Each square has its own tag from 1 upwards: with 6 columns, column 3 in row 2 gets 1 + 12 + 3
  // = 16. Removing the old frame first prevents two on one square.
  const int tag = 1 + row * m_look.columns + column;
  removeChild(tag);
  if (!on) return;
  KUiItemdObject square;
  square.column = square.x = column;
  square.row = square.y = row;
  const Rect box = boxOf(square);
  Sprite* const frame = Sprite::create("horsemix.png");
  frame->setSize({box.width, box.height});
  frame->setAnchor({0, 0});
  frame->setPosition({box.x, box.y});
  addChild(frame, 2, tag);
}

void CellGrid::freeAllPosition() {
  // The map is emptied before the first cell goes, so the loop runs over its own copy.
  for (const auto& [item, cell] : std::exchange(m_cells, {}))
    if (cell) cell->removeFromParent();
}

OlderCell* CellGrid::cellOf(int item) const {
  const auto found = m_cells.find(item);
  return found == m_cells.end() ? nullptr : found->second.get();
}

OlderCell* CellGrid::cellAt(Vec2 screen) const {
  for (const auto& [item, cell] : m_cells)
    if (cell && cell->covers(screen)) return cell;
  return nullptr;
}

bool CellGrid::convertPixelToGrid(Vec2 screen, int& column, int& row) const {
  const Vec2 own = toOwn(screen);
  // floor keeps a touch just left of the grid outside: -0.5 becomes -1, where a plain cast would
  // give 0. column and row are set even if the result is false, and drop uses them.
  column = static_cast<int>(std::floor(own.x / m_look.pitch()));
  row = static_cast<int>(std::floor(-own.y / m_look.pitch()));
  return column >= 0 && column < m_look.columns && row >= 0 && row < m_look.rows;
}

void CellGrid::setDraggable(bool on) {
  m_look.draggable = on;
  // A grid that can't be dragged lets touches through to the window; drop reads the same flag to
  // ignore long moves.
  if (m_touches) m_touches->swallow = on;
}

void CellGrid::choose(OlderCell* cell) { moveChoice(m_chosen, cell); }

void CellGrid::drag(const Touch& touch) {
  if (!m_held || !m_look.draggable) return;
  if (!m_ghost) {
    if (isTap(touch) || !m_held->picture()) return;
    m_ghost = m_held->picture()->copy();
    addChild(m_ghost, kGhostZ);
    m_held->setCovered(true);
    int column = 0, row = 0;  // the square that was grabbed stays under the finger
    // The offset leads from the grabbed square's middle to the item's middle. For an item two
    // squares wide, held by its right one at pitch 40, it is (-20, 0).
    m_fromFinger = convertPixelToGrid(touch.start, column, row)
                       ? middleOf(boxOf(m_held->object)) - middleOf(m_look.boxAt(column, row))
                       : Vec2{};
  }
  m_ghost->setPosition(toOwn(touch.at) + m_fromFinger);
}

void CellGrid::drop(const Touch& touch) {
  // The callbacks below may remove the cell from the grid; this reference keeps it alive until the
  // end.
  const RefPtr<OlderCell> cell = m_held.get();
  m_held = nullptr;
  if (!cell) {  // the item has left meanwhile
    if (m_ghost) m_ghost->removeFromParent();
    return;
  }
  if (!m_ghost) {
    if (!m_touches->swallow && !isTap(touch)) return;  // the window was dragged
    choose(cell.get());
    if (tapped) tapped(*cell.get());
    return;
  }
  m_ghost->removeFromParent();
  cell->setCovered(false);
  int column = 0, row = 0, fromColumn = 0, fromRow = 0;
  convertPixelToGrid(touch.start, fromColumn, fromRow);
  const bool isInside = convertPixelToGrid(touch.at, column, row);
  // Turns the finger's square into the one for the item's upper left corner. An item at x = 2
  // grabbed at column 3 and dropped at column 6 goes to 5. isInside looks only at the finger, so
  // dropping it at column 0 gives -1, and moved has to expect that.
  column += cell->object.x - fromColumn;
  row += cell->object.y - fromRow;
  if (isInside) {
    if (moved) moved(*cell.get(), column, row);
  } else if (droppedOutside) {
    droppedOutside(*cell.get(), touch.at, column, row);
  }
}

bool CellList::init(CellGrid::Look look, Size size) {
  if (!ScrollView::init(size)) return false;
  look.packed = true;
  const float cells = static_cast<float>(look.rows) * look.pitch() - look.gap;
  // The inner height is never less than the visible one, so a short list still starts at the top.
  // The grid hangs from that upper edge because its rows run downwards.
  const float height = std::max(size.height, cells);
  setInnerSize({size.width, height});
  m_grid = inner().add(CellGrid::create(look), {0, height});
  toTop();
  return true;
}

CellGrid* ItemArea::addTo(Node& panel) const {
  if (!list) return panel.add(CellGrid::create(look), corner.on(panel.size()), 1);
  const Rect area = list->on(panel.size());
  CellList* const scrolling =
      panel.add(CellList::create(look, {area.width, area.height}), {area.x, area.y}, 1);
  scrolling->setAnchor({0, 0});
  if (!paintsSquares) return &scrolling->grid();
  constexpr float kSide = 8, kAbove = 5;
  const float left = area.x - kSide, top = area.y + area.height + kAbove,
              right = area.x + static_cast<float>(look.columns) * look.pitch() - look.gap + kSide;
  panel.add(make<Shapes>(), {})
      ->polygon({{left, area.y}, {right, area.y}, {right, top}, {left, top}}, kListGround, 1, kSquareLine);
  // The squares belong to the grid and scroll with it, behind the cells; the ground belongs to the
  // panel and stays in place.
  Shapes* const squares = scrolling->grid().add(make<Shapes>(), {}, -1);
  for (int row = 0; row < look.rows; ++row)
    for (int column = 0; column < look.columns; ++column)
      squares->frame(look.boxAt(column, row), 1, kSquareLine);
  return &scrolling->grid();
}
