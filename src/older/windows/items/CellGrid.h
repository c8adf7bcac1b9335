#pragma once
#include <functional>
#include <map>
#include <optional>
#include <span>
#include <vector>

#include "older/windows/items/OlderCell.h"
#include "older/windows/kit/PanelPlace.h"

// Items at their places in a container, which the player can tap and drag. Its corner is the upper left one
// of the container's first cell, and it reaches to the right and down from there.
//
//   m_grid = panel().add(CellGrid::create({.columns = 5, .rows = 6, .cell = 52, .gap = 6,
//                                          .container = Container::kBag}), {26, panel().size().height - 54});
//   m_grid->tapped = [this](OlderCell& cell) { showPopup(cell.tapped()); };
//   m_grid->show(items);
class CellGrid : public Node {
 public:
  struct Look {
    int columns = 5, rows = 6;
    float cell = 28, gap = 0;  // the size of a square, and what lies between two
    float margin = 1;          // free on each side of an item
    int container = 0;         // a container code of items/Places.h
    bool draggable = false;
    bool marksWorn = false;  // gear that is nearly broken has a picture of its own
    // Each item takes one square, one after the other, and the grid can scroll (CellList).
    bool packed = false;

    float pitch() const { return cell + gap; }
    // The place of an item that takes so many squares, from the grid's corner.
    Rect boxAt(int column, int row, int width = 1, int height = 1) const;
  };
  static CellGrid* create(const Look& look) { return make<CellGrid>(look); }
  bool init(const Look&);

  // In place of what it shows. Money and invalid records are skipped.
  void show(std::span<const KUiObjAtPlace>);
  // Adds an item, or shows again what has changed. Null: no such item.
  OlderCell* place(const KUiItemdObject&);
  void remove(int item);
  void change(const KUiObjAtRegion&, int placed);  // as the world reports it: the item has come, or gone
  void refresh(int item);                          // after it has changed
  void refreshAll();                               // after the player has changed: he may wear other gear
  void setContainer(int container) { m_look.container = container; }  // of the items that `show` adds
  void setDraggable(bool);  // off: a drag on an item moves the window
  void freeAllPosition();
  OlderCell* cellOf(int item) const;  // null: it isn't here
  OlderCell* cellAt(Vec2 screen) const;
  bool convertPixelToGrid(Vec2 screen, int& column, int& row) const;  // false: outside
  void choose(OlderCell*);                                            // null: none
  OlderCell* chosen() const { return m_chosen; }
  const Look& look() const { return m_look; }

  std::function<void(OlderCell&)> tapped;
  // Dropped on this grid, or outside of it at a place on the screen. The item moves by as many squares as the
  // finger: its upper left one comes to `column` and `row`, which may lie outside.
  std::function<void(OlderCell&, int column, int row)> moved;
  std::function<void(OlderCell&, Vec2 screen, int column, int row)> droppedOutside;

  // Nothing calls this.
  void upItemToOnePosition(int column, int row, bool on);  // frames a square, or takes the frame away

 protected:
  virtual Rect boxOf(const KUiItemdObject&) const;  // from the grid's corner

 private:
  bool getFreePosition(KUiItemdObject&) const;  // the first free square of a packed grid
  void drag(const Touch&);
  void drop(const Touch&);

  Look m_look;
  TouchListener* m_touches = nullptr;
  std::map<int, WeakPtr<OlderCell>> m_cells;  // by the item's slot
  WeakPtr<OlderCell> m_held, m_chosen;
  WeakPtr<Sprite> m_ghost;  // the picture under the finger
  Vec2 m_fromFinger;        // to the middle of that picture
};

// A packed grid that scrolls. Add it by its lower left corner.
class CellList : public ScrollView {
 public:
  static CellList* create(CellGrid::Look look, Size size) { return make<CellList>(look, size); }
  bool init(CellGrid::Look, Size);
  CellGrid& grid() const { return *m_grid; }

 private:
  WeakPtr<CellGrid> m_grid;
};

// Where a window shows items: at their places, or one after the other in a list that scrolls.
struct ItemArea {
  CellGrid::Look look;
  PanelPlace corner;              // the first cell's upper left one
  std::optional<PanelArea> list;  // without it, the items lie at their places
  bool paintsSquares = false;     // a list covers those of the panel's picture, which have another size
  CellGrid* addTo(Node& panel) const;
};
