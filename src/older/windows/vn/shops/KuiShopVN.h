#pragma once
#include "older/windows/shops/KuiShop.h"

class KuiShopVN : public KuiShop {
 public:
  static KuiShopVN* create(int shop);

 protected:
  ~KuiShopVN() override;
};
