#pragma once
#include "legacy/ui/items/CellGrid.h"
#include "legacy/ui/kit/OlderDialog.h"

// Sets up the player's own stall: prices for items of the bag, its name, and opening it.
class KuiSellItem : public OlderDialog {
 public:
  static KuiSellItem* create() { return make<KuiSellItem>(); }
  bool init();
  void UpdateData();
  void zhengCallBackFunc();  // moves the chosen item to the first free place
  void gaoCallBackFunc();    // asks for the stall's name
  void biaoCallBackFunc();   // asks for the chosen item's price
  void tanCallBackFunc();    // opens the stall, or closes it

 protected:
  ~KuiSellItem() override;

 private:
  WeakPtr<CellGrid> m_grid;
  std::string m_name;
};
