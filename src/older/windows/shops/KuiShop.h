#pragma once
#include <vector>

#include "older/windows/items/CellGrid.h"
#include "older/windows/items/OlderCell.h"
#include "older/windows/kit/OlderDialog.h"

// The goods of a merchant, page by page. A tap shows one with a button to buy it; the bag beside it sells.
class KuiShop : public OlderDialog {
 public:
  struct Style {
    std::string panel;
    PanelPlace at;  // of the panel, on the screen
    Vec2 anchor = {0.5f, 0.5f};
    Vec2 gridCorner;
    CellGrid::Look grid;
    std::string close, previous, next;  // sprites of the keys
    std::string buy = "";               // with a field for how many; "": a popup has that key
  };
  static KuiShop* create(int shop);
  bool init(int shop, const Style&);

  void UpdateData();       // reads the goods again and shows the first page
  void SetPage(int page);  // nothing for a page that there isn't
  void backCallBackFunc() { SetPage(m_page - 1); }
  void nextCallBackFunc() { SetPage(m_page + 1); }
  int page() const { return m_page; }
  int pages() const;

 protected:
  ~KuiShop() override;

 private:
  void touchedBeside(const Touch&) override { moveChoice(m_chosen, nullptr); }
  void addPurchaseKeys();
  void buyCallBackFunc();  // as many of the chosen goods as the field says

  struct Good {
    int column, width, height;  // its number in the shop; in cells
  };
  Style m_style;
  int m_shop = 0, m_page = 0;
  std::vector<Good> m_goods;
  WeakPtr<Node> m_cells;  // of the page
  WeakPtr<OlderCell> m_chosen;
  WeakPtr<EditBox> m_count;
};

// Whether a shop offers it to the player: some goods are for high levels only. Game masters see all.
bool isOffered(int goods);
