#pragma once
#include "engine/engine.h"
#include "model/shops/Goods.h"

// A scrolling grid of shop goods. A tap selects a good and opens its buy card.
class GoodsGrid : public ScrollView {
 public:
  struct Layout {
    int columns;
    float pitch;
    float left = 0;
    bool fillsLastRow = false;  // with empty frames
  };
  static constexpr float kCellSize = 43;

  static GoodsGrid* create(Size size, const Layout& layout) { return make<GoodsGrid>(size, layout); }
  bool init(Size, const Layout&);

  void showGoods(const GoodsList&);  // scrolled to the top, with nothing selected
  void applyCellSelection();

 private:
  void fillCell(Panel& cell, const stBuyObject&);

  Layout m_layout{};
  std::vector<Node*> m_highlights;  // one for each good
  int m_selected = -1;
};
