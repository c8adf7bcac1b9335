#pragma once
#include "older/windows/items/KuiItem.h"

// The bag, from which the player also sets up a stall.
class KuiItemVN : public KuiItem {
 public:
  static KuiItemVN* create();
  void BayBanCallBackFunc();  // opens the stall under a name that it asks for, or closes it
  static void postplayershopCallback(int playerId);  // lists the item that was described last on the web

  // Nothing calls these.
  void gaoCallBackFunc();  // asks for the stall's name alone
  void tanCallBackFunc();  // opens the stall under its last name, or closes it

 protected:
  ~KuiItemVN() override;
  void addKeys() override;
  void showMoney() override;

 private:
  static bool keepsStall();
  void askName(const std::string& first, size_t longest, std::function<void()> named);
  static bool openStall();  // false: the player is told why not
  static void closeStall();
  void closePopups();
  void showStallKey();  // it opens the stall, or closes it

  WeakPtr<Button> m_stall;
  int m_keepsStall = -1;  // as the key shows it
  WeakPtr<Label> m_money, m_xu, m_medicine;
};
