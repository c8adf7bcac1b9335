#pragma once
#include "legacy/ui/items/CellGrid.h"
#include "legacy/ui/kit/OlderDialog.h"

// The bag that a companion carries. Its keys act on the chosen item.
class KuiItemEx : public OlderDialog {
 public:
  static KuiItemEx* create();
  bool init();
  void UpdateData();
  void UpdateItem(const KUiObjAtRegion*, int placed);  // null: all of them

 protected:
  ~KuiItemEx() override;

 private:
  // The chosen item, if the player may do something with it now; else he is told why not.
  const KUiItemdObject* chosen();
  void quCallBackFunc();     // into the player's own bag
  void qiCallBackFunc();     // away
  void zenliCallBackFunc();  // to the first free place

  WeakPtr<CellList> m_list;
  int m_lastAction = -100;  // in seconds of the world's clock
};
