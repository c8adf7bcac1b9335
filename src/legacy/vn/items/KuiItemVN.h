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
  static bool keepsStall();
  void openStall(const std::string& name);
  void showStallKey();  // it opens the stall, or closes it

  std::string m_stallName;
  WeakPtr<Button> m_stall;
  int m_keepsStall = -1;  // as the key shows it
  WeakPtr<Label> m_money, m_xu, m_medicine;
};
