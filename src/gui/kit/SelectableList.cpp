/*
 * Builds rows that are colored by index and repaints just the two affected ones when the selection
 * changes. A click selects its row before it calls the callback, so selected() is already up to
 * date there.
 */
#include "gui/kit/SelectableList.h"

#include "gui/kit/Widgets.h"

namespace kit {

SelectableList* SelectableList::create(Size size, const RowStyle& style, std::function<void(int)> onSelect) {
  return make<SelectableList>(size, style, std::move(onSelect));
}

bool SelectableList::init(Size size, const RowStyle& style, std::function<void(int)> onSelect) {
  if (!ListView::init(size)) return false;
  m_style = style;
  m_onSelect = std::move(onSelect);
  setGap(style.gap);
  return true;
}

Panel* SelectableList::addRow(const std::string& text) {
  // The click handler keeps this index, so rows are to be appended or cleared together, not
  // removed singly.
  const int index = rows();
  Panel* const panel = Panel::create({size().width, m_style.height});
  panel->setFill(index % 2 ? m_style.odd : m_style.even);
  panel->whenClicked([this, index] {
    select(index);
    if (m_onSelect) m_onSelect(index);
  });
  if (!text.empty())
    addFittedLabel(*panel, text, m_style.text, {m_style.textInset, m_style.height / 2},
                   size().width - 2 * m_style.textInset, {0, 0.5f});
  append(panel);
  return panel;
}

void SelectableList::clearRows() {
  m_selected = -1;
  clear();
}

void SelectableList::select(int index) {
  // m_selected changes before the old row is painted, which gives that row its plain color back.
  paintRow(std::exchange(m_selected, index));
  paintRow(index);
}

void SelectableList::paintRow(int index) {
  if (auto* panel = dynamic_cast<Panel*>(row(index)))
    panel->setFill(index == m_selected ? m_style.selected : index % 2 ? m_style.odd : m_style.even);
}

}  // namespace kit
