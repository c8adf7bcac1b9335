#pragma once
#include "older/windows/items/ContainerWindow.h"

// The boxes that extend the plain edition's storage, one at a time.
class KuiItemKuo : public ContainerWindow {
 public:
  static constexpr int kBoxes = 3;
  static Place box(int number);  // from 0

  static KuiItemKuo* create() { return make<KuiItemKuo>(); }
  bool init();
  void UpdateItem(const KUiObjAtRegion*, int placed, int container);  // nothing if it shows another box
  void showBox(int number);

 protected:
  ~KuiItemKuo() override;
  bool isUnlocked() const override;  // one open box opens all

 private:
  std::array<WeakPtr<Button>, kBoxes> m_tabs;
};
