#pragma once
#include "older/windows/items/CellGrid.h"
#include "older/windows/kit/OlderDialog.h"
#include "older/world/shell/Records.h"

// The goods of another player's stall, where he keeps them in his bag. A tap shows one, with a key to buy it.
class KuiPlayerShop : public OlderDialog {
 public:
  static KuiPlayerShop* create(const KUiPlayerItem& owner);
  bool init(const KUiPlayerItem& owner);
  void UpdateItem();  // reads the goods again

 protected:
  ~KuiPlayerShop() override;

 private:
  WeakPtr<CellGrid> m_goods;
};
