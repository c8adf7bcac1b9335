#pragma once
#include "older/windows/items/CellGrid.h"
#include "older/windows/kit/OlderDialog.h"
#include "older/windows/kit/PressGuard.h"
#include "older/world/items/Places.h"

// What one of the player's containers holds, with keys for the chosen item. Where the items lie at their
// places they can be dragged, too: out of the window, which throws them away.
class ContainerWindow : public OlderDialog {
 public:
  void UpdateData();                                   // reads its items again
  void UpdateItem(const KUiObjAtRegion*, int placed);  // null: all of them
  void quCallBackFunc();                               // takes the chosen item out into the bag
  void qiCallBackFunc();                               // throws it away
  void zenliCallBackFunc();  // a list closes its gaps; else the chosen item moves to the first free place
  void touchedBeside(const Touch&) override;
  Place shownPlace() const { return m_place; }

 protected:
  ~ContainerWindow() override;
  void addItems(ItemArea, Place);
  // Three keys for the chosen item, on a strip beside the panel. `sprites`: what their names begin with.
  void addItemKeys(const std::string& sprites);
  void show(Place);
  bool isList() const { return m_grid && m_grid->look().packed; }
  virtual bool isUnlocked() const { return true; }  // whether the player has this container
  virtual void arrangeList() { UpdateData(); }

 private:
  OlderCell* chosen();  // null: the player is told why nothing happens
  void moveUp(const KUiItemdObject&);
  void drop(const KUiItemdObject&, Vec2 at);  // outside its grid
  void throwAway(const KUiItemdObject&);

  WeakPtr<CellGrid> m_grid;
  Place m_place = Place::None;
  PressGuard m_taking, m_arranging;
};

// The plain edition's items, in the form that the player prefers: at their places, `top` below the panel's
// upper edge, or as a list.
ItemArea plainItemArea(float top, PanelArea list);
