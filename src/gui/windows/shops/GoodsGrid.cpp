/*
 * Lays goods out as rows of framed cells in a scroll view and lets a tap pick one of them. Each
 * call to showGoods rebuilds the cells from nothing, and the cell's tag, its place in the list and
 * its highlight share one index. A tap stores that index, redraws the highlights and hands the
 * good to the shop's buy card.
 */
#include "gui/windows/shops/GoodsGrid.h"

#include "gui/items/ZELItemTooltipBuilder.h"
#include "gui/kit/Widgets.h"
#include "gui/windows/shops/ZELGuiNpcTrade.h"

namespace {

constexpr char kCellPicture[] = "UI/operation1/Opration1_dabiaoqing_base.png";
constexpr Size kCell{GoodsGrid::kCellSize, GoodsGrid::kCellSize};
// Every good becomes several nodes, so a script must not be able to ask for any number of them.
constexpr size_t kMaxShownGoods = 5001;

}  // namespace

bool GoodsGrid::init(Size size, const Layout& layout) {
  m_layout = layout;
  setName("goods");
  return ScrollView::init(size);
}

void GoodsGrid::showGoods(const GoodsList& goods) {
  removeChildren();
  m_highlights.clear();
  m_selected = -1;
  const int count = static_cast<int>(std::min(goods.size(), kMaxShownGoods));
  const int columns = m_layout.columns;
  // Rounds up, so 15 goods in 7 columns take (15 + 6) / 7 = 3 rows; an empty list still counts as
  // one row.
  const int rows = std::max(1, (count + columns - 1) / columns);
  // Positions count from the bottom, so the height is at least that of the view; otherwise a short
  // list would not start at its top edge.
  const float height = std::max(m_layout.pitch * rows, size().height);
  setInnerSize({size().width, height});
  for (int index = 0; index < (m_layout.fillsLastRow ? rows * columns : count); ++index) {
    const int column = index % columns, row = index / columns;
    Panel* const cell = inner().add(
        Panel::create(kCell), {m_layout.left + m_layout.pitch * column, height - m_layout.pitch * (row + 1)});
    cell->setTag(index);
    kit::addBackground(*cell, kCellPicture);
    if (index < count) fillCell(*cell, goods[index]);
  }
  toTop();
}

void GoodsGrid::fillCell(Panel& cell, const stBuyObject& good) {
  const _Object record = displayRecordOf(good);
  ZELItemTooltipBuilder::fillItemSlot(cell.add(Panel::create(kCell), {}, 1), &record, false);
  Node* const highlight =
      kit::addFill(cell, Color4B::floats(1, 0.85f, 0.3f, 0.28f), {0, 0, kCell.width, kCell.height}, 5);
  kit::addBorder(*highlight, Color4B::floats(1, 0.88f, 0.35f, 1), 2);
  highlight->setVisible(false);
  m_highlights.push_back(highlight);
  // The good is captured by copy, because the caller's list may be cleared while the cell still
  // exists.
  cell.whenClicked([this, &cell, good] {
    m_selected = cell.tag();
    applyCellSelection();
    ZELGuiNpcTrade::ShowBuyPopupStatic(good, &cell);
  });
}

void GoodsGrid::applyCellSelection() {
  for (int index = 0; Node * highlight : m_highlights) highlight->setVisible(index++ == m_selected);
}
