#pragma once
#include <string>
#include <vector>

#include "older/windows/items/OlderCell.h"
#include "older/windows/kit/OlderDialog.h"

// The market: shops with a tab each, whose goods have cards with name, price and a key to buy.
class KuiDynamicShop : public OlderDialog {
 public:
  struct Style {
    // Sprites. Without a card the goods stand alone, and one key buys the chosen one.
    std::string panel, tab, card, buy;
    PanelPlace at;           // of the panel's middle, on the screen
    Vec2 firstTab, tabStep;  // from the panel's upper left corner, y down
    int tabsInRow = 7;
    Vec2 firstCell, cellStep;  // of the cells' middles, likewise
    float cell = 49;
    Vec2 balanceAt, pageAt;
    struct Key {
      std::string sprite;
      Vec2 at;
    } close, previous, next;
  };
  static KuiDynamicShop* create(int firstTab);
  bool init(int firstTab, const Style&);

  void SellSortChange(int tab);  // shows another of its shops
  void SetPage(int page);        // nothing for a page that there isn't
  void backCallBackFunc() { SetPage(m_page - 1); }
  void nextCallBackFunc() { SetPage(m_page + 1); }
  int page() const { return m_page; }
  int pages() const;
  void update(float) override;

 protected:
  ~KuiDynamicShop() override;

 private:
  void addTabs();
  void addGoods(int column, Vec2 at);
  void touchedBeside(const Touch&) override { moveChoice(m_chosen, nullptr); }
  void askCount(int column);
  void buy(int column, int count);

  Style m_style;
  struct Tab {
    int shop = -1;
    WeakPtr<Button> key;
  };
  std::vector<Tab> m_tabs;
  std::vector<int> m_goods;  // columns of the shop's row
  int m_shop = -1, m_page = 0;
  WeakPtr<Node> m_cells;
  WeakPtr<OlderCell> m_chosen;
  WeakPtr<Label> m_balance, m_pageText;
};
