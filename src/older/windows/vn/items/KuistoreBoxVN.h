#pragma once
#include <array>

#include "older/windows/items/KuistoreBox.h"

// The storage with a key for each box and for the companion's bag, and a password.
class KuistoreBoxVN : public KuistoreBox {
 public:
  static KuistoreBoxVN* create();
  void update(float) override;
  void changeStoreCallBackFunc(int page);  // 0 to 5

 protected:
  ~KuistoreBoxVN() override;
  void addKeys() override;
  std::string amountText(int money) const override;
  void arrangeList() override;

 private:
  static bool isOpen(int page);  // whether the player has got that box
  void Lock_Unlock_CallBackFunc();
  void ChangeLockCallBackFunc();
  void DelLockCallBackFunc();
  void openPasswordDialog(Node*);
  void showPasswordKeys();

  int curStorePage = -1;
  std::array<WeakPtr<Button>, 6> m_pages;
  WeakPtr<Button> m_lock, m_change, m_delete;
  std::string m_lockPicture;
};
