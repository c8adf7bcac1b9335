#pragma once
#include "older/windows/shops/GoodsWindow.h"

// The market: shops with a tab each.
class KuiDynamicShop : public GoodsWindow {
 public:
  struct Head {
    Key title = {};  // a picture
    std::string tab;
    PanelPlace firstTab;
    int tabsInRow, mostTabs, indent = 0;  // how many tabs the second row begins further right
    float tabLetters = 14;
    PanelPlace balance;  // its left edge
  };
  static KuiDynamicShop* create(int firstTab);
  bool init(int firstTab, const Style&, const Head&);

  void SellSortChange(int tab);  // shows another of its shops
  void update(float) override;

 protected:
  ~KuiDynamicShop() override;
  Label* addLine(const std::string& text, PanelPlace at, engine::Color3B);
  void buy(int column, int count);

 private:
  void addTabs(const Head&);

  struct Tab {
    int shop = -1;
    WeakPtr<Button> key;
  };
  std::vector<Tab> m_tabs;
  WeakPtr<Label> m_balance;
};
