#pragma once
#include "older/windows/items/CellGrid.h"
#include "older/windows/kit/OlderDialog.h"
#include "older/world/shell/Records.h"

// The goods of another player's stall, where he keeps them in his bag. A tap shows one, with a key to buy it.
class KuiPlayerShop : public OlderDialog {
 public:
  static KuiPlayerShop* create(const KUiPlayerItem& owner);
  bool init(const KUiPlayerItem& owner);
  void onExit() override;
  void UpdateItem();  // reads the goods again
  // The world's goods go with the window, unless another one has been opened for them.
  void keepGoods() { m_keepsGoods = true; }

 protected:
  ~KuiPlayerShop() override;

 private:
  void touchedBeside(const Touch&) override { m_goods->choose(nullptr); }

  WeakPtr<CellGrid> m_goods;
  bool m_keepsGoods = false;
};
