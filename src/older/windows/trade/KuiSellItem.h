#pragma once
#include "older/windows/items/CellGrid.h"
#include "older/windows/kit/OlderDialog.h"
#include "older/windows/kit/PressGuard.h"

// Sets up the player's own stall: prices for items of the bag, in money or Xu, its name, and opening it.
class KuiSellItem : public OlderDialog {
 public:
  static KuiSellItem* create() { return make<KuiSellItem>(); }
  bool init();
  void update(float) override;
  void UpdateData();
  void UpdateItem(const KUiObjAtRegion*, int placed);  // null: all of them
  void zhengCallBackFunc();                            // moves the chosen item to the first free place
  void tuoguanCallBackFunc();                          // the stall goes on while the player is offline
  void gaoCallBackFunc();                              // asks for the stall's name
  void biaoCallBackFunc();                             // asks for the chosen item's price
  void tanCallBackFunc();                              // opens the stall, or closes it

 protected:
  ~KuiSellItem() override;

 private:
  void touchedBeside(const Touch&) override { m_grid->choose(nullptr); }
  void addKinds();
  void menuTanCallback(bool inXu);   // what the next prices are in
  const OlderCell* chosen();         // null: the player is told that there is none
  void openBox(int tag, Node* box);  // null: closes it

  WeakPtr<CellGrid> m_grid;
  WeakPtr<Node> m_kinds;
  std::string m_name;
  bool m_sells = false;
  PressGuard m_moving;
};
