#pragma once
#include "legacy/ui/items/KuiItem.h"

// The bag, from which the player also sets up a stall.
class KuiItemVN : public KuiItem {
 public:
  static KuiItemVN* create(int openState);
  void BayBanCallBackFunc();  // opens or closes the stall

 protected:
  ~KuiItemVN() override;
  void addKeys() override;
  void showMoney() override;

 private:
  WeakPtr<Label> m_money, m_xu, m_medicine;
};
