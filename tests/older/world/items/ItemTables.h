#pragma once
// Small tables of items, for tests. Each record has only what the test needs.
#include <map>
#include <string>

#include "core/StorageFolder.h"

// A table by its cells: {row: {column: text}}, rows and columns counted from 1. Row 1 is the heading.
class TableText {
 public:
  TableText& set(int row, int column, const std::string& text) {
    m_cells[row][column] = text;
    return *this;
  }
  TableText& set(int row, int first, std::initializer_list<int> values) {
    for (const int value : values) set(row, first++, std::to_string(value));
    return *this;
  }
  std::string text() const {
    std::string text;
    for (int row = 1; row <= m_cells.rbegin()->first; ++row) {
      const auto found = m_cells.find(row);
      for (int column = 1; column <= 75; ++column) {
        std::string cell = row == 1 ? "c" + std::to_string(column) : "";
        if (found != m_cells.end() && found->second.contains(column)) cell = found->second.at(column);
        text += cell + "\t";
      }
      text += "\r\n";
    }
    return text;
  }

 private:
  std::map<int, std::map<int, std::string>> m_cells;
};

class ItemTables {
 public:
  explicit ItemTables(StorageFolder& folder);

  // Writes all tables with what was put into them. Each has at least one record.
  void write();
  TableText& operator[](const std::string& file) { return m_tables[file]; }

  static constexpr int kArmorLevels = 10;

 private:
  StorageFolder& m_folder;
  std::map<std::string, TableText> m_tables;
};
