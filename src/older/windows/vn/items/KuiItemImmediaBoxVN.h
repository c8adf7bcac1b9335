#pragma once
#include "older/windows/items/KuiItemImmediaBox.h"

// Its slots stand for kinds of items, which the server remembers: any stack of that name serves.
class KuiItemImmediaBoxVN : public KuiItemImmediaBox {
 public:
  static KuiItemImmediaBoxVN* create() { return make<KuiItemImmediaBoxVN>(); }
  bool init();
  void TempUpdataImmediacy() override;

 protected:
  void ImmediaCallback(int slot) override;
};
