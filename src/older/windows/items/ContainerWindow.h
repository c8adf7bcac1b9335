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

 protected:
  enum class Refusal { NothingChosen, CannotThrow, Automatic };

  ~ContainerWindow() override;
  void addItems(ItemArea, Place);
  void show(Place);
  Place shownPlace() const { return m_place; }
  virtual bool isUnlocked() const { return true; }  // whether the player has this container
  virtual std::string textOf(Refusal) const;

 private:
  OlderCell* chosen();  // null: the player is told why nothing happens
  void moveUp(const KUiItemdObject&);
  void throwAway(const KUiItemdObject&);

  WeakPtr<CellGrid> m_grid;
  Place m_place = Place::None;
  PressGuard m_taking, m_throwing, m_arranging;
};

ItemArea plainItemArea();  // on the panels of the plain edition, in the form that the player prefers
