/*
 * Builds and refills a scrolling table of materials, with four text columns and a minus and a plus
 * button per line. `setView` stores the view and the two click actions, `setRowCount` rebuilds the
 * lines as empty widgets, and `show` then writes texts, colors and button states into them.
 * `m_lines` holds plain pointers to widgets inside the view, so the two are emptied together. A
 * click only hands the line's index to the caller's action; the table changes when the caller runs
 * `show` again.
 */
#include "gui/windows/crafting/MaterialList.h"

#include "gui/kit/Widgets.h"

namespace {

constexpr float kDesignWidth = 311, kRowHeight = 26, kMiddle = kRowHeight / 2;
constexpr float kNameGap = 14;
constexpr Color3B kEnoughColor{120, 255, 120}, kMissingColor{255, 80, 80};
constexpr const char* kTitles[] = {"Ng.liệu", "Yêu cầu", "Số lượng", "Tiêu hao"};

Button* createIconButton(const char* frame, const std::string& name, std::function<void()> onClick) {
  Button* const button =
      kit::createButton({.picture = frame, .pressed = frame, .name = name}, std::move(onClick));
  button->setScale(0.55f);
  return button;
}

}  // namespace

void MaterialList::setView(ScrollView* view, RowAction onPlus, RowAction onMinus) {
  m_view = view;
  m_onPlus = std::move(onPlus);
  m_onMinus = std::move(onMinus);
}

// Scales the columns with the view's width: 622 is twice the design width, so they lie at 8, 196,
// 332 and 468. A width of 1 or less gives the scale 1. `m_view` is read unchecked, so callers must
// return early without a view.
std::array<float, MaterialList::kColumns> MaterialList::materialColumns() const {
  const float width = m_view->size().width, scale = width > 1 ? width / kDesignWidth : 1;
  return {4 * scale, 98 * scale, 166 * scale, 234 * scale};
}

Label* MaterialList::createMaterialCell(Node& parent, size_t column, Vec2 rowStart,
                                        const TextStyle& style) const {
  const auto x = materialColumns();
  Label* const cell =
      kit::addLabel(parent, "", style, rowStart + Vec2{x[column], 0}, {column == 0 ? 0 : 0.5f, 0.5f}, 5);
  if (column == 0) {  // a long name takes two smaller rows
    cell->setArea({x[1] - x[0] - kNameGap, kRowHeight}, Align::Start, Align::Center);
    cell->setShrink(true);
  }
  return cell;
}

void MaterialList::buildMaterialHeader(float y) const {
  if (!m_view) return;
  for (size_t column = 0; column < kColumns; ++column)
    createMaterialCell(*m_view->parent(), column, {m_view->position().x, y},
                       {.size = 14, .color = {255, 246, 201}, .outline = 1})
        ->setText(kTitles[column]);
}

void MaterialList::setRowCount(size_t count) {
  if (!m_view) return;
  // Offset and old line count must be read before the children and `m_lines` are cleared below.
  const float offset = m_view->offset();
  const bool isSameLength = count == m_lines.size();
  m_view->removeChildren();
  m_lines.clear();
  const float width = m_view->size().width;
  // The inner area is at least as high as the view, so a short list starts at the top: 3 rows in a
  // view 200 high have their upper edges at 200, 174 and 148.
  const float height = std::max(static_cast<float>(count) * kRowHeight, m_view->size().height);
  m_view->setInnerSize({width, height});
  for (size_t i = 0; i < count; ++i) {
    Panel* const row = m_view->inner().add(Panel::create({width, kRowHeight}),
                                           {0, height - kRowHeight * static_cast<float>(i)});
    row->setAnchor({0, 1});
    // The reference holds only until the next `emplace_back`, which may move the lines; the click
    // actions capture the index instead.
    Line& line = m_lines.emplace_back();
    for (size_t column = 0; column < kColumns; ++column)
      line.cells[column] = createMaterialCell(*row, column, {0, kMiddle}, {.size = 15, .outline = 1});
    line.minus = row->add(createIconButton("UI/UIcommon/role_button_02.png", textf("minus-%zu", i),
                                           [this, i] { m_onMinus(i); }),
                          {width - 40, kMiddle});
    line.plus = row->add(
        createIconButton("UI/UIcommon/role_button_01.png", textf("plus-%zu", i), [this, i] { m_onPlus(i); }),
        {width - 14, kMiddle});
  }
  if (isSameLength) {
    m_view->setOffset(offset);
  } else {
    m_view->toTop();
  }
}

void MaterialList::show(const MaterialRows& rows, const RowTest& canAdd, const RowTest& canRemove) {
  // Surplus rows are skipped, and surplus lines keep their former texts.
  for (size_t i = 0; i < std::min(rows.size(), m_lines.size()); ++i) {
    const MaterialRow& row = rows[i];
    const Line& line = m_lines[i];
    const std::string texts[kColumns] = {row.name, std::to_string(row.requiredCount),
                                         std::to_string(row.available), std::to_string(row.chosen)};
    for (size_t column = 0; column < kColumns; ++column) {
      line.cells[column]->setText(texts[column]);
      // The color follows the amount looked up by id over the whole list, not this row's
      // `available`.
      line.cells[column]->setColor(getMaterialData(rows, row.id) < row.requiredCount ? kMissingColor
                                                                                     : kEnoughColor);
    }
    line.plus->setEnabled(canAdd(row));
    line.minus->setEnabled(canRemove(row));
  }
}
