#pragma once
// The lower list of the crafting window: a line for each material, with its counts and two buttons.
#include <array>

#include "engine/engine.h"
#include "model/crafting/Formula.h"

// Must live as long as its view. Without a view it does nothing.
class MaterialList {
 public:
  using RowAction = std::function<void(size_t index)>;
  using RowTest = std::function<bool(const MaterialRow&)>;

  void setView(ScrollView* view, RowAction onPlus, RowAction onMinus);
  void buildMaterialHeader(float y) const;  // the column titles, on the view's parent
  void setRowCount(size_t count);           // makes empty lines, which `show` fills
  void show(const MaterialRows&, const RowTest& canAdd, const RowTest& canRemove);

 private:
  static constexpr size_t kColumns = 4;  // name, required, available, chosen
  struct Line {
    std::array<Label*, kColumns> cells;
    Button *plus, *minus;
  };

  std::array<float, kColumns> materialColumns() const;
  Label* createMaterialCell(Node& parent, size_t column, Vec2 rowStart, const TextStyle&) const;

  ScrollView* m_view = nullptr;
  RowAction m_onPlus, m_onMinus;
  std::vector<Line> m_lines;
};
