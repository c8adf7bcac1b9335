#pragma once
#include "older/windows/kit/PressGuard.h"
#include "older/windows/trade/KuiGive.h"

// The window for giving items with the bag beside it, and keys that move the chosen item. Nothing uses it.
class Kuigive : public KuiGive_New {
 public:
  static Kuigive* create(const KUiGiveInfo& asked, int kind) { return make<Kuigive>(asked, kind); }
  bool init(const KUiGiveInfo&, int kind);
  void update(float) override;

  void UpdateItem(const KUiObjAtRegion*, int placed);  // of the bag; null: all of them
  void UpdateItemData();                               // reads the bag again
  void btnCallBackFunc_fangzhi();                      // into the gift
  void btnCallBackFunc_quxia();                        // back into the bag
  void zhengCallBackFunc();                            // to the first free place of the bag

 protected:
  ~Kuigive() override;
  void touchedBeside(const Touch&) override;

 private:
  void tapBag(OlderCell&);
  void moveBack(CellGrid&, int container);

  WeakPtr<CellGrid> m_bag;
  WeakPtr<Label> m_money, m_xu;
  PressGuard m_moving;
};
