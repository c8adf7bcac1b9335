#pragma once
#include <optional>

#include "older/windows/shops/GoodsWindow.h"

// The goods of a merchant. The bag beside it sells.
class KuiShop : public GoodsWindow {
 public:
  static KuiShop* create(int shop);
  bool init(int shop, const Style&);
  void UpdateData();  // reads the goods again and shows the first page

 protected:
  ~KuiShop() override;

 private:
  void chosen(int goods) override;
  void addCount();
  void buyCallBackFunc();  // as many of the chosen goods as the field says

  WeakPtr<EditBox> m_count;  // null: a popup buys
  struct Purchase {
    int goods;
    std::string count;
  };
  std::optional<Purchase> m_lastPurchase;
};
