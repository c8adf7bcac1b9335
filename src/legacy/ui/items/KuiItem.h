#pragma once
#include "legacy/ui/items/CellGrid.h"
#include "legacy/ui/kit/OlderDialog.h"

class KuiBtnControl;

// The player's bag. Items are dragged to other places in it, or out of it to throw them away; a tap shows
// what can be done with one.
class KuiItem : public OlderDialog {
 public:
  struct Style {
    std::string panel;
    Vec2 at;          // of the panel's middle, from the screen's
    Vec2 gridCorner;  // from the panel's upper left corner, y down
    CellGrid::Look grid;
  };
  static KuiItem* create(int openState);
  bool init(int openState, const Style&);

  void addDialogData() override;
  virtual void UpdateItem(const KUiObjAtRegion*, int placed);  // null: all of them
  virtual void UpdateData();
  virtual void onTouchItem(OlderCell&);
  void UpdateItemOrDer(int item, int kind, bool covered);  // its lock has changed
  void zhengCallBackFunc();                                // asks the server to arrange the bag
  void saveMoneyCallBackFunc();
  void update(float) override { showMoney(); }
  CellGrid& grid() const { return *m_grid; }
  int openState() const { return m_openState; }

 protected:
  ~KuiItem() override;
  virtual void addKeys();
  virtual void showMoney();
  Label* addAmount(Vec2 at, engine::Color3B, bool outlined = false);

 private:
  void drop(OlderCell&, int column, int row);
  void throwAway(const OlderCell&);

  Style m_style;
  int m_openState = 0;
  WeakPtr<CellGrid> m_grid;
  WeakPtr<Label> m_money, m_xu, m_task;
  WeakPtr<KuiBtnControl> m_actions;  // the plain edition's
  int m_arranged = 0;                // when, in seconds of the world's clock; 0: never
};
