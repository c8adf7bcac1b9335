#pragma once
#include <vector>

#include "legacy/ui/items/CellGrid.h"
#include "legacy/ui/kit/OlderDialog.h"

// What the storekeeper keeps: items, in up to four boxes, and money. Its items come out by a tap; those of
// the bag beside it go in.
class KuistoreBox : public OlderDialog {
 public:
  struct Style {
    std::string panel;
    Vec2 at;    // of the panel's middle, on the screen
    Rect list;  // on the panel
    Vec2 moneyAt;
    CellGrid::Look grid;
  };
  static KuistoreBox* create();
  bool init(const Style&);

  void UpdateData();                                                  // reads the shown box again
  void UpdateItem(const KUiObjAtRegion*, int placed, int container);  // null: all of them
  void update(float) override;

 protected:
  ~KuistoreBox() override;
  virtual void addKeys();
  virtual std::string amountText(int money) const;
  bool showBox(int number);  // 0: what everybody has; false: the player has no such box
  int box() const { return m_box; }
  void getmoneyCallBackFunc();
  void sendMoneyCallBackFunc();
  void zenliCallBackFunc();  // arranges the box
  void diuCallBackFunc();    // throws the chosen item away

 private:
  void askMoney(int direction);

  WeakPtr<CellList> m_list;
  WeakPtr<Label> m_money;
  int m_box = 0;
  int m_arranged = -100;  // when, in seconds of the world's clock
};
