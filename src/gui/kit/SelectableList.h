#pragma once
#include <functional>
#include <string>

#include "engine/engine.h"

namespace kit {

struct RowStyle {
  float height = 40;
  float gap = 0;
  Color4B even{20, 26, 40, 160};
  Color4B odd = even;
  Color4B selected{90, 70, 10, 200};
  TextStyle text{.color = {230, 225, 200}};
  float textInset = 12;
};

// A scrolling list in which a click selects one row. It is placed by its lower left corner.
class SelectableList : public ListView {
 public:
  static SelectableList* create(Size, const RowStyle& = {}, std::function<void(int row)> onSelect = {});
  bool init(Size, const RowStyle&, std::function<void(int row)> onSelect);

  // Appends a row and returns it, for more content. An empty text adds no label.
  Panel* addRow(const std::string& text = "");
  void clearRows();        // also drops the selection
  void select(int index);  // without calling `onSelect`; -1: none
  int selected() const { return m_selected; }

 private:
  void paintRow(int index);

  RowStyle m_style;
  std::function<void(int)> m_onSelect;
  int m_selected = -1;
};

}  // namespace kit
