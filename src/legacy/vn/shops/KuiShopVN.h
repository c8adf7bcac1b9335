/*
 * Declares a KuiShop variant that is created for a given shop number.
 */
#pragma once
#include "legacy/ui/shops/KuiShop.h"

class KuiShopVN : public KuiShop {
 public:
  static KuiShopVN* create(int shop);

 protected:
  ~KuiShopVN() override;
};
