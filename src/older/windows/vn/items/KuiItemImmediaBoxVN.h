#pragma once
#include "older/windows/items/KuiItemImmediaBox.h"

// Its slots stand for kinds of items, which the server remembers: any stack of that name serves.
class KuiItemImmediaBoxVN : public KuiItemImmediaBox {
 public:
  static KuiItemImmediaBoxVN* create() { return make<KuiItemImmediaBoxVN>(); }
  bool init();
  void TempUpdataImmediacy() override;
  // The plain edition takes whole stacks out of the bag for its slots. Here they go back into it, as soon as
  // it has room for them.
  void UpdateImmediaItem(int slot, int present, int item) override;

 protected:
  void ImmediaCallback(int slot) override;

 private:
  bool m_bagHasRoom = false;
};
