/*
 * Shows rows of cells under a header, with panels only for the rows in view. The data stays in
 * m_rows, while m_rowNodes maps row indices to the panels that exist now; each drawing pass drops
 * those that scrolled out and creates those that came in. New columns, rows or a new click handler
 * discard the panels, which are then rebuilt from the data. Nothing may live only in a panel,
 * since scrolling away removes it.
 */
#include "gui/kit/Table.h"

#include "gui/kit/Widgets.h"

namespace kit {
namespace {

float anchorOf(Align align) {
  if (align == Align::Start) return 0;
  return align == Align::Center ? 0.5f : 1;
}

}  // namespace

Table* Table::create(Size size, std::vector<Column> columns, const TableStyle& style) {
  return make<Table>(size, std::move(columns), style);
}

bool Table::init(Size size, std::vector<Column> columns, const TableStyle& style) {
  if (!Panel::init()) return false;
  m_style = style;
  setSize(size);
  setAnchor({});
  setFill(style.background);
  const float viewHeight = size.height - style.headerHeight;
  m_header = add(Panel::create({size.width, style.headerHeight}), {0, viewHeight});
  m_header->setVisible(style.headerHeight > 0);
  m_view = add(ScrollView::create({size.width, viewHeight}), {});
  m_view->setBar(true, {201, 153, 63, 170}, 3);
  m_emptyLabel = addFittedLabel(*this, "", style.empty, centerOf(*m_view), size.width - 2 * style.cellInset);
  // Last, because it fills the header and clears the view, so both must exist.
  setColumns(std::move(columns));
  return true;
}

void Table::setColumns(std::vector<Column> columns) {
  m_columns = std::move(columns);
  std::vector<TableCell> titles;
  titles.reserve(m_columns.size());
  for (const Column& column : m_columns) titles.emplace_back(column.title);
  m_header->removeChildren();
  addCells(*m_header, titles, m_style.header);
  dropRowNodes();
}

void Table::setRows(std::vector<TableRow> rows) {
  m_rows = std::move(rows);
  m_selected = -1;
  m_emptyLabel->setVisible(m_rows.empty());
  // Comes before the panels are built, since createRow() measures their positions from the inner
  // height.
  m_view->setInnerSize({size().width, m_style.rowHeight * static_cast<float>(m_rows.size())});
  dropRowNodes();
  updateRowNodes();
}

void Table::setEmptyText(const std::string& text) { m_emptyLabel->setText(text); }

void Table::whenSelected(std::function<void(int)> handler) {
  m_onSelect = std::move(handler);
  // A panel gets its click handler when it is created, so the existing ones have to be built anew.
  dropRowNodes();
}

void Table::select(int row) {
  m_selected = row;
  // Rows out of view need nothing: createRow() asks fillOf() too.
  for (const auto& [index, node] : m_rowNodes) node->setFill(fillOf(index));
}

void Table::scrollTo(int row) {
  m_view->toTop();  // also stops it
  // The offset that shows row 0. With a view of 200, an inner height of 1000 and rows of 40 it is
  // -800; row 5 gives -600, and row 25 would give 200, which is cut to 0, the end of the list.
  const float top = m_view->size().height - m_view->inner().size().height;
  m_view->setOffset(std::min(top + m_style.rowHeight * static_cast<float>(std::max(row, 0)), 0.f));
}

void Table::visit(engine::Painter& painter, const engine::Transform& toScreen) {
  updateRowNodes();
  Panel::visit(painter, toScreen);
}

void Table::addCells(Node& parent, const std::vector<TableCell>& cells, const TextStyle& style) const {
  const Size area = parent.size();
  float left = 0;
  for (size_t i = 0; i < std::min(cells.size(), m_columns.size()); ++i) {
    const TableCell& cell = cells[i];
    const float width = m_columns[i].share * area.width, room = width - 2 * m_style.cellInset;
    const Vec2 anchor{anchorOf(m_columns[i].align), 0.5f};
    const Vec2 at{left + m_style.cellInset + room * anchor.x, area.height / 2};
    left += width;
    if (Frame* picture = cell.picture.empty() ? nullptr : app().pictures.picture(cell.picture)) {
      Sprite* const sprite = parent.add(Sprite::create(picture), at, 1);
      sprite->setAnchor(anchor);
      sprite->setScale((area.height - 4) / sprite->size().height);
      continue;
    }
    TextStyle cellStyle = style;
    cellStyle.color = cell.color.value_or(style.color);
    // left already stands at the next column here, so left - width / 2 is this column's middle.
    addTextArea(parent, cell.text, cellStyle, {left - width / 2, area.height / 2}, {room, area.height - 4},
                m_columns[i].align);
  }
}

Color4B Table::fillOf(int index) const {
  if (index == m_selected) return m_style.selected;
  return m_rows[static_cast<size_t>(index)].fill.value_or(index % 2 ? m_style.odd : m_style.even);
}

Panel* Table::createRow(int index) {
  const TableRow& row = m_rows[static_cast<size_t>(index)];
  Node& inner = m_view->inner();
  // y grows upward, so row 0 in an inner height of 1000 with rows of 40 goes to y = 960.
  Panel* const node = inner.add(Panel::create({size().width, m_style.rowHeight}),
                                {0, inner.size().height - m_style.rowHeight * static_cast<float>(index + 1)});
  node->setFill(fillOf(index));
  TextStyle style = m_style.text;
  style.color = row.color.value_or(style.color);
  addCells(*node, row.cells, style);
  // Runs again each time the row scrolls back into view.
  if (row.decorate) row.decorate(*node);
  if (!m_style.divider.empty())
    node->add(Sprite::create(m_style.divider), {size().width / 2, 1})->setSize({size().width, 2});
  if (m_onSelect)
    node->whenClicked([this, index] {
      select(index);
      m_onSelect(index);
    });
  return node;
}

void Table::dropRowNodes() {
  m_view->removeChildren();
  m_rowNodes.clear();
}

void Table::updateRowNodes() {
  // At the offset of -600 from the example in scrollTo(), 1000 - 600 - 200 = 200 is hidden above:
  // first is 5 and end is 400 / 40 + 1 = 11. The extra row covers one that is cut off at the
  // bottom.
  const float hiddenAbove = m_view->inner().size().height + m_view->offset() - m_view->size().height;
  const int first = std::max(static_cast<int>(hiddenAbove / m_style.rowHeight), 0);
  const int end = std::min(static_cast<int>((hiddenAbove + m_view->size().height) / m_style.rowHeight) + 1,
                           static_cast<int>(m_rows.size()));
  std::erase_if(m_rowNodes, [&](const auto& entry) {
    const bool outOfView = entry.first < first || entry.first >= end;
    if (outOfView) entry.second->removeFromParent();
    return outOfView;
  });
  for (int index = first; index < end; ++index)
    if (!m_rowNodes.contains(index)) m_rowNodes[index] = createRow(index);
}

}  // namespace kit
