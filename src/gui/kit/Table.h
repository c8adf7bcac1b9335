#pragma once
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/engine.h"

namespace kit {

struct Column {
  std::string title;
  float share = 1;  // of the table's width
  Align align = Align::Start;
};

struct TableCell {
  TableCell(std::string cellText, std::optional<Color3B> cellColor = {}, std::string cellPicture = {})
      : text(std::move(cellText)), color(cellColor), picture(std::move(cellPicture)) {}
  TableCell(const char* cellText) : text(cellText) {}

  std::string text;
  std::optional<Color3B> color;  // none: the row's
  std::string picture;           // shown instead of the text if it exists
};

struct TableRow {
  std::vector<TableCell> cells;
  std::optional<Color3B> color = {};              // of the text
  std::optional<Color4B> fill = {};               // instead of the stripe
  std::function<void(Panel& row)> decorate = {};  // adds more nodes when the row comes into view
};

struct TableStyle {
  float headerHeight = 26;  // 0: no header
  float rowHeight = 30;
  float cellInset = 6;
  TextStyle header{.size = 12.5f, .color = {255, 226, 140}};
  TextStyle text{.size = 12, .color = {225, 225, 225}};
  TextStyle empty{.size = 14, .color = {170, 170, 170}};
  Color4B background{0, 0, 0, 130};
  Color4B even{18, 22, 34, 150};
  Color4B odd{10, 14, 24, 150};
  Color4B selected{90, 70, 10, 220};
  std::string divider = {};  // a picture along the foot of each row
};

// Column titles above scrolling rows. Only the rows in view have nodes, so thousands of rows cost no more
// than ten. It is placed by its lower left corner, and its size includes the header.
class Table : public Panel {
 public:
  static Table* create(Size, std::vector<Column> = {}, const TableStyle& = {});
  bool init(Size, std::vector<Column>, const TableStyle&);

  void setColumns(std::vector<Column>);
  void setRows(std::vector<TableRow>);  // drops the selection and keeps the scroll position
  const std::vector<TableRow>& rows() const { return m_rows; }
  void setEmptyText(const std::string&);            // shown while there are no rows
  void whenSelected(std::function<void(int row)>);  // makes the rows selectable
  void select(int row);                             // without calling the handler; -1: none
  int selected() const { return m_selected; }
  void scrollTo(int row);  // puts it at the top, as far as possible

  void visit(engine::Painter&, const engine::Transform&) override;

 private:
  void addCells(Node& parent, const std::vector<TableCell>&, const TextStyle&) const;
  Panel* createRow(int index);
  Color4B fillOf(int index) const;
  void dropRowNodes();
  void updateRowNodes();

  TableStyle m_style;
  std::vector<Column> m_columns;
  std::vector<TableRow> m_rows;
  std::map<int, Panel*> m_rowNodes;  // by index
  std::function<void(int)> m_onSelect;
  Panel* m_header = nullptr;
  ScrollView* m_view = nullptr;
  Label* m_emptyLabel = nullptr;
  int m_selected = -1;
};

}  // namespace kit
