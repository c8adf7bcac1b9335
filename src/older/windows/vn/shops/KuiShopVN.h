#pragma once
#include "older/windows/shops/KuiShop.h"

// Each of its goods takes one cell, and they fill one column after the other.
class KuiShopVN : public KuiShop {
 public:
  static KuiShopVN* create(int shop);
  int pages() const override;

 protected:
  ~KuiShopVN() override;
  void arrange() override;
};
