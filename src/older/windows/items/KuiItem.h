#pragma once
#include <array>
#include <vector>

#include "older/windows/items/CellGrid.h"
#include "older/windows/kit/OlderDialog.h"
#include "older/windows/kit/PressGuard.h"

class KuiBtnControl;
enum class Place;

// The player's bag. Items at their places are dragged to other ones, or out of the bag to throw them away; a
// tap shows what can be done with one.
class KuiItem : public OlderDialog {
 public:
  struct Style {
    std::string panel;
    PanelPlace at;  // on the screen
    Vec2 anchor;    // which point of the panel is there
    ItemArea items;
  };
  static KuiItem* create();
  bool init(const Style&);

  void addDialogData() override;
  virtual void UpdateItem(const KUiObjAtRegion*, int placed);  // null: all of them
  virtual void UpdateData();
  virtual void onTouchItem(OlderCell&);
  void UpdateItemOrDer(int item, int kind, bool covered);  // its lock has changed
  void zhengCallBackFunc();                                // arranges the bag
  void kuaiCallBackFunc();                                 // the chosen item goes to the quick items
  void touchBtnEvent_zimudai();                            // or into the companion's bag
  void saveMoneyCallBackFunc();
  void update(float) override;
  CellGrid& grid() const { return *m_grid; }

  // Nothing calls this.
  void chuanCallBackFunc();  // the player uses it, or puts it on

 protected:
  ~KuiItem() override;
  virtual void addKeys();
  virtual void showMoney();
  Label* addAmount(PanelPlace, engine::Color3B, bool outlined = false);
  void touchedBeside(const Touch&) override;  // no item is chosen any more

 private:
  struct Drop {
    KUiObjAtPlace to;  // the item and the squares that it will cover
    int at = 0;        // when, in seconds of the world's clock
  };
  static bool HasItemAtGrid(Place, const KUiObjAtPlace& squares);  // apart from the item that they name
  void drop(OlderCell&, int column, int row);
  const OlderCell* chosen() const { return m_grid ? m_grid->chosen() : nullptr; }  // null: none
  void move(const OlderCell*, int room, PressGuard&);
  void throwAway(const OlderCell&);

  Style m_style;
  WeakPtr<CellGrid> m_grid;
  WeakPtr<Label> m_money, m_xu, m_task;
  WeakPtr<KuiBtnControl> m_actions;  // the plain edition's
  PressGuard m_toQuickItems, m_toCompanion, m_listing;
  std::vector<Drop> m_dropped;       // which the server hasn't answered yet
  std::array<int, 5> m_abilities{};  // which decide about the gear that he can wear
  int m_arranged = 0;                // when, in seconds of the world's clock; 0: never
};
