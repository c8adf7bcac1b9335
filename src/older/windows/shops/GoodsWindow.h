#pragma once
#include <functional>
#include <string>
#include <vector>

#include "older/windows/items/CellGrid.h"
#include "older/windows/kit/OlderDialog.h"
#include "older/world/items/ShopPages.h"

class iCoreShell;

// What a merchant offers, page by page. A tap chooses one of the goods and describes it.
class GoodsWindow : public OlderDialog {
 public:
  struct Key {
    std::string sprite = "";
    PanelPlace at = {};
    float stretch = 1;  // how many times as wide as its picture
  };
  struct Style {
    std::string panel;
    PanelPlace at;  // of the panel, on the screen
    Vec2 anchor;    // which point of the panel is there
    PanelPlace gridCorner = {};
    CellGrid::Look grid = {};
    Key close, previous, next;
    Key buy = {};
  };
  void SetPage(int page);  // nothing for a page that there isn't
  void backCallBackFunc() { SetPage(m_page - 1); }
  void nextCallBackFunc() { SetPage(m_page + 1); }
  int page() const { return m_page; }
  virtual int pages() const;

 protected:
  using List = int (iCoreShell::*)(int shop, KUiShopPageItem*, int capacity);
  bool init(const Style&);
  ~GoodsWindow() override;

  Button* addKey(const Key&, const char* name, std::function<void()> pressed);  // each quick press counts
  void show(int shop, List);  // reads its goods, and shows the first page
  virtual void arrange() {}   // puts them elsewhere than the world does
  virtual void showPage();
  virtual void addGoods(const KUiShopPageItem&);
  void addCell(const KUiShopPageItem&, Rect);  // on `cells()`
  Node& cells() const { return *m_cells; }     // of the page; its origin is the grid's corner
  virtual void chosen(int /*goods*/) {}
  void touchedBeside(const Touch&) override { moveChoice(m_chosen, nullptr); }

  Style m_style;
  int m_shop = -1;
  std::vector<KUiShopPageItem> m_goods;
  WeakPtr<OlderCell> m_chosen;

 private:
  int m_page = 0;
  WeakPtr<Node> m_cells;
  WeakPtr<Label> m_pageText;
};

// Whether a shop offers it to the player: some goods are for high levels only. Game masters see all.
bool isOffered(int goods);
