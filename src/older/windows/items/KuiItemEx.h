#pragma once
#include "older/windows/items/ContainerWindow.h"

// The bag that a companion carries.
class KuiItemEx : public ContainerWindow {
 public:
  static KuiItemEx* create() { return make<KuiItemEx>(); }
  bool init();

 protected:
  ~KuiItemEx() override;
  bool isUnlocked() const override;
};
